/*
 * Plays a second start of the game against another process that already holds the folder's lock.
 * The second start calls the first and hands over its link, and then either finds the lock still
 * taken, names an owner that doesn't respond, or gets the lock once the first has ended.
 */
#include "app/FolderLock.h"

#include "support/TemporaryFolder.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace app {

namespace {

using namespace std::chrono_literals;

using Links = std::vector<std::string>;

// Another process that has the lock, because locks belong to processes. It ends some time after it was
// called, with 0 if it got the expected links, and otherwise with 1.
class OtherGame {
public:
    // Waits for the child's byte, so the lock is already held when a test goes on. The child then
    // looks for calls for up to 5 seconds, 500 times 10 ms, and exits with 1 if none came.
    OtherGame(const std::filesystem::path& folder, std::chrono::microseconds end, const Links& expected = {})
    {
        int isLocked[2];
        if (pipe(isLocked) != 0)
            return;
        m_process = fork();
        if (m_process == 0) {
            const FolderLock lock(folder);
            (void)!write(isLocked[1], "", 1);
            std::optional<std::vector<std::string>> links;
            for (int tries = 0; tries < 500 && !links; ++tries) {
                usleep(10'000);
                links = FolderLock::TakeCalls();
            }
            usleep(useconds_t(end.count()));
            _exit(links == expected && !lock.IsTaken() ? 0 : 1);
        }
        char byte;
        (void)!read(isLocked[0], &byte, 1);
    }
    pid_t Process() const { return m_process; }
    int Status() const
    {
        int status = -1;
        waitpid(m_process, &status, 0);
        return status;
    }

private:
    pid_t m_process = -1;
};

}

TEST(FolderLock, TellsTheSecondGameAndCallsTheFirst)
{
    const TemporaryFolder folder;
    const std::string link = "marrowfell://open?bc=gift";
    const OtherGame first(folder.path, 500ms, {link});
    {
        const FolderLock second(folder.path, link, 200ms);
        EXPECT_TRUE(second.IsTaken());
        EXPECT_EQ(second.HangingOwner(), 0);
    }
    EXPECT_EQ(first.Status(), 0) << "it was not called, or did not get the link";
    EXPECT_FALSE(FolderLock(folder.path, "", 0ms).IsTaken()) << "the lock has outlived its process";
}

// A stopped process keeps its lock but can't answer. After SIGCONT it still finds the call that
// was made meanwhile, so it exits with 0.
TEST(FolderLock, NamesAGameThatHangs)
{
    const TemporaryFolder folder;
    const OtherGame first(folder.path, 0ms);
    kill(first.Process(), SIGSTOP);
    const FolderLock second(folder.path, "", 100ms);
    EXPECT_TRUE(second.IsTaken());
    EXPECT_EQ(second.HangingOwner(), first.Process());
    kill(first.Process(), SIGCONT);
    EXPECT_EQ(first.Status(), 0);
}

TEST(FolderLock, WaitsForAGameThatIsEnding)
{
    const TemporaryFolder folder;
    const OtherGame first(folder.path, 200ms);
    EXPECT_FALSE(FolderLock(folder.path).IsTaken());
    EXPECT_EQ(first.Status(), 0);
}

}
