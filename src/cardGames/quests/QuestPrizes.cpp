/*
 * Collects the prizes of completed stages and shows them. QuestPopup comes in through
 * CollectStageFromPopup for one stage and QuestRewardPopup through ClaimAllStages for all that are
 * due; both end in CollectStages, which lets one claim run at a time. Its answer marks the stages
 * as awarded, credits the goods, tells the listeners and calls the asker last. After a single
 * stage the prize's popup follows, and then the quest is either erased or shown again.
 */
#include "cardGames/quests/QuestStageRewardPopup.h"
#include "cardGames/quests/QuestsController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/rewards/Balances.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PlaceOfClick.h"

namespace cardGames {

// Unknown is also the answer for a stage that isn't in completedStages, so it covers stages that
// the player hasn't finished.
QuestStageState QuestsController::GetStageState(const Quest& quest, int stageNumber)
{
    const auto stage =
        std::ranges::find(quest.completedStages, stageNumber, &CompletedQuestStage::stageNumber);
    return stage == quest.completedStages.end() ? QuestStageState::Unknown : stage->stageState;
}

bool QuestsController::HasPrize(const Quest& quest)
{
    return std::ranges::count(quest.completedStages, QuestStageState::Completed,
                              &CompletedQuestStage::stageState) > 0;
}

bool QuestsController::IsLastAwarded(const Quest& quest)
{
    return GetStageState(quest, int(quest.stages.size())) == QuestStageState::Awarded;
}

// The quest counts as finished only when nothing is left to collect. With 5 stages in
// completedStages, 4 awarded and 1 merely completed, the result is false until that last one is
// paid.
bool QuestsController::AllStagesCompleted(const Quest& quest)
{
    const bool isComplete =
        quest.state == QuestState::Complete || int(quest.completedStages.size()) >= quest.numStages;
    return isComplete && !HasPrize(quest);
}

void QuestsController::CollectStageFromPopup(const QuestPointer& quest, int stageNumber,
                                             const Callback<>& answered)
{
    const auto stage =
        std::ranges::find(quest->completedStages, stageNumber, &CompletedQuestStage::stageNumber);
    if (stage == quest->completedStages.end())
        return answered();
    // Made before the request goes out, so that the answer can ask whether the player has left the
    // place.
    const PlaceOfClick place;
    // The callback copies the quest's pointer, so the quest stays alive until the answer, even if
    // the controller's list drops it.
    CollectStages(quest, {stage->stageId}, [=, this](const std::optional<BalanceHold>& won) {
        answered();
        if (!won)
            return;
        // An empty hold means that this claim credited nothing, so no prize is shown. A finished
        // quest has to be erased here, as ContinueAfterPrize won't run.
        if (!*won) { // It was collected before.
            if (AllStagesCompleted(*quest))
                EraseQuest(quest->questId);
            return;
        }
        const QuestStage& its = *quest->stages.at(size_t(stageNumber - 1));
        const StagePrize prize{its.mainImsGoodsList, its.secondaryImsGoodsList, *won,
                               AllStagesCompleted(*quest)};
        // The popup of the prize calls this again if it has given way to another one and come back.
        PopupClosedDelegate goOn(this, [this, quest, hasGoneOn = std::make_shared<bool>(false)] {
            // Copies of the delegate share the flag through the pointer, so the quest goes on once
            // whichever copy is called.
            if (!std::exchange(*hasGoneOn, true))
                ContinueAfterPrize(quest);
        });
        // With the place left, closing the prize must not open the quest's popup again, so goOn is
        // emptied. ContinueAfterPrize would have erased a finished quest, which is therefore done
        // here.
        if (place.IsLeft()) {
            goOn = {};
            if (prize.endsQuest)
                EraseQuest(quest->questId);
        }
        // The lambda copies goOn, so this must stay below the block that may empty it.
        place.Answer({this, [=] { ShowPrize(prize, AddMode::ShowAndRemove, goOn); }}, *won);
    });
}

// With no goods in either part there is no popup, and the callback runs at once so that the quest
// still goes on.
void QuestsController::ShowPrize(const StagePrize& prize, AddMode mode, const PopupClosedDelegate& closed)
{
    if (prize.main->IsEmpty() && prize.secondary->IsEmpty())
        return closed();
    PopupManager::Instance()->Show<QuestStageRewardPopup>(mode, closed, prize.main, prize.secondary,
                                                          prize.credited, prize.endsQuest);
}

// The popup of the quest waits behind those that a new deck or a feature has opened.
void QuestsController::ContinueAfterPrize(const QuestPointer& quest)
{
    if (AllStagesCompleted(*quest))
        return EraseQuest(quest->questId);
    if (const auto zone = IMSController::Instance()->GetQuestZone(std::to_string(quest->rewardId)))
        OpenPopupFor(quest, zone, AddMode::DontShowIfPopupShown);
}

void QuestsController::ClaimAllStages(const QuestPointer& quest, const Claimed& claimed)
{
    std::vector<int> stages;
    // Awarded stages are left out, so they aren't claimed a second time.
    for (const CompletedQuestStage& stage : quest->completedStages)
        if (stage.stageState == QuestStageState::Completed)
            stages.push_back(stage.stageId);
    CollectStages(quest, stages, claimed);
}

// The prizes are credited here, so nothing is lost if the popup that asked has closed meanwhile.
void QuestsController::CollectStages(const QuestPointer& quest, const std::vector<int>& stageIds,
                                     const Claimed& claimed)
{
    // A popup that is opened anew takes clicks also before the answer.
    if (std::exchange(m_isClaiming, true))
        return claimed(std::nullopt);
    const auto answered = [=, this](Outcome<QuestCommands::ClaimedStages> prizes) {
        // Reset before any callback runs, so that a listener can start the next claim.
        m_isClaiming = false;
        const bool wasDoneBefore = prizes.WasDoneBefore(); // A login brings them.
        // Prizes that were collected before are treated as a success for the stages asked for.
        // This result has no goods, which is why the credit below is skipped for it.
        if (wasDoneBefore)
            prizes.emplace(stageIds);
        if (!prizes) {
            if (!prizes.isReported)
                LogError("Failed to claim prize");
            if (FindQuest(quest->questId)) // Its end closes the popup that has asked.
                PopupManager::Instance()->ShowFailure(
                    prizes, "The prize could not be collected. Please try again.", AddMode::ShowAndKeep);
            claimed(std::nullopt);
            return CheckIfNeedToGetQuests(); // The server may know better what is due.
        }
        // A reply without ids counts for all the stages that were asked for.
        const std::vector<int>& paidStages = prizes->stages.empty() ? stageIds : prizes->stages;
        const auto markAwarded = [&](Quest& paid) {
            for (CompletedQuestStage& stage : paid.completedStages)
                if (std::ranges::count(paidStages, stage.stageId) > 0)
                    stage.stageState = QuestStageState::Awarded;
        };
        // The asker's quest and the one in the list may be two objects by now. Both are marked, or
        // one of them would still offer the prize.
        markAwarded(*quest);
        if (const QuestPointer present = FindQuest(quest->questId)) // The list may have been read meanwhile.
            markAwarded(*present);
        const BalanceHold won =
            wasDoneBefore ? BalanceHold() : Balances::Credit(*prizes->goods, {.coins = prizes->coins});
        // The listeners read the stages' states, so the event must follow the marking. The asker
        // comes last, since CollectStageFromPopup tests AllStagesCompleted in its callback.
        OnQuestsDataReceived.Raise();
        if (AllStagesCompleted(*quest))
            OnQuestCompleted.Raise(quest->questId);
        claimed(won);
    };
    CommManagerJava::Instance()->SendRequest(
        QuestCommands::CollectStagePrizes(quest->questId, stageIds).Then(this, answered));
}

// --- the goods of a quest

GoodsPointer QuestsController::GetLastGoodListByClassification(const Quest& quest,
                                                               GoodsListClassification kind)
{
    return GoodsOf(*quest.stages.back(), kind);
}

GoodsPointer QuestsController::GoodsOf(const QuestStage& stage, GoodsListClassification kind)
{
    switch (kind) {
    case GoodsListClassification::Main:
        return stage.mainImsGoodsList;
    case GoodsListClassification::Secondary:
        return stage.secondaryImsGoodsList;
    default:
        return stage.imsGoodsList;
    }
}

// The last stage is left out even if it is still due. With 5 stages, of which 2 and 5 are
// completed and 3 is awarded, the sum holds the goods of stage 2 only.
GoodsPointer QuestsController::GetUnclaimedGoodsBeforeLast(const Quest& quest, GoodsListClassification kind)
{
    const auto sum = std::make_shared<IMSGoodsList>();
    for (const CompletedQuestStage& stage : quest.completedStages)
        if (stage.stageState == QuestStageState::Completed && stage.stageNumber != int(quest.stages.size()))
            *sum = *sum + *GoodsOf(*quest.stages.at(size_t(stage.stageNumber - 1)), kind);
    return sum;
}

}
