#pragma once

#include <filesystem>

namespace app {

// Keeps two games from using the same data folder, where each would overwrite the other's files. The system
// releases the lock when the process ends, however it ends.
class FolderLock {
public:
    // Creates the folder if necessary. A folder that can't be locked counts as free.
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Returns whether another game has the folder. It has then been asked to show its window.
    bool IsTaken() const { return m_isTaken; }
    // Returns true once after another start has asked for this game's window.
    static bool TakeCall();

private:
    int m_file = -1;
    bool m_isTaken = false;
};

}
