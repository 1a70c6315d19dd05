#pragma once

#include "cardGames/lobby/MetaType.h"

namespace rummy {

// Introduces the features that have opened for the player: each once, and a few in each visit to the lobby.
class FtueManager final : public Component,
                          public SingleInstance<FtueManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(FtueManager)

public:
    // A player who has pressed the feature's button alone needs no introduction any more.
    void AddFtueToQueue(const MetaType& type, const Ref<ui::Button>& button);
    void SkipFtue(const MetaType& type); // The player has seen the feature's screen.
    static void ResetAllFtue();          // but for the albums

protected:
    void OnCreated() override;

private:
    void BeginVisit();
    void Introduce(const MetaType& type);

    int m_left = 0; // in this visit
};

}
