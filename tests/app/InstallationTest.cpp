/*
 * Checks that a new installation clears away the folder of a process that is gone, and leaves that
 * of a running one.
 */
#include "app/driver/Installation.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace app {

namespace fs = std::filesystem;

TEST(InstallationTest, RemovesWhatAnInterruptedProcessHasLeft)
{
    const auto folderOf = [](int process) {
        const fs::path folder =
            fs::temp_directory_path() / ("marrowfell-script-" + std::to_string(process) + "-abcdef");
        fs::create_directories(folder / "data");
        return folder;
    };
    // Linux gives out ids up to 1 << 22 at most, so no process can have this one.
    constexpr int tooLarge = 1 << 23; // for the id of a process
    const fs::path left = folderOf(tooLarge);
    const fs::path used = folderOf(getpid());
    const Installation installation;
    EXPECT_FALSE(fs::exists(left));
    EXPECT_TRUE(fs::exists(used));
    fs::remove_all(used);
}

}
