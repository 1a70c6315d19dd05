#pragma once

#include "cardGames/contests/Contest.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {
class ContestJackPotView;
class ContestTimerView;
class PaytableView;
}

namespace rummy {

class ContestPanelInfoPageView;
class ContestPanelIntroPageView;
class ContestPanelRankView;
class ContestPanelTop3PageView;

// The slate of a contest at the edge of the table. It slides in when the player presses its button, and shows
// after the match how the player's rank has changed.
class ContestPanelView final : public Component {
    COMPONENT(ContestPanelView)

public:
    static constexpr int sameSubVariant = -1; // as in the last call of SetData

    void SetData(const std::shared_ptr<Contest>& contest, bool duringGame, int subVariant);
    void HidePanel();
    void ShowOpenButton(); // does nothing without a contest
    void HideOpenButton();
    void SetOpenPanel(bool visible);

    // Does nothing if the match has brought no points.
    void StartEndGameAnimation();
    bool PlayedEndGameAnimation() const { return m_endGameAnimationPlayed; }
    Event<> OnRankingAnimationDone;
    // The player has turned a page or closed the slate, and decides from now on how long it is open.
    Event<> TakenOver;

    // The buttons call these.
    void OnShowContestPanel();
    void OnHideContestPanel();
    void OnInfoClick() { TurnTo(Pages::Info); }
    void OnOpenPaytable() { TurnTo(Pages::Paytable); }
    void OnTOP3Click() { TurnTo(Pages::Top3); }
    void OnRankClick() { TurnTo(Pages::Rank); }
    void SelectPageToShow();

    // The clip calls these.
    void RefreshPlayers();
    void PlaySound(const std::string& soundName);

private:
    enum class Pages { Intro, Info, Paytable, Rank, Top3, Entering };
    void ShowPage(Pages page);
    void TurnTo(Pages page)
    {
        TakenOver.Raise();
        ShowPage(page);
    }
    const ActiveContest& Standing() const;
    int Rank() const; // 0 for a player who has not scored
    std::string RankingAnimation() const;
    void PlayRanking();
    Routine TooltipAnimationsOnEndGame();
    void FillOpenButton();

    std::shared_ptr<Contest> m_contest;
    int m_subVariant = sameSubVariant;
    bool m_duringGame = true;
    bool m_endGameAnimationPlayed = false;
    bool m_startedWith2Players = false;
    bool m_showsTooltip = false; // at the next look
    bool m_isOpen = false;
    bool m_hasOpenButton = false;

    Ref<SceneObject> m_panel;

    Ref<motion::Animator> m_anim;
    Ref<ContestJackPotView> m_poolPrize;
    Ref<ContestTimerView> m_contestTimerView;
    Ref<ContestPanelIntroPageView> m_introPage;
    Ref<ContestPanelInfoPageView> m_infoPage;
    Ref<SceneObject> m_paytablePage;
    Ref<PaytableView> m_paytable;
    Ref<ContestPanelTop3PageView> m_top3Page;
    Ref<ContestPanelRankView> m_rankPage;
    Ref<SceneObject> m_pointsTooltip;
    Ref<ui::LabelBase> m_points;
    Routine m_tellPoints;
    std::shared_ptr<void> m_voice; // beside the results, while the panel tells the ranking

    Ref<SceneObject> m_openButton;
    Ref<SceneObject> m_trophy; // on the button, until the player has a rank
    Ref<SceneObject> m_rankBg;
    Ref<ui::LabelBase> m_rank;
    Ref<SceneObject> m_up;
    Ref<SceneObject> m_down;
};

}
