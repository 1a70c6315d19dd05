/*
 * Packs small zip archives and checks what a bundle gives out of them, then how a loader fetches,
 * shares, stores and stops bundles. The loader tests share one rhythm: Load asks, one Step of the
 * world starts the work, Serve answers for the server, and Wait steps the world until the answers
 * have come in. A test without Serve shows that no download was needed, or that none could
 * succeed.
 */
#include "engine/bundles/BundleLoader.h"

#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"
#include "engine/sound/SoundClip.h"
#include "engine/ui/Image.h"
#include "server/net/MakeZip.h"
#include "support/LoopbackServer.h"
#include "support/MakePng.h"

#include <thread>

namespace engine::content {

namespace {

class BundleTest : public WorldTest {};

TEST_F(BundleTest, GivesItsThingsByNameAndInOrder)
{
    // The cut image keeps its first 40 bytes. A PNG's signature and header take 33, so the header
    // is whole and only the decoding fails. Its name is still listed, but it is missing from the
    // sprites.
    const Bundle bundle("album.bundle", MakeZip({{"z/cover.png", MakePng(30)},
                                                 {"Album.xml", "<object name=\"Album\"/>"},
                                                 {"a.png", MakePng(20)},
                                                 {"words.json", "[1]"},
                                                 {"broken.png", MakePng(9).substr(0, 40)}}));
    EXPECT_EQ(bundle.Name(), "album.bundle");
    EXPECT_EQ(bundle.EntryNames(), (std::vector<std::string>{"z/cover", "Album", "a", "words", "broken"}));
    ASSERT_EQ(bundle.Sprites().size(), 2U);
    EXPECT_EQ(bundle.Sprites()[0]->Size().x, 30);
    // Sprites keep the archive's order, so "a" comes second although it sorts first. Both ways
    // must lead to the same object.
    EXPECT_EQ(bundle.Sprite("a"), bundle.Sprites()[1]);
    EXPECT_EQ(bundle.Views().at(0)->Make()->Name(), "Album");
    EXPECT_EQ(bundle.Text("words"), "[1]");
    EXPECT_FALSE(bundle.Sprite("none"));
    EXPECT_FALSE(bundle.View("a")) << "an image is no view";
    EXPECT_TRUE(Logged("album.bundle: broken"));
}

TEST_F(BundleTest, ViewsFindWhatTheyNameInTheirBundleFirst)
{
    // Declared outside the block, because the view and its sprites must outlive the bundle they
    // came from.
    Ref<SceneObject> view;
    {
        const Bundle bundle("b",
                            MakeZip({{"Row.xml", "<image sprite=\"icon/coin\" name=\"Row\"/>"},
                                     {"List.xml", "<object><use template=\"Row\"/><use template=\"List\"/>"
                                                  "<image sprite=\"icon/gem\"/></object>"},
                                     {"icon/coin.png", MakePng(33)}}));
        view = bundle.View("List")->Make();
    }
    EXPECT_TRUE(Logged("no template \"List\"")) << "it uses itself";
    const auto images = view->GetAllBelow<ui::Image>();
    // One image comes from Row and one is List's own. The refused use of List adds none.
    ASSERT_EQ(images.size(), 2U);
    // 33 is the width of the bundle's own coin. The bundle has no gem, so that name falls through
    // to the shipped assets.
    EXPECT_EQ(images[0]->Sprite()->Size().x, 33);
    EXPECT_NE(images[1]->Sprite(), nullptr) << "a shipped one";
}

class BundleLoaderTest : public WorldTest {
protected:
    // The result may be dropped: the answer still reaches m_answers. Keep it only to stop the
    // load.
    std::shared_ptr<BundleLoad> Load(const std::string& address, const char* version = "1")
    {
        return m_loader.Load(address, BundleVersion(version),
                             [this](BundleAnswer answer) { m_answers.push_back(std::move(answer)); });
    }
    std::vector<BundleAnswer> Wait(size_t count)
    {
        // Gives up after 5000 rounds of at least a millisecond each, so a missing answer fails the
        // test instead of hanging it.
        for (int i = 0; i < 5000 && m_answers.size() < count; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            m_world.Step();
        }
        EXPECT_EQ(m_answers.size(), count);
        // After a timeout this fills up with empty answers, so that callers may index the result
        // even then.
        m_answers.resize(count);
        // Leaves the list empty, so the next Wait counts from zero.
        return std::exchange(m_answers, {});
    }
    void Serve(const std::string& body, const char* status = "200 OK")
    {
        m_server.AnswerHttp(Http(body, status));
    }

    net::LoopbackServer m_server;
    net::HttpClient m_client;
    // Members go in reverse order, so the loader ends before the client and the server.
    BundleLoader m_loader;
    std::vector<BundleAnswer> m_answers;
    std::string m_archive = MakeZip({{"words.txt", "hello"}});
};

TEST_F(BundleLoaderTest, SharesOneDownloadAndOneBundle)
{
    const std::string address = m_server.Address("/shared.bundle");
    Load(address);
    // The query plays no part in the sharing: both loads get one bundle from one answer of the
    // server.
    Load(address + "?v=1");
    m_world.Step();
    Serve(m_archive);
    const auto two = Wait(2);
    ASSERT_TRUE(two[0].bundle) << two[0].error;
    EXPECT_EQ(two[0].bundle->Name(), "shared.bundle");
    EXPECT_EQ(two[0].bundle, two[1].bundle);

    // "two" still holds the bundle, so this load gets the same one and the server sees no new
    // caller.
    Load(address);
    EXPECT_TRUE(m_answers.empty()) << "never inside the call";
    EXPECT_EQ(Wait(1)[0].bundle, two[0].bundle);
    EXPECT_FALSE(m_server.HasCaller(50));
}

TEST_F(BundleLoaderTest, KeepsVersionsOnDisk)
{
    const std::string address = m_server.Address("/kept.bundle");
    EXPECT_FALSE(BundleLoader::IsCached(address, BundleVersion("1")));
    Load(address);
    m_world.Step();
    Serve(m_archive);
    Wait(1); // and drop the pointer
    EXPECT_TRUE(BundleLoader::IsCached(address, BundleVersion("1")));
    EXPECT_FALSE(BundleLoader::IsCached(address, BundleVersion("2")));
    // Nothing is served this time, so the text can only come from the disk.
    Load(address);
    EXPECT_EQ(Wait(1)[0].bundle->Text("words"), "hello");
    EXPECT_TRUE(BundleLoader::IsCached("http://127.0.0.1:1/kept.bundle", BundleVersion("1")))
        << "A server on this machine has another port at each start.";
    EXPECT_FALSE(BundleLoader::IsCached("http://127.0.0.2:1/kept.bundle", BundleVersion("1")));

    BundleLoader::ForgetAllVersions(address);
    EXPECT_FALSE(BundleLoader::IsCached(address, BundleVersion("1")));
}

TEST_F(BundleLoaderTest, OldBundlesMakeRoomForNewOnes)
{
    data::WriteFile("bundles/spring/1", m_archive);
    // The file bears the real time of writing, so the clock moves instead: 61 days are 5,270,400
    // seconds, times 1000 for SetWall.
    Clock::SetWall((data::WrittenAt("bundles/spring/1")->UnixSeconds() + 61 * 24 * 3600) * 1000);
    Load(m_server.Address("/summer.bundle"));
    m_world.Step();
    Serve(m_archive);
    EXPECT_TRUE(Wait(1).front().bundle);
    // Storing the new bundle is what clears the old one away.
    EXPECT_FALSE(data::ReadFile("bundles/spring/1"));
    EXPECT_TRUE(BundleLoader::IsCached(m_server.Address("/summer.bundle"), BundleVersion("1")));
}

TEST_F(BundleLoaderTest, StopsEachLoadOnItsOwn)
{
    const std::string address = m_server.Address("/stopped.bundle");
    const auto first = Load(address);
    Load(address);
    m_world.Step();
    first->Stop();
    // A second Stop must not lead to a second answer. Wait(1) would count it.
    first->Stop();
    EXPECT_TRUE(m_answers.empty());
    EXPECT_TRUE(Wait(1)[0].stopped);
    // The other load still wants the download, so it went on and can be answered.
    Serve(m_archive);
    EXPECT_TRUE(Wait(1)[0].bundle);

    // When no load is left the download ends, and the next load starts a new one.
    const std::string other = m_server.Address("/other.bundle");
    const auto alone = Load(other);
    m_world.Step();
    // Takes the first download's connection, so that Serve below meets the second one.
    auto peer = m_server.Accept();
    alone->Stop();
    Load(other);
    EXPECT_TRUE(Wait(1)[0].stopped);
    Serve(m_archive);
    EXPECT_TRUE(Wait(1)[0].bundle);
}

TEST_F(BundleLoaderTest, TakesItsLoadsWithIt)
{
    std::weak_ptr<BundleLoad> load;
    {
        BundleLoader ending;
        load = ending.Load("Album/none.bundle", BundleVersion("1"), {});
    }
    // Anything the loader had left behind in the world would run now, after its end.
    m_world.Step();
    EXPECT_TRUE(load.expired());
}

TEST_F(BundleLoaderTest, DropsABundleFromTheCacheWhenAnEntryProvesDamaged)
{
    const std::string address = m_server.Address("/damaged.bundle");
    Load(address);
    m_world.Step();
    // The archive is sound and so is the image's header, so the load succeeds. Only asking for the
    // sprite brings out the damage.
    Serve(MakeZip({{"cover.png", MakePng(9).substr(0, 40)}}));
    EXPECT_FALSE(Wait(1)[0].bundle->Sprite("cover"));
    EXPECT_FALSE(BundleLoader::IsCached(address, BundleVersion("1")));
}

TEST_F(BundleLoaderTest, FetchesABundleAgainWhoseFileInTheCacheIsDamaged)
{
    const std::string address = m_server.Address("/cut.bundle");
    Load(address);
    m_world.Step();
    Serve(m_archive);
    Wait(1);
    // The bundle's pointer is already dropped, so the next load has to read these cut files.
    for (const auto& file : data::ListFiles("bundles"))
        data::WriteFile(file.path, m_archive.substr(0, 40));

    Load(address);
    m_world.Step();
    Serve(m_archive);
    EXPECT_TRUE(Wait(1)[0].bundle);
    EXPECT_TRUE(BundleLoader::IsCached(address, BundleVersion("1")));
}

TEST_F(BundleLoaderTest, ReportsWhatCannotBeLoaded)
{
    const std::string address = m_server.Address("/bad.bundle");
    Load(address);
    m_world.Step();
    Serve("<html>Not here</html>");
    EXPECT_EQ(Wait(1)[0].error, "This is no zip archive.");
    EXPECT_FALSE(BundleLoader::IsCached(address, BundleVersion("1"))) << "the next load tries again";

    // The same address again: the failure before must not have been kept.
    Load(address);
    m_world.Step();
    Serve("gone", "404 Not Found");
    EXPECT_EQ(Wait(1)[0].error, "HTTP status 404");

    // Neither address names a server, yet each load must still end in an answer.
    Load("Album/none.bundle");
    Load("../secret.bundle");
    for (const auto& answer : Wait(2))
        EXPECT_FALSE(answer.error.empty());
}

}

}
