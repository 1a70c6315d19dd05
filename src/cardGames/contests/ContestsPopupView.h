#pragma once

#include "cardGames/contests/Contest.h"
#include "common/popups/PopupBase.h"

#include "engine/scene/Template.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/ScrollView.h"

namespace cardGames {

class ContestJackPotView;
class ContestRowLeaderboardView;
class ContestTableView;
class ContestTimerView;
class PaytableView;

// One contest in the list. A click opens its leaderboard.
class ContestRowView final : public Component {
    COMPONENT(ContestRowView)

public:
    void SetData(const std::shared_ptr<Contest>& contest);
    void RefreshData() { SetData(m_contest); }
    void BT_RankingClicked();
    const Ref<ContestTableView>& Contest_table() const { return m_contest_table; }

private:
    std::shared_ptr<Contest> m_contest;
    Ref<ContestTableView> m_contest_table;
    Ref<ContestJackPotView> m_contest_jackpot;
    Ref<ui::LabelBase> m_contest_players;
    Ref<ui::LabelBase> m_contest_player_rank;
    Ref<ContestTimerView> m_contest_timer;
};

// The contests that are over, running or to come, below a heading that folds them away.
class ContestsGroupView final : public Component {
    COMPONENT(ContestsGroupView)

public:
    void SetData(Contest::ContestStatus contestStatus);
    void btn_ExpandOrShrink();
    const std::vector<Ref<ContestRowView>>& ContestRows() const { return m_rows; }

private:
    void SetExpanded(bool isExpanded);

    Contest::ContestStatus m_contestStatus{};
    Ref<ui::LabelBase> m_group_name;
    Ref<SceneObject> m_titles; // of the columns
    Ref<ui::LabelBase> m_title_players;
    Ref<ui::LabelBase> m_title_rank;
    Ref<ui::LabelBase> m_title_time;
    Ref<SceneObject> m_title_no_contests;
    Ref<SceneObject> m_arrow_down;
    Ref<SceneObject> m_arrow_right;
    TemplatePointer m_row_completed;
    TemplatePointer m_row_ongoing;
    TemplatePointer m_row_future;
    std::vector<Ref<ContestRowView>> m_rows;
    bool m_is_expanded = true;
};

// The contests, the leaderboard of one of them, and the rules.
class ContestsPopupView final : public PopupBase {
    COMPONENT(ContestsPopupView)

public:
    static constexpr bool hasLargeAssets = true;

    void Init(bool openInfoPage) { m_openInfoPage = openInfoPage; }
    void Show(PopupManager* manager) override;
    void PlayOpenAnimation() override;
    void CloseButtonClicked() override { HideThis(); }

    void ShowContests();
    void ShowContestLeaderboardPopup(const std::shared_ptr<Contest>& contest);
    void Button_InfoClicked();
    void TurnInfoPage();

protected:
    void OnCreated() override;

private:
    enum class ShowPage { Contests, Leaderboard, Info };
    void SetPageToShow(ShowPage page);
    void HideBubbles();
    void ShowLeaderboardRows();
    Routine FillRows(std::shared_ptr<Contest> contest);
    void ShowOwnRow();

    bool m_openInfoPage = false;
    Ref<SceneObject> m_contests;
    Ref<SceneObject> m_leaderboard;
    Ref<SceneObject> m_info;

    Ref<ui::ScrollView> m_contestsScroll;
    TemplatePointer m_contest_type;
    std::vector<Ref<ContestsGroupView>> m_groups;

    std::shared_ptr<Contest> m_contest; // whose leaderboard is shown
    Ref<ContestJackPotView> m_jackpot;
    Ref<PaytableView> m_paytable_view;
    Ref<ContestTimerView> m_contestTimerView;
    Ref<ui::LabelBase> m_bet_range;
    Ref<SceneObject> m_waiting_indication;
    Ref<SceneObject> m_title_no_leaderboard;
    Ref<SceneObject> m_title_not_begun;
    Ref<ui::ScrollView> m_scroll_rect;
    TemplatePointer m_contest_row_leaderboard;
    Ref<ContestRowLeaderboardView> me_row; // stays in sight when the player's place in the list does not
    Routine m_rows;
    Ref<SceneObject> m_selfRow; // the player's place in the list

    std::vector<Ref<SceneObject>> m_infoPages;
    Ref<ui::LabelBase> m_button_text;
    size_t m_infoPage = 0;
};

}
