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
    void OnRankingClick();
    const Ref<ContestTableView>& ContestTable() const { return m_contestTable; }

private:
    void ShowStanding();

    std::shared_ptr<Contest> m_contest;
    Ref<ContestTableView> m_contestTable;
    Ref<ContestJackPotView> m_contestJackpot;
    Ref<ui::LabelBase> m_contestPlayers;
    Ref<ui::LabelBase> m_contestPlayerRank;
    Ref<ContestTimerView> m_contestTimer;
};

// The contests that are over, running or to come, below a heading that folds them away.
class ContestsGroupView final : public Component {
    COMPONENT(ContestsGroupView)

public:
    void SetData(Contest::ContestStatus contestStatus);
    void OnExpandOrShrink();
    const std::vector<Ref<ContestRowView>>& ContestRows() const { return m_rows; }

private:
    void SetExpanded(bool isExpanded);

    Contest::ContestStatus m_contestStatus{};
    Ref<ui::LabelBase> m_groupName;
    Ref<SceneObject> m_titles; // of the columns
    Ref<ui::LabelBase> m_titlePlayers;
    Ref<ui::LabelBase> m_titleRank;
    Ref<ui::LabelBase> m_titleTime;
    Ref<SceneObject> m_titleNoContests;
    Ref<SceneObject> m_arrowDown;
    Ref<SceneObject> m_arrowRight;
    TemplatePointer m_rowCompleted;
    TemplatePointer m_rowOngoing;
    TemplatePointer m_rowFuture;
    std::vector<Ref<ContestRowView>> m_rows;
    bool m_isExpanded = true;
};

// The contests, the leaderboard of one of them, and the rules.
class ContestsPopupView final : public PopupBase {
    COMPONENT(ContestsPopupView)

public:
    static constexpr bool hasLargeAssets = true;

    void Init(bool openInfoPage) { m_openInfoPage = openInfoPage; }
    void Show(PopupManager* manager) override;
    void PlayOpenAnimation() override;

    void ShowContests();
    void RefreshPage();
    void ShowContestLeaderboardPopup(const std::shared_ptr<Contest>& contest);
    void OnInfoClick();
    void TurnInfoPage();
    void OnBack() override; // leads from the rules back to the contests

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
    TemplatePointer m_contestType;
    std::vector<Ref<ContestsGroupView>> m_groups;

    std::shared_ptr<Contest> m_contest; // whose leaderboard is shown
    Ref<ContestJackPotView> m_jackpot;
    Ref<PaytableView> m_paytableView;
    Ref<ContestTimerView> m_contestTimerView;
    Ref<ui::LabelBase> m_betRange;
    Ref<SceneObject> m_waitingIndication;
    Ref<SceneObject> m_titleNoLeaderboard;
    Ref<SceneObject> m_titleNotBegun;
    Ref<ui::ScrollView> m_scrollRect;
    TemplatePointer m_contestRowLeaderboard;
    Ref<ContestRowLeaderboardView> m_meRow; // stays in sight when the player's place in the list does not
    Routine m_rows;
    Ref<SceneObject> m_selfRow; // the player's place in the list

    std::vector<Ref<SceneObject>> m_infoPages;
    Ref<ui::LabelBase> m_buttonText;
    size_t m_infoPage = 0;
};

}
