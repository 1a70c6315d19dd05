#pragma once

#include "cardGames/lobby/MetaType.h"

#include <deque>

namespace rummy {

// Introduces the features that have opened for the player: one at a time, each once, and only while nothing
// else covers the lobby. A feature shows its own introduction, through Openers::Introductions.
class FtueManager final : public Component,
                          public SingleInstance<FtueManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(FtueManager)

public:
    void AddFtueToQueue(MetaType type);
    // The player has opened the feature alone, so its introduction would come too late.
    static void SkipFtue(MetaType type);
    void SetLobbyShown() { m_lobbyShown = true; }
    static void ResetAllFtue(); // but for the albums

private:
    bool IsLobbyFree() const;
    Routine ConsumeFtue();

    std::deque<MetaType> m_queue;
    Routine m_consuming;
    bool m_lobbyShown = false;
};

}
