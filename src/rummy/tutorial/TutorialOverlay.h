#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "engine/scene/PerRun.h"
#include "engine/ui/Receivers.h"
#include "rummy/tutorial/Spotlight.h"

namespace rummy {

class TutorialController;
struct TutorialStep;

// Returns whether the pointer is over the object, which may be null.
bool OverRect(const ui::PointerEventPointer& event, const Ref<SceneObject>& area);

// Lies over the table while a script runs. It dims what the current step is not about, shows the step's hint,
// and takes all input. Only the gestures that the step allows are handed on to the table.
class TutorialOverlay final : public OverlayBase,
                              public ui::PressReceiver,
                              public ui::ReleaseReceiver,
                              public ui::DragReceiver {
    COMPONENT(TutorialOverlay)

public:
    using Pointer = ui::PointerEventPointer;
    // What stays bright besides the hand.
    enum class TableVisibility { PickUpAndDiscard, BestSort, Draw, PassKnock, Delay, None, All };

    void Init(const Ref<TutorialController>& controller, bool showSkipTutorial);

    // --- for the controller
    void SwitchMask(TableVisibility visibility);
    void PlayAnimation(int stepId);
    void StopCurrentAnimation();
    void LiftMask(); // and stops the hint
    void PassRaycast(bool isPass);
    bool HasExternalSortStep() const { return bool(m_sortStepAnimation); }
    void HideSkipButton() { m_skipTutorialButton->SetActive(false); }
    static void PressSortButton();

    // --- its buttons
    void OnSkipTutorial();
    void Mute();

    bool WantsDrag(const ui::PointerEvent& event) const override;
    void OnPointerDown(const Pointer& event) override;
    void OnPointerUp(const Pointer& event) override;
    void OnBeginDrag(const Pointer& event) override;
    void OnDrag(const Pointer& event) override;
    void OnEndDrag(const Pointer& event) override;

protected:
    void OnCreated() override { ShowMuteFace(); }

private:
    const TutorialStep* CurrentStep() const; // null before the first one
    static bool IsOverSource(const TutorialStep& step, const Pointer& event);
    static bool IsOverMeldTarget(const TutorialStep& step, const Pointer& event);
    // Returns the event as the table would have got it on the step's card, or null if that is not under it.
    Pointer OnPointedCard(const Pointer& event) const;
    void ShowMuteFace();

    float m_obscuringAlpha = 0.5F;
    float m_fadeTime = 0.15F;
    Ref<Spotlight> m_spotlight;
    Ref<SceneObject> m_animationSteps; // its children are the hints, by step id
    Ref<SceneObject> m_sortStepAnimation;
    Ref<SceneObject> m_skipTutorialButton;
    Ref<ui::Image> m_muteButton;

    Ref<TutorialController> m_tutorialController;
    TableVisibility m_currentMask = TableVisibility::All;
    Ref<SceneObject> m_currentHint;
    // The next lesson, which has an overlay of its own, may end the silence.
    inline static engine::PerRun<float> m_sfxBeforeMute{0.6F};
    inline static engine::PerRun<std::optional<float>> m_musicBeforeMute;
};
ENUM_NAMES(TutorialOverlay::TableVisibility, PickUpAndDiscard, BestSort, Draw, PassKnock, Delay, None, All)

}
