/*
 * Carries out the admin panel's changes, mostly by sending a command to the server. Most
 * operations go through Change, which pairs the request with a callback from Changed: success logs
 * the player in again, and failure is logged with the service's error number. Requests are sent
 * only while the testers' tools are available. The advertisement queries raise OnAdsReqComplete
 * instead of logging in. The two piggy bank fakes send nothing and alter only the client's data.
 */
#include "qa/admin/QAAdminPanelController.h"

#include "cardGames/albums/AlbumCommands.h"
#include "cardGames/comm/AdminCommands.h"
#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/missions/MissionCommands.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/piggy/PiggyController.h"
#include "cardGames/piggy/UserPiggyData.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "cardGames/topicals/TopicalCommands.h"
#include "cardGames/topicals/TopicalStoredValues.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"
#include "foundation/TestTools.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace qa {

using AddMode = PopupManager::AddMode;
using foundation::TestTools;

namespace {

constexpr double minutesOfFakeBoost = 30;
constexpr float factorOfFakeBoost = 2;

// Only logs: the callers send the request all the same. With a least value of 1, a balance of 0
// gives "attempting to set balance to 0 which is probably a mistake".
void WarnBelow(int64_t least, int64_t value, const std::string& change)
{
    if (value < least)
        LogWarning("attempting to " + change + " which is probably a mistake");
}

// Whether the tester has been told that the value is too low.
bool IsBelow(int least, int value, const std::string& message)
{
    if (value < least)
        PopupManager::Instance()->ShowAutoMessagePopup(message, 3, AddMode::ShowAndRemove);
    // The least value itself is allowed: with 1 as the least, 0 is refused and 1 passes.
    return value < least;
}

// Empty when no topical event is active. The callers then send nothing.
std::optional<int> TopicalPlan()
{
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    return topical ? std::optional(topical->plan.topicalID) : std::nullopt;
}

// The data still belongs to the PiggyController, so callers use the pointer at once and don't keep
// it. It is null, after a logged error, when there is no bank.
UserPiggyData* Piggy()
{
    const auto& piggy = PiggyController::Instance()->Bank();
    if (!piggy)
        LogError("no piggy to override");
    return piggy.get();
}

std::string DescribeAds(const Json& reply)
{
    // Some versions of the service repeat the command's name inside the reply.
    const Json& data = reply.Has("getAdsRemovalData") ? reply["getAdsRemovalData"] : reply;
    // An end of -1 stands for no end at all. Other values are Unix seconds: 86400 is the start of
    // 2 January 1970, GMT.
    const int64_t end = data["aRl"]["exn"].Long();
    if (end == -1)
        return "Status: Ads disabled for forever";
    return "Status: Ads disabled till " + engine::data::ToText(DateTime::FromUnixSeconds(end)) + " GMT";
}

}

REGISTER_COMPONENT(QAAdminPanelController)

void QAAdminPanelController::LoginAgain()
{
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
}

void QAAdminPanelController::Send(const RequestSignature& request, const ResponseDelegate& answered)
{
    // Without the tools the request is dropped silently, and the callback isn't called either.
    if (TestTools::AreAvailable())
        CommManagerJava::Instance()->SendAdminRequest(request.Then(this, answered));
}

// Makes the callback for a request that changes the account. The text has to complete "failed to
// …", as in "reset quests". It is captured by value because the answer comes after this method has
// returned.
ResponseDelegate QAAdminPanelController::Changed(const std::string& failure)
{
    return [this, failure](bool success, const Json& reply) {
        if (success)
            LoginAgain();
        else
            LogError("failed to " + failure + ". error number: " + std::to_string(reply["eNr"].Int()));
    };
}

void QAAdminPanelController::Change(const RequestSignature& request, const std::string& failure)
{
    Send(request, Changed(failure));
}

// --- the account

void QAAdminPanelController::SetValue(const std::string& name, int64_t value, int64_t least,
                                      const RequestSignature& request)
{
    // One text serves both messages: "set level to 5" follows "attempting to" in the warning and
    // "failed to" in the error.
    const std::string change = "set " + name + " to " + std::to_string(value);
    WarnBelow(least, value, change);
    Change(request, change);
}

void QAAdminPanelController::SetBalance(int64_t coins)
{
    SetValue("balance", coins, 1, AdminCommands::UpdateCoins(coins));
}

void QAAdminPanelController::UpdateLevel(int level)
{
    SetValue("level", level, 1, AdminCommands::UpdateLevel(level));
}

void QAAdminPanelController::UpdateGamesPlayed(int games)
{
    // Here 0 is an ordinary value, so only negative numbers bring the warning.
    SetValue("games played", games, 0, AdminCommands::UpdateGamesPlayed(games));
}

void QAAdminPanelController::UpdateGamesAndLevel(int games)
{
    SetValue("games played", games, 1, AdminCommands::UpdateGamesAndLevel(games));
}

void QAAdminPanelController::ResetGamesGin()
{
    Change(AdminCommands::ResetGinGames(), "reset games");
}

void QAAdminPanelController::ResetGamesContract()
{
    Change(AdminCommands::ResetContractGames(), "reset games");
}

void QAAdminPanelController::UpdateGPS(int value)
{
    SetValue("GPS", value, 1, AdminCommands::UpdateGPS(value));
}

void QAAdminPanelController::UpdateUvs(int value)
{
    SetValue("uvs", value, 1, AdminCommands::UpdateUvs(value));
}

void QAAdminPanelController::AddAvatarItem(int itemId)
{
    WarnBelow(1, itemId, "add item with id " + std::to_string(itemId));
    Change(AdminCommands::AddAvatarItem(itemId), "add item " + std::to_string(itemId));
}

void QAAdminPanelController::RemoveAvatarItem(int itemId)
{
    WarnBelow(1, itemId, "remove item with id " + std::to_string(itemId));
    Change(AdminCommands::RemoveAvatarItem(itemId), "remove item " + std::to_string(itemId));
}

void QAAdminPanelController::SetNewUser()
{
    // This request goes through CommManager and not through Send, so it needs its own check of the
    // tools.
    if (TestTools::AreAvailable())
        CommManager::Instance()->SendRequest(
            CardGamesCommands::DeleteUserAccount().Then(this, Changed("set new user")));
}

// --- advertisements

void QAAdminPanelController::GetAdsRemovalData()
{
    // Only asks, so the answer goes to the listeners and no new login follows.
    Send(AdminCommands::GetAdsRemovalData(),
         std::bind_front(&QAAdminPanelController::TakeAdsRemovalData, this));
}

void QAAdminPanelController::TakeAdsRemovalData(bool success, const Json& reply)
{
    if (!success)
        LogError("Failed to get the ads removal data");
    // Raised after a failure as well, so that a listener's status text doesn't stay as it was. The
    // reply is read only on success.
    OnAdsReqComplete.Raise(success ? DescribeAds(reply) : "Status: Unable to get ad removal data");
}

void QAAdminPanelController::RemoveAds()
{
    // Reports through the same event as the query, and doesn't log in again.
    Send(AdminCommands::RemoveAds(), std::bind_front(&QAAdminPanelController::TakeRemovedAds, this));
}

void QAAdminPanelController::TakeRemovedAds(bool success, const Json&)
{
    if (!success)
        LogError("Failed to remove ads");
    OnAdsReqComplete.Raise(success ? "Status: Ads removed successfully"
                                   : "Status: Unable to get ad removal data");
}

// --- albums

void QAAdminPanelController::FinishAlbumsWithAwarded(int albumId)
{
    Change(AlbumCommands::FullAlbumAwarded(albumId), "finish album " + std::to_string(albumId));
}

void QAAdminPanelController::FinishAlbum(int albumId)
{
    Change(AlbumCommands::FullAlbum(albumId), "finish album " + std::to_string(albumId));
}

void QAAdminPanelController::AlmostFinishAlbum(int albumId)
{
    Change(AlbumCommands::AlmostFullAlbum(albumId), "almost finish album " + std::to_string(albumId));
}

void QAAdminPanelController::ClearAlbum(int albumId)
{
    Change(AlbumCommands::ClearAlbum(albumId), "clear album " + std::to_string(albumId));
}

void QAAdminPanelController::FinishSet(int albumId, int setId)
{
    Change(AlbumCommands::FinishSet(albumId, setId), Format("finish set {0} in album {1}", setId, albumId));
}

void QAAdminPanelController::AlmostFinishSet(int albumId, int setId)
{
    Change(AlbumCommands::AlmostFinishSet(albumId, setId),
           Format("almost finish set {0} in album {1}", setId, albumId));
}

void QAAdminPanelController::ClearSet(int albumId, int setId)
{
    Change(AlbumCommands::ClearSet(albumId, setId), Format("clear set {0} in album {1}", setId, albumId));
}

void QAAdminPanelController::GetPacks(int albumId, int packs, int highestRarity, int cardsPerPack)
{
    // Unlike WarnBelow, this check stops the request: 0 packs show the message and send nothing.
    // The other numbers go out unchecked.
    if (!IsBelow(1, packs, "number of packs needs to be at least 1"))
        Change(AlbumCommands::GetPacks(albumId, packs, highestRarity, cardsPerPack),
               Format("get {0} packs for album {1} with max rarity of {2} and {3} cards", packs, albumId,
                      highestRarity, cardsPerPack));
}

void QAAdminPanelController::ClearPacks(int albumId, int highestRarity)
{
    Change(AlbumCommands::ClearPacks(albumId, highestRarity),
           Format("clear packs for album {0} with max rarity of {1}", albumId, highestRarity));
}

void QAAdminPanelController::GetStars(int albumId, int stars)
{
    if (!IsBelow(1, stars, "number of stars needs to be at least 1"))
        Change(AlbumCommands::GetStars(albumId, stars), Format("get {0} stars in album {1}", stars, albumId));
}

void QAAdminPanelController::SetGiftLevels(int albumId, int level)
{
    Change(AlbumCommands::SetGiftsLevel(albumId, level),
           Format("set gifts level {0} in album {1}", level, albumId));
}

void QAAdminPanelController::GiveJokers(int albumId, int highestRarity, int packs, int cardsPerPack,
                                        bool loginAgain)
{
    // A failure goes to the usual callback whatever loginAgain says, so it is logged. A success
    // without loginAgain only writes a log line, which lets a caller ask for more before the
    // login.
    const auto given = [changed = Changed("get jokers pack"), loginAgain](bool success, const Json& reply) {
        if (!success || loginAgain)
            changed(success, reply);
        else
            Log("Got jokers but not invoking re-login yet");
    };
    // Sent as an ordinary request rather than an admin one, hence the separate check of the tools.
    if (TestTools::AreAvailable())
        CommManagerJava::Instance()->SendRequest(
            AlbumCommands::GiveJokers(highestRarity, packs, cardsPerPack, albumId).Then(this, given));
}

// --- quests, missions and the topical event

void QAAdminPanelController::ProgressStageForQuest(int questId, int stage)
{
    WarnBelow(1, questId, "progress quest with id " + std::to_string(questId));
    // A doubtful quest id is only warned about, but a negative stage ends the call. Stage 0 is
    // sent.
    if (stage < 0)
        return LogError(
            Format("attempting to progress quest with id {0} to negative stage {1}", questId, stage));
    Change(QuestCommands::ProgressStageForQuest(questId, stage),
           Format("set progress for quest {0}", questId));
}

void QAAdminPanelController::ResetAllQuests()
{
    Change(QuestCommands::ResetAllQuests(), "reset quests");
}

void QAAdminPanelController::SetMission(int missionId, int challenge, int progress)
{
    // Bypasses Send like SetNewUser, and so checks the tools itself. The mission is set for the
    // user who is signed in now.
    if (TestTools::AreAvailable())
        CommManager::Instance()->SendRequest(
            MissionCommands::SetMission(ModelManager::Instance()->user->userId, missionId, challenge,
                                        progress)
                .Then(this, Changed("set mission")));
}

void QAAdminPanelController::PurgeUserTopical()
{
    const auto plan = TopicalPlan();
    if (!plan)
        return;
    // The plan's id is captured by value, so the answer clears the progress of the plan that was
    // purged, even if another one has become active meanwhile.
    const auto purged = [plan, changed = Changed("purge topical plan")](bool success, const Json& reply) {
        if (success) // The panel at the table would count on from the old points.
            TopicalStoredValues::ForgetActiveTopicalProgress(*plan);
        // Comes last because on success it starts the new login, and the stored progress should be
        // gone by then.
        changed(success, reply);
    };
    Send(TopicalCommands::PurgePlanTopical(*plan), purged);
}

void QAAdminPanelController::ResetBalanceTopical()
{
    if (const auto plan = TopicalPlan())
        Change(TopicalCommands::ResetBalanceTopical(*plan), "reset topical balance");
}

void QAAdminPanelController::GetTopicalItem(int quantity)
{
    const auto plan = TopicalPlan();
    // The quantity is checked first, so a negative one brings the message even when no event is
    // active. 0 is let through.
    if (!IsBelow(0, quantity, "Id and Quantity can not be negative") && plan)
        Change(TopicalCommands::GetTopicalItem(*plan, quantity),
               Format("get {0} items of the topical plan {1}", quantity, *plan));
}

void QAAdminPanelController::ResetTopicalFTUE()
{
    // The steps run one after another: the server's answer, then the flag set to 0, then the
    // login. The login waits for the flag's callback, so that it doesn't overtake the change. Both
    // arguments of the answer are ignored, so the flag is reset after a failure too.
    const auto answered = [this](bool, const Json&) {
        const auto stored = WhileAlive(this, [this] { LoginAgain(); });
        ServerPlayerStateController::Instance()->Set("Topical_FTUE_Shown", 0, stored);
    };
    if (const auto plan = TopicalPlan())
        Send(TopicalCommands::ResetTopicalFTUE(*plan), answered);
}

void QAAdminPanelController::UpdateProgressBarBalance(int balance)
{
    // Needs no active plan, unlike the other topical changes: the command takes only the balance.
    Change(TopicalCommands::UpdateTopicalProgressBar(balance), "set the topical balance");
}

// --- the piggy bank

void QAAdminPanelController::FakeFillPiggy()
{
    UserPiggyData* piggy = Piggy();
    if (!piggy)
        return;
    // std::exchange returns the old state while setting the new one, so prevState gets what
    // piggyState was before. Both are in place when the event below is raised.
    piggy->prevState = std::exchange(piggy->piggyState, PiggyState::Full);
    PiggyController::Instance()->OnPiggyUpdated.Raise();
    PopupManager::Instance()->HidePopup();
}

void QAAdminPanelController::FakeBoostPiggy()
{
    UserPiggyData* piggy = Piggy();
    if (!piggy)
        return;
    // A running boost is left as it is: its end isn't moved and no event is raised, but the panel
    // still closes.
    if (piggy->IsBoostActive()) {
        LogWarning("The piggy bank is boosted already");
    } else {
        // A boost faked at 12:00 doubles the coins until 12:30, by local time. The event comes
        // after all three values, so listeners see a complete boost.
        piggy->coinsMultiplier = factorOfFakeBoost;
        piggy->coinsMultiplierStartDate = DateTime::LocalNow();
        piggy->coinsMultiplierEndDate = DateTime::LocalNow() + TimeSpan::FromMinutes(minutesOfFakeBoost);
        PiggyController::Instance()->OnPiggyUpdated.Raise();
    }
    PopupManager::Instance()->HidePopup();
}

void QAAdminPanelController::RefreshPiggy()
{
    if (PiggyController::Instance()->Bank())
        PiggyController::Instance()->RefreshPiggy();
    else
        LogError("There is no piggy bank to refresh");
    // The panel closes whether or not there was a bank to refresh.
    PopupManager::Instance()->HidePopup();
}

void QAAdminPanelController::ShowPiggyUnlocked()
{
    // The admin panel is hidden before the new popup is shown, so that HidePopup can't take away
    // the new one.
    PopupManager::Instance()->HidePopup();
    PopupManager::Instance()->ShowView<PopupBase>("PiggyUnlockedPopup", AddMode::ShowAndRemove);
    CardGamesSoundsController::Instance()->tableUnlocked();
}

}
