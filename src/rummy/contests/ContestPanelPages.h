// The pages of the contest's panel at the table.
#pragma once

#include "cardGames/contests/Contest.h"
#include "rummy/rules/Variant.h"

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {
class ContestRowLeaderboardView;
class MAvatarView;
}

namespace rummy {

std::string HowToEnter(const cardGames::Contest& contest);

// For a player who has not scored yet.
class ContestPanelIntroPageView final : public Component {
    COMPONENT(ContestPanelIntroPageView)

public:
    void SetData(const Contest& contest);

private:
    Ref<ui::LabelBase> m_text;
    Ref<MAvatarView> m_avatar;
};

// By how much a match multiplies its buy-in, and at which tables it would be more.
class ContestPanelInfoPageView final : public Component {
    COMPONENT(ContestPanelInfoPageView)

public:
    void SetData(const Contest& contest);
    void SetMatchInfo(int subVariant);

private:
    void ShowFactors(float win, float loss);

    Ref<ui::LabelBase> m_wins;
    Ref<ui::LabelBase> m_lose;
    Ref<SceneObject> m_badgeItem; // the tables that multiply the score, of which only gin has some
    Ref<ui::LabelBase> m_wild;
    Ref<ui::LabelBase> m_wilder;
    Ref<ui::LabelBase> m_downText;
};

class ContestPanelTop3PageView final : public Component {
    COMPONENT(ContestPanelTop3PageView)

public:
    void SetData(const Contest& contest);

private:
    std::vector<Ref<ContestRowLeaderboardView>> m_players;
    Ref<SceneObject> m_rankingButton; // for a player who is not among them
};

// The player between both neighbours. The panel's clip moves the boxes, and tells when they get new data.
class ContestPanelRankView final : public Component {
    COMPONENT(ContestPanelRankView)

public:
    void SetData(const Contest& contest, bool duringGame);
    void SetPlayersData(const Contest& contest);
    // Shows the ranks from before the player has overtaken the next one.
    void SetFakeData(const Contest& contest);
    void OnTooltipClick(); // also opens by itself at the first look
    void ResetTooltip();

protected:
    void OnDisabled() override;

private:
    Routine ShowTooltip();

    Ref<ContestRowLeaderboardView> m_playerBoxFollowing; // the next one to overtake
    Ref<ContestRowLeaderboardView> m_playerBoxMe;
    Ref<ContestRowLeaderboardView> m_playerBoxPrior;
    Ref<SceneObject> m_buttons;
    Ref<ui::LabelBase> m_tooltip;
    Ref<SceneObject> m_tooltipContainer;
    Routine m_autoClose;
};

}
