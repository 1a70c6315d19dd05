/*
 * Checks that the logger puts the time and the calling method before a message and keeps its level
 * on the device. Speak logs at three levels, and the tests compare what reaches the console and a
 * listener with what the least level lets through.
 */
#include "features/framework/util/TollgroveLogger.h"

#include "engine/WorldTest.h"
#include "engine/data/Files.h"

namespace features {

namespace {

class TollgroveLoggerTest : public WorldTest {
protected:
    // The least level is static and would otherwise stay Off for the tests that follow.
    ~TollgroveLoggerTest() override { TollgroveLogger::SetMinLoggingLevel(LoggingLevel::Info); }

    void Speak()
    {
        TollgroveLogger::Debug("quiet");
        TollgroveLogger::InfoFormat("{0} of {1}", 3, "five");
        // Even from within a lambda the log must name Speak, the method around it.
        const auto inside = [] { TollgroveLogger::Fatal("loud"); };
        inside();
    }
};

}

TEST_F(TollgroveLoggerTest, NamesTheTimeAndTheCaller)
{
    engine::Clock::SetLocalOffset(3600);
    // This moment is 15:06:40 UTC, and the offset of 3600 seconds makes it 16:06:40.
    engine::Clock::SetWall(1'750'000'000'000);
    std::string heard;
    engine::Owner listener;
    TollgroveLogger::OnLog().Add(&listener, [&](const std::string& text, LoggingLevel level) {
        heard += text + ":" + engine::data::ToText(level) + " ";
    });
    Speak();
    EXPECT_EQ(m_console, (std::vector<std::string>{"[16:06:40] TollgroveLoggerTest:Speak 3 of five",
                                                   "[16:06:40] TollgroveLoggerTest:Speak loud"}));
    // Listeners get the text without its arguments filled in, unlike the console.
    EXPECT_EQ(heard, "{0} of {1}:Info loud:Fatal ");

    m_console.clear();
    TollgroveLogger::SetMinLoggingLevel(LoggingLevel::Off);
    Speak();
    EXPECT_TRUE(m_console.empty());
}

TEST_F(TollgroveLoggerTest, KeepsTheLevelOnTheDevice)
{
    TollgroveLoggerPersistence::SetPersistentLoggingLevel(LoggingLevel::Detailed);
    EXPECT_EQ(TollgroveLoggerPersistence::GetPersistentLoggingLevel(), LoggingLevel::Detailed);
    // Broken JSON, an unknown level and an empty file each fall back to Info.
    for (const char* damaged : {"{", "{\"LoggingLevel\":77}", ""}) {
        engine::data::WriteFile("TollgroveLoggerConfig.json", damaged);
        EXPECT_EQ(TollgroveLoggerPersistence::GetPersistentLoggingLevel(), LoggingLevel::Info);
    }
}

}
