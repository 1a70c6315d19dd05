#include "app/FolderLock.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <csignal>

namespace app {

namespace {

std::atomic<bool> isCalled; // which a signal handler may set, because it is free of locks

}

FolderLock::FolderLock(const std::filesystem::path& folder)
{
    // The signal ends a process without a handler, so this comes before the lock.
    std::signal(SIGUSR1, [](int) { isCalled = true; });
    std::error_code ignored; // whoever uses the folder reports what is wrong with it
    std::filesystem::create_directories(folder, ignored);
    m_file = open((folder / ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    struct flock lock {};
    lock.l_type = F_WRLCK;
    lock.l_whence = SEEK_SET;
    if (m_file < 0 || fcntl(m_file, F_SETLK, &lock) == 0 || (errno != EACCES && errno != EAGAIN))
        return;
    m_isTaken = true;
    // The process id is 0 if the other game runs in a container.
    if (fcntl(m_file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK && lock.l_pid > 0)
        kill(lock.l_pid, SIGUSR1);
}

FolderLock::~FolderLock()
{
    if (m_file >= 0)
        close(m_file);
}

bool FolderLock::TakeCall()
{
    return isCalled.exchange(false);
}

}
