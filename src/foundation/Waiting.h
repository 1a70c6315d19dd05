#pragma once

#include "engine/core/Event.h"

#include <memory>
#include <string>

namespace foundation {

// The player waits for an answer, a download or another program, for as long as a copy of this exists.
// Whoever waits keeps it, as a member or captured by the completion, and the popup manager covers the screen:
//
//     const auto answered = [this, waiting = Waiting::ForServer()](const auto& album) { Open(album); };
//
// A popup that opens meanwhile lies above the cover, which is back when that popup has closed. While anybody
// waits, a minimised game goes on, because what the wait leads to may not wait for the player.
class Waiting {
public:
    Waiting() = default; // waits for nothing
    // The cover lasts for that many seconds at most, which must be few: there is no way out.
    static Waiting Begin(double limit);
    // For a server, which may take long. After some seconds a notice says so, and the player can leave the
    // wait, and with it the popup that waits. Without the cover, the popup shows the wait itself.
    static Waiting ForServer(bool hasCover = true, std::string notice = "Waiting for the server…");
    // Shows nothing, because another view shows the wait.
    static Waiting Unseen();

    explicit operator bool() const { return bool(m_wait); }
    bool IsLeft() const;
    static inline Event<> Left; // raised after the player has left
    // Does anybody wait? What the player has left goes on, and counts.
    static bool IsAny();

    // --- for the popup manager
    struct Sight {
        bool isCovered = false;
        std::string notice{}; // empty during the first seconds
    };
    static inline Event<> Begun;
    static int Moment(); // Each is later than those before it.
    static Sight Since(int moment);
    static void LeaveAll();

private:
    struct Wait;

    static Waiting Make(Wait wait);

    std::shared_ptr<Wait> m_wait;
};

}
