#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Task.h"

#include <functional>
#include <string>
#include <utility>

namespace engine::device {

// What the game tells its servers about the machine. Ids that the machine doesn't have are empty.
struct MachineInfo {
    static MachineInfo OfThisMachine();

    std::string model;
    std::string platform;
    std::string appVersion;
    std::string applicationId;
    std::string advertisingId;
    std::string vendorId;
    std::string appSetId;
    std::string launchAddress; // the link that started the game
    std::string language;      // the player's first choice, such as "de"
};

// Describes the machine that the game runs on, hands addresses and texts to other programs, and calls the
// player back from them.
class Machine : public Owner, public SingleInstance<Machine> {
public:
    using Opener = std::function<bool(const std::string& address)>;

    explicit Machine(MachineInfo info, Opener opener = OpenWithSystem);

    const MachineInfo& Info() const { return m_info; }

    // Opens a web page or a new e-mail in the player's default program. Returns false for any other kind of
    // address, because it could start an arbitrary program. A double-click opens the address once.
    bool OpenAddress(const std::string& address);
    static bool CanOpen(const std::string& address); // It is of those kinds.
    // No program has opened the address, although it is of those kinds. This may show only after a moment,
    // when OpenAddress has returned true.
    Event<const std::string&> NotOpened;

    // Returns whether an address was opened since the last call. See Window::LeaveWithFocus.
    bool TakeOpenedAddress() { return std::exchange(m_hasOpenedAddress, false); }

    // Asks the player, who may be in another program, to come back to the game.
    void CallPlayer() { m_callsPlayer = true; }
    // Returns whether the player was called since the last call. See Window::AskForAttention.
    bool TakeCallOfPlayer() { return std::exchange(m_callsPlayer, false); }

    // Shares a text through a program of the player's choice, or copies it to the clipboard if there is no
    // such choice. Returns a message for the player, if there is one.
    std::string ShareText(const std::string& text);

    bool IsInstalled(const std::string& /*package*/) const { return false; }

    // Returns an empty text while no window is open.
    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

    static bool OpenWithSystem(const std::string& address);

private:
    Task<> Follow(int program, std::string address);

    MachineInfo m_info;
    Opener m_opener;
    std::string m_lastOpened;
    double m_lastOpenedAt = 0;
    bool m_hasOpenedAddress = false;
    bool m_callsPlayer = false;
};

}
