/*
 * Decides which challenges a rummy table can advance, and connects the missions to the lobby, the
 * match and marketing content. OnCreated describes the feature and subscribes to mission updates,
 * placed content and the challenge template. MarkOf asks about an offer and
 * ShouldShowDailyMissionButtonInGame about the running match; both end in
 * IsChallengeActiveInActiveMatch, which checks the buy-in first and then task and variant. A
 * mission may be missing or expired, so the methods test for that before they use it.
 */
#include "rummy/missions/RummyMissionController.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/MarketingContent.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/base/FindDeepChild.h"
#include "common/marketing/IMSController.h"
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

// The bounds are inclusive: with a bet of 500, Max admits a buy-in of 500 but not 501, and Min
// admits 500 but not 499.
bool AllowsBuyIn(const Challenge& challenge, int64_t buyIn)
{
    switch (challenge.betOperator) {
    case BetOperator::Max:
        return buyIn <= challenge.bet;
    case BetOperator::Min:
        return buyIn >= challenge.bet;
    case BetOperator::Exact:
        return buyIn == challenge.bet;
    }
    return false;
}

// Whether the task can be met by the rules of the table at all.
bool AllowsTask(const RummyChallenge& challenge, const RummySitAndGoMatch& match)
{
    switch (challenge.chType) {
    case ChallengeType::WinNGameWithMultiplierMPlus:
    case ChallengeType::WinNGameWithMultiplierMPlusInARow:
        // The second threshold is the multiplier to reach, so a challenge without one fits no
        // table. With thresholds {3, 4}, a stars match whose highest multiplier is 4 fits, and one
        // that ends at 2 does not.
        return challenge.thresholds.size() > 1 && match.IsStarsMatch() &&
               match.MaxMultiplier() >= float(challenge.thresholds[1]);
    case ChallengeType::WinNStars:
        return match.IsStarsMatch();
    case ChallengeType::WinGinNRounds:
        return match.gameType == GameType::Gin;
    default:
        return true;
    }
}

bool AllowsVariant(const RummyTableFilterData& filter, const RummySitAndGoMatch& match)
{
    // The pair is the two names joined without a separator, just as ParseUnifiedVariantAndSub
    // builds it. Both places must change together, or no pair matches.
    const std::string unified = engine::NameOf(match.variant) + engine::NameOf(match.subVariant);
    // A list of pairs replaces the two separate lists, which would also admit mixtures: for the
    // pairs A+x and B+y, separate lists would let A+y through.
    if (!filter.unifiedVariants.empty())
        return std::ranges::count(filter.unifiedVariants, unified) > 0;
    return filter.IsVariantContained(match.variant) && filter.IsSubVariantContained(match.subVariant);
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
         .service = "missions",
         .number = 3,
         .button = {.view = "missions/FooterButton",
                    .position = 1,
                    .settings = "daily_mission",
                    .clickEvent = "DailyMission_footer_button_clicked",
                    .clickActivity = "DailyMissionFooterPressed"},
         .introduction = {.view = "DailyMissionLobbyFTUE",
                          .shownFlag = "DailyMission_FTUE_Shown",
                          .offSwitch = "isDailyMissionFTUEDisabled"},
         .openers = {{.decision = marketing::Decision::ShowDailyMissionPopup,
                      .action = marketing::Action::ShowDailyMissionPopup,
                      .open = DailyMissionPopup::Open},
                     {.action = marketing::Action::ShowMissionPopup, .open = DailyMissionPopup::Open},
                     {.action = marketing::Action::PassShowDailyMission, .open = DailyMissionPopup::Open}},
         .panel = {.view = "missions/DailyMissionInGameView", .position = 3, .number = 2},
         .mark = {.view = TableMarks::medal, .position = 3, .placeInOffers = "DailyMission_Icon"}});

    // Offers and banners name the view that they want in a node of theirs.
    MarketingContent::Placed.Add(this, [](const Ref<SceneObject>& root) {
        for (const std::string view :
             {"AdHocMissionPopup", "AdHocMissionInGameBanner", "AdHocMissionEndGameBanner"})
            if (const auto node = FindDeepChild(root, view))
                Template::Make("missions/" + view, node);
    });

    Openers::templates.Add(this, IMSController::imsChallengeTemplate, [this](const auto& zone, auto mode) {
        const auto mission = model.GetMission(MissionTypes::Standard);
        if (mission && !mission->IsExpired() && mission->GetActiveChallenge())
            PopupManager::Instance()->Show<IMSChallengesPopup>(mode, {}, zone);
    });
    OnMissionsUpdated.Add(this, &RummyMissionController::SetUserMissionTags);
}

std::shared_ptr<Mission> RummyMissionController::MissionOf(const Component& view) const
{
    using enum MissionTypes;
    // The name is looked for under the parent of the view's node, so it may belong to a sibling.
    // If several names are there, the order decides: PurchaseOnly wins over PurchaseAndPlay, and
    // that over PlayOnly.
    for (const MissionTypes type : {PurchaseOnly, PurchaseAndPlay, PlayOnly})
        if (view.Object()->Parent()->Find(engine::NameOf(type)))
            return model.GetMission(type);
    return GetAdHocMission();
}

// --- the button

void RummyMissionController::OpenScreen()
{
    DailyMissionPopup::Open(PopupManager::AddMode::ShowAndRemove);
}

int RummyMissionController::Badge() const
{
    return int(model.DailyMissionChallengesThatAre(ChallengeStatus::Completed).size());
}

Feature::Progress RummyMissionController::ButtonProgress() const
{
    const auto mission = model.GetMission(MissionTypes::Standard);
    const auto active = mission ? mission->GetActiveChallenge() : nullptr;
    // Without an active challenge the target is 0, and the test below then avoids a division by
    // zero. Progress 3 of 4 fills the button to 0.75.
    const int target = active ? active->TotalProgress() : 0;
    return {.fill = target > 0 ? float(active->progress) / float(target) : 0};
}

// --- the tables

bool RummyMissionController::IsChallengeActiveInActiveMatch(const Challenge& challenge, const Match& match)
{
    if (!AllowsBuyIn(challenge, match.buyIn))
        return false;
    const auto* rummyChallenge = dynamic_cast<const RummyChallenge*>(&challenge);
    const auto* rummyMatch = dynamic_cast<const RummySitAndGoMatch*>(&match);
    // A challenge or match that is not of rummy's own type passes on the buy-in alone. Otherwise a
    // purchase challenge is rejected at every table before its task is looked at.
    return !rummyChallenge || !rummyMatch ||
           (!rummyChallenge->AsksForPurchases() && AllowsTask(*rummyChallenge, *rummyMatch) &&
            AllowsVariant(*rummyChallenge->rummyTableFilterData, *rummyMatch));
}

bool RummyMissionController::ShouldShowDailyMissionButtonInGame() const
{
    const auto models = RummyModelManager::Instance();
    const auto mission = model.GetMission(MissionTypes::Standard);
    const auto challenge = mission ? mission->GetActiveChallenge() : nullptr;
    // The order matters: a challenge implies a mission, so the mission can be dereferenced after
    // it, and activeMatch is tested before its match is read.
    return UserOverMissionMinLevel() && challenge && !mission->IsExpired() &&
           !IsMissionFinished(mission->Status()) && models->activeMatch &&
           IsChallengeActiveInActiveMatch(*challenge, *models->activeMatch->match);
}

std::optional<TableMark> RummyMissionController::MarkOf(const Match& offer) const
{
    if (!ShowDailyMissionIconOnTables())
        return std::nullopt;
    for (const auto& challenge : model.DailyMissionChallengesThatAre(ChallengeStatus::InProgress))
        if (IsChallengeActiveInActiveMatch(*challenge, offer))
            return TableMark{.icon = m_icon};
    return std::nullopt;
}

void RummyMissionController::SetAdHocMissionTags() const
{
    const auto mission = model.GetMission(MissionTypes::PurchaseOnly);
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
    // This comes before the return below, so that the ad-hoc tags go out even when there is no
    // daily mission.
    SetAdHocMissionTags();
    const auto mission = model.GetMission(MissionTypes::Standard);
    if (!mission)
        return;
    const auto active = mission->IsExpired() ? nullptr : mission->GetActiveChallenge();
    const int target = active ? active->TotalProgress() : 0;
    // Below a target of 10 the challenge must be exactly one step from its end, as with 4 of 5.
    // From 10 on, nine tenths are enough, as with 18 of 20.
    const bool isNearlyDone =
        active && (target < 10 ? active->progress + 1 == target : double(active->progress) >= target * 0.9);
    // An expired mission has no waiting prize, even if completed challenges are still in its list.
    const bool isWaiting =
        !mission->IsExpired() && std::ranges::any_of(mission->challenges, [](const auto& each) {
            return each->status == ChallengeStatus::Completed;
        });
    // Without an active challenge the last three tags are still sent, as "false", "false" and "0",
    // so that the values of an earlier challenge do not linger.
    OneSignalNotificator::Instance()->SendTags(
        {{"dm_not_colleted", TagOf(isWaiting)},
         {"dm_last_action", TagOf(isNearlyDone)},
         {"dm_super_mission",
          TagOf(active && active->super && active->status == ChallengeStatus::InProgress)},
         {"dm_challenge", std::to_string(active ? mission->ActiveChallengeIndex() : 0)}});
}

}
