#pragma once

#include "features/monopoly/views/MonopolyBoardView.h"

namespace features::monopoly {

// The stay in the sheep pen. The right roll, some gems or enough time open its gate, and each other roll
// lowers the price.
class MonopolyPrisonView final : public MonopolyPart {
    COMPONENT(MonopolyPrisonView)

public:
    Task<> EnterPrisonRoutine();
    Task<> ShowLastReduction(); // the price has fallen to nothing
    Task<> GetOutOfPrisonRoutine(std::string message);
    void OnGemsClick() { m_controller->PayGemsToEscapePrison(); }

private:
    void OnModelSet() override;
    void UpdateView();
    Task<> UpdateAtRest();
    void ShowPrison();
    void UpdateGemsBalance();
    void UpdateGuide();
    void CompleteFtue();
    Task<> ZoomToPen();

    Ref<motion::Animator> m_anim;
    Ref<SceneObject> m_container;
    Ref<SceneObject> m_normalView;
    Ref<SceneObject> m_youreFreeScreen;
    Ref<SceneObject> m_prisonFtue;
    Ref<ui::Image> m_requiredRoll;
    std::vector<SpritePointer> m_faces; // of the die, from 1 to 6
    Ref<ui::LabelBase> m_gemCost;
    Ref<ui::LabelBase> m_gemBalance;
    Ref<ui::LabelBase> m_timer;
    Ref<ui::LabelBase> m_yourFreeMsg;
    Ref<ui::LabelBase> m_reducedCost;
    double m_zoomTransitionDuration = 0.75;
    double m_returnToNormalTransitionDuration = 0.75;
    double m_priceReductionWaitWhenLeavingPrison = 0.75;
    int m_lastGemCost = 0;
};

// Tells how long the prizes are doubled.
class MonopolyDoublePrizeView final : public MonopolyPart {
    COMPONENT(MonopolyDoublePrizeView)

private:
    void OnModelSet() override;
    void UpdateView();

    Ref<motion::Animator> m_anim; // of the panel with the countdown
    Ref<ui::LabelBase> m_timerTxt;
    Ref<motion::Animator> m_screenAnim;
    bool m_isInside = false;
};

}
