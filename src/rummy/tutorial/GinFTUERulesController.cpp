/*
 * Decides when each gin tip is due and shows it below its own object. A flag per tip in the
 * player's server state marks it as given. The tip on sorting is driven by events: a card added to
 * the hand may open it, and a sort that reaches the best order closes it. The other two are
 * started by calls from outside and push aside any tip still open.
 */
#include "rummy/tutorial/GinFTUERulesController.h"

#include "cardGames/match/MatchLife.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/rules/GinMelds.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/tutorial/Tip.h"
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

namespace {

constexpr int firstGame = 6;
constexpr int lastGame = 20;
constexpr auto secondRoundFlag = "FTUE2ndRound";
constexpr auto bestSortFlag = "FTUEBestSort";
constexpr auto maxRoundsFlag = "FTUEMaxRounds";

}

REGISTER_COMPONENT(GinFTUERulesController, m_secondRoundTooltip, m_bestSortTooltip, m_maxRoundsTooltip,
                   m_circle, m_headerTargetPoints)

void GinFTUERulesController::OnCreated()
{
    MatchLife::RoundStarted.Add(this, [this] { FollowPlayer(); });
    if (const auto hand = HandArranger::Instance())
        hand->OnHandSorted.Add(this, [this] {
            if (m_sortTip)
                m_sortTipEnd = EndSortTip();
        });
}

// A rematch or a reconnect may bring a new table, with new seats.
void GinFTUERulesController::FollowPlayer()
{
    if (const auto player = Game().GetClientPlayer()) {
        // The player may be the same as in the last round, and a second handler would check each
        // card twice.
        player->OnCardAddedToHand.RemoveAllOf(this);
        player->OnCardAddedToHand.Add(this, [this] { BestSort(); });
    }
}

// Both ends of the range count, so games 6 and 20 still bring tips. The experiment group, the
// remote switch and the tip's own flag can each prevent one.
bool GinFTUERulesController::IsDue(const std::string& flag)
{
    const int games = Models().GetUser()->gamesPlayed.ginGamesPlayed;
    return games >= firstGame && games <= lastGame && Game().experimentFTUE >= firstNewTutorialGroup &&
           !Settings().GetSettingAsBool("FTUERulesKillSwitch", false) &&
           ServerPlayerStateController::Instance()->GetInt(flag, 0) == 0;
}

Ref<Tip> GinFTUERulesController::ShowOnce(const std::string& flag, const TemplatePointer& tip)
{
    // The flag is set before the tip is made, so it can't become due again while it is open.
    ServerPlayerStateController::Instance()->Set(flag, 1);
    for (const auto& other : Object()->GetAllBelow<Tip>())
        other->Exit();
    return tip->Make<Tip>(Object());
}

void GinFTUERulesController::SecondRound()
{
    // Matches won by rounds get no such tip, and their flag stays unset for a later match.
    if (!IsDue(secondRoundFlag) || Models().ActiveRummyMatch()->winType == WinType::Rounds)
        return;
    ShowOnce(secondRoundFlag, m_secondRoundTooltip);
    m_circle->Make(m_headerTargetPoints);
}

void GinFTUERulesController::BestSort()
{
    // This tip gives way to one that is open, unlike the others, which go through ShowOnce and
    // dismiss it. The search for the best hand comes last in the condition, so it runs only when
    // the tip could appear.
    const bool isOtherTipShown = Object()->ChildCount() > 0;
    if (IsDue(bestSortFlag) && !isOtherTipShown && !IsBestSort())
        m_sortTip = ShowOnce(bestSortFlag, m_bestSortTooltip);
}

// The hand counts its melds just after it has told of them.
Routine GinFTUERulesController::EndSortTip()
{
    co_await NextFrame();
    // The tip may have gone during the frame. A sort that isn't the best leaves it open for
    // another try.
    if (m_sortTip && IsBestSort())
        m_sortTip->Exit();
}

void GinFTUERulesController::MaxRounds()
{
    if (IsDue(maxRoundsFlag))
        ShowOnce(maxRoundsFlag, m_maxRoundsTooltip);
}

// Needs a hand on the table. It compares numbers of cards, not the melds themselves, so a
// different arrangement that melds as many is as good.
bool GinFTUERulesController::IsBestSort()
{
    const auto hand = TableViews::Hand();
    const CardsList cards = hand->GetCardsInHand(false);
    const GinHand best = GinMelds::ArrangeOptimalHand(cards, false);
    // A hand that is gin keeps one card out of its melds, for the discard.
    const int bestInMelds = std::min(int(cards.size() - best.leftovers.size()), hand->baseHandSize);
    return hand->CardsInMelds() >= bestInMelds;
}

}
