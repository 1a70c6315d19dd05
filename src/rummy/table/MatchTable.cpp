/*
 * Gives the rest of the game one place to ask for steps that touch several views of the table, by
 * fetching each view from TableViews and handing the request on. It keeps no state, so what a
 * method achieves lies in the views it calls and in their order. PrepareDeal clears the table, and
 * StartDeal then sets the deal going.
 */
#include "rummy/table/MatchTable.h"

#include "rummy/table/TableViews.h"

#include "cardGames/table/TableBannerView.h"

namespace rummy {

REGISTER_COMPONENT(MatchTable)

// --- a new match or round

void MatchTable::RematchRefresh()
{
    TableViews::Screen()->RematchRefresh();
    TableViews::Animation()->RematchRefresh();
}

void MatchTable::PrepareDeal(bool isFirstRound, bool foldsMelds)
{
    // The table is reset before its running sequence is abandoned, and the cards come last;
    // foldsMelds matters to that last step alone.
    const auto screen = TableViews::Screen();
    screen->ResetTable(isFirstRound);
    screen->AbandonAnimationSequence();
    screen->ResetCards(foldsMelds);
}

void MatchTable::StartDeal()
{
    TableViews::Screen()->ResetTableScale();
    TableViews::Screen()->RealDealFlow();
}

void MatchTable::ShowBanner(bool isReconnect)
{
    const auto banner = TableBannerView::Instance();
    if (!banner)
        return;
    // On a reconnect the object keeps the active state it has, and only Init learns of the case.
    if (!isReconnect)
        banner->Object()->SetActive(true);
    banner->Init(isReconnect);
}

void MatchTable::HideBanner()
{
    if (const auto banner = TableBannerView::Instance())
        banner->TurnOff();
}

// --- interruptions

void MatchTable::StopPlay()
{
    TableViews::Shuffle()->StopAnimation();
    TableViews::Animation()->StopActiveDragging(false);
}

void MatchTable::Freeze()
{
    TableViews::Animation()->StopActiveDragging(false);
    TableViews::Hand()->LockHand();
    TableViews::Hand()->SetEnabled(false);
    TableViews::Shuffle()->StopAnimation();
    TableViews::Timers()->StopTimer();
    TableViews::Timers()->StopCountDownToNextRound();
}

void MatchTable::StopListening()
{
    TableViews::Screen()->StopListeningToTable();
    TableViews::Animation()->StopListeningToTableEvents();
}

void MatchTable::ClearForRefresh()
{
    TableViews::Animation()->HideAndDestroyToRefresh(true);
    HideBanner();
}

void MatchTable::RefreshViews()
{
    TableViews::Screen()->RefreshViews();
}

}
