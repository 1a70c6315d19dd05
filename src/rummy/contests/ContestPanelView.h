#pragma once

#include "cardGames/contests/Contest.h"

#include "engine/core/Routine.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Component.h"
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
    void SetLocked(bool isLocked) { m_isLocked = isLocked; } // the open button takes no clicks
    void SetOpenPanel(bool visible);

    // Does nothing if the match has brought no points.
    void StartEndGameAnimation();
    bool PlayedEndGameAnimation() const { return m_endGameAnimationPlayed; }
    Event<> OnRankingAnimationDone;

    // The buttons call these.
    void BT_ShowContestPanel();
    void BT_HideContestPanel() { SetOpenPanel(false); }
    void InfoClicked() { ShowPage(Pages::Info); }
    void OpenPaytableClicked() { ShowPage(Pages::Paytable); }
    void TOP3Clicked() { ShowPage(Pages::Top3); }
    void RankClicked() { ShowPage(Pages::Rank); }
    void SelectPageToShow();

    // The clip calls these.
    void Trigger_SetData();
    void Trigger_Play_Sound(const std::string& soundName);

private:
    enum class Pages { Intro, Info, Paytable, Rank, Top3, Entering };
    void ShowPage(Pages page);
    const ActiveContest& Standing() const;
    int Rank() const; // 0 for a player who has not scored
    std::string RankingAnimation() const;
    void PlayRanking();
    Routine TooltipAnimationsOnEndGame();
    void FillOpenButton();

    std::shared_ptr<Contest> m_contest;
    bool m_duringGame = true;
    bool m_endGameAnimationPlayed = false;
    bool m_started_with_2_players = false;
    bool m_showsTooltip = false; // at the next look
    bool m_isOpen = false;
    bool m_hasOpenButton = false;
    bool m_isLocked = false;

    Ref<SceneObject> m_panel;

    Ref<motion::Animator> m_anim;
    Ref<ContestJackPotView> m_pool_prize;
    Ref<ContestTimerView> m_contestTimerView;
    Ref<ContestPanelIntroPageView> m_intro_page;
    Ref<ContestPanelInfoPageView> m_info_page;
    Ref<SceneObject> m_paytable_page;
    Ref<PaytableView> m_paytable;
    Ref<ContestPanelTop3PageView> m_top3_page;
    Ref<ContestPanelRankView> m_rank_page;
    Ref<SceneObject> m_points_tooltip;
    Ref<ui::LabelBase> m_points;
    Routine m_tellPoints;
    std::shared_ptr<void> m_voice; // BesideResults::Speaking, while the panel tells the ranking

    Ref<SceneObject> m_open_button;
    Ref<SceneObject> m_trophy; // on the button, until the player has a rank
    Ref<SceneObject> m_rank_bg;
    Ref<ui::LabelBase> m_rank;
    Ref<SceneObject> m_up;
    Ref<SceneObject> m_down;
};

}
