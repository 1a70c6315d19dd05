/*
 * Opens addresses through Machine and checks which ones are let through, how they are escaped and
 * what is reported when opening fails. Two tests pass a function that records the addresses in
 * place of the desktop. Two others put a script named xdg-open first in PATH, so that a real
 * process is started and its result comes back later. The last test shares a text through the
 * clipboard.
 */
#include "engine/device/Machine.h"

#include "engine/WorldTest.h"
#include "support/TemporaryFolder.h"

#include <SDL.h>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

namespace engine::device {

namespace {

// Stands in for the desktop's own opener, for as long as it lives.
class OpenerScript {
public:
    explicit OpenerScript(const char* commands)
    {
        // Without commands the folder stays empty and becomes the whole PATH, so no opener can be
        // found at all. With commands the folder comes first and its script hides a real xdg-open,
        // while the old PATH behind it still finds cut, mv and the like.
        const std::filesystem::path opener = folder.path + "/xdg-open";
        if (commands)
            std::ofstream(opener) << "#!/bin/sh\n" << commands;
        if (commands)
            std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
        setenv("PATH", commands ? (folder.path + ":" + m_path).c_str() : folder.path.c_str(), 1);
    }
    ~OpenerScript() { setenv("PATH", m_path.c_str(), 1); }

    const TemporaryFolder folder;

private:
    // Initialised before the constructor's body runs, so it holds the PATH from before the change,
    // which the destructor puts back.
    const std::string m_path = getenv("PATH");
};

class MachineTest : public WorldTest {};

}

TEST_F(MachineTest, OpensPagesAndMailsOnly)
{
    std::vector<std::string> opened;
    Machine machine(MachineInfo::OfThisMachine(), [&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    for (const char* address :
         {"file:///etc/passwd", "javascript:alert(1)", "sms:", " https://a.example", "--help", "https", ""})
        EXPECT_FALSE(machine.OpenAddress(address)) << address;
    // Refused addresses leave no mark. Further down, two opened pages give one true answer,
    // because taking it clears it.
    EXPECT_FALSE(machine.TakeOpenedAddress());

    EXPECT_TRUE(machine.OpenAddress("HTTPS://a.example/?q=1&m=%20"));
    // Spaces, quotes, line ends and bytes beyond ASCII are escaped, so é becomes %C3%A9. The %20
    // of the page above stays as it is and does not become %2520.
    EXPECT_TRUE(machine.OpenAddress("mailto:?subject=Play \"rummy\"&body=N\xC3\xA9\n"));
    EXPECT_EQ(opened, (std::vector<std::string>{"HTTPS://a.example/?q=1&m=%20",
                                                "mailto:?subject=Play%20%22rummy%22&body=N%C3%A9%0A"}));
    EXPECT_TRUE(machine.TakeOpenedAddress());
    EXPECT_FALSE(machine.TakeOpenedAddress());
}

TEST_F(MachineTest, ADoubleClickOpensAPageOnce)
{
    std::string opened;
    Machine machine(MachineInfo(), [&](const std::string& address) {
        opened += address.back();
        return address.back() != 'x';
    });
    // Opens first and lets the time pass afterwards, so each pause lies between this address and
    // the next one.
    const auto open = [&](const char* address, double pause) {
        const bool isOpened = machine.OpenAddress(address);
        m_world.Run(pause);
        return isOpened;
    };
    EXPECT_TRUE(open("https://a.example/a", 0.4));
    EXPECT_TRUE(open("https://a.example/a", 0.2));
    EXPECT_TRUE(open("https://a.example/b", 2));
    EXPECT_TRUE(open("https://a.example/b", 0.2));
    EXPECT_FALSE(open("https://a.example/x", 0.2));
    EXPECT_FALSE(open("https://a.example/x", 0.2)) << "Nothing has opened it yet.";
    // The second "a" comes 0.4 seconds after the first and is swallowed, though it still answers
    // true. The second "b" comes after 2 seconds and counts as a new click. A failed "x" is tried
    // again at once.
    EXPECT_EQ(opened, "abbxx");
}

TEST_F(MachineTest, HandsTheAddressOverAsOneArgumentInASessionOfItsOwn)
{
    // The sixth field of the stat file is the session id, and it equals the process id only for
    // the leader of a session. The script writes to another name and then renames the file, so the
    // loop below never finds it half written.
    const OpenerScript opener("session=$(cut -d' ' -f6 /proc/$$/stat)\n"
                              "printf '%s|' \"$#\" \"$@\" $((session == $$)) > \"$0.part\"\n"
                              "mv \"$0.part\" \"$0.arguments\"\n");
    EXPECT_TRUE(Machine(MachineInfo()).OpenAddress("https://a.example/?x=$(touch pwned);'&y= *"));
    const auto result = opener.folder.path + "/xdg-open.arguments";
    // The opener runs on its own, so the test waits up to about five seconds for its file.
    for (int i = 0; i < 5000 && !std::filesystem::exists(result); i++)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::ifstream file(result);
    std::string arguments;
    std::getline(file, arguments);
    EXPECT_EQ(arguments, "1|https://a.example/?x=$(touch%20pwned);'&y=%20*|1|");
}

TEST_F(MachineTest, ReportsWhatNoProgramHasOpened)
{
    for (const auto& [commands, isStarted, isOpened] :
         {std::tuple{"exit 0", true, true}, {"exit 3", true, false}, {(const char*)nullptr, false, false}}) {
        SCOPED_TRACE(commands ? commands : "missing");
        const OpenerScript opener(commands);
        Machine machine{MachineInfo()};
        std::string notOpened;
        const Owner listener;
        machine.NotOpened.Add(&listener, [&](const std::string& address) { notOpened += address; });
        EXPECT_EQ(machine.OpenAddress("https://a.example"), isStarted);
        // A failure ends the wait as soon as it is reported, or after 500 rounds of 2 ms. A
        // success reports nothing, so 50 rounds have to do as proof of silence.
        for (int i = 0; i < 500 && notOpened.empty() && (!isOpened || i < 50); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            m_world.Step();
        }
        EXPECT_EQ(notOpened, isOpened ? "" : "https://a.example");
    }
}

TEST_F(MachineTest, SharedTextsGoToTheClipboard)
{
    // SDL's clipboard belongs to its video part, which has to be running first.
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    Machine machine{MachineInfo()};
    EXPECT_NE(machine.ShareText("Join me: ABC"), "");
    EXPECT_EQ(machine.Clipboard(), "Join me: ABC");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}
