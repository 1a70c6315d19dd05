#include "app/LogFile.h"

#include "support/TemporaryFolder.h"

#include <sstream>

namespace app {

namespace {

namespace console = engine::console;

class LogFileTest : public testing::Test {
protected:
    std::string Read(const std::string& name) const
    {
        std::ifstream file(folder.path + "/" + name);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    TemporaryFolder folder;
    std::ostringstream terminal;
};

TEST_F(LogFileTest, HoldsEverythingAtOnceWhileTheTerminalStaysQuiet)
{
    const LogFile log(folder.path, terminal, console::Level::Warning);
    console::Note("echo");
    console::Warn("late");
    EXPECT_EQ(Read("log.txt"), "note: echo\nwarning: late\n");
    EXPECT_EQ(terminal.str(), "warning: late\n");
}

TEST_F(LogFileTest, KeepsThePreviousRunAndStaysWithinItsLimit)
{
    std::ofstream(folder.path + "/log.txt") << "before the crash";
    const LogFile log(folder.path, terminal, console::Level::Error, 16);
    EXPECT_EQ(Read("log.old.txt"), "before the crash");
    for (const char* text : {"a", "b", "c", "d", "e"})
        console::Note(text);
    EXPECT_EQ(Read("log.old.txt"), "note: c\nnote: d\n");
    EXPECT_EQ(Read("log.txt"), "note: e\n");
}

}

}
