#include "app/FolderLock.h"

#include "support/TemporaryFolder.h"

#include <sys/wait.h>
#include <unistd.h>

namespace app {

// Locks belong to processes, so the first game needs one of its own.
TEST(FolderLock, TellsTheSecondGameAndCallsTheFirst)
{
    const TemporaryFolder folder;
    int isLocked[2];
    ASSERT_EQ(pipe(isLocked), 0);
    const pid_t first = fork();
    if (first == 0) {
        const FolderLock lock(folder.path);
        (void)!write(isLocked[1], "", 1);
        bool isCalled = false;
        for (int tries = 0; tries < 500 && !isCalled; ++tries) {
            usleep(10'000);
            isCalled = FolderLock::TakeCall();
        }
        _exit(isCalled && !lock.IsTaken() ? 0 : 1);
    }
    char byte;
    ASSERT_EQ(read(isLocked[0], &byte, 1), 1);
    EXPECT_TRUE(FolderLock(folder.path).IsTaken());
    int status = -1;
    ASSERT_EQ(waitpid(first, &status, 0), first);
    EXPECT_EQ(status, 0) << "it was not called";
    EXPECT_FALSE(FolderLock(folder.path).IsTaken()) << "the lock has outlived its process";
}

}
