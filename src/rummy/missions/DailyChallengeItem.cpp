/*
 * Shows one challenge of the daily mission as locked, active or awarded, and acts on its button.
 * Init stores the popup, mission and challenge, which the other methods use, so it has to run
 * before them. A click reads the challenge's current status: in progress it leads to the lobby,
 * otherwise it asks the popup to collect the prize. While the guide is on, the click goes to the
 * popup's next step instead.
 */
#include "rummy/missions/DailyChallengeItem.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/Log.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/missions/ChallengeProgress.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/ChallengeView.h"
#include "rummy/missions/DailyMissionPopup.h"
#include "rummy/missions/RummyMission.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(DailyChallengeItem, m_animator, m_lockedState, m_activeState, m_awardedState,
                   m_regularMissionContainer, m_superMissionContainer, m_titleTexts, m_activeDescriptionText,
                   m_taskImages, m_tasks, m_progressBar, m_button, m_buttonText, m_completedGlow, m_prize,
                   m_coinsText, m_goodsHolder, OnActiveStateClick)

void DailyChallengeItem::Init(const Ref<DailyMissionPopup>& popup, const std::shared_ptr<Mission>& mission,
                              const std::shared_ptr<Challenge>& challenge, bool animateProgress)
{
    m_popup = popup;
    m_mission = mission;
    m_challenge = challenge;
    for (const auto& title : m_titleTexts)
        title->SetText(ChallengeTexts::GetTask(*challenge));
    m_activeDescriptionText->SetText(ChallengeTexts::GetCondition(*challenge, MissionTypes::Standard));
    const int type = int(dynamic_cast<const RummyChallenge&>(*challenge).chType);
    // The sprites are keyed by the type's number in decimal digits. A type without an entry leaves
    // the images as they are.
    for (const auto& image : m_taskImages)
        if (const auto task = m_tasks.find(std::to_string(type)); task != m_tasks.end())
            image->SetSprite(task->second);
    ShowPrize();

    const ChallengeStatus status = challenge->status;
    const bool isCompleted = status == ChallengeStatus::Completed;
    // An unknown status ends the setup before any state object is switched, though the texts and
    // the prize have been set by then.
    if (!isCompleted && status != ChallengeStatus::InProgress && status != ChallengeStatus::Locked &&
        status != ChallengeStatus::Awarded)
        return LogWarning(Format("A challenge has the unknown state {0}", status));
    m_lockedState->SetActive(status == ChallengeStatus::Locked);
    // Completed shares the active state with InProgress, because its prize still has to be
    // collected through the same button.
    m_activeState->SetActive(isCompleted || status == ChallengeStatus::InProgress);
    m_awardedState->SetActive(status == ChallengeStatus::Awarded);
    m_regularMissionContainer->SetActive(!challenge->super);
    m_superMissionContainer->SetActive(challenge->super);
    // What follows concerns the progress and the button, so locked and awarded items are finished
    // here.
    if (!m_activeState->IsActive())
        return;
    // The animated way counts up from the stored progress and stores the new one at the end, while
    // Show leaves the stored value alone.
    if (animateProgress)
        m_progressBar->SetFillAndText(*mission, *challenge);
    else
        m_progressBar->Show(challenge->progress, challenge->TotalProgress());
    m_animator->SetTrigger("Active");
    if (isCompleted) {
        m_buttonText->SetText("Collect");
        m_completedGlow->SetActive(true);
        motion::Fade(m_completedGlow, 1, 3).From(0.F);
    }
}

void DailyChallengeItem::ShowPrize()
{
    // The prize disappears once it has been awarded. A challenge without a goods list keeps the
    // coins and goods as they were.
    m_prize->SetActive(m_challenge->status != ChallengeStatus::Awarded);
    if (m_challenge->goodsList)
        ChallengeView::ShowPrize(*m_challenge->goodsList, m_coinsText, m_goodsHolder);
}

bool DailyChallengeItem::HasMissedPrize() const
{
    // An awarded challenge doesn't count as missed, since its status has moved on from Completed.
    return m_challenge->status == ChallengeStatus::Completed && m_mission->IsExpired();
}

void DailyChallengeItem::OnActiveStateClick()
{
    // Tested first, so that a click during the guide neither leaves the board nor collects a
    // prize.
    if (m_isGuided)
        return m_popup->NextButton();
    if (m_challenge->status == ChallengeStatus::InProgress)
        return OpenLobby();
    // Disabled before the request, so that a second click can't ask for the same prize again.
    m_button->SetInteractable(false);
    m_popup->CollectRewards(m_mission, m_challenge);
}

void DailyChallengeItem::OpenLobby()
{
    const auto models = RummyModelManager::Instance();
    // Accepts a room if its first table advances the challenge; its other tables are not asked.
    // With an initial index of 2, a room with index 1 is rejected even if its table would count.
    // Worlds of another type and rooms without a table are rejected too.
    const auto counts = [&](const auto& world) {
        const auto room = std::dynamic_pointer_cast<RummyWorld>(world);
        const auto table = room && room->index >= models->initialWorldIndex ? room->GetFirstTable() : nullptr;
        return table && RummyMissionController::IsChallengeActiveInActiveMatch(*m_challenge, *table);
    };
    // Without the lobby's panel, or during a game, there is no room to turn to and the popup just
    // closes.
    if (const auto rooms = LobbyMainPanelView::Instance(); rooms && !IsGameSceneActive()) {
        const auto room = std::ranges::find_if(models->worlds, counts);
        // The end iterator must not be dereferenced, so when no room fits, the lobby shows its
        // initial one.
        rooms->SetInitialWorldView(room == models->worlds.end() ? models->initialWorldIndex : (*room)->index);
    }
    m_popup->OnClose();
}

void DailyChallengeItem::SetAboveLayerLevel(bool above)
{
    Get<ui::Canvas>()->SetOverrides(above);
}

void DailyChallengeItem::PlayFtueAnimation(int phase)
{
    // Any phase other than 1 plays the second clip.
    m_animator->Play(phase == 1 ? "Phase_One" : "Phase_Two");
}

void DailyChallengeItem::StopFtueAnimation()
{
    m_animator->Play("DailyMissionFTUEAnimation");
}

}
