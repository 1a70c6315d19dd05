#pragma once

namespace rummy {

class Tip;

// Gives three tips on the rules during a player's 6th to 20th gin game, each once in the player's life.
class GinFTUERulesController final : public Component, public SingleInstance<GinFTUERulesController> {
    COMPONENT(GinFTUERulesController)

public:
    void SecondRound(); // at the start of each round but the first
    void BestSort();    // after the player has taken a card
    void MaxRounds();   // at the end of the last round of a limited match
    // Whether the player's order melds as many cards as the best one.
    static bool IsBestSort();

protected:
    void OnCreated() override;

private:
    void FollowPlayer();
    static bool IsDue(const std::string& flag);
    Ref<Tip> ShowOnce(const std::string& flag, const TemplatePointer& tip);
    Routine EndSortTip();

    TemplatePointer m_secondRoundTooltip;
    TemplatePointer m_bestSortTooltip;
    TemplatePointer m_maxRoundsTooltip;
    TemplatePointer m_circle;
    Ref<SceneObject> m_headerTargetPoints;
    Ref<Tip> m_sortTip; // while it is shown
    Routine m_sortTipEnd;
};

}
