#include "ContentTest.h"

#include "common/content/DynamicFilesLoader.h"
#include "common/services/BackgroundController.h"
#include "server/net/MakeZip.h"

using common::DynamicFilesLoader;
using engine::data::Json;
using engine::data::ReadFile;
using Refresh = common::RemoteAssetManager::CahceRefreshInterval;

namespace {

class RemoteAssetManagerTest : public ContentTest {
protected:
    void LoadJSON(const std::string& path = "a.json", Refresh interval = Refresh::Never)
    {
        assets->LoadJSON(path, interval, assets.Get(), [this](bool success, const Json& root) {
            answers.push_back(success ? root.Write() : "failed");
        });
    }
    void GetImage(const std::string& path)
    {
        assets->GetImage(assets->CdnBase(), path, assets.Get(),
                         [this](const common::SpritePointer& sprite, bool arrived) {
                             images.push_back(sprite ? int(sprite->Size().x) : arrived ? 0 : -1);
                         });
    }

    std::vector<std::string> answers;
    std::vector<int> images; // widths; 0 is a mark, -1 a failure
};

TEST_F(RemoteAssetManagerTest, CopiesOfFilesStayGoodForAnInterval)
{
    engine::Clock::SetWall(1'700'000'000'000);
    const std::pair<Refresh, std::string> cases[] = {{Refresh::Always, "?c=638355968000000000"},
                                                     {Refresh::EveryMinute, "?c=1063926613"},
                                                     {Refresh::EveryHour, "?c=17732110"},
                                                     {Refresh::EveryDay, "?c=738837"},
                                                     {Refresh::Never, ""}};
    for (const auto& [interval, query] : cases) {
        engine::Clock::SetWall(1'700'000'000'000);
        LoadJSON("x/a.json", interval);
        EXPECT_EQ(Serve("{\"b\":1}"), "GET /x/a.json" + query + " HTTP/1.1");
        EXPECT_TRUE(RunUntil([&] { return !answers.empty(); }));
        EXPECT_EQ(std::exchange(answers, {}), std::vector<std::string>{"{\"b\":1}"});
    }
}

TEST_F(RemoteAssetManagerTest, WithoutAScreenForItEveryFailureIsReported)
{
    const auto fail = [this](const char* body, const char* status) {
        LoadJSON();
        Serve(body, status);
        EXPECT_TRUE(RunUntil([&] { return !answers.empty(); }));
        EXPECT_EQ(std::exchange(answers, {}), std::vector<std::string>{"failed"});
    };
    for (int i = 0; i < 3; ++i) {
        fail("", "503 Busy");
        fail("{\"b\":", "200 OK");
    }
}

TEST_F(RemoteAssetManagerTest, TheFourthFailureAsksThePlayer)
{
    std::function<void()> retry;
    assets->ShowErrorMessageFromLoader.Add(
        assets.Get(), [&](bool, const std::function<void()>& action) { retry = action; });
    const auto fail = [this] {
        console.clear();
        LoadJSON();
        Serve("", "404 Not Found");
        EXPECT_TRUE(RunUntil([this] { return Logged("Cannot load remote config"); }));
    };
    for (int i = 0; i < 5; ++i)
        fail();
    EXPECT_EQ(answers.size(), 3U);
    ASSERT_TRUE(retry);
    retry();
    EXPECT_EQ(answers.size(), 5U);
    EXPECT_EQ(answers.back(), "failed");

    retry = nullptr;
    fail();
    fail();
    EXPECT_EQ(answers.size(), 7U);
    fail();
    EXPECT_EQ(answers.size(), 7U);
    EXPECT_TRUE(retry);
}

TEST_F(RemoteAssetManagerTest, PicturesAreKeptOnDisk)
{
    GetImage("dataFiles/a.png");
    Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !images.empty(); }));
    EXPECT_TRUE(assets->IsImageCached("dataFiles/a.png"));
    GetImage("dataFiles/a.png");
    EXPECT_EQ(images, (std::vector{30, 30})) << "inside the call";

    // A damaged one is fetched again.
    engine::data::WriteFile("v2/dataFiles/a.png", "rubbish");
    GetImage("dataFiles/a.png");
    Serve(MakePng(31));
    EXPECT_TRUE(RunUntil([&] { return images.size() == 3; }));
    EXPECT_EQ(images.back(), 31);
    EXPECT_EQ(ReadFile("v2/dataFiles/a.png"), MakePng(31));
}

TEST_F(RemoteAssetManagerTest, SettingsNameTheCacheOrSwitchItOff)
{
    engine::data::WriteFile("v3/a.png", MakePng(30));
    EXPECT_FALSE(assets->IsImageCached("a.png"));
    Load(Json::Object({{"files_cache_version", "v3"}}));
    EXPECT_TRUE(assets->IsImageCached("a.png"));
}

TEST_F(RemoteAssetManagerTest, WithoutTheCacheNothingIsReadOrKept)
{
    Load(Json::Object({{"UseCacheForRemoteAssets", false}}));
    engine::data::WriteFile("v2/a.png", MakePng(30));
    GetImage("a.png");
    Serve(MakePng(31));
    EXPECT_TRUE(RunUntil([&] { return !images.empty(); }));
    EXPECT_EQ(images, std::vector{31});
    EXPECT_EQ(ReadFile("v2/a.png"), MakePng(30));
}

TEST_F(RemoteAssetManagerTest, NoAddressBecomesAForeignPath)
{
    const std::string whole = server.Address("/b.png");
    for (const std::string& path : {std::string("../x.png"), std::string("/x.png"), whole}) {
        assets->GetImage(
            path == whole ? "" : assets->CdnBase(), path, assets.Get(),
            [this](const common::SpritePointer& sprite, bool) { images.push_back(int(sprite->Size().x)); });
        Serve(MakePng(30));
        EXPECT_TRUE(RunUntil([&] { return !images.empty(); })) << path;
        images.clear();
        EXPECT_FALSE(assets->IsImageCached(path));
    }
    EXPECT_TRUE(engine::data::ListFiles("v2").empty());
    EXPECT_FALSE(ReadFile("x.png"));
}

TEST_F(RemoteAssetManagerTest, PicturesAreTriedThreeTimes)
{
    GetImage("a.png");
    Serve("", "500 Broken");
    Serve("rubbish");
    EXPECT_TRUE(images.empty());
    Serve("", "404 Not Found");
    EXPECT_TRUE(RunUntil([&] { return !images.empty(); }));
    EXPECT_EQ(images, std::vector{-1});

    GetImage("tiny.png");
    Serve(MakePng(5));
    EXPECT_TRUE(RunUntil([&] { return images.size() == 2; }));
    EXPECT_EQ(images.back(), 0);
    EXPECT_FALSE(assets->IsImageCached("tiny.png"));
}

TEST_F(RemoteAssetManagerTest, ACancelledPictureIsHeardOfNoMore)
{
    GetImage("a.png");
    assets->CancelGetImage("a.png");
    world.Run(1);
    GetImage("a.png"); // undoes it
    Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !images.empty() || server.HasCaller(0); }));
    if (images.empty()) // the first request was on its way already
        Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !images.empty(); }));
    world.Run(1);
    EXPECT_EQ(images, std::vector{30});
}

TEST_F(RemoteAssetManagerTest, APictureThatIsCancelledAndWantedAgainComesOnce)
{
    GetImage("a.png");
    assets->CancelGetImage("a.png");
    GetImage("a.png");
    Serve(MakePng(30));
    if (server.HasCaller(100)) // the first request may have been on its way
        Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !images.empty(); }));
    world.Run(1);
    EXPECT_EQ(images, std::vector{30});
}

TEST_F(RemoteAssetManagerTest, OnlyDataFilesAge)
{
    engine::Clock::FollowSystem();
    engine::data::WriteFile("v2/dataFiles/sub/a", "");
    engine::data::WriteFile("v2/other", "");
    assets->CleanOldFiles("dataFiles", 6);
    EXPECT_EQ(engine::data::ListFiles("v2").size(), 2U);
    engine::Clock::SetWall(engine::Clock::UnixMilliseconds() + 7 * 24 * 3600 * 1000LL);
    assets->CleanOldFiles("dataFiles", 6);
    const auto left = engine::data::ListFiles("v2");
    ASSERT_EQ(left.size(), 1U);
    EXPECT_EQ(left[0].path, "v2/other");
}

// --- bundles

struct Banner : engine::Owner {
    using Assets = common::RemoteAssetManager;

    void OnView(const engine::TemplatePointer& view, const std::string& error)
    {
        answers.push_back(view ? view->Name() : error);
    }
    void OnBundle(const Assets::BundlePointer& bundle)
    {
        answers.push_back(bundle ? bundle->Name() : "none");
    }

    std::vector<std::string> answers;
};

class MarketingTest : public RemoteAssetManagerTest {
protected:
    void LoadFor(Banner& banner)
    {
        assets->LoadIMSAsset(assets->CdnBase(), path, version, &banner, &Banner::OnView);
    }
    bool HasAnswer(const Banner& banner)
    {
        return RunUntil([&] { return !banner.answers.empty(); });
    }

    // Each test has its own: bundles stay on disk.
    const std::string path =
        std::string(testing::UnitTest::GetInstance()->current_test_info()->name()) + ".bundle";
    const engine::content::BundleVersion version{"1"};
    const std::string archive = MakeZip({{"cover.png", MakePng(9)}, {"Banner.xml", "<object/>"}});
    Banner first;
    Banner second;
};

TEST_F(MarketingTest, AllWhoWaitGetTheViewAndGiveItBack)
{
    LoadFor(first);
    LoadFor(first); // asks again
    LoadFor(second);
    EXPECT_TRUE(assets->IsBundleLoaded(path));
    Serve(archive);
    EXPECT_TRUE(HasAnswer(second));
    EXPECT_EQ(first.answers, std::vector<std::string>{"Banner"});
    EXPECT_EQ(second.answers, std::vector<std::string>{"Banner"});

    LoadFor(first);
    EXPECT_EQ(first.answers.size(), 2U) << "inside the call";
    for (int users = 3; users > 0; --users) {
        EXPECT_TRUE(assets->IsBundleLoaded(path)) << users;
        assets->UnloadBundle(path);
    }
    EXPECT_FALSE(assets->IsBundleLoaded(path));
    assets->UnloadBundle(path);
}

TEST_F(MarketingTest, AFailureReachesAllAndTheNextOneTriesAgain)
{
    LoadFor(first);
    LoadFor(second);
    Serve("", "404 Not Found");
    EXPECT_TRUE(HasAnswer(second));
    EXPECT_EQ(first.answers, std::vector<std::string>{"HTTP status 404"});
    EXPECT_FALSE(assets->IsBundleLoaded(path));

    LoadFor(first);
    Serve(MakeZip({{"cover.png", MakePng(9)}}));
    EXPECT_TRUE(RunUntil([&] { return first.answers.size() == 2; }));
    EXPECT_TRUE(first.answers.back().starts_with("Didnt find any asset in asset bundle: "));
    EXPECT_FALSE(assets->IsBundleLoaded(path));
}

TEST_F(MarketingTest, NothingStaysForABannerThatHasGone)
{
    {
        Banner gone;
        LoadFor(gone);
    }
    Serve(archive);
    EXPECT_TRUE(RunUntil([&] { return !assets->IsBundleLoaded(path); }));
}

TEST_F(MarketingTest, TheEndOfTheSessionLeavesOnlyAvatars)
{
    const auto background = engine::SceneObject::Make("background")->Add<common::BackgroundController>();
    assets->LoadAvatarBundle(assets->CdnBase(), "avatars" + path, version, &first, &Banner::OnBundle);
    assets->LoadAvatarBundle(assets->CdnBase(), "avatars" + path, version, &second, &Banner::OnBundle);
    Serve(archive);
    EXPECT_TRUE(HasAnswer(second));
    EXPECT_EQ(first.answers, second.answers);

    second.answers.clear();
    LoadFor(second);
    Serve(archive);
    EXPECT_TRUE(HasAnswer(second));
    background->ForceSessionTimeout();
    EXPECT_FALSE(assets->IsBundleLoaded(path));
    EXPECT_TRUE(assets->GetLoadedBundle("avatars" + path));
}

TEST_F(MarketingTest, ALoadTellsItsProgressAndCanBeStopped)
{
    std::vector<std::string> heard;
    const auto load = assets->LoadAssetBundle(
        assets->CdnBase(), path, version, assets.Get(),
        [&](const Assets::BundlePointer&, const std::string&) { heard.push_back("loaded"); },
        [&](float part) { heard.push_back(part == 0 ? "begun" : "going on"); },
        [&] { heard.push_back("stopped"); });
    world.Step();
    load->Stop();
    world.Run(1);
    EXPECT_EQ(heard, (std::vector<std::string>{"begun", "stopped"}));
}

TEST_F(RemoteAssetManagerTest, DynamicFilesHaveStandIns)
{
    const auto files = engine::SceneObject::Make("files")->Add<DynamicFilesLoader>();
    const auto standIn = files->GetFakeGoodSprite(7);
    EXPECT_TRUE(standIn);
    // The three lists come in any order.
    for (int i = 0; i < 3; ++i) {
        RunUntil([this] { return server.HasCaller(0); });
        auto peer = server.Accept();
        const bool isOfGoods = peer.ReadHttpRequest().starts_with("GET /FakeGoods/fake_goods_files.json");
        const std::string list = isOfGoods ? R"({"7": "cup.png", "x": "y.png"})" : "[]";
        peer.Write(Http(list));
    }
    EXPECT_EQ(Serve(MakePng(44)), "GET /FakeGoods/cup.png HTTP/1.1");
    EXPECT_TRUE(RunUntil([&] { return files->GetFakeGoodSprite(7) != standIn; }));
    EXPECT_EQ(files->GetFakeGoodSprite(7)->Size().x, 44);
    EXPECT_EQ(files->GetFakeGoodSprite(8), standIn);
}

}
