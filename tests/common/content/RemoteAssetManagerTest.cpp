/*
 * Drives the remote asset manager against a loopback server and checks what it requests, what it
 * reports and what it keeps on disk. A test starts a load, Serve steps the world until the request
 * is there and answers it, and RunUntil steps on until a callback has filled one of the vectors.
 * Answers from the disk cache or from a loaded bundle come inside the call, without a step. The
 * bundle tests add banners that wait for and share one bundle, and the last tests go through
 * DynamicFilesLoader, whose requests reach the same server.
 */
#include "ContentTest.h"

#include "common/content/DynamicFilesLoader.h"
#include "common/services/BackgroundController.h"
#include "engine/data/Files.h"
#include "server/net/MakeZip.h"

using common::DynamicFilesLoader;
using engine::data::Json;
using engine::data::ReadFile;
using Refresh = common::RemoteAssetManager::CacheRefreshInterval;

namespace {

class RemoteAssetManagerTest : public ContentTest {
protected:
    void LoadJSON(const std::string& path = "a.json", Refresh interval = Refresh::Never)
    {
        // Success and failure land in the same vector, so a test can check the number and the
        // order of the answers at once. A root that happened to be the string "failed" would still
        // differ, since Write would quote it.
        m_assets->LoadJSON(path, interval, m_assets.Get(), [this](bool success, const Json& root) {
            m_answers.push_back(success ? root.Write() : "failed");
        });
    }
    void GetImage(const std::string& path)
    {
        m_assets->GetImage(m_assets->CdnBase(), path, m_assets.Get(),
                           [this](const common::SpritePointer& sprite, bool arrived) {
                               // The flag matters only without a sprite: it tells a picture that
                               // came but is not to be shown (0) from one that could not be had
                               // (-1).
                               m_images.push_back(sprite ? int(sprite->Size().x) : arrived ? 0 : -1);
                           });
    }

    std::vector<std::string> m_answers;
    std::vector<int> m_images; // widths; 0 is a mark, -1 a failure
};

// The query is the time since the start of year 1, divided by the interval and rounded down, so
// the address stays the same until the interval ends. At this clock 63,835,596,800 seconds have
// passed: divided by 60 that is 1063926613, by 3600 it is 17732110 and by 86400 it is 738837.
// Always uses the undivided count of 100-nanosecond ticks, and Never adds no query.
TEST_F(RemoteAssetManagerTest, CopiesOfFilesStayGoodForAnInterval)
{
    engine::Clock::SetWall(1'700'000'000'000);
    const std::pair<Refresh, std::string> cases[] = {{Refresh::Always, "?c=638355968000000000"},
                                                     {Refresh::EveryMinute, "?c=1063926613"},
                                                     {Refresh::EveryHour, "?c=17732110"},
                                                     {Refresh::EveryDay, "?c=738837"},
                                                     {Refresh::Never, ""}};
    for (const auto& [interval, query] : cases) {
        // Set again for each case, so that every expected number is worked out from the same
        // instant, whatever the rounds before did to the clock.
        engine::Clock::SetWall(1'700'000'000'000);
        LoadJSON("x/a.json", interval);
        EXPECT_EQ(Serve("{\"b\":1}"), "GET /x/a.json" + query + " HTTP/1.1");
        EXPECT_TRUE(RunUntil([&] { return !m_answers.empty(); }));
        // Taking the answers out leaves the vector empty, which the wait of the next round depends
        // on.
        EXPECT_EQ(std::exchange(m_answers, {}), std::vector<std::string>{"{\"b\":1}"});
    }
}

// Nobody listens to ShowErrorMessageFromLoader here, so no failure may be held back for a
// question. Six failures in a row, more than the three that are reported when a listener exists,
// must each give an answer. A body cut off in the middle counts as a failure even with status 200.
TEST_F(RemoteAssetManagerTest, WithoutAScreenForItEveryFailureIsReported)
{
    const auto fail = [this](const char* body, const char* status) {
        LoadJSON();
        Serve(body, status);
        EXPECT_TRUE(RunUntil([&] { return !m_answers.empty(); }));
        EXPECT_EQ(std::exchange(m_answers, {}), std::vector<std::string>{"failed"});
    };
    for (int i = 0; i < 3; ++i) {
        fail("", "503 Busy");
        fail("{\"b\":", "200 OK");
    }
}

TEST_F(RemoteAssetManagerTest, TheFourthFailureAsksThePlayer)
{
    std::function<void()> retry;
    // The listener keeps the action instead of running it, so the test decides when the player
    // "presses" the button.
    m_assets->ShowErrorMessageFromLoader.Add(
        m_assets.Get(), [&](bool, const std::function<void()>& action) { retry = action; });
    // Waits for the line in the log and not for an answer, because from the fourth failure on no
    // answer comes until the action runs. The console is emptied first, so that a line of an
    // earlier round cannot end the wait.
    const auto fail = [this] {
        m_console.clear();
        LoadJSON();
        Serve("", "404 Not Found");
        EXPECT_TRUE(RunUntil([this] { return Logged("Cannot load remote config"); }));
    };
    for (int i = 0; i < 5; ++i)
        fail();
    // Of five failures the first three were reported at once; the fourth and fifth are held.
    EXPECT_EQ(m_answers.size(), 3U);
    ASSERT_TRUE(retry);
    // Running the action hands out both held failures inside the call, which takes the answers
    // from 3 to 5.
    retry();
    EXPECT_EQ(m_answers.size(), 5U);
    EXPECT_EQ(m_answers.back(), "failed");

    // Emptied, so that the last check proves a second question and not the memory of the first.
    // After the action two more failures are reported (6 and 7), and the next one is held again.
    retry = nullptr;
    fail();
    fail();
    EXPECT_EQ(m_answers.size(), 7U);
    fail();
    EXPECT_EQ(m_answers.size(), 7U);
    EXPECT_TRUE(retry);
}

// Only failures that speak for a missing file lead to the question. Refused connections and a page
// of HTML in place of JSON are reported each time, five of each here, which is well over the three
// that 404 answers are allowed.
TEST_F(RemoteAssetManagerTest, AServerThatDoesNotAnswerIsNoMissingFile)
{
    bool isPlayerAsked = false;
    m_assets->ShowErrorMessageFromLoader.Add(
        m_assets.Get(), [&](bool, const std::function<void()>&) { isPlayerAsked = true; });
    // Nothing is expected to listen on port 1 of this machine, so the connections fail without the
    // test's server taking part.
    m_assets->SetCdnBase("http://127.0.0.1:1/");
    for (int i = 0; i < 5; ++i)
        LoadJSON();
    EXPECT_TRUE(RunUntil([this] { return m_answers.size() == 5; }));
    m_assets->SetCdnBase(m_server.Address("/"));
    for (size_t count = 6; count <= 10; ++count) {
        LoadJSON();
        Serve("<html>Please log in to the hotel's network");
        EXPECT_TRUE(RunUntil([&] { return m_answers.size() == count; }));
    }
    EXPECT_FALSE(isPlayerAsked) << "the login tells of it";
    m_console.clear();
}

TEST_F(RemoteAssetManagerTest, AListThatTheServerLacksIsNotAskedForAgain)
{
    std::vector<std::string> lists;
    // Starts one FollowJSON and serves the given answers in order; each must be asked for, or
    // Serve throws. The size is read after the last answer has been sent, so the wait ends only
    // with a callback that comes in a later frame.
    const auto follow = [&](const std::vector<std::pair<std::string, std::string>>& answers) {
        m_assets->FollowJSON("list.json", common::RemoteAssetManager::CacheRefreshInterval::Never,
                             m_assets.Get(), [&](bool, const Json& list) { lists.push_back(list.Write()); });
        for (const auto& [body, status] : answers)
            Serve(body, status);
        EXPECT_TRUE(RunUntil([&, count = lists.size()] { return lists.size() > count; }));
    };
    // One call makes two requests when the first gets a 404. When the second fails too, it gives
    // up and answers with what it has, which is nothing yet.
    follow({{"", "404 Not Found"}, {"", "404 Not Found"}});
    m_world.Run(5);
    EXPECT_FALSE(m_server.HasCaller(50));
    follow({{"", "404 Not Found"}, {"[7]", "200 OK"}});
    // The list that came is also written to disk. That is why the third call, which gets two 404
    // answers again, still answers "[7]".
    EXPECT_TRUE(RunUntil([] { return ReadFile("lists/list.json") == "[7]"; }));
    follow({{"", "404 Not Found"}, {"", "404 Not Found"}});
    EXPECT_EQ(lists, (std::vector<std::string>{"", "[7]", "[7]"}));
    m_console.clear();
}

TEST_F(RemoteAssetManagerTest, PicturesAreKeptOnDisk)
{
    GetImage("dataFiles/a.png");
    Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !m_images.empty(); }));
    EXPECT_TRUE(m_assets->IsImageCached("dataFiles/a.png"));
    GetImage("dataFiles/a.png");
    // The second call was not served, so its 30 can only come from the disk, and it is there
    // before any frame has run.
    EXPECT_EQ(m_images, (std::vector{30, 30})) << "inside the call";

    // A damaged one is fetched again.
    engine::data::WriteFile("v2/dataFiles/a.png", "rubbish");
    GetImage("dataFiles/a.png");
    Serve(MakePng(31));
    EXPECT_TRUE(RunUntil([&] { return m_images.size() == 3; }));
    EXPECT_EQ(m_images.back(), 31);
    // The fresh picture must replace the damaged file, or each later call would have to fetch it
    // again.
    EXPECT_EQ(ReadFile("v2/dataFiles/a.png"), MakePng(31));
}

TEST_F(RemoteAssetManagerTest, SettingsNameTheCacheOrSwitchItOff)
{
    // The folder in use is v2 until the settings name another, so this file is invisible at first
    // and found once files_cache_version is v3.
    engine::data::WriteFile("v3/a.png", MakePng(30));
    EXPECT_FALSE(m_assets->IsImageCached("a.png"));
    Load(Json::Object({{"files_cache_version", "v3"}}));
    EXPECT_TRUE(m_assets->IsImageCached("a.png"));
}

TEST_F(RemoteAssetManagerTest, SettingsThatArriveLateStillNameTheCache)
{
    // Unlike Load, this never calls LoadRemoteConfig: the values arrive by themselves while the
    // world runs, and the cache path must follow them.
    Offer(Json::Object({{"files_cache_version", "v4"}}));
    Settings::Instance();
    m_world.Run(0.1);
    EXPECT_EQ(Assets::GetVersionedPersistentDataPath(), "v4/");
}

TEST_F(RemoteAssetManagerTest, WithoutTheCacheNothingIsReadOrKept)
{
    Load(Json::Object({{"UseCacheForRemoteAssets", false}}));
    // The file on disk is 30 wide and the served one 31. Getting 31 proves that the file was not
    // read, and finding 30 on disk afterwards proves that it was not overwritten.
    engine::data::WriteFile("v2/a.png", MakePng(30));
    GetImage("a.png");
    Serve(MakePng(31));
    EXPECT_TRUE(RunUntil([&] { return !m_images.empty(); }));
    EXPECT_EQ(m_images, std::vector{31});
    EXPECT_EQ(ReadFile("v2/a.png"), MakePng(30));
}

// Pictures with such paths are still fetched and shown, but they have no place in the cache.
// Joined to the folder v2, "../x.png" would end up beside it, which is what the last check looks
// for.
TEST_F(RemoteAssetManagerTest, NoAddressBecomesAForeignPath)
{
    const std::string whole = m_server.Address("/b.png");
    for (const std::string& path : {std::string("../x.png"), std::string("/x.png"), whole}) {
        // A whole address needs an empty base, since the path already holds the server. The
        // callback uses the sprite unchecked, so each of these pictures has to load.
        m_assets->GetImage(
            path == whole ? "" : m_assets->CdnBase(), path, m_assets.Get(),
            [this](const common::SpritePointer& sprite, bool) { m_images.push_back(int(sprite->Size().x)); });
        Serve(MakePng(30));
        EXPECT_TRUE(RunUntil([&] { return !m_images.empty(); })) << path;
        m_images.clear();
        EXPECT_FALSE(m_assets->IsImageCached(path));
    }
    EXPECT_TRUE(engine::data::ListFiles("v2").empty());
    EXPECT_FALSE(ReadFile("x.png"));
}

// A status of 500, a body that is no picture and a 404 each use up one of three tries. The failure
// is reported once, after the third.
TEST_F(RemoteAssetManagerTest, PicturesAreTriedThreeTimes)
{
    GetImage("a.png");
    Serve("", "500 Broken");
    Serve("rubbish");
    EXPECT_TRUE(m_images.empty());
    Serve("", "404 Not Found");
    EXPECT_TRUE(RunUntil([&] { return !m_images.empty(); }));
    EXPECT_EQ(m_images, std::vector{-1});

    GetImage("tiny.png");
    // A picture only 5 wide is taken as a mark: it arrives, but gives no sprite and is not cached.
    Serve(MakePng(5));
    EXPECT_TRUE(RunUntil([&] { return m_images.size() == 2; }));
    EXPECT_EQ(m_images.back(), 0);
    EXPECT_FALSE(m_assets->IsImageCached("tiny.png"));
}

// Cancelling holds back the answer but may come too late to stop the request. The number of
// requests is therefore left open, and only the result is fixed: one picture for the one call that
// still counts.
TEST_F(RemoteAssetManagerTest, ACancelledPictureIsHeardOfNoMore)
{
    GetImage("a.png");
    m_assets->CancelGetImage("a.png");
    m_world.Run(1);
    GetImage("a.png"); // undoes it
    Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !m_images.empty() || m_server.HasCaller(0); }));
    if (m_images.empty()) // the first request was on its way already
        Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !m_images.empty(); }));
    m_world.Run(1);
    EXPECT_EQ(m_images, std::vector{30});
}

// The same without a frame between cancelling and asking again. The cancelled call must not come
// back to life beside the new one, which would give 30 twice.
TEST_F(RemoteAssetManagerTest, APictureThatIsCancelledAndWantedAgainComesOnce)
{
    GetImage("a.png");
    m_assets->CancelGetImage("a.png");
    GetImage("a.png");
    Serve(MakePng(30));
    if (m_server.HasCaller(100)) // the first request may have been on its way
        Serve(MakePng(30));
    EXPECT_TRUE(RunUntil([&] { return !m_images.empty(); }));
    m_world.Run(1);
    EXPECT_EQ(m_images, std::vector{30});
}

TEST_F(RemoteAssetManagerTest, OnlyDataFilesAge)
{
    // The files get their times from the system, so the engine's clock has to agree with it for
    // their age to make sense.
    engine::Clock::FollowSystem();
    engine::data::WriteFile("v2/dataFiles/sub/a", "");
    engine::data::WriteFile("v2/other", "");
    m_assets->CleanOldFiles("dataFiles", 6);
    EXPECT_EQ(engine::data::ListFiles("v2").size(), 2U);
    // Moves the clock seven days on, past the limit of six. The file in a subfolder of dataFiles
    // goes, while the equally old one outside it stays.
    engine::Clock::SetWall(engine::Clock::UnixMilliseconds() + 7 * 24 * 3600 * 1000LL);
    m_assets->CleanOldFiles("dataFiles", 6);
    const auto left = engine::data::ListFiles("v2");
    ASSERT_EQ(left.size(), 1U);
    EXPECT_EQ(left[0].path, "v2/other");
}

// --- bundles

struct Banner : engine::Owner {
    using Assets = common::RemoteAssetManager;

    // Without a view the error takes its place, so one vector shows who was answered and how.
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
        m_assets->LoadIMSAsset(m_assets->CdnBase(), m_path, m_version, &banner, &Banner::OnView);
    }
    bool HasAnswer(const Banner& banner)
    {
        return RunUntil([&] { return !banner.answers.empty(); });
    }

    // Each test has its own: bundles stay on disk.
    const std::string m_path =
        std::string(testing::UnitTest::GetInstance()->current_test_info()->name()) + ".bundle";
    const engine::content::BundleVersion m_version{"1"};
    // The view is named after its file, Banner.xml, so "Banner" as an answer means success. An
    // archive without such a file loads but gives an error.
    const std::string m_archive = MakeZip({{"cover.png", MakePng(9)}, {"Banner.xml", "<object/>"}});
    Banner m_first;
    Banner m_second;
};

// Three waiting calls share one download. A banner that asks twice while waiting is answered once
// and counts as one user.
TEST_F(MarketingTest, AllWhoWaitGetTheViewAndGiveItBack)
{
    LoadFor(m_first);
    LoadFor(m_first); // asks again
    LoadFor(m_second);
    // A bundle counts as loaded from the first request on, before the server has answered.
    EXPECT_TRUE(m_assets->IsBundleLoaded(m_path));
    Serve(m_archive);
    EXPECT_TRUE(HasAnswer(m_second));
    EXPECT_EQ(m_first.answers, std::vector<std::string>{"Banner"});
    EXPECT_EQ(m_second.answers, std::vector<std::string>{"Banner"});

    LoadFor(m_first);
    EXPECT_EQ(m_first.answers.size(), 2U) << "inside the call";
    // The users are the first banner, the second, and the first again after the load. The bundle
    // goes with the third unload, and one more unload than there are users must do no harm.
    for (int users = 3; users > 0; --users) {
        EXPECT_TRUE(m_assets->IsBundleLoaded(m_path)) << users;
        m_assets->UnloadBundle(m_path);
    }
    EXPECT_FALSE(m_assets->IsBundleLoaded(m_path));
    m_assets->UnloadBundle(m_path);
}

TEST_F(MarketingTest, AFailureReachesAllAndTheNextOneTriesAgain)
{
    LoadFor(m_first);
    LoadFor(m_second);
    Serve("", "404 Not Found");
    EXPECT_TRUE(HasAnswer(m_second));
    EXPECT_EQ(m_first.answers, std::vector<std::string>{"HTTP status 404"});
    EXPECT_FALSE(m_assets->IsBundleLoaded(m_path));

    // The failure is not remembered: the same path makes a new request, which Serve would
    // otherwise wait for in vain.
    LoadFor(m_first);
    Serve(MakeZip({{"cover.png", MakePng(9)}}));
    EXPECT_TRUE(RunUntil([&] { return m_first.answers.size() == 2; }));
    EXPECT_TRUE(m_first.answers.back().starts_with("The bundle has no view: "));
    // An archive without a view is given back at once, because no banner will ever unload it.
    EXPECT_FALSE(m_assets->IsBundleLoaded(m_path));
}

// The banner is destroyed while its load is under way, so the callback has no receiver. The bundle
// must then be released without anybody calling UnloadBundle.
TEST_F(MarketingTest, NothingStaysForABannerThatHasGone)
{
    {
        Banner gone;
        LoadFor(gone);
    }
    Serve(m_archive);
    EXPECT_TRUE(RunUntil([&] { return !m_assets->IsBundleLoaded(m_path); }));
}

TEST_F(MarketingTest, TheEndOfTheSessionLeavesOnlyAvatars)
{
    const auto background = engine::SceneObject::Make("background")->Add<common::BackgroundController>();
    // The prefix makes this a different bundle from the one at m_path, so the later LoadFor causes
    // a second request.
    m_assets->LoadAvatarBundle(m_assets->CdnBase(), "avatars" + m_path, m_version, &m_first,
                               &Banner::OnBundle);
    m_assets->LoadAvatarBundle(m_assets->CdnBase(), "avatars" + m_path, m_version, &m_second,
                               &Banner::OnBundle);
    Serve(m_archive);
    EXPECT_TRUE(HasAnswer(m_second));
    EXPECT_EQ(m_first.answers, m_second.answers);

    // Emptied, so that HasAnswer waits for the view and does not see the avatar answer.
    m_second.answers.clear();
    LoadFor(m_second);
    Serve(m_archive);
    EXPECT_TRUE(HasAnswer(m_second));
    background->ForceSessionTimeout();
    EXPECT_FALSE(m_assets->IsBundleLoaded(m_path));
    EXPECT_TRUE(m_assets->GetLoadedBundle("avatars" + m_path));
}

TEST_F(MarketingTest, ALoadTellsItsProgressAndCanBeStopped)
{
    std::vector<std::string> heard;
    const auto load = m_assets->LoadAssetBundle(
        m_assets->CdnBase(), m_path, m_version, m_assets.Get(),
        [&](const Assets::BundlePointer&, const std::string&) { heard.push_back("loaded"); },
        [&](float part) { heard.push_back(part == 0 ? "begun" : "going on"); },
        [&] { heard.push_back("stopped"); });
    // One frame is enough to report progress 0. The server never answers, so stopping meets a load
    // that is still open, and neither "loaded" nor further progress may follow.
    m_world.Step();
    load->Stop();
    m_world.Run(1);
    EXPECT_EQ(heard, (std::vector<std::string>{"begun", "stopped"}));
}

TEST_F(RemoteAssetManagerTest, AnAlbumWithoutACoverHasTheImageOfItsFooter)
{
    const std::map<std::string, std::string> content{
        {"/FakeGoods/fake_goods_files.json", "{}"},
        {"/AlbumFooter/album_footer_files.json", R"({"2": "footer.png"})"},
        {"/AlbumsArchive/albums_archive_files.json", R"({"5": "cover.png"})"},
        {"/AlbumFooter/footer.png", MakePng(20)},
        {"/AlbumsArchive/cover.png", MakePng(50)},
    };
    const auto files = engine::SceneObject::Make("files")->Add<DynamicFilesLoader>();
    const auto standIn = files->GetAlbumArchiveSprite(5, 2);
    // Five requests are due: three lists, then the two pictures they name. Their order is not
    // fixed, so each is answered by its path.
    for (size_t i = 0; i < content.size(); ++i) {
        RunUntil([this] { return m_server.HasCaller(0); });
        auto peer = m_server.Accept();
        const std::string request = peer.ReadHttpRequest();
        for (const auto& [path, body] : content)
            if (request.starts_with("GET " + path))
                peer.Write(Http(body));
    }
    const auto width = [&](int album, int asset) {
        return files->GetAlbumArchiveSprite(album, asset)->Size().x;
    };
    // Album 5 has a cover of its own, 50 wide, which goes before the footer of asset 2. Album 7
    // has none and gets that footer, 20 wide.
    EXPECT_TRUE(RunUntil([&] { return width(5, 2) == 50 && width(7, 2) == 20; }));
    EXPECT_EQ(files->GetAlbumArchiveSprite(2, 5), standIn) << "The lists number different things.";
}

TEST_F(RemoteAssetManagerTest, DynamicFilesHaveStandIns)
{
    const auto files = engine::SceneObject::Make("files")->Add<DynamicFilesLoader>();
    const auto standIn = files->GetFakeGoodSprite(7);
    EXPECT_TRUE(standIn);
    // The three lists come in any order.
    for (int i = 0; i < 3; ++i) {
        RunUntil([this] { return m_server.HasCaller(0); });
        auto peer = m_server.Accept();
        const bool isOfGoods = peer.ReadHttpRequest().starts_with("GET /FakeGoods/fake_goods_files.json");
        // A key that is no number is passed over, and an array in place of an object counts as an
        // empty list.
        const std::string list = isOfGoods ? R"({"7": "cup.png", "x": "y.png"})" : "[]";
        peer.Write(Http(list));
    }
    EXPECT_EQ(Serve(MakePng(44)), "GET /FakeGoods/cup.png HTTP/1.1");
    EXPECT_TRUE(RunUntil([&] { return files->GetFakeGoodSprite(7) != standIn; }));
    EXPECT_EQ(files->GetFakeGoodSprite(7)->Size().x, 44);
    EXPECT_EQ(files->GetFakeGoodSprite(8), standIn);

    // Without the content server, the last lists and the images in the cache are used.
    m_assets->SetCdnBase("http://127.0.0.1:1/");
    const auto later = engine::SceneObject::Make("later")->Add<DynamicFilesLoader>();
    EXPECT_TRUE(RunUntil([&] { return later->GetFakeGoodSprite(7) != standIn; }));
}

}
