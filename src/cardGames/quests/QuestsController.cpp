// The quests themselves and their popups. Prizes are in QuestPrizes.cpp, and matches in QuestsInMatch.cpp.
#include "cardGames/quests/QuestsController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/banners/IMSInjectorFactory.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/quests/CardGamesIMSQuestBannerInjector.h"
#include "cardGames/quests/QuestBoostRewardSummaryPopup.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/quests/QuestPopup.h"
#include "cardGames/quests/QuestRewardPopup.h"
#include "cardGames/quests/QuestStoredValues.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/marketing/IMSController.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/services/LocalDataController.h"
#include "engine/data/Numbers.h"
#include "engine/ui/Theme.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(QuestsController)

namespace {

using AddMode = QuestsController::AddMode;

constexpr int highestBag = 2;
constexpr int attemptsToOpen = 4;          // one second apart, while the list is on its way
constexpr int64_t longestDelayOfNext = 60; // in seconds

// Marketing names a quest by the value of the action that shows it, or by a parameter if the zone offers
// tables. Any other zone is for the active quest.
std::optional<int> RewardIdOf(const IMSInteractionZone& zone)
{
    // No value and 0 differ: no value sends QuestOf to the active quest, while an empty or
    // unreadable id becomes 0 and is looked up as a reward id like other numbers.
    std::string id;
    if (zone.action.id == marketing::Action::ShowQuest)
        id = zone.action.values.empty() ? "" : zone.action.values.front()->value;
    else if (zone.action.id == marketing::Action::OpenTable)
        id = zone.OptionalParam("diceId").value_or("");
    else
        return std::nullopt;
    return engine::data::ParseNumber<int>(id).value_or(0);
}

bool HasEnded(const Quest& quest)
{
    // A completed quest past its end doesn't count as ended, so TakeQuests can keep it while it
    // has a prize.
    return quest.state == QuestState::Active && DateUtils::TotalSeconds(quest.endDate) <= 0;
}

// For the push campaigns.
void SetUserQuestTags(const Quest& quest)
{
    // The stage index starts at 0 and the tag at 1. A progress of 45 percent is sent as 0.45.
    OneSignalNotificator::Instance()->SendTags(
        {{"quest_id", std::to_string(quest.questId)},
         {"quest_stage", std::to_string(quest.currStageIndex + 1)},
         {"quest_stage_progress",
          Format("{0:0.###}", double(quest.currentStageData->StageProgressPercent()) / 100)},
         {"quest_not_collected", std::to_string(quest.completedStages.size())},
         {"quest_active", "true"}});
}

}

// Connects the controller to the life of the lobby, the match and marketing. The handlers share
// m_isAsking, which keeps a second request from going out, and m_offeredQuests, which keeps a
// completed quest from being offered again with the next list.
void QuestsController::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, &QuestsController::ForgetQuests);
    // The session may have ended before the results have shown what the match has won.
    LobbyLife::LoginAnswered.Add(this, [this](const Json&) { ClearEndGameExtraData(); });
    // The lobby is shown before the batch of the login asks for the quests.
    LobbyLife::SignedIn.Add(this, [this](bool isRefresh) {
        // Set before there is a request, so that LobbyShown finds it set and leaves the asking to
        // the batch.
        m_isAsking = true;
        if (!isRefresh) // which may follow a claim without an answer
            m_offeredQuests.clear();
    });
    LobbyLife::BatchRequested.Add(this, [this](LobbyLife::Batch& batch) {
        // Below the opening level no request joins the batch, so the flag has to drop again;
        // otherwise CheckIfNeedToGetQuests would stay blocked once the player reaches the level.
        // The unlock popup is marked as due instead, and HandleUnlock shows it later.
        m_isAsking = SignedInLevel() >= OpeningLevel();
        if (m_isAsking)
            batch.push_back(AskForQuests());
        else
            QuestStoredValues::SetShouldShowQuestUnlock();
    });
    LobbyLife::LobbyShown.Add(this, [this](bool isReconnectFromGame) {
        if (!isReconnectFromGame)
            CheckIfNeedToGetQuests();
    });
    LobbyLife::LobbyEntered.Add(this, &QuestsController::HandleUnlock, AddMode::News);
    LobbyLife::BackFromMatch.Add(this, &QuestsController::HandleUnlock, AddMode::News);
    LobbyLife::BackFromMatch.Add(this, [this] {
        // Forgetting the offers lets the next list offer uncollected prizes again after a match.
        m_offeredQuests.clear();
        CheckIfNeedToGetQuests();
    });
    EndOfMatch::UnlockingContent.Add(this, &QuestsController::HandleUnlock, AddMode::DontShowIfPopupShown);

    MatchLife::MatchEnded.Add(this, &QuestsController::HandleEndMatchQuests);
    EndOfMatch::Planning.Add(this, &QuestsController::PlanResults);
    EndOfMatch::ControlReturned.Add(this, &QuestsController::ClearEndGameExtraData);

    OnQuestsDataReceived.Add(this, [this] {
        OneSignalNotificator::Instance()->SendTags({{"quest_active", m_activeQuest ? "true" : "false"}});
    });
    OnEndGameQuestUpdated.Add(this, [this] {
        if (m_activeQuest)
            SetUserQuestTags(*m_activeQuest);
    });

    const auto showPopup = [this](const ZonePointer& zone, AddMode mode) { ShowQuestPopup(mode, zone); };
    Openers::templates.Add(this, std::string(IMSController::imsQuestTemplate), showPopup);
    Openers::templates.Add(this, std::string(IMSController::imsQuestOpenTableTemplate), showPopup);
    Openers::decisions.Add(this, marketing::Decision::ForceQuestCollect, [this](const auto&) {
        ShowQuestAwardPopup(AddMode::DontShowIfPopupShown, FirstCompletedQuest());
    });
    Openers::actions.Add(this, marketing::Action::ShowForceQuestCollect, [this](const auto&, int) {
        ShowQuestAwardPopup(AddMode::ShowAndRemove, FirstCompletedQuest());
    });
    Openers::injectorsByTemplate.Add(this, std::string(IMSInjectorFactory::imsQuestBannerTemplate),
                                     [] { return std::make_shared<CardGamesIMSQuestBannerInjector>(); });
}

void QuestsController::OnFirstFrame()
{
    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(this, &QuestsController::ReadSettings);
}

void QuestsController::ReadSettings()
{
    const auto settings = LocalDataController::Instance();
    minSecondQuestsLevel = settings->GetSettingAsInt("MinSecondQuestsLevel", 17);
}

int QuestsController::OpeningLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinQuestsLevel", 10);
}

// --- the list

QuestsController::QuestPointer QuestsController::GetActiveQuest() const
{
    // The front comes from the sort by state in TakeQuests and may be a completed quest. It can
    // differ from m_activeQuest, which follows the table and the popup opened last.
    return m_quests.empty() ? nullptr : m_quests.front();
}

QuestsController::QuestPointer QuestsController::FindQuest(int questId) const
{
    const auto found =
        std::ranges::find_if(m_quests, [=](const auto& quest) { return quest->questId == questId; });
    return found == m_quests.end() ? nullptr : *found;
}

QuestsController::QuestPointer QuestsController::FirstCompletedQuest() const
{
    for (const auto& quest : m_quests)
        if (quest->state == QuestState::Complete && HasPrize(*quest))
            return quest;
    return nullptr;
}

void QuestsController::CheckIfNeedToGetQuests()
{
    if (SignedInLevel() >= OpeningLevel() && !m_isAsking)
        CommManagerJava::Instance()->SendRequest(AskForQuests());
}

// Sets the flag and builds the request, but leaves sending to the caller. A request that is built
// and not sent would leave the flag set and block later asks.
RequestSignature QuestsController::AskForQuests()
{
    m_isAsking = true;
    return QuestCommands::GetQuests().Then(this, [this](const auto& quests) {
        // Cleared for failures as well, so that a later occasion can ask again.
        m_isAsking = false;
        if (quests)
            return TakeQuests(*quests);
        m_nextQuest.OnFailure(quests);
        if (!quests.isReported)
            LogError("The quests have not arrived");
    });
}

// Replaces the list by the server's answer, restarts the timers, and then tells the views.
// Completed quests are offered last; the insertion into m_offeredQuests comes at the end of the
// condition, so a quest that isn't offered now isn't marked as offered.
void QuestsController::TakeQuests(std::vector<QuestPointer> quests)
{
    // The sort is stable, so quests of one state keep the server's order, and GetActiveQuest
    // depends on the front.
    std::ranges::stable_sort(quests, {}, &Quest::state);
    m_quests.clear();
    m_expiries.clear();
    lastStageSeenQuestPopup = 0;
    // During a match the quest it counts for stays active. If 7 and 9 are both active and the
    // table has 9, the loop takes 7 first and then 9; with no quest on the table, 7 stays.
    const int questOfTable = m_isQuestActiveOnTable && m_activeQuest ? m_activeQuest->questId : 0;
    QuestPointer active;
    int64_t end = INT64_MAX;
    for (const auto& quest : quests) {
        // The earliest end counts. An active quest takes part even if its time is over, so its
        // successor is asked for; other quests take part only until they end.
        if (quest->state == QuestState::Active || DateUtils::TotalSeconds(quest->endDate) > 0)
            end = std::min(end, quest->endDate);
        m_expiries.push_back(QuestExpired(quest)); // The next one may follow.
        if (HasEnded(*quest) || (quest->state == QuestState::Complete && !HasPrize(*quest)))
            continue;
        m_quests.push_back(quest);
        if (quest->state == QuestState::Active && (!active || quest->questId == questOfTable))
            active = quest;
        LoadIcons(*quest);
    }
    // A collected quest isn't listed any more, but the next one follows its end, too. If the server's clock
    // is behind, that comes a little later.
    const bool isListed = end < INT64_MAX;
    // Only a listed end replaces the last one. With a last end of 1000 and nothing listed, asking
    // goes on until 1060; ForgetQuests sets 0, which rules this out.
    if (isListed)
        m_lastEnd = end;
    if (isListed || Clock::UnixSeconds() < m_lastEnd + longestDelayOfNext)
        m_nextQuest.AskAt(m_lastEnd);
    SetActiveQuest(active);
    m_momentumExpiry.Stop();
    if (active)
        m_momentumExpiry = MomentumExpired(active);
    OnQuestsDataReceived.Raise();

    // A completed quest offers its prizes by itself, unless it is a boost quest to which the button leads.
    for (const auto& quest : m_quests)
        if (quest->state == QuestState::Complete &&
            (quest->questVersion == QuestVersion::Original || quest != GetActiveQuest()) &&
            m_offeredQuests.insert(quest->questId).second)
            PopupManager::Instance()->Tell(
                AddMode::Prize,
                {this, [this, quest] { ShowQuestAwardPopup(AddMode::DontShowIfPopupShown, quest); }});
}

void QuestsController::ForgetQuests()
{
    m_quests.clear();
    m_expiries.clear();
    m_nextQuest.Stop();
    m_lastEnd = 0;
    m_questBoostAwardsList->clear();
    m_isQuestActiveOnTable = false;
    ClearEndGameExtraData();
    SetActiveQuest(nullptr);
    OnQuestsDataReceived.Raise();
}

void QuestsController::SetActiveQuest(QuestPointer quest)
{
    m_activeQuest = std::move(quest);
    OnActiveQuestUpdated.Raise();
}

Routine QuestsController::QuestExpired(QuestPointer quest)
{
    // A quest that was already over on arrival raises no event and isn't erased here, which keeps
    // a completed one collectable.
    const int64_t left = DateUtils::TotalSeconds(quest->endDate);
    if (left <= 0)
        co_return;
    co_await RealSeconds(double(left));
    const int id = quest->questId;
    // Listeners are told first, while FindQuest can still return the quest.
    OnQuestTimerExpires.Raise(id);
    EraseQuest(id);
}

// All views then show that the points count once.
Routine QuestsController::MomentumExpired(QuestPointer quest)
{
    const int64_t left = DateUtils::TotalSeconds(quest->currentMomentumData->endDate);
    if (left <= 0)
        co_return;
    co_await RealSeconds(double(left));
    // The list holds the same object, so the change reaches whoever looks the quest up; the event
    // makes them look.
    quest->currentMomentumData->currentMomentumQuestPoints = 0;
    OnQuestsDataReceived.Raise();
}

void QuestsController::EraseQuest(int questId)
{
    // A quest whose prizes have all been collected isn't kept, but the next one follows it, too.
    if (std::erase_if(m_quests, [=](const auto& quest) { return quest->questId == questId; }) > 0) {
        Log(Format("Quest {0} erased from model", questId));
        // The active quest is cleared before the event, so listeners don't see one that has left
        // the list.
        if (m_activeQuest && m_activeQuest->questId == questId)
            SetActiveQuest(nullptr);
        OnQuestsDataReceived.Raise();
    }
    CheckIfNeedToGetQuests();
}

// Announces the quests once the level is reached and the stored flag is due. The flag is cleared
// in the popup's callback, so it stays due until then and later occasions can try again.
void QuestsController::HandleUnlock(AddMode mode)
{
    const auto popups = CardGamesPopupManager::Instance();
    if (SignedInLevel() < OpeningLevel() || !QuestStoredValues::GetShouldShowQuestUnlocked() ||
        popups->IsActive("QuestUnlockedPopup"))
        return;
    if (!m_activeQuest) // There is nothing to show yet, so the announcement waits.
        return CheckIfNeedToGetQuests();
    popups->ShowView<PopupBase>("QuestUnlockedPopup", mode,
                                {this, [] { QuestStoredValues::ClearShouldShowQuestUnlocked(); }});
}

// --- icons

void QuestsController::LoadIcons(const Quest& quest)
{
    // The map is filled only on success, so a failed load is tried again with the next list.
    if (quest.questBoostAssetBundle.empty() || m_questBoostSpritesMap.contains(quest.questId))
        return;
    const auto loaded = [this, id = quest.questId](const engine::content::BundlePointer& bundle,
                                                   const std::string& error) {
        const auto icons = bundle ? bundle->Sprites() : std::vector<SpritePointer>();
        // The first sprite is for the lobby and the second for the game, so a bundle with fewer
        // than two is refused and the themed icons stay in use.
        if (icons.size() < 2)
            return LogWarning("The icons of quest " + std::to_string(id) + " can't be used: " + error);
        m_questBoostSpritesMap[id] = {.lobby = icons[0], .ingame = icons[1]};
        OnQuestsDataReceived.Raise();
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->LoadAssetBundle(assets->CdnBase(), quest.questBoostAssetBundle,
                            engine::content::BundleVersion("-1"), this, loaded);
}

SpritePointer QuestsController::GetQuestBoostIconLobby(int questId) const
{
    const auto own = m_questBoostSpritesMap.find(questId);
    return own == m_questBoostSpritesMap.end() ? ui::Theme::GetSprite("quests/letter") : own->second.lobby;
}

SpritePointer QuestsController::GetQuestBoostIconIngame(int questId) const
{
    const auto own = m_questBoostSpritesMap.find(questId);
    return own == m_questBoostSpritesMap.end() ? ui::Theme::GetSprite("quests/postwoman")
                                               : own->second.ingame;
}

SpritePointer QuestsController::QuestBoostLevelImage(int bagId)
{
    // Ids are held to the range 0 to 2: an id of 5 gives bag-2 and -1 gives bag-0.
    return ui::Theme::GetSprite(Format("quests/bag-{0}", std::clamp(bagId, 0, highestBag)));
}

// --- popups

void QuestsController::OpenQuestPopup()
{
    const QuestPointer quest = IsGameSceneActive() && m_activeQuest ? m_activeQuest : GetActiveQuest();
    if (!quest)
        return;
    if (quest->state == QuestState::Complete) // Its prize needs no zone.
        return ShowQuestAwardPopup(AddMode::ShowAndRemove, quest);
    if (const auto zone = IMSController::Instance()->GetQuestZone(std::to_string(quest->rewardId)))
        return ShowQuestPopup(AddMode::ShowAndRemove, zone);
    LogWarning(Format("Marketing has no popup for quest {0}", quest->questId));
    PopupManager::Instance()->ShowMessagePopup(
        "The Post Round's map isn't here yet. Your points count all the same.", AddMode::ShowAndRemove);
}

// Opens the popup if the zone's quest is listed. An empty list may still be on its way, so that
// case waits; with a filled list and no match nothing is shown.
void QuestsController::ShowQuestPopup(AddMode mode, const ZonePointer& zone)
{
    if (const QuestPointer quest = QuestOf(zone))
        OpenPopupFor(quest, zone, mode);
    else if (m_quests.empty())
        m_openingPopup = ShowQuestPopupLater(mode, zone);
}

QuestsController::QuestPointer QuestsController::QuestOf(const ZonePointer& zone) const
{
    if (!zone)
        return nullptr;
    const auto rewardId = RewardIdOf(*zone);
    // A zone that names no quest falls to the active one, then to a completed one with a prize.
    if (!rewardId)
        return m_activeQuest ? m_activeQuest : FirstCompletedQuest();
    for (const auto& quest : m_quests)
        if (quest->rewardId == *rewardId)
            return quest;
    return nullptr;
}

// Looks once a second, four times at most, and gives up silently.
Routine QuestsController::ShowQuestPopupLater(AddMode mode, ZonePointer zone)
{
    for (int attempt = 0; attempt < attemptsToOpen; ++attempt) {
        co_await RealSeconds(1);
        if (!m_quests.empty()) {
            // The list is filled now, so this call can't wait again and replace m_openingPopup,
            // which holds this very routine.
            ShowQuestPopup(mode, zone);
            co_return;
        }
    }
}

// Requires a quest, and a zone unless the quest is complete. Opening makes the quest the active
// one until something else sets it, which also steers OpenQuestPopup during a match.
void QuestsController::OpenPopupFor(const QuestPointer& quest, const ZonePointer& zone, AddMode mode)
{
    if (quest->state == QuestState::Complete)
        return ShowQuestAwardPopup(mode, quest);
    SetActiveQuest(quest);
    const bool hasTables = !zone->OptionalParam("diceId").value_or("").empty();
    const auto view = hasTables ? "IMSQuestOpenTablePopup" : common::ViewNameOf<QuestPopup>();
    PopupManager::Instance()->ShowView<QuestPopup>(view, mode, {}, zone, quest);
}

void QuestsController::ShowQuestPopupFromBanner(const QuestPointer& quest, const ZonePointer& zone)
{
    if (quest)
        OpenPopupFor(quest, zone, AddMode::ShowAndRemove);
    else
        PopupManager::Instance()->ShowMessagePopup(
            "The postwoman is resting. The next Post Round is on its way.", AddMode::ShowAndRemove);
}

void QuestsController::TellOfTheEnd()
{
    PopupManager::Instance()->ShowMessagePopup(wording::WithWaitingPrizes("The Post Round has ended."),
                                               AddMode::ShowAndRemove);
}

// Shows the prizes of a completed quest. Several waiting prizes can give two popups in a row,
// first a summary of the earlier ones and then the last prize.
void QuestsController::ShowQuestAwardPopup(AddMode mode, const QuestPointer& completed)
{
    // An offer may have waited behind other popups, and the quest may have expired or been
    // replaced by then, so it is looked up again by id.
    const QuestPointer quest = completed ? FindQuest(completed->questId) : nullptr;
    const auto popups = CardGamesPopupManager::Instance();
    if (!quest || !HasPrize(*quest) || popups->IsActive("QuestRewardPopup"))
        return;
    const auto showPrize = [this, quest, popups](AddMode itsMode) {
        // A quest whose stages aren't all completed stays listed after its prize; erasing a
        // finished one also asks for the next.
        const auto closed = [this, quest] {
            if (AllStagesCompleted(*quest))
                EraseQuest(quest->questId);
        };
        popups->Show<QuestRewardPopup>(itsMode, {this, closed}, quest);
    };
    const auto unclaimed = std::ranges::count(quest->completedStages, QuestStageState::Completed,
                                              &CompletedQuestStage::stageState);
    const GoodsPointer earlier = GetUnclaimedGoodsBeforeLast(*quest, GoodsListClassification::Complete);
    // With one waiting prize, or earlier ones without goods, the summary would add nothing and is
    // skipped. After a summary the prize uses ShowAndRemove, whatever mode came in.
    if (unclaimed > 1 && !earlier->IsEmpty())
        popups->Show<QuestBoostRewardSummaryPopup>(
            mode, {this, [showPrize] { showPrize(AddMode::ShowAndRemove); }}, earlier);
    else
        showPrize(mode);
}

}
