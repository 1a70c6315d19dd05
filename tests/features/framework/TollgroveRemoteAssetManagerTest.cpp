/*
 * Runs the asset loader against a server on the same machine that gives prepared answers. Finish
 * hands out one answer for each request and then waits for the load, so the list of answers also
 * fixes how many requests a load makes. With an empty list the load must end without any request.
 */
#include "features/framework/content/TollgroveRemoteAssetManager.h"

#include "common/services/SettingsTest.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"
#include "server/net/MakeZip.h"
#include "support/LoopbackServer.h"
#include "support/MakePng.h"

namespace features {

namespace {

class TollgroveRemoteAssetManagerTest : public SettingsTest {
protected:
    // Gives the server's answers, and returns the first lines of the requests and then what the task returns.
    template <class T>
    T Finish(Task<T> task, const std::vector<std::string>& answers)
    {
        // An answer too many fails here for want of a caller, and one too few leaves the load
        // unfinished below. m_asked is overwritten each time, so it ends as the first line of the
        // last request.
        for (const std::string& answer : answers) {
            EXPECT_TRUE(RunUntil([this] { return m_server.HasCaller(0); }));
            m_asked = m_server.AnswerHttp(answer);
            m_asked.resize(m_asked.find('\r'));
        }
        std::optional<T> result;
        const auto take = [](const engine::Owner&, Task<T> task, std::optional<T>& result) -> Task<> {
            result = co_await task;
        };
        const auto taken = take(m_loader, task, result);
        EXPECT_TRUE(RunUntil([&] { return taken.IsDone(); }));
        return result.value_or(T());
    }

    // Declared before the loader, which is built with its address.
    engine::net::LoopbackServer m_server;
    engine::net::HttpClient m_client;
    engine::content::BundleLoader m_bundles;
    TollgroveRemoteAssetManager m_loader{m_server.Address("/cdn/")};
    std::string m_asked;
};

}

// Unreadable JSON costs a try just as a 404 does, and after the third the load fails.
TEST_F(TollgroveRemoteAssetManagerTest, TriesAFileThreeTimes)
{
    const std::string good = Http("{\"a\":1}");
    const std::string bad = Http("{");
    EXPECT_EQ(Finish(m_loader.LoadJSON("x/a.json"), {bad, Http("", "404 Not Found"), good}).reply.Write(),
              "{\"a\":1}");
    EXPECT_EQ(m_asked, "GET /cdn/x/a.json HTTP/1.1");
    EXPECT_FALSE(Finish(m_loader.LoadJSON("a.json"), {bad, bad, bad}).Succeeded());

    engine::Clock::SetWall(1'700'000'000'000);
    // The slash at the front is not doubled. The number after c counts ticks of 100 nanoseconds
    // from the year 1: 621'355'968'000'000'000 up to 1970, plus 1'700'000'000 seconds times
    // 10'000'000.
    Finish(m_loader.LoadJSON("/a.json", {.antiCache = true}), {good});
    EXPECT_EQ(m_asked, "GET /cdn/a.json?c=638355968000000000 HTTP/1.1");
    TollgroveRemoteAssetManager homeless;
    EXPECT_FALSE(Finish(homeless.LoadJSON("a.json"), {}).Succeeded());
}

TEST_F(TollgroveRemoteAssetManagerTest, KeepsImagesInsideItsFolder)
{
    const std::string image = Http(MakePng(30));
    EXPECT_EQ(Finish(m_loader.LoadSprite("icons/a.png"), {image})->Size().x, 30);
    EXPECT_EQ(Finish(m_loader.LoadSprite("icons/a.png"), {})->Size().x, 30) << "from the disk";
    // antiCache passes over the stored image but replaces it: the next plain load finds the width
    // 31 without a request.
    Finish(m_loader.LoadSprite("icons/a.png", {.antiCache = true}), {Http(MakePng(31))});
    EXPECT_EQ(Finish(m_loader.LoadSprite("icons/a.png"), {})->Size().x, 31);

    // The image is still delivered, but a path that leads out of the folder must not be written.
    EXPECT_TRUE(Finish(m_loader.LoadSprite("../a.png"), {image}));
    EXPECT_FALSE(engine::data::ReadFile("a.png"));
    // A picture of 4 pixels is refused after a single answer, without another try.
    EXPECT_FALSE(Finish(m_loader.LoadSprite("none.png"), {Http(MakePng(4))}));
    EXPECT_EQ(engine::data::ListFiles("v2").size(), 1u);
}

// With antiCache neither load may use the disk, so the second can end without an answer only by
// sharing the first one's download. Once that is over, a new load asks the server again.
TEST_F(TollgroveRemoteAssetManagerTest, LoadsThatOverlapShareOneDownload)
{
    const auto first = m_loader.LoadSprite("a.png", {.antiCache = true});
    const auto second = m_loader.LoadSprite("a.png", {.antiCache = true});
    const auto sprite = Finish(first, {Http(MakePng(30))});
    EXPECT_TRUE(sprite);
    EXPECT_EQ(Finish(second, {}), sprite);
    EXPECT_EQ(Finish(m_loader.LoadSprite("a.png", {.antiCache = true}), {Http(MakePng(31))})->Size().x, 31);
}

// The key is the file's name without folder and ending, so the two images called dice clash. The
// object of that name has another type and is kept beside the sprite. An error status and an
// unreadable bundle both cost a try.
TEST_F(TollgroveRemoteAssetManagerTest, BuildsASkinFromABundle)
{
    const std::string bundle = MakeZip({{"lounge/dice.png", MakePng(9)},
                                        {"old/dice.png", MakePng(8)},
                                        {"lounge/dice.xml", "<object name='Dice'/>"}});
    const auto skin = Finish(m_loader.LoadFeatureSkin("skin.bundle"),
                             {Http("", "503 Busy"), Http("rubbish"), Http(bundle)});
    ASSERT_TRUE(skin);
    ASSERT_EQ(skin->sprites.size(), 1u);
    EXPECT_EQ(skin->sprites.at("dice")->Size().x, 9) << "the first one stays";
    EXPECT_EQ(skin->gameObjects.count("dice"), 1u);
    EXPECT_TRUE(Logged("The skin has two things called dice of the type Sprite"));

    const std::string missing = Http("", "404 Not Found");
    EXPECT_FALSE(Finish(m_loader.LoadFeatureSkin("missing.bundle"), {missing, missing, missing}));
}

}
