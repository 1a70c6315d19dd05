/*
 * Connects the item messages of a match with the counter on the table's banner. "Q2" and "QB"
 * write to RummyMonopolyController, and the view's getters read items, threshold and rolls back
 * from there. The controller therefore has to be updated before the counter is refreshed. The view
 * adds the sounds and wording of this game to what InGameView does.
 */
#include "rummy/monopoly/MonopolyInGameView.h"

#include "common/comm/MatchCommand.h"
#include "foundation/Wording.h"
#include "rummy/monopoly/RummyMonopolyController.h"
#include "rummy/services/RummySoundsController.h"

namespace rummy {

REGISTER_COMPONENT(MonopolyInGameView)

namespace {

Ref<MonopolyInGameView> Counter()
{
    // The result is empty when there is no banner, so callers have to test it.
    const auto strip = TableBannerView::Instance();
    return strip ? strip->PanelOf<MonopolyInGameView>("Monopoly") : Ref<MonopolyInGameView>();
}

// "Q2": marked cards in the player's melds have brought items, or other cards are marked now.
class MonopolyInGameCommand final : public Command {
public:
    void Execute(const MMessage& message) override
    {
        // Positions of the fields in the message.
        enum { Awarded = 3, Threshold = 4, Balance = 5, Cards = 9 };
        if (const auto board = RummyMonopolyController::Instance()) {
            // Has to come before Show, because the counter's getters take balance and threshold
            // from the controller.
            board->SetItems(message.GetInt(Balance), message.GetInt(Threshold));
            // An empty field is passed on as an empty list rather than skipped, so the controller
            // hears that no cards are marked.
            board->SetMarkedCards(CardsList(message.IsEmpty(Cards) ? "" : message.GetString(Cards)));
            Show(message.GetInt(Awarded));
        }
        // Stands outside the condition so that the queue is enabled again even if there is no
        // controller.
        Manager().EnableCommandsQueue(QueueType(), "Q2");
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }

private:
    static void Show(int awarded)
    {
        const auto counter = Counter();
        // Only a positive number of items is awarded. A message that merely marks other cards
        // brings 0 and takes the branch that sets the counter up again.
        if (counter && awarded > 0)
            counter->Award(awarded);
        else if (counter)
            counter->Setup();
    }
};
const MatchCommand<MonopolyInGameCommand> monopolyInGame("Q2");

// "QB": the items of the match have brought rolls.
class MonopolyEndGameCommand final : public Command {
public:
    void Execute(const MMessage& message) override
    {
        // Comes first here, before the rolls are added, and does not depend on the controller
        // either.
        Manager().EnableCommandsQueue(QueueType(), "QB");
        if (const auto board = RummyMonopolyController::Instance())
            board->AddWonRolls(message.GetInt(0));
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }
};
const MatchCommand<MonopolyEndGameCommand> monopolyEndGame("QB");

}

// The rolls of the match, or bought ones, may arrive while the results are shown.
void MonopolyInGameView::OnCreated()
{
    InGameView::OnCreated();
    if (const auto board = RummyMonopolyController::Instance())
        board->OnData.Add(this, &MonopolyInGameView::UpdateUnclaimedCounter);
}

// The first message of the match brings the threshold, and shows the counter then.
void MonopolyInGameView::OnRound(bool)
{
    // Until the threshold is known it is not positive, and just the number of unclaimed rolls is
    // updated.
    if (GetInGameItemThreshold() > 0)
        Setup();
    else
        UpdateUnclaimedCounter();
}

int MonopolyInGameView::GetItemBalance() const
{
    // This getter and the similar ones below need an existing controller; IsFeatureOn is the one
    // that tests for it.
    return RummyMonopolyController::Instance()->inGameItemBalance;
}

int MonopolyInGameView::GetNumberOfAwarded() const
{
    return RummyMonopolyController::Instance()->GetNumberOfAwarded();
}

int MonopolyInGameView::GetInGameItemThreshold() const
{
    return RummyMonopolyController::Instance()->inGameItemThreshold;
}

const features::TableConfigData* MonopolyInGameView::IsGameActive(const RummySitAndGoMatch& match) const
{
    return RummyMonopolyController::Instance()->IsGameActive(match);
}

int MonopolyInGameView::GetGameEventCode() const
{
    return RummyMonopolyController::meldWithCardGin;
}

bool MonopolyInGameView::IsFeatureOn() const
{
    const auto board = RummyMonopolyController::Instance();
    return board && board->IsMonopolyOn();
}

int MonopolyInGameView::GetUnclaimed() const
{
    return RummyMonopolyController::Instance()->GetOwnedDice();
}

void MonopolyInGameView::PlayEventSound()
{
    RummySoundsController::Instance()->playMonopolyEnterDice();
}

void MonopolyInGameView::PlayCollectSound()
{
    RummySoundsController::Instance()->playMonopolyGetDice();
}

std::string MonopolyInGameView::Explain(int itemsPerEvent, int threshold) const
{
    // With 2 items per event and a threshold of 40, the text speaks of "2 points" and "40 points":
    // items are called points towards the player.
    return Format("Each marked card in your melds brings {0}. For {1} you get a roll.",
                  wording::Count(itemsPerEvent, "point"), wording::Count(threshold, "point"));
}

}
