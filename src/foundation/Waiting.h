#pragma once

#include <memory>

namespace foundation {

// The player waits for an answer, a download or another program, for as long as a copy of this exists, and
// the popup manager covers the screen. Whoever waits keeps it, as a member or captured by the completion:
//
//     const auto answered = [this, waiting = Waiting::Begin()](const auto& album) { Open(album); };
//
// A popup that opens meanwhile lies above the cover, which is back when that popup has closed.
class Waiting {
public:
    Waiting() = default; // waits for nothing
    // The cover lasts for that many seconds at most. This is for a wait whose end may never be known.
    static Waiting Begin(double limit = 1e9);

    explicit operator bool() const { return bool(m_wait); }

    // --- for the popup manager
    static int Moment(); // Each is later than those before it.
    static bool HasBegunSince(int moment);

private:
    struct Wait;

    std::shared_ptr<const Wait> m_wait;
};

}
