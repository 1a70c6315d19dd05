#include "common/services/LoggerController.h"

#include "SettingsTest.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"

using common::Log;
using common::LoggerController;
using common::LogWarning;
using common::Module;
using engine::data::Json;
using engine::data::ReadFile;

namespace {

class LoggerTest : public SettingsTest {
protected:
    LoggerTest()
    {
        engine::data::DeleteFile("datalog.txt");
        logger = engine::SceneObject::Make("logger")->Add<LoggerController>();
        LoggerController::SendLoggingData.Add(&owner,
                                              [this](const std::string& type, const std::string& log) {
                                                  sent.push_back(type);
                                                  lastLog = log;
                                              });
    }

    engine::Owner owner;

    std::vector<std::string> Lines() const
    {
        auto lines = engine::data::Split(logger->GetListLog(), "\n");
        lines.pop_back();
        return lines;
    }

    engine::Ref<LoggerController> logger;
    std::vector<std::string> sent;
    std::string lastLog;
};

}

TEST_F(LoggerTest, KeepsFormattedLinesAndTheNewestOnly)
{
    engine::Clock::SetWall(1'700'000'000'123);
    LogWarning("Low Memory Warning");
    EXPECT_EQ(logger->GetListLog(), "22:13:20.123 - Warning - General - Low Memory Warning\n");
    Log("offer", Module::IMS);
    Log("", Module::Game);
    EXPECT_EQ(Lines().size(), 1u) << "offers and nothing at all are not kept";
    EXPECT_TRUE(Logged("offer"));

    logger->LogErrorOnce("broken");
    logger->LogErrorOnce("broken");
    EXPECT_EQ(Lines().size(), 2u);

    for (int i = 0; i < 1000; ++i)
        Log(std::to_string(i));
    EXPECT_EQ(Lines().size(), 999u);
    EXPECT_TRUE(Lines().front().ends_with("General - 1"));
}

TEST_F(LoggerTest, LongTextsAreCutBetweenLetters)
{
    Log(std::string(20'000, 'x'));
    const auto lines = Lines();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(std::ranges::count(lines[0], 'x'), 8000);
    EXPECT_EQ(std::ranges::count(lines[2], 'x'), 4000);

    Load(Json::Object({{"logMaxLineSize", 100}}));
    const std::string before(99, 'y');
    std::string text = before;
    Log((text += "🂡").append(20'000, 'y'));
    EXPECT_TRUE(Lines().back().ends_with("General - " + before));
}

TEST_F(LoggerTest, SendsTheTypesThatTheSettingsWant)
{
    logger->SendLogDataToServer("User", "before the settings");
    EXPECT_TRUE(sent.empty());
    Load(Json::Object({{"ClientLogTypesToSend", "Crash,User"}}));
    logger->SendLogDataToServer("UserAsked", "sent from button");
    logger->SendLogDataToServer("GameStalled", "not sent");
    EXPECT_EQ(sent, std::vector<std::string>{"UserAsked"});
    EXPECT_TRUE(lastLog.ends_with("Warning - General - sent from button\n"));
    EXPECT_TRUE(Lines().back().ends_with("not sent"));
}

TEST_F(LoggerTest, WithoutASettingAllTypesAreSent)
{
    Load(Json::Object());
    logger->SendLogDataToServer("NoLobby10Sec", "");
    EXPECT_EQ(sent, std::vector<std::string>{"NoLobby10Sec"});
}

TEST_F(LoggerTest, ARoundIsOnDiskUntilTheMatchEnds)
{
    logger->StartGameLogging();
    Log("not agreed yet");
    EXPECT_FALSE(ReadFile("datalog.txt"));

    Load(Json::Object({{"ActivateLogFile", true}, {"TimeUntilStall", 5}}));
    logger->CheckGameCrashLog();
    Log("in the lobby");
    logger->StartGameLogging();
    Log("move", Module::Game);
    world.OnBackground.Raise();
    auto lines = engine::data::Split(*ReadFile("datalog.txt"), "\n");
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_TRUE(lines[0].ends_with(" - Log - Game - move"));
    EXPECT_TRUE(lines[1].ends_with(" - Log  - Game - Application Paused"));

    world.Run(4);
    logger->GameLoggingReset();
    world.Run(4);
    EXPECT_TRUE(sent.empty());
    world.Run(8);
    EXPECT_EQ(sent, std::vector<std::string>{"GameStalled"}) << "once";

    logger->StartGameLogging();
    EXPECT_EQ(ReadFile("datalog.txt"), "");
    Log("last move", Module::Game);
    logger->StopGameLogging();
    EXPECT_EQ(ReadFile("datalog.txt"), "");
    world.Run(8);
    EXPECT_EQ(sent.size(), 1u);
}

TEST_F(LoggerTest, TheNextStartReportsACrash)
{
    struct Case {
        const char* log;
        int secondsLater;
        bool reported;
    };
    const Case cases[] = {
        {"move\nmove\n", 60, true},
        {"move\nmove\n", 121, false},
        {"move\nmove\n", -3600, false},
        {"move\n", 60, false},
        {"", 60, false},
    };
    Load(Json::Object({{"ActivateLogFile", true}}));
    for (const auto& [log, secondsLater, reported] : cases) {
        sent.clear();
        engine::data::WriteFile("datalog.txt", log);
        engine::Clock::SetWall((engine::data::WrittenAt("datalog.txt")->UnixSeconds() + secondsLater) * 1000);
        logger->CheckGameCrashLog();
        EXPECT_EQ(sent, reported ? std::vector<std::string>{"CrashReport"} : std::vector<std::string>())
            << log << secondsLater;
        EXPECT_EQ(ReadFile("datalog.txt"), "");
    }
}

TEST_F(LoggerTest, AFullDiskStopsOnlyTheFile)
{
    Load(Json::Object({{"ActivateLogFile", true}}));
    logger->CheckGameCrashLog();
    logger->StartGameLogging();
    engine::data::DeleteFile("datalog.txt");
    engine::data::WriteFile("datalog.txt/folder", "in the way");
    Log("move", Module::Game);
    EXPECT_TRUE(Logged("Cannot write"));
    Log("move on", Module::Game);
    EXPECT_TRUE(Lines().back().ends_with("move on"));
}
