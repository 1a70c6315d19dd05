/*
 * Shows the contests popup, which has three pages: the list, one contest's leaderboard and the
 * rules. ShowContests builds a group for each status, and the groups fill themselves with rows
 * from the controller's lists. A click on a row leads up to the popup, which shows what is known
 * of that leaderboard and asks the controller for a newer one; the contest's event then draws the
 * rows again. The rows are made over several frames, and a copy of the player's own row stands in
 * while the real one is out of sight.
 */
#include "cardGames/contests/ContestsPopupView.h"

#include "cardGames/contests/ContestRowLeaderboardView.h"
#include "cardGames/contests/ContestWidgets.h"
#include "cardGames/contests/ContestsController.h"
#include "cardGames/contests/PaytableView.h"
#include "cardGames/models/ModelManager.h"
#include "foundation/Wording.h"

#include "engine/ui/Layout.h"

namespace cardGames {

REGISTER_COMPONENT(ContestRowView, m_contestTable, m_contestJackpot, m_contestPlayers, m_contestPlayerRank,
                   m_contestTimer, OnRankingClick)
REGISTER_COMPONENT(ContestsGroupView, m_groupName, m_titles, m_titlePlayers, m_titleRank, m_titleTime,
                   m_titleNoContests, m_arrowDown, m_arrowRight, m_rowCompleted, m_rowOngoing, m_rowFuture,
                   OnExpandOrShrink)
REGISTER_COMPONENT(ContestsPopupView, m_contests, m_leaderboard, m_info, m_contestsScroll, m_contestType,
                   m_jackpot, m_paytableView, m_contestTimerView, m_betRange, m_waitingIndication,
                   m_titleNoLeaderboard, m_titleNotBegun, m_scrollRect, m_contestRowLeaderboard, m_meRow,
                   m_infoPages, m_buttonText, ShowContests, OnInfoClick, TurnInfoPage)

using Status = Contest::ContestStatus;

namespace {

// Any status other than Completed and Ongoing is treated as Future.
const ContestsList::Contests& ContestsOf(Status status)
{
    const ContestsList& contests = ContestsController::Instance()->contests;
    return status == Status::Completed ? contests.CompletedContests()
           : status == Status::Ongoing ? contests.OngoingContests()
                                       : contests.FutureContests();
}

}

// --- a contest in the list

void ContestRowView::SetData(const std::shared_ptr<Contest>& contest)
{
    // RefreshData passes m_contest itself, so the same contest can come again. Removing the
    // handler before adding it keeps a single one, and a row given another contest stops listening
    // to the old one.
    if (m_contest)
        m_contest->OnContestDynamicDataUpdated.Remove(this, &ContestRowView::ShowStanding);
    m_contest = contest;
    m_contest->OnContestDynamicDataUpdated.Add(this, &ContestRowView::ShowStanding);
    m_contestTable->SetData(*contest);
    m_contestJackpot->SetData(contest);
    m_contestTimer->SetData(contest);
    ShowStanding();
}

void ContestRowView::ShowStanding()
{
    // A contest that has not begun has no standing yet, so both labels are left blank instead of
    // showing zeros.
    const bool hasBegun = m_contest->status != Status::Future;
    m_contestPlayers->SetText(hasBegun ? wording::Amount(m_contest->totalPlayers) : "");
    m_contestPlayerRank->SetText(hasBegun ? ContestRankText(m_contest->rank) : "");
}

void ContestRowView::OnRankingClick()
{
    Object()->GetAbove<ContestsPopupView>()->ShowContestLeaderboardPopup(m_contest);
}

// --- a group

void ContestsGroupView::SetData(Status contestStatus)
{
    m_contestStatus = contestStatus;
    const auto& contests = ContestsOf(contestStatus);
    const bool isFuture = contestStatus == Status::Future;
    // A group without contests removes itself, but the one for future contests stays, to say that
    // there are none.
    if (contests.empty() && !isFuture)
        return Object()->Destroy();
    m_groupName->SetText(isFuture ? "Soon" : contestStatus == Status::Completed ? "Finished" : "Now");
    if (isFuture) {
        m_titlePlayers->SetText("");
        m_titleRank->SetText("");
        m_titleTime->SetText("Begins in");
    }
    if (contestStatus == Status::Completed)
        m_titleTime->SetText("");
    const TemplatePointer& row = isFuture                             ? m_rowFuture
                                 : contestStatus == Status::Completed ? m_rowCompleted
                                                                      : m_rowOngoing;
    // The rows have to exist before SetExpanded below, which decides by their number whether to
    // show the column titles or the notice. Finished contests start folded.
    for (const auto& contest : contests) {
        m_rows.push_back(row->Make(Object())->Get<ContestRowView>());
        m_rows.back()->SetData(contest);
    }
    SetExpanded(contestStatus != Status::Completed);
}

void ContestsGroupView::OnExpandOrShrink()
{
    SetExpanded(!m_isExpanded);
}

void ContestsGroupView::SetExpanded(bool isExpanded)
{
    m_isExpanded = isExpanded;
    m_titles->SetActive(isExpanded && !m_rows.empty());
    m_titleNoContests->SetActive(isExpanded && m_rows.empty());
    m_groupName->SetColour(ui::Theme::GetColour(isExpanded ? "cream" : "sand"));
    m_arrowDown->SetActive(isExpanded);
    m_arrowRight->SetActive(!isExpanded);
    // Unfolding sets each row's data anew, so the row shows the contest as it is now and not as it
    // was when the group was built.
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
    ContestsController::Instance()->contests.OnContestDataChanged.Add(this, &ContestsPopupView::RefreshPage);
    m_contestsScroll->OnScrolled.Add(this, &ContestsPopupView::HideBubbles);
    m_scrollRect->OnScrolled.Add(this, &ContestsPopupView::ShowOwnRow);
}

void ContestsPopupView::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // Init has stored the choice before, from the last argument that ShowContestsPopup passes on.
    if (m_openInfoPage)
        OnInfoClick();
    else
        ShowContests();
}

// Opens without an animation: the popup becomes opaque at once and reports the end of the entry
// itself.
void ContestsPopupView::PlayOpenAnimation()
{
    UpdatePopupAlpha(1);
    OnEnterAnimDone();
}

// Leaves exactly one page active. RefreshPage and OnBack read these active states to learn which
// page the player is on.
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
    // The groups are built anew each time, so the old ones must go first or the list would show
    // the contests twice.
    for (const auto& group : list->Children())
        group->Destroy();
    m_groups.clear();
    for (const Status status : {Status::Completed, Status::Ongoing, Status::Future}) {
        m_groups.push_back(m_contestType->Make(list)->Get<ContestsGroupView>());
        m_groups.back()->SetData(status);
    }
    m_contestsScroll->SetVerticalPosition(1);
}

// New data replace the contests, but the player stays on the page that he reads.
void ContestsPopupView::RefreshPage()
{
    if (m_contests->IsActive())
        return ShowContests();
    if (!m_leaderboard->IsActive())
        return;
    // A new list may bring new contest objects, so the shown one is looked up again by its id. If
    // it is no longer listed, the leaderboard stays as it is.
    if (const auto contest = ContestsController::Instance()->contests.GetContestByID(m_contest->id))
        ShowContestLeaderboardPopup(contest);
}

void ContestsPopupView::HideBubbles()
{
    for (const auto& group : m_groups)
        if (group)
            for (const auto& row : group->ContestRows())
                row->ContestTable()->HideAvailable();
}

// --- the leaderboard

void ContestsPopupView::ShowContestLeaderboardPopup(const std::shared_ptr<Contest>& contest)
{
    // Otherwise the filling begun for the previous contest could go on and add its rows to this
    // leaderboard.
    m_rows.Stop();
    m_contest = contest;
    SetPageToShow(ShowPage::Leaderboard);
    m_jackpot->SetData(contest);
    m_contestTimerView->SetData(contest);
    const TableFilterData& filter = *contest->tableFilterData;
    const std::string cheapest = wording::ShortAmount(filter.minBuyIn);
    // Equal limits give a single amount, different ones a range from the lower to the higher.
    m_betRange->SetText(filter.minBuyIn == filter.maxBuyIn
                            ? "Buy-in " + cheapest
                            : "Buy-in " + cheapest + " to " + wording::ShortAmount(filter.maxBuyIn));
    // The same contest may be opened repeatedly, and without the removal each opening would add
    // one more redraw per update.
    contest->OnContestPlayersUpdated.Remove(this, &ContestsPopupView::ShowLeaderboardRows);
    contest->OnContestPlayersUpdated.Add(this, &ContestsPopupView::ShowLeaderboardRows);
    // Players from an earlier request appear at once, before the controller is asked for newer
    // ones.
    ShowLeaderboardRows();
    const auto answered = [this, contest] { // also after a failure
        // The player may have opened another leaderboard in the meantime, whose waiting sign must
        // not vanish because of this answer.
        if (contest == m_contest)
            m_waitingIndication->SetActive(false);
    };
    ContestsController::Instance()->RefreshLeaderboard(contest, {this, answered});
}

void ContestsPopupView::ShowLeaderboardRows()
{
    const auto& players = m_contest->ContestPlayers();
    m_paytableView->SetData(*m_contest);
    // Null means that no leaderboard has arrived yet, and an empty list that it has arrived
    // without players. The first shows the waiting sign, the second the notice below.
    m_waitingIndication->SetActive(!players);
    // Its prizes depend on how many players come.
    const bool isToCome = m_contest->status == Status::Future;
    m_paytableView->Object()->SetActive(!isToCome);
    m_titleNotBegun->SetActive(isToCome);
    m_titleNoLeaderboard->SetActive(!isToCome && players && players->empty());
    for (const auto& row : m_scrollRect->Content()->Children())
        row->Destroy();
    // The old row is being destroyed. With no row known, ShowOwnRow hides the copy until FillRows
    // has reached the player again.
    m_selfRow = nullptr;
    ShowOwnRow();
    m_scrollRect->SetVerticalPosition(1);
    if (players)
        m_rows = FillRows(m_contest);
}

// The portraits of all rows would take longer than a frame.
Routine ContestsPopupView::FillRows(std::shared_ptr<Contest> contest)
{
    constexpr size_t rowsPerFrame = 4;
    // A copy, because a newer leaderboard may replace the contest's players while this waits
    // between frames. The caller has made sure that there are players to copy.
    const Contest::Players players = *contest->ContestPlayers();
    const auto list = m_scrollRect->Content();
    for (size_t i = 0; i < players.size(); ++i) {
        // Ten players take three frames: the routine pauses before the rows with index 4 and 8.
        if (i > 0 && i % rowsPerFrame == 0)
            co_await NextFrame();
        const auto row = m_contestRowLeaderboard->Make(list);
        row->Get<ContestRowLeaderboardView>()->SetData(*contest, players[i]);
        if (players[i].isMe) {
            m_selfRow = row;
            m_meRow->SetData(*contest, players[i]);
        }
    }
    // The new rows need their final places before ShowOwnRow measures where the player's row lies.
    ui::Layout::Update(*list);
    ShowOwnRow();
}

// The copy lies at the edge of the list behind which the player's own place has scrolled.
void ContestsPopupView::ShowOwnRow()
{
    m_meRow->Object()->SetActive(false);
    if (!m_selfRow)
        return;
    const auto view = m_scrollRect->Object();
    const float place = view->ToLocal(m_selfRow->Position()).y;
    // The farthest from the middle that the row's centre may lie with the whole row still in view.
    // In a view 600 high with rows of 80 this is 260: a row at 200 needs no copy, while for one at
    // 300 the copy is put at 260, and for one at -300 at -260.
    const float edge = (view->Size().y - m_selfRow->Size().y) / 2;
    if (std::abs(place) <= edge)
        return;
    const auto copy = m_meRow->Object();
    copy->SetActive(true);
    // Only the height changes; the copy keeps its own x and z.
    copy->SetPosition(
        {copy->Position().x, view->ToWorld({0, place > 0 ? edge : -edge, 0}).y, copy->Position().z});
}

// --- the rules

void ContestsPopupView::OnInfoClick()
{
    SetPageToShow(ShowPage::Info);
}

void ContestsPopupView::OnBack()
{
    // Only the rules lead back to the list. From the list and from a leaderboard this closes the
    // popup.
    if (m_info->IsActive())
        ShowContests();
    else
        OnClose();
}

void ContestsPopupView::TurnInfoPage()
{
    // Switches between 0 and 1, so this serves two pages. The button names the direction of the
    // next turn: "Next" on the first page and "Previous" on the second.
    m_infoPage = 1 - m_infoPage;
    for (size_t i = 0; i < m_infoPages.size(); ++i)
        m_infoPages[i]->SetActive(i == m_infoPage);
    m_buttonText->SetText(m_infoPage == 0 ? "Next" : "Previous");
}

}
