/*
 * Checks the log: the lines kept in memory, their sending to the server and the file that tells of
 * a crash. Messages go in through the free functions or the logger, and come out through
 * GetListLog, the SendLoggingData event or datalog.txt. The settings govern sending and the file,
 * so nothing is sent and no file is written before they are loaded. While a round is logged, a
 * stall is reported after a time without a reset.
 */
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
        m_logger = engine::SceneObject::Make("logger")->Add<LoggerController>();
        LoggerController::SendLoggingData.Add(
            &m_owner, [this](const std::string& type, const std::string& log, const auto&) {
                m_sent.push_back(type);
                m_lastLog = log;
            });
    }

    engine::Owner m_owner;

    std::vector<std::string> Lines() const
    {
        auto lines = engine::data::Split(m_logger->GetListLog(), "\n");
        // The text ends with a line break, so the split leaves an empty piece at the end.
        lines.pop_back();
        return lines;
    }

    engine::Ref<LoggerController> m_logger;
    std::vector<std::string> m_sent;
    std::string m_lastLog;
};

}

TEST_F(LoggerTest, KeepsFormattedLinesAndTheNewestOnly)
{
    // 1,700,000,000 seconds after the start of 1970 it is 22:13:20 UTC, and the 123 milliseconds
    // follow.
    engine::Clock::SetWall(1'700'000'000'123);
    LogWarning("Low Memory Warning");
    EXPECT_EQ(m_logger->GetListLog(), "22:13:20.123 - Warning - General - Low Memory Warning\n");
    Log("offer", Module::IMS);
    Log("", Module::Game);
    EXPECT_EQ(Lines().size(), 1u) << "offers and nothing at all are not kept";
    EXPECT_TRUE(Logged("offer"));

    m_logger->LogErrorOnce("broken");
    m_logger->LogErrorOnce("broken");
    EXPECT_EQ(Lines().size(), 2u);

    for (int i = 0; i < 1000; ++i)
        Log(std::to_string(i));
    // Of 1002 lines the newest 999 stay: the warning, the error and 0 have gone, and 1 comes
    // first.
    EXPECT_EQ(Lines().size(), 999u);
    EXPECT_TRUE(Lines().front().ends_with("General - 1"));
}

TEST_F(LoggerTest, LongTextsAreCutBetweenLetters)
{
    Log(std::string(20'000, 'x'));
    const auto lines = Lines();
    // 8000 + 8000 + 4000 letters.
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(std::ranges::count(lines[0], 'x'), 8000);
    EXPECT_EQ(std::ranges::count(lines[2], 'x'), 4000);

    Load(Json::Object({{"logMaxLineSize", 100}}));
    const std::string before(99, 'y');
    std::string text = before;
    // The limit counts bytes. The card takes four in UTF-8, from the 100th on, so the line ends
    // before it with 99.
    Log((text += "🂡").append(20'000, 'y'));
    EXPECT_TRUE(Lines().back().ends_with("General - " + before));
}

TEST_F(LoggerTest, SendsTheTypesThatTheSettingsWant)
{
    m_logger->SendLogDataToServer("User", "before the settings");
    EXPECT_TRUE(m_sent.empty());
    Load(Json::Object({{"ClientLogTypesToSend", "Crash,User"}}));
    // The type need not be listed in full: User in the setting covers it.
    m_logger->SendLogDataToServer("UserAsked", "sent from button");
    m_logger->SendLogDataToServer("GameStalled", "not sent");
    EXPECT_EQ(m_sent, std::vector<std::string>{"UserAsked"});
    EXPECT_TRUE(m_lastLog.ends_with("Warning - General - sent from button\n"));
    EXPECT_TRUE(Lines().back().ends_with("not sent"));
}

TEST_F(LoggerTest, WithoutASettingAllTypesAreSent)
{
    Load(Json::Object());
    m_logger->SendLogDataToServer("NoLobby10Sec", "");
    EXPECT_EQ(m_sent, std::vector<std::string>{"NoLobby10Sec"});
}

TEST_F(LoggerTest, ARoundIsOnDiskUntilTheMatchEnds)
{
    m_logger->StartGameLogging();
    Log("not agreed yet");
    EXPECT_FALSE(ReadFile("datalog.txt"));

    Load(Json::Object({{"ActivateLogFile", true}, {"TimeUntilStall", 5}}));
    m_logger->CheckGameCrashLog();
    Log("in the lobby");
    m_logger->StartGameLogging();
    Log("move", Module::Game);
    m_world.OnBackground.Raise();
    auto lines = engine::data::Split(*ReadFile("datalog.txt"), "\n");
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_TRUE(lines[0].ends_with(" - Log - Game - move"));
    EXPECT_TRUE(lines[1].ends_with(" - Log  - Game - Application Paused"));

    m_world.Run(4);
    m_logger->GameLoggingReset();
    // 8 seconds since the start, but 4 since the reset, which is below the limit of 5.
    m_world.Run(4);
    EXPECT_TRUE(m_sent.empty());
    m_world.Run(8);
    EXPECT_EQ(m_sent, std::vector<std::string>{"GameStalled"}) << "once";

    m_logger->StartGameLogging();
    EXPECT_EQ(ReadFile("datalog.txt"), "");
    Log("last move", Module::Game);
    m_logger->StopGameLogging();
    EXPECT_EQ(ReadFile("datalog.txt"), "");
    // Longer than the limit again, yet the watch for a stall ended with the round.
    m_world.Run(8);
    EXPECT_EQ(m_sent.size(), 1u);
}

TEST_F(LoggerTest, TheNextStartReportsACrash)
{
    struct Case {
        const char* log;
        int secondsLater;
        bool reported;
    };
    // A report needs more than one line, in a file that is neither older than about two minutes
    // nor from the future.
    const Case cases[] = {
        {"move\nmove\n", 60, true},
        {"move\nmove\n", 121, false},
        {"move\nmove\n", -3600, false},
        {"move\n", 60, false},
        {"", 60, false},
    };
    Load(Json::Object({{"ActivateLogFile", true}}));
    for (const auto& [log, secondsLater, reported] : cases) {
        m_sent.clear();
        engine::data::WriteFile("datalog.txt", log);
        // The file's time comes from the disk, so the wall clock is set relative to it, in
        // milliseconds.
        engine::Clock::SetWall((engine::data::WrittenAt("datalog.txt")->UnixSeconds() + secondsLater) * 1000);
        m_logger->CheckGameCrashLog();
        EXPECT_EQ(m_sent, reported ? std::vector<std::string>{"CrashReport"} : std::vector<std::string>())
            << log << secondsLater;
        EXPECT_EQ(ReadFile("datalog.txt"), "");
    }
}

TEST_F(LoggerTest, AFullDiskStopsOnlyTheFile)
{
    Load(Json::Object({{"ActivateLogFile", true}}));
    m_logger->CheckGameCrashLog();
    m_logger->StartGameLogging();
    engine::data::DeleteFile("datalog.txt");
    // A folder takes the file's name, so that writing to it fails.
    engine::data::WriteFile("datalog.txt/folder", "in the way");
    Log("move", Module::Game);
    EXPECT_TRUE(Logged("Cannot write"));
    Log("move on", Module::Game);
    EXPECT_TRUE(Lines().back().ends_with("move on"));
}
