#pragma once

#include "features/miniGame/views/MiniGamePart.h"

#include <deque>

namespace features::miniGame {

// The narrator. Before a climb the player taps through the sentences to the start button with its price;
// during one, each sentence waits for its moment.
class MiniGameDialogueView final : public MiniGamePart {
    COMPONENT(MiniGameDialogueView)

public:
    void OnClickAny();
    void OnStart();

private:
    void OnModelSet() override;
    void OnAssistantChanged();
    bool IsThere() const;
    void NextMessage();
    bool Say(const MiniGameAssistant& sentence); // returns false if it has no text
    void ShowStart();
    void ShowEntryFee();
    void PlayAssistantSound();
    Routine CountDownRest();

    Ref<SceneObject> m_assistantContainer;
    Ref<SceneObject> m_contentContainer; // the bubble
    Ref<ui::LabelBase> m_title;
    Ref<SceneObject> m_clickToContinue;
    Ref<SceneObject> m_clickArea; // the whole screen, while the sentence waits for a click
    Ref<SceneObject> m_start;     // the button with its price
    Ref<SceneObject> m_gems;
    Ref<SceneObject> m_tickets;
    Ref<ui::LabelBase> m_timerText;
    std::vector<engine::sound::ClipPointer> m_parrotClips;

    std::deque<MiniGameAssistant> m_assistantQueue;
    bool m_waitsForTap = false;
    double m_lastSound = -1e9; // in real time
    Routine m_timer;
};

}
