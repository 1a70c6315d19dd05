// The event itself, its popup and its chests. Matches are in TopicalAtTable.cpp.
#include "rummy/topicals/NewTopicalsController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/quests/QuestsController.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/topicals/TopicalCommands.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PlaceOfClick.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/data/Numbers.h"
#include "engine/ui/Theme.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/table/TableGraphicsLoader.h"
#include "rummy/topicals/RummyTopicalsPopupV2.h"
#include "rummy/topicals/TopicalRewardOverlay.h"

namespace rummy {

REGISTER_COMPONENT(NewTopicalsController)

namespace {

// Highest number of a chest picture; ChestSprite limits its input to it.
constexpr int richestChest = 5;

// Holds no picture itself and asks the controller at each call. SetTopical keeps an instance in
// m_art just as long as there is an event.
struct LoadedArt final : TopicalArt {
    SpritePointer GetTopicalIcon() const override
    {
        return NewTopicalsController::Instance()->GetSmallIcon();
    }
};

}

void NewTopicalsController::OnCreated()
{
    // Another player must not see the old event, so it is dropped at once, without waiting for an
    // answer from the server.
    LobbyLife::PlayerChanged.Add(this, [this] { SetTopical(nullptr); });
    LobbyLife::SessionStarted.Add(this, &NewTopicalsController::InitializeTopical);
    LobbyLife::BackFromMatch.Add(this, &NewTopicalsController::InitializeTopical);
    ReceivedGoods::Added.Add(this, [this](const IMSGoodsList& goods) {
        if (!goods.topicalHearts.empty())
            UpdateTopicalProgress();
    });

    MatchLife::RoundStarted.Add(this, [this](const auto& start) { JoinTable(*start.match); });
    // A finished match may have earned points, so the progress is fetched again, unless a quest
    // has the turn.
    MatchLife::MatchEnded.Add(this, [this](const auto&, const auto&) {
        if (IsActive())
            UpdateTopicalProgress();
    });
    EndOfMatch::Planning.Add(this, &NewTopicalsController::PlanResults);
    EndOfMatch::ResultShown.Add(this, &NewTopicalsController::TriggerStarsEvent);
    // The list holds pointers, so the handler is added to the three events themselves. Each of
    // them ends in OnData, which lets a listener follow one signal in place of three.
    for (Event<>* changed : {&OnTopicalsDataReceived, &OnTopicalProgressUpdated, &OnTopicalExpired})
        changed->Add(this, [this] {
            const auto match = GameController::Instance()->RunningMatch();
            if (match && !m_isTopicalActiveOnTable) // The event was told after the round had begun.
                JoinTable(*match);
            OnData.Raise();
        });

    const auto open = [this](AddMode mode) { OpenTopicalPopup(mode); };
    // Both openers lead to the same popup; they differ only in the decision and the action that
    // trigger them.
    Describe({.name = "Topical",
              .title = "Chests of Fortune",
              .image = "topicals/chest-2-closed",
              .service = "topical",
              .number = 8,
              .button = {.view = "topicals/FooterButton",
                         .position = 1,
                         .settings = "topical",
                         .goods = {GoodsListType::TopicalPoints},
                         .clickEvent = "topical_footer_button_clicked",
                         .clickActivity = "TopicalFooterPressed"},
              .introduction = {.view = "TopicalLobbyFTUE",
                               .shownFlag = "Topical_FTUE_Shown",
                               .offSwitch = "isTopicalFTUEDisabled"},
              .openers = {{.decision = marketing::Decision::ShowTopicalPopup,
                           .action = marketing::Action::OpenTopicalPopup,
                           .open = open},
                          {.decision = marketing::Decision::ShowTopicalInfo,
                           .action = marketing::Action::OpenTopicalInfoPopup,
                           .open = open}},
              .panel = {.view = "topicals/TablePanel", .position = 2, .number = 1},
              .mark = {.view = TableMarks::badge, .position = 3},
              .turnsWith = "Quest"});
}

void NewTopicalsController::OnFirstFrame()
{
    // Quests and events take turns.
    QuestsController::Instance()->OnQuestTimerExpires.Add(this, [this](int) { InitializeTopical(); });
    // IsActive() depends on the quests too. When their data shows that no quest is running, the
    // event may have become visible although nothing in it has changed, so its listeners are told
    // again.
    QuestsController::Instance()->OnQuestsDataReceived.Add(this, [this] {
        if (IsActive())
            OnTopicalsDataReceived.Raise();
    });
}

int NewTopicalsController::OpeningLevel()
{
    // Level 17 applies if the setting is absent.
    return LocalDataController::Instance()->GetSettingAsInt("MinTopicalLevel", 17);
}

bool NewTopicalsController::IsActive() const
{
    // Having an event is not enough, as a running quest hides it. Code that asks only
    // CurrentlyActiveTopical(), such as UpdateTopicalProgress, therefore goes on working during a
    // quest, while the popup stays shut.
    return CurrentlyActiveTopical() && !QuestsController::Instance()->GetActiveQuest();
}

bool NewTopicalsController::IsTopicalRequirementsFilled() const
{
    return SignedInLevel() >= OpeningLevel();
}

// --- the button

int64_t NewTopicalsController::RemainingSeconds() const
{
    const auto topical = CurrentlyActiveTopical();
    return topical ? DateUtils::TotalSeconds(topical->plan.endDate) : -1;
}

int NewTopicalsController::Badge() const
{
    const auto topical = CurrentlyActiveTopical();
    return topical ? int(topical->GetCheckpointsWithState(ProgressBarCheckpointState::ReadyToCollect).size())
                   : 0;
}

Feature::Progress NewTopicalsController::ButtonProgress() const
{
    const auto topical = CurrentlyActiveTopical();
    if (!topical)
        return {};
    const auto [points, target] = topical->GetCurrentProgression();
    // A target of 0 counts as a full bar, which also avoids the division. With 30 of 120 points
    // the fill is 0.25.
    return {.fill = target > 0 ? float(points) / float(target) : 1,
            .text = topical->GetCurrentProgressionText(false)};
}

// --- three questions, one after the other

void NewTopicalsController::InitializeTopical()
{
    // Starts the chain of plan, tables and progress, in which each answer sends the next question.
    // Below the opening level nothing is asked, and an event that is already set stays as it is.
    if (!IsTopicalRequirementsFilled())
        return;
    // Each start takes a new number, and every answer is compared with it. If a second start
    // raises m_builds from 4 to 5 while the first still waits, the answers that carry 4 are
    // dropped, so two chains can't mix their data.
    const auto answered = [this, build = ++m_builds](const auto& plan) {
        if (build != m_builds)
            return;
        // A missing answer and an empty plan are different things: the first is a failure, the
        // second says that there is no event.
        if (!plan)
            return OnQuestionFailed(plan);
        const bool hasEnded = *plan && DateUtils::TotalSeconds((*plan)->endDate) <= 0;
        if (*plan && !hasEnded)
            return RequestInGameConfigurations(**plan);
        // Must come before AskAt, because SetTopical stops m_nextPlan and would cancel the new
        // appointment.
        SetTopical(nullptr);
        if (hasEnded) // The server's clock is behind.
            m_nextPlan.AskAt((*plan)->endDate);
    };
    CommManagerJava::Instance()->SendRequest(TopicalCommands::GetTopicalPlans().Then(this, answered));
}

void NewTopicalsController::RequestInGameConfigurations(const TopicalActivityPlanData& plan)
{
    // The plan is captured as a copy, since the reference belongs to an answer that may be gone by
    // then. The number is read without raising it, because this question continues the same chain.
    const auto answered = [this, plan, build = m_builds](const auto& tables) {
        if (build != m_builds)
            return;
        if (!tables)
            return OnQuestionFailed(tables);
        // An event needs at least one table that counts; an empty list is treated as no event.
        if (!tables->empty())
            return RequestProgressData(plan, *tables);
        LogError("No table counts for the event");
        SetTopical(nullptr);
    };
    CommManagerJava::Instance()->SendRequest(TopicalCommands::GetTopicalDefilter().Then(this, answered));
}

void NewTopicalsController::RequestProgressData(const TopicalActivityPlanData& plan,
                                                const std::vector<TopicalDefilteredData>& tables)
{
    const auto answered = [this, plan, tables, build = m_builds](const auto& progress) {
        if (build != m_builds)
            return;
        // Only now is the model built, from all three answers. Until then an earlier event stays
        // in use, so a refresh doesn't make the button vanish for a moment.
        if (progress)
            SetTopical(std::make_shared<TopicalModel>(plan, tables, *progress));
        else
            OnQuestionFailed(progress);
    };
    CommManagerJava::Instance()->SendRequest(TopicalCommands::GetTopicalProgressData().Then(this, answered));
}

// A lost answer doesn't mean that there is no event.
void NewTopicalsController::OnQuestionFailed(const Failure& why)
{
    // Only a failure for which HasNothing() is true removes the event. The timer is told
    // afterwards, since SetTopical stops it.
    if (why.HasNothing())
        SetTopical(nullptr);
    m_nextPlan.OnFailure(why);
}

void NewTopicalsController::SetTopical(std::shared_ptr<TopicalModel> topical)
{
    // Stores the new event and notes whether there was one before, so that clearing twice raises
    // OnTopicalExpired once.
    const bool wasActive = bool(std::exchange(m_topical, topical));
    m_nextPlan.Stop();
    m_art = topical ? std::make_unique<LoadedArt>() : nullptr;
    if (!topical) {
        if (wasActive)
            OnTopicalExpired.Raise();
        return;
    }
    // Noted before the listeners are told, so that they and later updates start from the bar of
    // this event.
    m_currentMaxThreshold = topical->progressData.HighestThreshold();
    // The end of this event is the time to ask for the next one.
    m_nextPlan.AskAt(topical->plan.endDate);
    LoadTopicalBundles();
    if (!IMSController::Instance()->GetTopicalZone()) // The last offers came before the event began.
        RummyIMSController::Instance()->IMSPullEvents(IMSController::Login, {}, true);
    // Data goes out before progress, so that a listener knows the event before it hears of its
    // points. OnData follows each of the two.
    OnTopicalsDataReceived.Raise();
    OnTopicalProgressUpdated.Raise();
}

void NewTopicalsController::OnNextPlanDue()
{
    // The timer also hears of failures, so its call doesn't prove that the event is over; the end
    // date decides. An ended event is removed here because the question below may be skipped for
    // the level or fail.
    if (m_topical && DateUtils::TotalSeconds(m_topical->plan.endDate) <= 0)
        SetTopical(nullptr);
    InitializeTopical();
    // As quests and events take turns, the end of an event may be the moment for a new quest.
    QuestsController::Instance()->CheckIfNeedToGetQuests();
}

void NewTopicalsController::UpdateTopicalProgress()
{
    if (!CurrentlyActiveTopical())
        return;
    // The number is not raised, so this question leaves a running chain alone, whereas a chain
    // that starts later makes this answer outdated.
    const auto answered = [this, build = m_builds](const auto& progress) {
        const auto topical = CurrentlyActiveTopical();
        if (!progress)
            LogWarning("Failed to update Topical progression");
        // The event is looked up again when the answer comes, since it may have ended meanwhile.
        // On a failure the last known progress stays.
        if (!progress || !topical || build != m_builds)
            return;
        // Replaces the progress inside the existing model; plan and tables remain. Pointers to its
        // chests don't outlive this line.
        topical->progressData = *progress;
        const bool isNewBar =
            std::exchange(m_currentMaxThreshold, progress->HighestThreshold()) != m_currentMaxThreshold;
        OnTopicalProgressUpdated.Raise();
        // OpenTopicalPopup asks IsActive() again when the news is told, so a quest that has begun
        // by then keeps the popup shut.
        if (isNewBar && !PopupManager::Instance()->IsActive("RummyTopicalsPopupV2")) // which shows it already
            PopupManager::Instance()->Tell(
                AddMode::News, {this, [this] { OpenTopicalPopup(AddMode::DontShowIfPopupShown); }});
    };
    CommManagerJava::Instance()->SendRequest(TopicalCommands::GetTopicalProgressData().Then(this, answered));
}

// --- pictures

void NewTopicalsController::LoadTopicalBundles()
{
    // Requires an event. SetTopical calls this only after it has stored one.
    const TopicalActivityPlanData& plan = CurrentlyActiveTopical()->plan;
    for (const std::string& path : {plan.topicalPopupBundleAddr, plan.topicalThemeBundleAddr}) {
        // Bundles are kept by path and survive the event, so setting it again with the same
        // pictures loads nothing.
        if (path.empty() || m_bundles.contains(path))
            continue;
        const auto loaded = [this, path](const engine::content::BundlePointer& bundle,
                                         const std::string& error) {
            // A failure leaves no entry in m_bundles, so the next SetTopical tries again. Until
            // then IconNamed gives its substitute.
            if (!bundle)
                return LogWarning("The pictures of the topical event can't be used: " + error);
            m_bundles[path] = bundle;
            // Told again so that views which drew a substitute can fetch the real picture.
            if (CurrentlyActiveTopical())
                OnTopicalsDataReceived.Raise();
        };
        const auto assets = RemoteAssetManager::Instance();
        assets->LoadAssetBundle(assets->CdnBase(), path, engine::content::BundleVersion("-1"), this, loaded);
    }
}

SpritePointer NewTopicalsController::GetLoadedTopicalSprite(std::string_view name) const
{
    const auto topical = CurrentlyActiveTopical();
    if (!topical)
        return nullptr;
    // The theme's bundle goes first and the popup's second. A bundle that isn't loaded yet, or
    // lacks the name, is passed over.
    for (const std::string& path :
         {topical->plan.topicalThemeBundleAddr, topical->plan.topicalPopupBundleAddr})
        if (const auto bundle = m_bundles.find(path); bundle != m_bundles.end())
            if (auto sprite = bundle->second->Sprite(name))
                return sprite;
    return nullptr;
}

SpritePointer NewTopicalsController::IconNamed(std::string_view name) const
{
    const auto loaded = GetLoadedTopicalSprite(name);
    // Callers get the sheaf as long as no bundle supplies the icon, also when there is no event.
    return loaded ? loaded : ui::Theme::GetSprite("topicals/sheaf");
}

SpritePointer NewTopicalsController::ChestSprite(const std::string& chestAssetId, bool isOpen)
{
    // Text that isn't a number counts as 1, and others are forced into the range: "3" stays 3, "0"
    // becomes 1 and "9" becomes 5, so a closed "9" uses topicals/chest-5-closed.
    const int number = std::clamp(engine::data::ParseNumber<int>(chestAssetId).value_or(1), 1, richestChest);
    return ui::Theme::GetSprite(Format("topicals/chest-{0}-{1}", number, isOpen ? "open" : "closed"));
}

// --- popups

void NewTopicalsController::OpenTopicalPopup(AddMode mode)
{
    // An opener may fire during a quest or after the event, and then nothing is shown.
    if (IsActive())
        PopupManager::Instance()->Show<RummyTopicalsPopupV2>(mode);
}

void NewTopicalsController::TellOfTheEnd()
{
    PopupManager::Instance()->ShowMessagePopup(
        wording::WithWaitingPrizes("New chests come with the next harvest."), AddMode::ShowAndRemove, true,
        {}, {}, 0, "The harvest is over");
}

void NewTopicalsController::OpenTableFromTopicalPopup(int index)
{
    const auto topical = CurrentlyActiveTopical();
    const auto zone = IMSController::Instance()->GetTopicalZone();
    // The index refers to the entries of the zone, so without a zone there is no table to open.
    if (!topical || !zone)
        return;
    // The overrides have to be in place before ExecuteAction opens the table. They are tied to the
    // id of the chosen entry. An event without a theme for the table leaves the loader untouched.
    if (!topical->plan.tableThemeBundlePath.empty()) {
        const auto graphics = TableGraphicsLoader::Instance();
        BaseAsyncSceneLoader::Instance()->isComingFromTheNewGameScenario = true; // which keeps the cloth
        graphics->overrideTableGraphic = topical->plan.tableThemeBundlePath;
        graphics->overrideTableId = zone->dynamicContent.content.at(size_t(index))["tId"].Text();
    }
    IMSController::Instance()->ExecuteAction(zone, index);
}

// --- prizes

// The prize is credited here, so nothing is lost if its overlay is closed in another way.
void NewTopicalsController::ClaimTopicalReward(int orderId)
{
    // The popup takes clicks again when it is opened anew, also before the answer.
    if (m_isClaiming || std::exchange(isCurrentlyCollecting, true))
        return;
    // Marks the request alone and is cleared by its answer, whereas isCurrentlyCollecting may last
    // until the prize has been shown.
    m_isClaiming = true;
    // Searches anew at each call. A pointer kept from the click would dangle once
    // UpdateTopicalProgress replaces the list of chests, or the event ends.
    const auto find = [this, orderId]() -> TopicalProgressBarCheckpoint* {
        const auto topical = CurrentlyActiveTopical();
        if (!topical)
            return nullptr;
        auto& chests = topical->progressData.topicalProgressPoints;
        const auto chest = std::ranges::find(chests, orderId, &TopicalProgressBarCheckpoint::orderId);
        return chest == chests.end() ? nullptr : &*chest;
    };
    // Copied before the request, because the chest may no longer be found when the answer comes.
    // The place of the click is likewise captured now and not at the answer.
    const std::string assetId = find() ? find()->chestAssetId : "";
    const auto answered = [this, find, assetId,
                           place = PlaceOfClick()](const Outcome<TopicalCommands::ClaimedChest>& chest) {
        // Cleared on success and failure alike, or no further chest could be claimed.
        m_isClaiming = false;
        UpdateTopicalProgress(); // The server may know better which chests are closed.
        if (chest) {
            if (auto* const claimed = find()) { // The answer to the question above may take long.
                // Marked here at once, so that the badge and the popup don't offer the chest again
                // while the new progress is on its way.
                claimed->state = ProgressBarCheckpointState::Collected;
                OnTopicalProgressUpdated.Raise();
            }
            const BalanceHold won = Balances::Credit(*chest->goods, {.coins = chest->coins});
            // Stays set only if a prize is going to be shown: the player is still at the place of
            // the click and there are goods. In all other cases the next chest can be claimed
            // right away.
            isCurrentlyCollecting = !place.IsLeft() && !chest->goods->IsEmpty();
            // Coins have been credited above even if the list of goods is empty; just the overlay
            // is left out.
            if (chest->goods->IsEmpty())
                return;
            // Takes copies of the chest and the rest, since it may run after this answer is gone.
            const auto show = [assetId, won, chest = *chest] {
                if (const auto prize =
                        OverlaysManager::Instance()->Show<TopicalRewardOverlay>(false, {}, chest.goods, won))
                    prize->ShowChest(ChestSprite(assetId, true), chest.isLast);
            };
            return place.Answer({this, show}, won);
        }
        // No prize will be shown, so the player may tap the chest again.
        isCurrentlyCollecting = false;
        // The failure has already been told, and a second message would repeat it.
        if (chest.isReported)
            return;
        LogError("Failed to claim prize");
        if (IsActive()) // or else the player reads that the harvest is over
            PopupManager::Instance()->ShowFailure(chest, "The chest did not open. Please try again.",
                                                  AddMode::ShowAndKeep);
    };
    CommManagerJava::Instance()->SendRequest(
        TopicalCommands::ClaimTopicalRewards(orderId).Then(this, answered));
}

}
