#include "engine/device/Machine.h"

#include "support/TemporaryFolder.h"

#include <SDL.h>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

namespace engine::device {

TEST(MachineTest, OpensPagesAndMailsOnly)
{
    std::vector<std::string> opened;
    Machine machine(MachineInfo::OfThisMachine(), [&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    for (const char* address :
         {"file:///etc/passwd", "javascript:alert(1)", "sms:", " https://a.example", "--help", "https", ""})
        EXPECT_FALSE(machine.OpenAddress(address)) << address;
    EXPECT_FALSE(machine.TakeOpenedAddress());

    EXPECT_TRUE(machine.OpenAddress("HTTPS://a.example/?q=1&m=%20"));
    EXPECT_TRUE(machine.OpenAddress("mailto:?subject=Play \"rummy\"&body=N\xC3\xA9\n"));
    EXPECT_EQ(opened, (std::vector<std::string>{"HTTPS://a.example/?q=1&m=%20",
                                                "mailto:?subject=Play%20%22rummy%22&body=N%C3%A9%0A"}));
    EXPECT_TRUE(machine.TakeOpenedAddress());
    EXPECT_FALSE(machine.TakeOpenedAddress());
}

TEST(MachineTest, HandsTheAddressOverAsOneArgument)
{
    // Stands in for the desktop's own opener.
    const TemporaryFolder folder;
    const std::filesystem::path opener = folder.path + "/xdg-open";
    std::ofstream(opener) << "#!/bin/sh\n"
                             "printf '%s|' \"$#\" \"$@\" > \"$0.part\"\n"
                             "mv \"$0.part\" \"$0.arguments\"\n";
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    const std::string path = getenv("PATH");
    setenv("PATH", (folder.path + ":" + path).c_str(), 1);

    EXPECT_TRUE(Machine(MachineInfo()).OpenAddress("https://a.example/?x=$(touch pwned);'&y= *"));
    const auto result = folder.path + "/xdg-open.arguments";
    for (int i = 0; i < 5000 && !std::filesystem::exists(result); i++)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::ifstream file(result);
    std::string arguments;
    std::getline(file, arguments);
    EXPECT_EQ(arguments, "1|https://a.example/?x=$(touch%20pwned);'&y=%20*|");

    setenv("PATH", path.c_str(), 1);
}

TEST(MachineTest, SharedTextsGoToTheClipboard)
{
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    Machine machine{MachineInfo()};
    EXPECT_NE(machine.ShareText("Join me: ABC"), "");
    EXPECT_EQ(machine.Clipboard(), "Join me: ABC");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}
