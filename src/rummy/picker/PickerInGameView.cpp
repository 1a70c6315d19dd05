/*
 * Keeps the counter of found items up to date during a match. The command "P2" stores the balance
 * and the threshold in the controller and then refreshes the counter or starts the flight of an
 * award; "P5" credits the pickers won. The view keeps no numbers of its own but reads them from
 * the controller, which is why the commands write there first.
 */
#include "rummy/picker/PickerInGameView.h"

#include "common/comm/MatchCommand.h"
#include "foundation/Wording.h"
#include "rummy/picker/RummyPickerController.h"
#include "rummy/services/RummySoundsController.h"

namespace rummy {

// The method is registered together with the fields so that the animation clip can call it by name
// at its end.
REGISTER_COMPONENT(PickerInGameView, m_awardCometAnimator, m_awardCometText, OnCometAnimationEnded)

namespace {

Ref<PickerInGameView> CounterOfMine()
{
    // Without a banner at the table the result is an empty reference, which Show takes as nothing
    // to refresh.
    const auto strip = TableBannerView::Instance();
    return strip ? strip->PanelOf<PickerInGameView>("Picker") : Ref<PickerInGameView>();
}

// "P2": a draw has brought items. It also comes without any, at the start and after a reconnect.
class PickerInGameCommand final : public Command {
public:
    void Execute(const MMessage& message) override
    {
        // Positions of the values in the message.
        enum { Awarded = 3, Threshold = 4, Balance = 5 };
        if (const auto picker = RummyPickerController::Instance()) {
            // The balance and the threshold must be stored before Show, because the view reads
            // them back through its getters.
            picker->inGameItemBalance = message.GetInt(Balance);
            picker->inGameItemThreshold = message.GetInt(Threshold);
            Show(message.GetInt(Awarded));
        }
        // This stands outside the condition, so the queue is enabled even when there is no
        // controller.
        Manager().EnableCommandsQueue(QueueType(), "P2");
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }

private:
    static void Show(int awarded)
    {
        const auto counter = CounterOfMine();
        // An award of 2 starts the flight, while 0 only sets the counter up with the new balance.
        if (counter && awarded > 0)
            counter->Award(awarded);
        else if (counter)
            counter->Setup();
    }
};
const MatchCommand<PickerInGameCommand> pickerInGame("P2");

// "P5": the items of the match have brought pickers.
class PickerEndGameCommand final : public Command {
public:
    void Execute(const MMessage& message) override
    {
        const auto picker = RummyPickerController::Instance();
        // Comes before the early return, so that a missing controller does not keep the queue from
        // being enabled.
        Manager().EnableCommandsQueue(QueueType(), "P5");
        if (!picker)
            return;
        picker->AddWonPickers(message.GetInt(0));
    }
    QueueTypes QueueType() const override { return QueueTypes::Game; }
};
const MatchCommand<PickerEndGameCommand> pickerEndGame("P5");

}

// The hammers of the match, or those of a prize, may arrive while the results are shown.
void PickerInGameView::OnCreated()
{
    InGameView::OnCreated();
    if (const auto picker = RummyPickerController::Instance())
        picker->OnData.Add(this, &PickerInGameView::UpdateUnclaimedCounter);
}

// The first message of the match brings the threshold, and shows the counter then.
void PickerInGameView::OnRound(bool)
{
    HideUnclaimedNotification();
    if (GetInGameItemThreshold() > 0)
        Setup();
    else
        UpdateUnclaimedCounter();
}

int PickerInGameView::GetItemBalance() const
{
    // The controller has to exist here, as in the other getters that read from it. IsFeatureOn is
    // the one that can be asked without it.
    return RummyPickerController::Instance()->inGameItemBalance;
}

int PickerInGameView::GetNumberOfAwarded() const
{
    return RummyPickerController::Instance()->GetNumberOfAwarded();
}

int PickerInGameView::GetInGameItemThreshold() const
{
    return RummyPickerController::Instance()->inGameItemThreshold;
}

const features::TableConfigData* PickerInGameView::IsGameActive(const RummySitAndGoMatch& match) const
{
    return RummyPickerController::Instance()->IsGameActive(match);
}

int PickerInGameView::GetGameEventCode() const
{
    return RummyPickerController::randomDrawGin;
}

bool PickerInGameView::IsFeatureOn() const
{
    const auto picker = RummyPickerController::Instance();
    return picker && picker->IsActive();
}

int PickerInGameView::GetUnclaimed() const
{
    return RummyPickerController::Instance()->CurrentPicksAmount();
}

void PickerInGameView::PlayEventSound()
{
    // The picker shares the sounds of the board game's dice.
    RummySoundsController::Instance()->playMonopolyEnterDice();
}

void PickerInGameView::PlayCollectSound()
{
    RummySoundsController::Instance()->playMonopolyGetDice();
}

void PickerInGameView::PlayAward(int awardedItems)
{
    m_awardCometText->SetText("+" + wording::Count(awardedItems, "point"));
    // The object is hidden between flights, so it is made active before its animation is played,
    // with the text already set.
    m_awardCometAnimator->Object()->SetActive(true);
    m_awardCometAnimator->Play("Enter", 0);
}

void PickerInGameView::OnCometAnimationEnded()
{
    // Ends what PlayAward began: the comet is hidden again, the counter's own animator gets its
    // trigger, and the base class is told that the award is finished.
    m_awardCometAnimator->Object()->SetActive(false);
    m_animator->SetTrigger("CometEnd");
    OnFinishPumpAnimation();
}

std::string PickerInGameView::Explain(int itemsPerEvent, int threshold) const
{
    // The first two numbers are points and the last is hammers: with 2, 10 and 1 a draw brings 2
    // points, and 10 points bring 1 hammer.
    return Format("Some of your draws from the stock bring {0}. For {1} you get {2}.",
                  wording::Count(itemsPerEvent, "point"), wording::Count(threshold, "point"),
                  wording::Count(GetNumberOfAwarded(), "hammer"));
}

}
