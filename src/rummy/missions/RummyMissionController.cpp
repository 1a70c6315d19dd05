#include "rummy/missions/RummyMissionController.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/MarketingContent.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/base/FindDeepChild.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/MESBase.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/popups/PopupManager.h"
#include "rummy/missions/DailyMissionPopup.h"
#include "rummy/missions/IMSChallengesPopup.h"
#include "rummy/missions/RummyMission.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(RummyMissionController, m_icon)

namespace {

bool AllowsBuyIn(const Challenge& challenge, int buyIn)
{
    switch (challenge.m_bet_operator) {
    case BetOperator::Max:
        return buyIn <= challenge.m_bet;
    case BetOperator::Min:
        return buyIn >= challenge.m_bet;
    case BetOperator::Exact:
        return buyIn == challenge.m_bet;
    }
    return false;
}

// Whether the task can be met by the rules of the table at all.
bool AllowsTask(const RummyChallenge& challenge, const RummySitAndGoMatch& match)
{
    switch (challenge.m_ch_type) {
    case ChallengeType::Win_N_Game_With_Multiplier_M_Plus:
    case ChallengeType::Win_N_Game_With_Multiplier_M_Plus_In_A_Row:
        return challenge.m_thresholds.size() > 1 && match.IsStarsMatch() &&
               match.MaxMultiplier() >= float(challenge.m_thresholds[1]);
    case ChallengeType::Win_N_Stars:
        return match.IsStarsMatch();
    case ChallengeType::Win_Gin_N_Rounds:
        return match.GameType == GameType::Gin;
    default:
        return true;
    }
}

bool AllowsVariant(const RummyTableFilterData& filter, const RummySitAndGoMatch& match)
{
    const std::string unified = engine::NameOf(match.Variant) + engine::NameOf(match.SubVariant);
    if (!filter.UnifiedVariants.empty())
        return std::ranges::count(filter.UnifiedVariants, unified) > 0;
    return filter.IsVariantContained(match.Variant) && filter.IsSubVariantContained(match.SubVariant);
}

std::string TagOf(bool value)
{
    return value ? "true" : "false";
}

}

void RummyMissionController::OnCreated()
{
    MissionController::OnCreated();
    OnMissionsUpdated.Add(this, [this] { OnData.Raise(); });
    DailyMissionExpired.Add(this, [this] { OnData.Raise(); });
    Describe(
        {.name = "Missions",
         .title = "Daily Missions",
         .image = "thing/missions",
         .origin = "missions",
         .number = 3,
         .button = {.view = "missions/FooterButton",
                    .position = 1,
                    .settings = "daily_mission",
                    .clickEvent = "DailyMission_footer_button_clicked",
                    .clickActivity = "DailyMissionFooterPressed"},
         .introduction = {.view = "DailyMissionLobbyFTUE",
                          .shownFlag = "DailyMission_FTUE_Shown",
                          .offSwitch = "isDailyMissionFTUEDisabled"},
         .openers = {{.decision = MESBase::DECISION_SHOW_DAILY_MISSION_POPUP,
                      .action = MESBase::ACTION_SHOW_DAILY_MISSION_POPUP,
                      .open = DailyMissionPopup::Open},
                     {.action = MESBase::ACTION_SHOW_MISSION_POPUP, .open = DailyMissionPopup::Open},
                     {.action = MESBase::ACTION_PASS_SHOW_DAILY_MISSION, .open = DailyMissionPopup::Open}},
         .panel = {.view = "missions/DailyMissionInGameView", .position = 7, .number = 2}});

    // Offers and banners name the view that they want in a node of theirs.
    MarketingContent::Placed.Add(this, [](const Ref<SceneObject>& root) {
        for (const std::string view :
             {"AdHocMissionPopup", "AdHocMissionInGameBanner", "AdHocMissionEndGameBanner"})
            if (const auto node = FindDeepChild(root, view))
                Template::Make("missions/" + view, node);
    });

    Openers::Templates.Add(this, IMSController::IMS_CHALLENGE_TEMPLATE, [](const auto& zone, auto mode) {
        const auto mission = RummyModelManager::Instance()->GetMission(MissionTypes::Standard);
        if (mission && !mission->IsExpired() && mission->GetActiveChallenge())
            PopupManager::Instance()->Show<IMSChallengesPopup>(mode, {}, zone);
    });
    OnMissionsUpdated.Add(this, &RummyMissionController::SetUserMissionTags);
}

// --- the button

void RummyMissionController::OpenScreen()
{
    DailyMissionPopup::Open(PopupManager::AddMode::ShowAndRemove);
}

int RummyMissionController::Badge() const
{
    return int(
        RummyModelManager::Instance()->DailyMissionChallengesThatAre(ChallengeStatus::Completed).size());
}

Feature::Progress RummyMissionController::ButtonProgress() const
{
    const auto mission = RummyModelManager::Instance()->GetMission(MissionTypes::Standard);
    const auto active = mission ? mission->GetActiveChallenge() : nullptr;
    const int target = active ? active->TotalProgress() : 0;
    return {.fill = target > 0 ? float(active->m_progress) / float(target) : 0};
}

// --- the tables

bool RummyMissionController::IsChallengeActiveInActiveMatch(const Challenge& challenge, const Match& match)
{
    if (!AllowsBuyIn(challenge, match.m_buy_in))
        return false;
    const auto* rummyChallenge = dynamic_cast<const RummyChallenge*>(&challenge);
    const auto* rummyMatch = dynamic_cast<const RummySitAndGoMatch*>(&match);
    return !rummyChallenge || !rummyMatch ||
           (!rummyChallenge->AsksForPurchases() && AllowsTask(*rummyChallenge, *rummyMatch) &&
            AllowsVariant(*rummyChallenge->m_rummyTableFilterData, *rummyMatch));
}

CountingTables RummyMissionController::TablesFor(const Challenge& challenge)
{
    return CountingTables::Where(
        [&](const RummySitAndGoMatch& offer) { return IsChallengeActiveInActiveMatch(challenge, offer); });
}

bool RummyMissionController::ShouldShowDailyMissionButtonInGame() const
{
    const auto models = RummyModelManager::Instance();
    const auto mission = models->GetMission(MissionTypes::Standard);
    const auto challenge = mission ? mission->GetActiveChallenge() : nullptr;
    return UserOverMissionMinLevel() && challenge && !mission->IsExpired() &&
           !IsMissionFinished(mission->Status()) && models->m_active_match &&
           IsChallengeActiveInActiveMatch(*challenge, *models->m_active_match->match);
}

std::optional<TableMark> RummyMissionController::MarkOf(const Match& offer) const
{
    if (!ShowDailyMissionIconOnTables())
        return std::nullopt;
    for (const auto& challenge :
         RummyModelManager::Instance()->DailyMissionChallengesThatAre(ChallengeStatus::InProgress))
        if (IsChallengeActiveInActiveMatch(*challenge, offer))
            return TableMark{.icon = m_icon};
    return std::nullopt;
}

void RummyMissionController::SetAdHocMissionTags() const
{
    const auto mission = RummyModelManager::Instance()->GetMission(MissionTypes::PurchaseOnly);
    if (!mission)
        return;
    const int done = mission->NumFinishedChallenges();
    OneSignalNotificator::Instance()->SendTags(
        {{"Ad_hoc_purchase_active", TagOf(mission->Status() == MissionStatus::InProgress)},
         {"Ad_hoc_purchase_left", std::to_string(mission->GetNumChallenges() - done)},
         {"Ad_hoc_purchase_overal", std::to_string(done)}});
}

// For the push campaigns: whether a prize waits, whether the challenge is nearly done, whether it is the
// super one, and its index.
void RummyMissionController::SetUserMissionTags()
{
    SetAdHocMissionTags();
    const auto mission = RummyModelManager::Instance()->GetMission(MissionTypes::Standard);
    if (!mission)
        return;
    const auto active = mission->IsExpired() ? nullptr : mission->GetActiveChallenge();
    const int target = active ? active->TotalProgress() : 0;
    const bool isNearlyDone = active && (target < 10 ? active->m_progress + 1 == target
                                                     : double(active->m_progress) >= target * 0.9);
    const bool isWaiting =
        !mission->IsExpired() && std::ranges::any_of(mission->m_challenges, [](const auto& each) {
            return each->m_status == ChallengeStatus::Completed;
        });
    OneSignalNotificator::Instance()->SendTags(
        {{"dm_not_colleted", TagOf(isWaiting)},
         {"dm_last_action", TagOf(isNearlyDone)},
         {"dm_super_mission",
          TagOf(active && active->m_super && active->m_status == ChallengeStatus::InProgress)},
         {"dm_challenge", std::to_string(active ? mission->Active_challenge_index() : 0)}});
}

}
