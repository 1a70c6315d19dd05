#pragma once

#include "cardGames/lobby/MetaType.h"

#include <deque>

namespace rummy {

// Introduces the features that have opened for the player: one at a time, each once, a few in each visit to
// the lobby, and only while nothing else covers it.
class FtueManager final : public Component,
                          public SingleInstance<FtueManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(FtueManager)

public:
    // A player who has pressed the feature's button alone needs no introduction any more.
    void AddFtueToQueue(const MetaType& type, const Ref<ui::Button>& button);
    void SkipFtue(const MetaType& type); // The player has seen the feature's screen.
    void SetLobbyShown() { m_lobbyShown = true; }
    static void ResetAllFtue(); // but for the albums

private:
    bool CanIntroduce() const;
    Routine ConsumeFtue();

    std::deque<MetaType> m_queue;
    Routine m_consuming;
    bool m_lobbyShown = false;
};

}
