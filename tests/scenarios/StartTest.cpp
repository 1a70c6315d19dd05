/*
 * Starts and restarts the game against the test server and checks what it loads on the way and how
 * it copes with bad answers and with a disk that takes no files. The evidence is the requests the
 * server has received, the log and the reported problems. Counting requests empties the server's
 * list, so each count covers the time since the one before.
 */
#include "support/Scenario.h"

#include "common/content/RemoteAssetManager.h"
#include "common/services/LocalDataController.h"
#include "engine/data/Files.h"

namespace {

using testing::IsSubstring;

class Start : public Scenario {
protected:
    int Requests(std::string_view path)
    {
        return int(std::ranges::count(m_server.TakeReceived(), path, &server::LocalServer::Received::path));
    }
};

TEST_F(Start, EveryStartLeadsToTheFirstScreen)
{
    constexpr const char* splash = "/content/Splash/splash_config.json";
    m_game.Start({.isNew = true});
    m_game.Wait("WelcomeOverlay");
    EXPECT_EQ(Requests(splash), 0) << "nothing holds up the first start";
    EXPECT_TRUE(common::LocalDataController::Instance()->GetSettingAsBool("ActivateLogFile", false));
    EXPECT_PRED_FORMAT2(IsSubstring, "The remote settings are fetched", m_game.Log());

    m_game.Restart();
    m_game.Wait("WelcomeOverlay");
    EXPECT_EQ(Requests(splash), 1);
    EXPECT_TRUE(common::RemoteAssetManager::Instance()->BgSprite());
    EXPECT_EQ(m_game.TakeProblems(), std::vector<std::string>());

    // The image is on disk by now. Its name is not: the server is asked until it answers well.
    m_server.Inject({.where = splash, .status = 503});
    m_server.Inject({.where = splash, .cut = true});
    m_server.Inject({.where = splash, .reply = "{rubbish"});
    m_game.Restart();
    m_game.Wait("WelcomeOverlay");
    // Three spoilt answers and then the good one: 3 + 1 requests.
    EXPECT_EQ(Requests(splash), 4);
    const std::string version = m_server.Deployment()["contentVersion"].Text();
    EXPECT_PRED_FORMAT2(IsSubstring, "Reading a cached image: " + version + "/Splash", m_game.Log());
    EXPECT_EQ(m_game.TakeProblems().size(), 3U);
}

TEST_F(Start, AGuestLearnsThatNothingCanBeSaved)
{
    m_game.Start({.isNew = true});
    for (const std::string file : {"preferences.json", "device_id.copy"}) {
        engine::data::DeleteFile(file);
        // Writing a file below this name turns the name itself into a folder, so the game can no
        // longer write a file there.
        engine::data::WriteFile(file + "/in the way", "");
    }
    m_game.Wait("MessagePopup", "Your progress can't be saved*", 60);
    m_game.Run(1);
    m_game.Screenshot("NothingCanBeSaved");
    m_game.Click("MessagePopup/[OK]");
    m_game.Wait("Table/Header", 60);
}

}
