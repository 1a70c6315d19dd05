/*
 * Decides whether leaving the match needs a question, which popup asks it, and what the two
 * answers do. AskBeforeQuitting checks the moment and passes on to ShowQuitQuestion, which picks
 * the popup by the kind of match and what leaving costs. The caller supplies the callbacks for
 * both answers.
 */
#include "rummy/table/hud/QuitQuestion.h"

#include "cardGames/match/C4PQuitPopup.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/StarsQuitPopup.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hud/OverlayEndRound.h"

namespace rummy {

bool IsRoundOver()
{
    const auto table = Models().GetTable();
    return table && (table->State() == RummyGameState::EndRound || table->State() == RummyGameState::EndGame);
}

bool IsGoingOut()
{
    const auto table = TableViews::Rummy51();
    return table && (table->IsHuntWorking() || table->IsGoingOutWorking());
}

bool AskBeforeQuitting(const Callback<>& stay, const Callback<>& quit)
{
    if (IsGoingOut() || Popups().IsPopupOfTypeShown<OverlayEndRound>() || Ending().IsEndOfMatchShown())
        return false;
    // Offline, a reconnect is forced and the question still comes, even if the table's last known
    // state is the end of a round. That state is checked only while connected.
    if (!GameServer().connected)
        Reconnecting().ForceReconnect();
    else if (IsRoundOver())
        return false;
    ShowQuitQuestion(stay, quit);
    return true;
}

void ShowQuitQuestion(const Callback<>& stay, const Callback<>& quit)
{
    const auto match = Models().ActiveRummyMatch();
    const auto table = Models().GetTable();
    // With nothing to ask about, neither callback is called: waiting commands are dropped and the
    // lobby is loaded.
    if (!match || !table) {
        LogError("There is no match to leave");
        Commands().ClearCommandsQueues();
        Ending().RematchDeclined();
        return Scenes().LoadLobbyScene({}, false);
    }
    Sounds().playDoorButton();
    const auto mode = AddMode::ShowAndRemove;
    const bool usedVoucher = Ending().UsedVoucher();
    // A match entered with a voucher cost no coins, so none are named as lost.
    const int64_t paidCoins = usedVoucher ? 0 : match->buyIn;
    // A stars match without a penalty falls through to the questions below.
    if (match->IsStarsMatch() && table->quitPenalty > 0)
        Popups().Show<StarsQuitPopup>(mode, {}, table->quitPenalty, stay, quit);
    else if (match->PaysForPoints())
        Popups().Show<C4PQuitPopup>(mode, {}, paidCoins, table->quitPenalty, stay, quit);
    else
        Popups().ShowQuestionPopup(
            mode, std::nullopt,
            Format("If you leave now, you lose {0}.",
                   usedVoucher ? "the match" : "<sprite=coin>" + wording::ShortAmount(paidCoins)),
            "Stay", "Leave", stay, quit);
}

void StayInMatch()
{
    Sounds().playStayButton();
    Popups().HidePopup();
}

void QuitMatch()
{
    Sounds().playQuitButton();
    Ending().SendQuitGameCommand();
    Popups().HidePopup();
}

}
