#pragma once

#include "common/popups/OverlayPopupBase.h"

namespace rummy {

// Closes a gin round: it sets the two deadwood counts against each other and counts up the round's points.
// Its clip paces the steps; a click ends it early.
class OverlayEndRound final : public OverlayPopupBase {
    COMPONENT(OverlayEndRound)

public:
    struct Round {
        bool clientWin = false;
        int points = 0; // of the winner
        int clientDeadwood = 0;
        int opDeadwood = 0;
        bool isGin = false;
        bool isUndercut = false;
        // Called exactly once, however the overlay ends.
        std::function<void()> onEndRoundAnimationCompleted{};
    };
    // Opens the overlay. While a lost connection is being reported, the round is completed without it.
    static void Present(const Round& round);
    void Init(const Round& round);

    void Show(PopupManager* manager) override;
    void Close() override;
    float GetBGDarkness() const override { return 0; }
    bool MayStayVisible() const override { return false; }

    // Called by the clip.
    void SubtractUndercuts();
    void AddBonus();
    void AddScoreToWinner();
    void HideAndContinue();
    void SkipGameFourFreezeAnimation();
    void PlayUndercutSound();
    void PlayUndercutSoundGame4Pt1();
    void PlayUndercutSoundGame4Pt2();

private:
    void Finish();

    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_winner;
    Ref<ui::LabelBase> m_opponentName;
    Ref<ui::LabelBase> m_opPoints;
    Ref<ui::LabelBase> m_clientPoints;
    Ref<ui::LabelBase> m_totalPoints;
    Ref<ui::LabelBase> m_bonusText;
    Ref<SceneObject> m_ftueUndercut;

    std::optional<Round> m_round; // until it has been completed
    int m_bonus = 0;              // in the winner's points, for gin or an undercut
    bool m_isScoreAdded = false;
};

}
