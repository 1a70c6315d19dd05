#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>

namespace app {

// Keeps two games from using the same data folder, where each would overwrite the other's files. The system
// releases the lock when the process ends, however it ends.
class FolderLock {
public:
    // Creates the folder if necessary. A folder that can't be locked counts as free. A game that is just
    // ending, or that has crashed, may need the given time to release the lock.
    explicit FolderLock(const std::filesystem::path& folder,
                        std::chrono::milliseconds patience = std::chrono::seconds(4));
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Returns whether another game has the folder. It has then been asked to show its window.
    bool IsTaken() const { return m_isTaken; }
    // Returns the process id of that game if it hangs, and otherwise 0.
    int HangingOwner() const { return m_hangingOwner; }
    // Returns true once after another start has asked for this game's window, and answers that start.
    static bool TakeCall();

private:
    bool TryToLock() const;
    int CallOwner() const; // returns its process id, or 0 if it can't be called
    int64_t AnsweredAt() const;

    int m_file = -1;
    bool m_isTaken = false;
    int m_hangingOwner = 0;
};

}
