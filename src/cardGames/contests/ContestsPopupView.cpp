#include "cardGames/contests/ContestsPopupView.h"

#include "cardGames/contests/ContestRowLeaderboardView.h"
#include "cardGames/contests/ContestWidgets.h"
#include "cardGames/contests/ContestsController.h"
#include "cardGames/contests/PaytableView.h"
#include "cardGames/models/ModelManager.h"
#include "foundation/Wording.h"

#include "engine/ui/Layout.h"

namespace cardGames {

REGISTER_COMPONENT(ContestRowView, m_contest_table, m_contest_jackpot, m_contest_players,
                   m_contest_player_rank, m_contest_timer, BT_RankingClicked)
REGISTER_COMPONENT(ContestsGroupView, m_group_name, m_titles, m_title_players, m_title_rank, m_title_time,
                   m_title_no_contests, m_arrow_down, m_arrow_right, m_row_completed, m_row_ongoing,
                   m_row_future, btn_ExpandOrShrink)
REGISTER_COMPONENT(ContestsPopupView, m_contests, m_leaderboard, m_info, m_contestsScroll, m_contest_type,
                   m_jackpot, m_paytable_view, m_contestTimerView, m_bet_range, m_waiting_indication,
                   m_title_no_leaderboard, m_title_not_begun, m_scroll_rect, m_contest_row_leaderboard,
                   me_row, m_infoPages, m_button_text, ShowContests, Button_InfoClicked, TurnInfoPage)

using Status = Contest::ContestStatus;

namespace {

const ContestsList::Contests& ContestsOf(Status status)
{
    const ContestsList& contests = *ModelManager::Instance()->m_contestList;
    return status == Status::Completed ? contests.CompletedContests()
           : status == Status::Ongoing ? contests.OngoingContests()
                                       : contests.FutureContests();
}

}

// --- a contest in the list

void ContestRowView::SetData(const std::shared_ptr<Contest>& contest)
{
    m_contest = contest;
    const bool hasBegun = contest->m_status != Status::Future;
    m_contest_table->SetData(*contest);
    m_contest_jackpot->SetData(contest);
    m_contest_players->SetText(hasBegun ? std::to_string(contest->m_total_players) : "");
    m_contest_player_rank->SetText(hasBegun ? ContestRankText(contest->m_rank) : "");
    m_contest_timer->SetData(contest);
}

void ContestRowView::BT_RankingClicked()
{
    Object()->GetAbove<ContestsPopupView>()->ShowContestLeaderboardPopup(m_contest);
}

// --- a group

void ContestsGroupView::SetData(Status contestStatus)
{
    m_contestStatus = contestStatus;
    const auto& contests = ContestsOf(contestStatus);
    const bool isFuture = contestStatus == Status::Future;
    if (contests.empty() && !isFuture)
        return Object()->Destroy();
    m_group_name->SetText(isFuture ? "Soon" : contestStatus == Status::Completed ? "Finished" : "Now");
    if (isFuture) {
        m_title_players->SetText("");
        m_title_rank->SetText("");
        m_title_time->SetText("Begins in");
    }
    const TemplatePointer& row = isFuture                             ? m_row_future
                                 : contestStatus == Status::Completed ? m_row_completed
                                                                      : m_row_ongoing;
    for (const auto& contest : contests) {
        m_rows.push_back(row->Make(Object())->Get<ContestRowView>());
        m_rows.back()->SetData(contest);
    }
    SetExpanded(contestStatus != Status::Completed);
}

void ContestsGroupView::btn_ExpandOrShrink()
{
    SetExpanded(!m_is_expanded);
}

void ContestsGroupView::SetExpanded(bool isExpanded)
{
    m_is_expanded = isExpanded;
    m_titles->SetActive(isExpanded && !m_rows.empty());
    m_title_no_contests->SetActive(isExpanded && m_rows.empty());
    m_group_name->SetColour(ui::Theme::GetColour(isExpanded ? "cream" : "sand"));
    m_arrow_down->SetActive(isExpanded);
    m_arrow_right->SetActive(!isExpanded);
    for (const auto& row : m_rows) {
        row->Object()->SetActive(isExpanded);
        if (isExpanded)
            row->RefreshData();
    }
}

// --- the popup

void ContestsPopupView::OnCreated()
{
    PopupBase::OnCreated();
    ModelManager::Instance()->m_contestList->OnContestDataChanged.Add(this, &ContestsPopupView::ShowContests);
    m_contestsScroll->OnScrolled.Add(this, &ContestsPopupView::HideBubbles);
    m_scroll_rect->OnScrolled.Add(this, &ContestsPopupView::ShowOwnRow);
}

void ContestsPopupView::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (m_openInfoPage)
        Button_InfoClicked();
    else
        ShowContests();
}

void ContestsPopupView::PlayOpenAnimation()
{
    UpdatePopupAlpha(1);
    OnEnterAnimDone();
}

void ContestsPopupView::SetPageToShow(ShowPage page)
{
    m_contests->SetActive(page == ShowPage::Contests);
    m_leaderboard->SetActive(page == ShowPage::Leaderboard);
    m_info->SetActive(page == ShowPage::Info);
}

void ContestsPopupView::ShowContests()
{
    SetPageToShow(ShowPage::Contests);
    const auto list = m_contestsScroll->Content();
    for (const auto& group : list->Children())
        group->Destroy();
    m_groups.clear();
    for (const Status status : {Status::Completed, Status::Ongoing, Status::Future}) {
        m_groups.push_back(m_contest_type->Make(list)->Get<ContestsGroupView>());
        m_groups.back()->SetData(status);
    }
    m_contestsScroll->SetVerticalPosition(1);
}

void ContestsPopupView::HideBubbles()
{
    for (const auto& group : m_groups)
        if (group)
            for (const auto& row : group->ContestRows())
                row->Contest_table()->HideAvailable();
}

// --- the leaderboard

void ContestsPopupView::ShowContestLeaderboardPopup(const std::shared_ptr<Contest>& contest)
{
    m_rows.Stop();
    m_contest = contest;
    SetPageToShow(ShowPage::Leaderboard);
    m_jackpot->SetData(contest);
    m_contestTimerView->SetData(contest);
    const TableFilterData& filter = *contest->m_tableFilterData;
    const std::string cheapest = wording::ShortAmount(filter.m_minBuyIn);
    m_bet_range->SetText(filter.m_minBuyIn == filter.m_maxBuyIn
                             ? "TABLE: " + cheapest
                             : "Buy-in " + cheapest + " to " + wording::ShortAmount(filter.m_maxBuyIn));
    contest->OnContestPlayersUpdated.Remove(this, &ContestsPopupView::ShowLeaderboardRows);
    contest->OnContestPlayersUpdated.Add(this, &ContestsPopupView::ShowLeaderboardRows);
    ContestsController::Instance()->RequestLeaderboard(contest);
    ShowLeaderboardRows();
}

void ContestsPopupView::ShowLeaderboardRows()
{
    const auto& players = m_contest->ContestPlayers();
    m_paytable_view->SetData(*m_contest);
    m_waiting_indication->SetActive(!players);
    // Its prizes depend on how many players come.
    const bool isToCome = m_contest->m_status == Status::Future;
    m_paytable_view->Object()->SetActive(!isToCome);
    m_title_not_begun->SetActive(isToCome);
    m_title_no_leaderboard->SetActive(!isToCome && players && players->empty());
    for (const auto& row : m_scroll_rect->Content()->Children())
        row->Destroy();
    m_selfRow = nullptr;
    ShowOwnRow();
    m_scroll_rect->SetVerticalPosition(1);
    if (players)
        m_rows = FillRows(m_contest);
}

// The portraits of all rows would take longer than a frame.
Routine ContestsPopupView::FillRows(std::shared_ptr<Contest> contest)
{
    constexpr size_t rowsPerFrame = 4;
    const Contest::Players players = *contest->ContestPlayers();
    const auto list = m_scroll_rect->Content();
    for (size_t i = 0; i < players.size(); ++i) {
        if (i > 0 && i % rowsPerFrame == 0)
            co_await NextFrame();
        const auto row = m_contest_row_leaderboard->Make(list);
        row->Get<ContestRowLeaderboardView>()->SetData(*contest, players[i]);
        if (players[i].m_isMe) {
            m_selfRow = row;
            me_row->SetData(*contest, players[i]);
        }
    }
    ui::Layout::Update(*list);
    ShowOwnRow();
}

// The copy lies at the edge of the list behind which the player's own place has scrolled.
void ContestsPopupView::ShowOwnRow()
{
    me_row->Object()->SetActive(false);
    if (!m_selfRow)
        return;
    const auto view = m_scroll_rect->Object();
    const float place = view->ToLocal(m_selfRow->Position()).y;
    const float edge = (view->Size().y - m_selfRow->Size().y) / 2;
    if (std::abs(place) <= edge)
        return;
    const auto copy = me_row->Object();
    copy->SetActive(true);
    copy->SetPosition(
        {copy->Position().x, view->ToWorld({0, place > 0 ? edge : -edge, 0}).y, copy->Position().z});
}

// --- the rules

void ContestsPopupView::Button_InfoClicked()
{
    SetPageToShow(ShowPage::Info);
}

void ContestsPopupView::TurnInfoPage()
{
    m_infoPage = 1 - m_infoPage;
    for (size_t i = 0; i < m_infoPages.size(); ++i)
        m_infoPages[i]->SetActive(i == m_infoPage);
    m_button_text->SetText(m_infoPage == 0 ? "Next" : "Previous");
}

}
