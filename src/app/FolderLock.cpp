#include "app/FolderLock.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <thread>

namespace app {

namespace {

std::atomic<bool> isCalled; // which a signal handler may set, because it is free of locks
int lockedFile = -1;        // by this process

struct flock WholeFile()
{
    struct flock lock {};
    lock.l_type = F_WRLCK;
    lock.l_whence = SEEK_SET;
    return lock;
}

}

FolderLock::FolderLock(const std::filesystem::path& folder, std::chrono::milliseconds patience)
{
    // The signal ends a process without a handler, so this comes before the lock.
    std::signal(SIGUSR1, [](int) { isCalled = true; });
    std::error_code ignored; // whoever uses the folder reports what is wrong with it
    std::filesystem::create_directories(folder, ignored);
    m_file = open((folder / ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (m_file < 0 || TryToLock())
        return;
    const int64_t lastAnswer = AnsweredAt();
    const int owner = CallOwner();
    constexpr std::chrono::milliseconds pause{50};
    for (; patience > pause; patience -= pause) {
        std::this_thread::sleep_for(pause);
        if (TryToLock())
            return;
    }
    m_isTaken = true;
    m_hangingOwner = AnsweredAt() == lastAnswer ? owner : 0;
}

// Returns false only if another process has the lock.
bool FolderLock::TryToLock() const
{
    struct flock lock = WholeFile();
    if (fcntl(m_file, F_SETLK, &lock) != 0 && (errno == EACCES || errno == EAGAIN))
        return false;
    lockedFile = m_file;
    return true;
}

int FolderLock::CallOwner() const
{
    struct flock lock = WholeFile();
    // The process id is 0 if the other game runs in a container.
    const bool isKnown = fcntl(m_file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK && lock.l_pid > 0;
    return isKnown && kill(lock.l_pid, SIGUSR1) == 0 ? lock.l_pid : 0;
}

// The owner answers a call by touching the file.
int64_t FolderLock::AnsweredAt() const
{
    struct stat file {};
    fstat(m_file, &file);
    return file.st_mtim.tv_sec * 1'000'000'000 + file.st_mtim.tv_nsec;
}

FolderLock::~FolderLock()
{
    if (m_file >= 0)
        close(m_file);
}

bool FolderLock::TakeCall()
{
    if (!isCalled.exchange(false))
        return false;
    futimens(lockedFile, nullptr);
    return true;
}

}
