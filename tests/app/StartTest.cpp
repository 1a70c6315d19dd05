/*
 * Starts the whole game three times against a local server and judges each start by the requests
 * the server received and the lines that were logged. The constructor writes a configuration that
 * leads to the server and deletes the preferences and the "v2" files, so the first start finds
 * nothing stored. What one start leaves on disk is meant for the next, so the order of the three
 * matters.
 */
#include "support/TemporaryFolder.h"

#include "app/Game.h"
#include "common/base/Deployment.h"
#include "common/content/RemoteAssetManager.h"
#include "common/services/LocalDataController.h"
#include "engine/content/Assets.h"
#include "engine/core/Console.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "server/LocalServer.h"

#include <fstream>

using common::LocalDataController;
using common::RemoteAssetManager;
using engine::console::Level;
using engine::data::Json;
using engine::data::Preferences;

namespace {

// The whole program with a server, from its start to the first screen.
class StartTest : public testing::Test {
protected:
    StartTest()
    {
        engine::content::SetAssetsFolder(AssetsFolder);
        m_options.width = 480;
        m_options.height = 270;
        m_options.config = m_folder.path + "/deployment.json";
        m_options.data = m_folder.path;
        m_options.script = "played here";
        Json configuration = Json::Parse(engine::content::ReadAsset("config/deployment.json").value());
        // The server's members are set over the shipped configuration, so a key the server does
        // not name keeps its shipped value.
        for (const auto& [key, value] : server.Deployment().Members())
            configuration.Set(key, value);
        // The unnamed stream closes at the end of this statement, so the file is complete before a
        // game reads it.
        std::ofstream(m_options.config) << configuration.Write();
        Preferences::Instance().DeleteAll();
        engine::data::DeleteFile("v2");
        engine::console::SetSink([this](Level level, const std::string& line) {
            log += line + "\n";
            errors += level == Level::Error;
        });
    }
    ~StartTest() override
    {
        // The sink holds a pointer to this test and must go before the log does.
        engine::console::SetSink({});
        common::Deployment::Current() = {};
    }

    void Start(const std::function<void()>& look)
    {
        log.clear();
        errors = 0;
        // Drops what earlier starts requested, so that Requests counts this start alone.
        server.TakeReceived();
        app::Game game(m_options);
        game.Play("0 wait Table");
        // The checks run while the game is still alive, because they ask its services.
        look();
    }
    int Requests(std::string_view path)
    {
        return int(std::ranges::count(server.TakeReceived(), path, &server::LocalServer::Received::path));
    }

    server::LocalServer server;
    std::string log;
    int errors = 0;

private:
    TemporaryFolder m_folder;
    app::Options m_options;
};

TEST_F(StartTest, EveryStartLeadsToTheFirstScreen)
{
    constexpr const char* splash = "/content/Splash/splash_config.json";
    Start([&] {
        EXPECT_EQ(Requests(splash), 0) << "nothing holds up the first start";
        EXPECT_TRUE(LocalDataController::Instance()->GetSettingAsBool("ActivateLogFile", false));
        EXPECT_NE(log.find("The remote settings are fetched"), log.npos);
        EXPECT_EQ(errors, 0) << log;
    });
    Start([&] {
        EXPECT_EQ(Requests(splash), 1);
        EXPECT_TRUE(RemoteAssetManager::Instance()->BgSprite());
        EXPECT_EQ(errors, 0) << log;
    });

    // The picture is on disk by now. Its name is not: the server is asked until it answers well.
    server.Inject({.where = splash, .status = 503});
    server.Inject({.where = splash, .cut = true});
    server.Inject({.where = splash, .reply = "{rubbish"});
    Start([&] {
        // Three bad answers and the good one after them make 4 requests, and the three failures
        // log one error each.
        EXPECT_EQ(Requests(splash), 4);
        EXPECT_NE(log.find("from DISK: v2/Splash"), log.npos) << log;
        EXPECT_EQ(errors, 3) << log;
    });
}

}
