#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace app {

// Keeps two games from using the same data folder, where each would overwrite the other's files. The system
// releases the lock when the process ends, however it ends.
class FolderLock {
public:
    // Creates the folder if necessary. A folder that can't be locked counts as free. A game that is just
    // ending, or that has crashed, may need the given time to release the lock. One that runs is called, and
    // gets the link that the player has followed.
    explicit FolderLock(const std::filesystem::path& folder, const std::string& link = {},
                        std::chrono::milliseconds patience = std::chrono::seconds(4));
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Returns whether another game has the folder. It has then been asked to show its window.
    bool IsTaken() const { return m_isTaken; }
    // Returns the process id of that game if it hangs, and otherwise 0.
    int HangingOwner() const { return m_hangingOwner; }
    // Answers other starts that have called this game, and returns their links. Returns nullopt if there was
    // no call since the last time.
    static std::optional<std::vector<std::string>> TakeCalls();

private:
    bool TryToLock() const;
    int CallOwner() const; // returns its process id, or 0 if it can't be called
    bool IsAnswered() const;

    int m_file = -1;
    bool m_isTaken = false;
    int m_hangingOwner = 0;
};

}
