#pragma once

#include "rummy/table/CardView.h"
#include "rummy/table/hud/Rummy51OverlayEndRound.h"

namespace rummy {

// Closes a Rummy 51 round: it lays the loser's cards in a row, counts them, and adds the winner's bonus.
class Rummy51LoserCardView final : public Component, public Rummy51RoundPoints {
    COMPONENT(Rummy51LoserCardView)

public:
    // Takes the cards over. The routine ends when the result has been shown.
    Routine Init(CardViews cards, double delay, bool playerLost);
    void EnableLoserCardView(bool enable); // hiding destroys the cards
    // Hides the view for a new round, or else finishes the row at once.
    void OnReconnection(bool isNewRound);
    void ShowPointsWithBonus(int bonus) override;

private:
    Routine StartBuildingMeld();
    Routine ShowResult(bool playerLost);
    void MoveCard(size_t index);
    void AnimatePointText(int value, Vector3 place);
    Vector3 PlaceOf(size_t index) const;
    int PointsOfFirst(size_t count) const;

    Ref<SceneObject> m_frame;
    Ref<SceneObject> m_cardsHolder;
    Ref<SceneObject> m_flyingText; // holds the values that rise from the cards
    Ref<ui::LabelBase> m_label;
    Ref<ui::LabelBase> m_points;
    Ref<ui::LabelBase> m_endAnimationPoints;
    Ref<ui::LabelBase> m_winner;
    Ref<motion::Animator> m_endRoundAnimator;
    TemplatePointer m_pointsFlyingText;
    CardViews m_loserHand;
};

}
