/*
 * Writes lines through the engine's console and reads the log back from a temporary folder. The
 * tests cover which lines reach the file and the terminal, a disk that is full for a while, and
 * the moving of full logs to log.old.txt.
 */
#include "app/LogFile.h"

#include "support/TemporaryFolder.h"

#include <sys/resource.h>

#include <csignal>
#include <regex>
#include <sstream>

namespace app {

namespace {

namespace console = engine::console;

class LogFileTest : public testing::Test {
protected:
    std::string Read(const std::string& name) const
    {
        std::ifstream file(m_folder.path + "/" + name);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    // The first line holds the time of the start, so exact comparisons use what follows it.
    std::string ReadBelowHead(const std::string& name) const
    {
        const std::string text = Read(name);
        return text.substr(text.find('\n') + 1);
    }

    TemporaryFolder m_folder;
    std::ostringstream m_terminal;
};

TEST_F(LogFileTest, HoldsEverythingAtOnceWhileTheTerminalStaysQuiet)
{
    const LogFile log(m_folder.path, m_terminal, console::Level::Warning);
    const std::string lineOfGame = "13:10:31.123 - Warning - General - Low Memory Warning";
    console::Note("echo");
    console::Warn(lineOfGame);
    EXPECT_TRUE(std::regex_search(Read("log.txt"),
                                  std::regex(R"(^Begun on 20\d\d-\d\d-\d\d at \d\d:\d\d:\d\d [+-]\d{4}\.)")));
    EXPECT_TRUE(
        std::regex_match(ReadBelowHead("log.txt"),
                         std::regex(R"(\d\d:\d\d:\d\d\.\d{3} - Log - Engine - echo\n)" + lineOfGame + "\n")));
    EXPECT_EQ(m_terminal.str(), lineOfGame + "\n");
}

TEST_F(LogFileTest, GoesOnWhenAFullDiskHasRoomAgain)
{
    const LogFile log(m_folder.path, m_terminal, console::Level::Error);
    console::Note("before");
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // A write beyond the limit raises SIGXFSZ, which would end the test; ignored, it makes the
    // write fail, much as a full disk does.
    const auto earlierHandler = std::signal(SIGXFSZ, SIG_IGN);
    const rlimit full{Read("log.txt").size(), limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    console::Note("meanwhile");
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, earlierHandler);
    console::Note("after");
    EXPECT_TRUE(Read("log.txt").ends_with(" - after\n"));
}

TEST_F(LogFileTest, KeepsEarlierRunsAndStaysWithinItsLimit)
{
    LogFile(m_folder.path, m_terminal, console::Level::Error);
    const std::string head = Read("log.txt");
    std::ofstream(m_folder.path + "/log.txt", std::ios::app) << "before the crash\n";
    // Each line noted below takes 32 bytes, so 64 beyond the head are room for two. The notes a
    // and b fill one file, c and d the next, and e begins a third; only the last two files remain.
    const LogFile log(m_folder.path, m_terminal, console::Level::Error, std::streamoff(head.size()) + 64);
    EXPECT_EQ(ReadBelowHead("log.txt"), "before the crash\n" + head);
    for (const char* text : {"a", "b", "c", "d", "e"})
        console::Note(text);
    const auto textsOf = [this](const std::string& name) {
        return std::regex_replace(ReadBelowHead(name), std::regex("\\S+ - Log - Engine - "), "");
    };
    EXPECT_EQ(textsOf("log.old.txt"), "c\nd\n");
    EXPECT_EQ(textsOf("log.txt"), "e\n");
}

}

}
