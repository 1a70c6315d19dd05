/*
 * Shows one chest of the event and passes a click on it to the controller as a claim. Initialize
 * fixes the order id and the label; state, picture and prize are then looked up by that id at each
 * progress update. A claim changes nothing here by itself: the chest changes when an update brings
 * its new state.
 */
#include "rummy/topicals/RummyTopicalV2Chest.h"

#include "engine/motion/Animator.h"
#include "rummy/topicals/NewTopicalsController.h"
#include "rummy/topicals/TopicalChestRewardLine.h"

namespace rummy {

REGISTER_COMPONENT(RummyTopicalV2Chest, m_animator, m_amountText, m_chestImage, m_topicalTooltip, OnCollect)

void RummyTopicalV2Chest::Initialize(const ProgressBarCheckpoint& checkpointData)
{
    m_orderId = checkpointData.orderID;
    m_amountText->SetText(checkpointData.progressBarValue > 0
                              ? std::to_string(checkpointData.progressBarValue)
                              : FreeChestText());
    // Fills the view at once, since the subscription brings just the later updates.
    ProgressUpdatedHandler();
    NewTopicalsController::Instance()->OnTopicalProgressUpdated.Add(
        this, &RummyTopicalV2Chest::ProgressUpdatedHandler);
}

void RummyTopicalV2Chest::ProgressUpdatedHandler()
{
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    if (!topical)
        return;
    const auto& chests = topical->progressData.topicalProgressPoints;
    const auto chest = std::ranges::find(chests, m_orderId, &TopicalProgressBarCheckpoint::orderId);
    if (chest == chests.end())
        return;
    // Has to be set before the state, which picks the sprite by it.
    m_chestAssetId = chest->chestAssetId;
    m_topicalTooltip->Show(*chest->goodsList);
    SetChestStateAnimation(chest->state);
}

void RummyTopicalV2Chest::SetChestStateAnimation(ProgressBarCheckpointState state)
{
    m_chestImage->SetSprite(
        NewTopicalsController::ChestSprite(m_chestAssetId, state == ProgressBarCheckpointState::Collected));
    // Indexed by the number of the state, so the order must follow the enum's.
    static constexpr const char* triggers[] = {"Unreached", "ReadyToCollect", "Collected"};
    // m_state starts empty, so the first call sets a trigger whatever the state is. After that a
    // repeated state doesn't restart the animation.
    if (std::exchange(m_state, state) != state)
        m_animator->SetTrigger(triggers[size_t(state)]);
}

void RummyTopicalV2Chest::OnCollect()
{
    if (m_state == ProgressBarCheckpointState::ReadyToCollect)
        NewTopicalsController::Instance()->ClaimTopicalReward(m_orderId);
}

}
