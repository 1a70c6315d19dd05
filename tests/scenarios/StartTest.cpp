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
        return int(std::ranges::count(server.TakeReceived(), path, &server::LocalServer::Received::path));
    }
};

TEST_F(Start, EveryStartLeadsToTheFirstScreen)
{
    constexpr const char* splash = "/content/Splash/splash_config.json";
    game.Start({.isNew = true});
    game.Wait("WelcomeOverlay");
    EXPECT_EQ(Requests(splash), 0) << "nothing holds up the first start";
    EXPECT_TRUE(common::LocalDataController::Instance()->GetSettingAsBool("ActivateLogFile", false));
    EXPECT_PRED_FORMAT2(IsSubstring, "The remote settings are fetched", game.Log());

    game.Restart();
    game.Wait("WelcomeOverlay");
    EXPECT_EQ(Requests(splash), 1);
    EXPECT_TRUE(common::RemoteAssetManager::Instance()->BgSprite());
    EXPECT_EQ(game.TakeProblems(), std::vector<std::string>());

    // The image is on disk by now. Its name is not: the server is asked until it answers well.
    server.Inject({.where = splash, .status = 503});
    server.Inject({.where = splash, .cut = true});
    server.Inject({.where = splash, .reply = "{rubbish"});
    game.Restart();
    game.Wait("WelcomeOverlay");
    EXPECT_EQ(Requests(splash), 4);
    EXPECT_PRED_FORMAT2(IsSubstring, "from DISK: v2/Splash", game.Log());
    EXPECT_EQ(game.TakeProblems().size(), 3U);
}

TEST_F(Start, AGuestLearnsThatNothingCanBeSaved)
{
    game.Start({.isNew = true});
    for (const std::string file : {"preferences.json", "device_id.copy"}) {
        engine::data::DeleteFile(file);
        engine::data::WriteFile(file + "/in the way", "");
    }
    game.Wait("MessagePopup", "Your progress can't be saved*", 60);
    game.Run(1);
    game.Screenshot("NothingCanBeSaved");
    game.Click("MessagePopup/[OK]");
    game.Wait("Table/Header", 60);
}

}
