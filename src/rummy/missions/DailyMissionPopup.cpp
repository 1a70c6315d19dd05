/*
 * Shows the daily challenges as notes on a board, lets the player claim their prizes, and swaps
 * the notes for a countdown once the mission is over. Open checks the level and the mission before
 * showing the popup. Show and the OnMissionsUpdated event then run Refresh, which discards the old
 * notes and builds new ones from the model. A guide for the first visit runs on top in two phases,
 * and while m_ftuePhase is above zero Refresh leaves the notes alone. CollectRewards ends the
 * guide, raises the blocker during the claim and hands the prize to another popup.
 */
#include "rummy/missions/DailyMissionPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/missions/MissionSounds.h"
#include "cardGames/missions/MissionStoredValues.h"
#include "common/base/Log.h"
#include "common/popups/PlaceOfClick.h"
#include "common/popups/PopupManager.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LineGroup.h"
#include "engine/ui/ScrollView.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/missions/AdHocMissionClaimPopup.h"
#include "rummy/missions/DailyChallengeItem.h"
#include "rummy/missions/MissionPrize.h"
#include "rummy/missions/RummyMissionController.h"

namespace rummy {

REGISTER_COMPONENT(DailyMissionPopup, m_activeState, m_completedState, m_renewalState, m_activeCounterText,
                   m_completedCounterText, m_challengesList, m_dailyChallengeItemPrefab, m_blocker,
                   m_superOverlay, m_ftuePopup, m_ftueTooltipTop, m_ftueTooltipRight, m_ftueNextButton,
                   NextButton, OnHideSuperUnlockedOverlay)

namespace {

using ChallengePointer = std::shared_ptr<Challenge>;

constexpr size_t notesOfTheGuide = 3;
constexpr float widestBoard = 1820;

// A challenge that is in progress but still at zero does not count as started.
bool IsStarted(const ChallengePointer& challenge)
{
    return challenge->status == ChallengeStatus::InProgress && challenge->progress > 0;
}

}

void DailyMissionPopup::Open(PopupManager::AddMode mode)
{
    const auto popups = PopupManager::Instance();
    const auto missions = MissionController::Instance();
    // The level is tested first, so a player below it is told about the level even when there is
    // no mission either.
    if (!missions->UserOverMissionMinLevel())
        TellOpeningLevel(missions->OpeningLevel());
    else if (!missions->model.GetMission(MissionTypes::Standard))
        popups->ShowMessagePopup("New missions go up on the board soon.",
                                 PopupManager::AddMode::ShowAndRemove);
    else
        popups->Show<DailyMissionPopup>(mode);
}

void DailyMissionPopup::OnCreated()
{
    PopupBase::OnCreated();
    MissionController::Instance()->OnMissionsUpdated.Add(this, &DailyMissionPopup::Refresh);
}

void DailyMissionPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    MissionSounds::PlayMissionSFX(MissionSounds::MissionSFX::ShowMissionPopup);
    Refresh();
    // The guide counts the notes and points at them, so Refresh has to create them first.
    CheckFTUE();
}

void DailyMissionPopup::OnEnterAnimDone()
{
    PopupBase::OnEnterAnimDone();
    // The exact comparison works because ShowChallenges clamps the width to this same constant.
    m_challengesList->SetAxes(Object()->Width() == widestBoard, false); // with more notes than anybody gets
}

void DailyMissionPopup::OnClose()
{
    HideThis();
}

void DailyMissionPopup::SetBlocker(bool enabled)
{
    m_blocker->SetActive(enabled);
}

void DailyMissionPopup::Refresh()
{
    // A rebuild would destroy the notes that the guide points at. An update that arrives during
    // the guide is dropped here, not queued.
    if (m_ftuePhase > 0 || IsClosing())
        return;
    const MissionModel& model = MissionController::Instance()->model;
    const auto mission = model.GetMission(MissionTypes::Standard);
    if (!mission) {
        LogWarning("There are no daily missions, so their popup closes");
        HideWhenInFront();
        return;
    }
    // The mission is over when its time is up or when its prizes have been awarded, whichever
    // comes first. In both cases no notes are built.
    const bool isOver = mission->IsExpired() || model.DailyMissionAwarded();
    m_activeState->SetActive(!isOver);
    // The member is emptied before new notes are added, while the old ones live on in the local
    // list. They are asked about missed prizes first, because the next loop destroys them.
    const auto former = std::exchange(m_dailyChallengeItems, {});
    if (std::ranges::any_of(former, [](const auto& item) { return item->HasMissedPrize(); }))
        PopupManager::Instance()->ShowMessagePopup(wording::WithWaitingPrizes("These missions have ended."),
                                                   PopupManager::AddMode::ShowAndKeep);
    for (const auto& item : former)
        item->Object()->Destroy();
    // Clearing the mark lets the overlay appear again for the super challenge of a later mission.
    if (isOver)
        MissionStoredValues::ResetSuperMissionSeen();
    else
        ShowChallenges();

    const auto& counter = isOver ? m_completedCounterText : m_activeCounterText;
    // One countdown serves both states: a running mission counts to its own end, a finished one to
    // the date of the next. If the prizes are collected and the next mission is three hours away,
    // left is three hours and the completed state shows. If that date has already passed, left is
    // zero or less and the renewal state shows instead.
    const DateTime end =
        isOver ? DateTime(MissionController::Instance()->NextDailyMissionDate()) : mission->endDate;
    const TimeSpan left = end - DateTime::LocalNow();
    m_completedState->SetActive(isOver && left > TimeSpan());
    m_renewalState->SetActive(isOver && left <= TimeSpan());
    // The old timer has to stop even when no new one starts, or it would go on writing to its
    // label.
    m_countdown.Stop();
    if (left > TimeSpan())
        m_countdown = DateUtils::RunTimer(*this, left, counter);
}

void DailyMissionPopup::ShowChallenges()
{
    // A super challenge opens when all others of its mission are finished, and comes first.
    std::vector<ChallengePointer> shown;
    for (const auto& mission : MissionController::Instance()->model.DailyMissions()) {
        // Each mission is judged by its own challenges. The super ones pass the test themselves,
        // so they cannot keep themselves shut.
        const bool isSuperOpen = std::ranges::all_of(mission->challenges, [](const ChallengePointer& each) {
            return each->super || MissionController::IsChallengeFinished(each->status);
        });
        std::ranges::copy_if(mission->challenges, std::back_inserter(shown),
                             [=](const ChallengePointer& each) { return !each->super || isSuperOpen; });
    }
    // False sorts before true, so a super challenge with the key (false, 0) precedes an ordinary
    // one of order 2 with (true, 2). Challenges of equal order from different missions keep the
    // model's sequence, because the sort is stable.
    std::ranges::stable_sort(shown, {}, [](const ChallengePointer& each) {
        return std::pair(!each->super, each->super ? 0 : each->order);
    });
    const bool hasSuper = !shown.empty() && shown.front()->super;
    // The mark is set even if the super challenge is no longer in progress and the overlay stays
    // off, so this choice is made once until Refresh resets the mark.
    if (hasSuper && MissionStoredValues::IsSuperMissionUnseen()) {
        m_superOverlay->SetActive(std::ranges::any_of(shown, [](const ChallengePointer& each) {
            return each->super && each->status == ChallengeStatus::InProgress;
        }));
        MissionStoredValues::SetSuperMissionSeen();
    }
    // At most one note animates its progress: the first started one in the sorted order.
    const auto started = std::ranges::find_if(shown, IsStarted);
    for (const ChallengePointer& each : shown)
        CreateChallenge(each, started != shown.end() && each == *started);
    // The board is as wide as its notes need, and never narrower than its template.
    if (m_narrowestBoard == 0)
        m_narrowestBoard = Object()->Width();
    // The notes exist by now, so the preferred size includes them, and frame is the width the
    // board needs around the list. With a template of 1400 and a frame of 120, notes of 1500 give
    // 1620, notes of 1000 give 1400, and notes of 1900 stop at 1820.
    const float notes = m_challengesList->Content()->Get<ui::LineGroup>()->PreferredSize().x;
    const float frame = Object()->Width() - m_challengesList->Object()->Width();
    Object()->SetWidth(std::clamp(notes + frame, m_narrowestBoard, widestBoard));
    // The list has to take up the new width before it is scrolled back to its start.
    ui::Layout::Update(*m_challengesList->Object());
    m_challengesList->SetHorizontalPosition(0);
}

void DailyMissionPopup::CreateChallenge(const ChallengePointer& challenge, bool animateProgress)
{
    // There may be several missions, and the claim names the challenge's own.
    const auto isOwn = [&](const auto& each) { return std::ranges::count(each->challenges, challenge) > 0; };
    // The result of the search is used directly, so the challenge must belong to a mission in
    // model.missions.
    const auto mission = *std::ranges::find_if(MissionController::Instance()->model.missions, isOwn);
    const auto item = m_dailyChallengeItemPrefab->Make<DailyChallengeItem>(m_challengesList->Content());
    item->Object()->SetName(Format("{0}_{1}", mission->missionId, challenge->order));
    m_dailyChallengeItems.push_back(item);
    item->Init(this, mission, challenge, animateProgress);
}

void DailyMissionPopup::OnHideSuperUnlockedOverlay()
{
    m_superOverlay->SetActive(false);
}

// --- collecting

void DailyMissionPopup::CollectRewards(const std::shared_ptr<Mission>& mission,
                                       const ChallengePointer& challenge)
{
    EndGuide(); // if it pointed at this prize
    SetBlocker(true);
    const auto show = [=](const std::shared_ptr<BonusAwarded>& awarded) {
        // The goods named in the answer take precedence, and an empty list falls back on those the
        // challenge promised.
        const auto goods = awarded->goodsList->IsEmpty() ? challenge->goodsList : awarded->goodsList;
        if (!goods->IsEmpty()) // The game may know none of them.
            PopupManager::Instance()->Show<AdHocMissionClaimPopup>(
                PopupManager::AddMode::ShowAndKeep, {},
                MissionPrize{.type = mission->missionType,
                             .challengeOrder = challenge->order,
                             .goods = goods,
                             .credited = awarded->credited});
    };
    // The work on the popup itself is kept apart from show, which needs nothing but its captured
    // values and the popup manager. A failed claim rebuilds the notes from the model.
    const Callback<bool> answered{this, [this](bool isPaid) {
                                      SetBlocker(false);
                                      if (!isPaid)
                                          Refresh();
                                  }};
    // The place of the click is taken when the claim starts and travels with the callback until
    // the answer.
    const auto claimed = [=, place = PlaceOfClick()](const std::shared_ptr<BonusAwarded>& awarded) {
        // The blocker is lifted before the prize appears. A null award means that the claim
        // failed, and then nothing is presented.
        answered(bool(awarded));
        if (awarded)
            place.Answer(Unowned([=] { show(awarded); }), awarded->credited);
    };
    MissionController::Instance()->ClaimChallenge(mission, challenge, Unowned(claimed));
}

// --- the guide for the first visit

void DailyMissionPopup::CheckFTUE()
{
    if (!MissionStoredValues::IsDailyMissionGuideDue() || m_dailyChallengeItems.size() < notesOfTheGuide)
        return;
    // From here on the guide counts as shown, even if a finished first task keeps it from opening.
    // Too few notes, by contrast, only postpone it to a later visit.
    MissionStoredValues::SetDailyMissionGuideShown();
    // Whoever has finished a task already needs no guide to the first one.
    if (MissionController::Instance()->model.DailyMissionChallenges().front()->status !=
        ChallengeStatus::InProgress)
        return;
    m_ftuePopup->SetActive(true);
    for (const auto& item : m_dailyChallengeItems)
        item->SetAboveLayerLevel(true);
    m_ftuePhase = 1;
    m_ftue = PhaseOne();
}

void DailyMissionPopup::NextButton()
{
    // PhaseOne may still be waiting between two notes, and would otherwise start another animation
    // after the next phase has begun.
    m_ftue.Stop();
    if (m_ftuePhase == 1)
        PhaseTwo();
    else if (m_ftuePhase == 2)
        PhaseFinish();
}

Routine DailyMissionPopup::PhaseOne()
{
    for (const auto& item : m_dailyChallengeItems)
        item->SetButtonState(true);
    // The notes are introduced one second apart, so the third starts two seconds after the first.
    for (const auto& item : m_dailyChallengeItems) {
        item->PlayFtueAnimation(1);
        co_await RealSeconds(1);
    }
}

void DailyMissionPopup::PhaseTwo()
{
    m_ftuePhase = 2;
    // The first note alone stays above the layer, because the second phase is about that one.
    for (const auto& item : m_dailyChallengeItems) {
        item->StopFtueAnimation();
        item->SetButtonState(false);
        item->SetAboveLayerLevel(item == m_dailyChallengeItems.front());
    }
    m_dailyChallengeItems.front()->PlayFtueAnimation(2);
    m_ftueNextButton->SetActive(false);
    m_ftueTooltipTop->SetActive(false);
    m_ftueTooltipRight->SetActive(true);
}

void DailyMissionPopup::PhaseFinish()
{
    EndGuide();
    // If the first challenge is completed by now, its lobby is not opened and the player stays at
    // the board.
    const auto challenges = MissionController::Instance()->model.DailyMissionChallenges();
    if (!challenges.empty() && challenges.front()->status == ChallengeStatus::Completed)
        return;
    m_dailyChallengeItems.front()->OpenLobby();
}

void DailyMissionPopup::EndGuide()
{
    // The phase drops to zero first, which lets Refresh work again. Without a running guide the
    // method ends here, before front() could meet an empty list, so CollectRewards may call it
    // each time.
    if (std::exchange(m_ftuePhase, 0) == 0)
        return;
    const auto first = m_dailyChallengeItems.front();
    first->StopFtueAnimation();
    first->SetAboveLayerLevel(false);
    m_ftuePopup->SetActive(false);
}

}
