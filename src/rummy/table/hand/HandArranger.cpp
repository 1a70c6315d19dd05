#include "rummy/table/hand/HandArranger.h"

#include "rummy/match/MatchServices.h"
#include "rummy/rules/CardComparers.h"
#include "rummy/rules/GinMelds.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/MeldManager.h"

namespace rummy {

namespace {

CardsList ReadHand()
{
    return TableViews::Hand()->GetCardsInHand(true);
}

CardsList CardsOf(const std::vector<Meld>& melds)
{
    CardsList cards;
    for (const Meld& meld : melds)
        cards += meld;
    return cards;
}

std::function<void()> LockHandAndReport(const char* step)
{
    return [step] {
        TableViews::Hand()->LockHand();
        TableViews::Screen()->AnimationEventDone(step);
    };
}

}

REGISTER_COMPONENT(HandArranger)

CardsList HandArranger::OptimalOrder(const CardsList& hand)
{
    const bool isDiscarding = int(hand.size()) == Game().rummyRules->HandSize() + 1;
    // After the first melds of Rummy 51, the hand's size no longer tells whether a card has to be discarded.
    if (const auto table = TableViews::Rummy51())
        return Rummy51Melds::ArrangeOptimalHand(hand, isDiscarding || Game().CanClientDiscard(),
                                                table->MissingPoints());
    return GinMelds::ArrangeOptimalHand(hand, isDiscarding).ToCardsList();
}

// The model takes the order before the cards move, so that a move sent meanwhile carries it.
void HandArranger::ApplyOrder(const CardsList& hand, const CardsList& order, Action done, bool detectMelds)
{
    if (order != hand)
        Sounds().playBestSortCardsReorder();
    Game().UpdateCardsOrderInHand(order);
    TableViews::Hand()->SortHand(order, std::move(done), detectMelds);
}

void HandArranger::ArrangeOptimalHand(Action arrangeDone)
{
    const CardsList hand = ReadHand();
    if (int(hand.size()) < Game().rummyRules->HandSize() &&
        Models().CurrentGameType() != GameType::Contract) {
        LogError("The hand has too few cards. Fetching the table again");
        return Reconnecting().ReconnectForRefresh(false);
    }
    if (const auto table = TableViews::Rummy51())
        table->StopDiscardHelpAnimation();
    ApplyOrder(hand, OptimalOrder(hand), std::move(arrangeDone), true);
}

void HandArranger::ArrangeOptimalHandAnimationEvent()
{
    TableViews::Hand()->UnlockHand(); // a locked hand would never report the end of its sort
    ArrangeOptimalHand(LockHandAndReport("ArrangeOptimalHandAnimationEvent"));
}

// The cards move together, but stay in the melds that they have been in.
void HandArranger::ArrangeHandForKnock(std::function<void(const GinHand&)> arrangeDone)
{
    const CardsList hand = ReadHand();
    CardsList order = hand;
    const GinHand knock = GinMelds::SortHandForKnock(order);
    Game().GetClientPlayer()->UpdateMelds(knock.deadwood, knock.melds);
    if (order == hand)
        return arrangeDone(knock);
    TableViews::Hand()->UnlockHand();
    ApplyOrder(hand, order, [=] { arrangeDone(knock); }, false);
}

// The player's melds come first; everything that leaves the hand gathers on the right.
void HandArranger::ArrangeHandForLayoffs(Action arrangeDone)
{
    const EndGameData& data = TableViews::Animation()->meldManager->currGameEndGameData;
    const CardsList hand = ReadHand();
    CardsList order = CardsOf(data.playerMelds);
    CardsList rest = hand;
    rest.RemoveSomeCards(order);
    SortByRuns(rest, false);
    order += rest;
    TableViews::Hand()->UnlockHand();
    ApplyOrder(hand, order, std::move(arrangeDone), false);
}

void HandArranger::ArrangeHandForLayoffsAnimationEvent()
{
    ArrangeHandForLayoffs(LockHandAndReport("ArrangeHandForLayoffsAnimationEvent"));
}

bool HandArranger::IsOptimalHand()
{
    const CardsList hand = TableViews::Hand()->GetCardsInHand(false);
    return hand == OptimalOrder(hand);
}

std::vector<CardsList> HandArranger::GetMelds()
{
    if (Models().CurrentGameType() == GameType::Contract) {
        TableViews::Hand()->DetectMelds();
        const std::vector<Meld> melds = TableViews::Hand()->GetMeldList();
        return {melds.begin(), melds.end()};
    }
    const GinHand hand = GetMeldsInHand(TableViews::Hand()->GetCardsInHand(true), true);
    return {hand.melds.begin(), hand.melds.end()};
}

std::vector<CardsList> HandArranger::ReportMelds()
{
    const auto melds = GetMelds();
    TableViews::Hand()->UseMarkedCards(melds);
    return melds;
}

// Only cards side by side are shown as melds. The deadwood is the least possible, because a knock begins with
// the best arrangement.
GinHand HandArranger::GetMeldsInHand(const CardsList& hand, bool updateModel)
{
    const bool isDiscarding = int(hand.size()) == Game().rummyRules->HandSize() + 1;
    const GinHand result = GinMelds::GetMeldsInOrderedHand(hand, isDiscarding);
    const int deadwood = GinMelds::ArrangeOptimalHand(hand, isDiscarding).deadwood;
    if (updateModel)
        Game().GetClientPlayer()->UpdateMelds(deadwood, result.melds);
    if (Models().CurrentGameType() == GameType::Gin)
        OnHandSorted.Raise(deadwood);
    return result;
}

int HandArranger::GetMeldsInHand(const std::vector<Meld>& melds, int deadwood, bool updateModel)
{
    if (updateModel)
        Game().GetClientPlayer()->UpdateMelds(deadwood, melds);
    const int points = Rummy51Melds::CalcMeldsPoints(melds);
    OnHandSorted.Raise(points);
    return points;
}

}
