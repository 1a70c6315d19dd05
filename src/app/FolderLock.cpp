#include "app/FolderLock.h"

#include "engine/data/Text.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <thread>

namespace app {

namespace {

std::atomic<bool> isCalled; // which a signal handler may set, because it is free of locks
int lockedFile = -1;        // by this process
constexpr size_t longestCalls = 0x10000;

struct flock WholeFile()
{
    struct flock lock{};
    lock.l_type = F_WRLCK;
    lock.l_whence = SEEK_SET;
    return lock;
}

}

FolderLock::FolderLock(const std::filesystem::path& folder, const std::string& link,
                       std::chrono::milliseconds patience)
{
    // The signal ends a process without a handler, so this comes before the lock.
    std::signal(SIGUSR1, [](int) { isCalled = true; });
    std::error_code ignored; // whoever uses the folder reports what is wrong with it
    std::filesystem::create_directories(folder, ignored);
    m_file = open((folder / ".lock").c_str(), O_RDWR | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (m_file < 0 || TryToLock())
        return;
    // Each call is a line of the file. The owner answers by emptying it.
    const std::string call = link + "\n";
    (void)!write(m_file, call.data(), call.size());
    const int owner = CallOwner();
    constexpr std::chrono::milliseconds pause{50};
    for (; patience > pause; patience -= pause) {
        std::this_thread::sleep_for(pause);
        if (TryToLock())
            return;
    }
    m_isTaken = true;
    m_hangingOwner = IsAnswered() ? 0 : owner;
}

// Returns false only if another process has the lock.
bool FolderLock::TryToLock() const
{
    struct flock lock = WholeFile();
    if (fcntl(m_file, F_SETLK, &lock) != 0 && (errno == EACCES || errno == EAGAIN))
        return false;
    lockedFile = m_file;
    (void)!ftruncate(m_file, 0); // from calls that the last owner has not answered
    return true;
}

int FolderLock::CallOwner() const
{
    struct flock lock = WholeFile();
    // The process id is 0 if the other game runs in a container.
    const bool isKnown = fcntl(m_file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK && lock.l_pid > 0;
    return isKnown && kill(lock.l_pid, SIGUSR1) == 0 ? lock.l_pid : 0;
}

bool FolderLock::IsAnswered() const
{
    struct stat file{};
    return fstat(m_file, &file) == 0 && file.st_size == 0;
}

FolderLock::~FolderLock()
{
    if (m_file >= 0)
        close(m_file);
}

// Any other way to read the file would end with closing it, and that releases the lock.
std::optional<std::vector<std::string>> FolderLock::TakeCalls()
{
    if (!isCalled.exchange(false))
        return std::nullopt;
    std::string calls(longestCalls, '\0');
    calls.resize(size_t(std::max<ssize_t>(pread(lockedFile, calls.data(), calls.size(), 0), 0)));
    (void)!ftruncate(lockedFile, 0);
    return engine::data::SplitList(calls, '\n');
}

}
