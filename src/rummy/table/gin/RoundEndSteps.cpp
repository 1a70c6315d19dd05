// The part of MatchTable that shows the end of a gin round. Each step of the screen's event list reports
// its own end.
#include "rummy/match/MatchServices.h"
#include "rummy/table/MatchTable.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/MeldManager.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/hud/OverlayEndRound.h"

#include "cardGames/match/MatchLife.h"
#include "rummy/rules/CardValue.h"

namespace rummy {

namespace {

constexpr double snapBackDelay = 5;

Ref<MeldManager> MeldLayout()
{
    return TableViews::Animation()->meldManager;
}

template <class View, class Class>
void AppendStep(const Ref<View>& view, void (Class::*step)())
{
    TableViews::Screen()->AddAnimationEvent([view, step] { ((*view).*step)(); });
}

EndGameData& BeginKnock(bool playerKnocked, const CardsList& leftovers, Card discardedCard)
{
    const auto layout = MeldLayout();
    layout->ArrangeMeldsSorting(playerKnocked);
    TableViews::Hand()->HideAllMeldIndications();
    layout->StartNewEndGameSequence();
    EndGameData& data = layout->currGameEndGameData;
    data.isGin = leftovers.empty();
    data.knockGinCard = discardedCard;
    return data;
}

}

void MatchTable::OnPlayerKnock(const CardsList& leftovers, const std::vector<Meld>& melds, Card discardedCard)
{
    TableViews::Hand()->LockHand();
    Game().GetClientPlayer()->playerMelds = melds;
    BeginKnock(true, leftovers, discardedCard).playerMelds = melds;
    TableViews::Hand()->GetCardViewFromCard(discardedCard)->Object()->Destroy();
    Game().GetPlayerHand().Remove(discardedCard);

    AppendStep(TableViews::Knock(), &KnockAnimation::AnimPlayerKnockGin);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildMelds);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildLeftovers);
    TableViews::Screen()->AddDelayBetweenAnimationEvents(MeldManager::delayBetweenPlayers);
    TableViews::Screen()->PlayNextAnimationEvent();
}

void MatchTable::OnOpponentKnock(const CardsList& leftovers, const std::vector<Meld>& melds,
                                 Card discardedCard)
{
    MatchLife::Knocked.Raise(false);
    EndGameData& data = BeginKnock(false, leftovers, discardedCard);
    data.oppoDeadwood = leftovers;
    data.oppoMelds = melds;
    data.oppoPositions = GameController::opponent;

    AppendStep(TableViews::Knock(), &KnockAnimation::OpponentKnocksAnimation);
    AppendStep(Ref(this), &MatchTable::RevealOpponentHand);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoMelds);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoLeftovers);
    TableViews::Screen()->AddDelayBetweenAnimationEvents(MeldManager::delayBetweenPlayers);
    TableViews::Screen()->PlayNextAnimationEvent();
}

void MatchTable::RevealOpponentHand()
{
    const EndGameData& data = MeldLayout()->currGameEndGameData;
    const int deadwood = CalcDeadwood(data.oppoDeadwood, GameType::Gin);
    LiveTable().GetPlayer(data.oppoPositions)->UpdateMelds(deadwood, data.oppoMelds);
    TableViews::Screen()->AnimationEventDone("RevealOpponentHand");
}

void MatchTable::OnPlayerDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                              const std::vector<AddOperation>& adds, const QueueLock& lock)
{
    if (TableViews::Hand()->NumOfCardsInHand() == 0) {
        MeldLayout()->FoldCards();
        TableViews::Screen()->AbandonAnimationSequence();
        SnapTableBackLater();
        return Log("The table was fetched again, so the last cards are not shown");
    }
    if (!Models().isKnockActive)
        return;
    EndGameData& data = MeldLayout()->currGameEndGameData;
    data.playerDeadwood = leftovers;
    data.playerMelds = melds;
    data.playerAdds = adds;
    AppendStep(HandArranger::Instance(), &HandArranger::ArrangeHandForLayoffsAnimationEvent);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildMelds);
    AppendStep(MeldLayout(), &MeldManager::PlayerBuildLeftovers);
    AppendStep(MeldLayout(), &MeldManager::BuildPlayerAdds);
    TableViews::Knock()->HoldUntilKnockIsShown(lock);
}

void MatchTable::OnOpponentDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                                const std::vector<AddOperation>& adds, const QueueLock& lock)
{
    // The knock was never shown if a reconnect came between it and this message, or if it was lost.
    if (!Models().isKnockActive)
        return;
    EndGameData& data = MeldLayout()->currGameEndGameData;
    data.oppoDeadwood = leftovers;
    data.oppoMelds = melds;
    data.oppoAdds = adds;
    AppendStep(MeldLayout(), &MeldManager::BuildOppoMelds);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoLeftovers);
    AppendStep(MeldLayout(), &MeldManager::BuildOppoAdds);
    TableViews::Knock()->HoldUntilKnockIsShown(lock);
}

Routine MatchTable::SnapTableBackLater()
{
    co_await Seconds(snapBackDelay);
    TableViews::Knock()->SnapTableToNormal();
}

// The result follows the melds and lay-offs.
void MatchTable::ShowRoundResult(const RoundSummary& round, Action shown, Action done)
{
    const auto screen = TableViews::Screen();
    const bool isLast = bool(done);
    if (!isLast)
        done = WhileAlive(screen.Get(),
                          [screen] { screen->AnimationEventDone("On End Round Animation Complete"); });
    screen->AddDelayBetweenAnimationEvents(MeldManager::delayBetweenAllMeldsAndDeadwoodPointsAppear);
    screen->AddAnimationEvent([round, shown = std::move(shown), done = std::move(done)] {
        Log("The round's result is shown", Module::Game);
        shown();
        OverlayEndRound::Present({.clientWin = round.isWon,
                                  .points = round.points,
                                  .clientDeadwood = round.deadwood,
                                  .opDeadwood = round.opponentDeadwood,
                                  .isGin = round.isGin,
                                  .isUndercut = round.isUndercut,
                                  .onEndRoundAnimationCompleted = done});
    });
    if (isLast)
        return;
    screen->AddAnimationEvent([screen] {
        TableViews::Timers()->ShowCountdownPanel();
        screen->AnimationEventDone("ShowCountdownPanel");
    });
}

}
