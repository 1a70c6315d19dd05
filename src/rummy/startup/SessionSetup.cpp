/*
 * Takes a parsed login through one coroutine, Run, that ends by filling the bar of StartupChain.
 * It first waits for the player's stored values, then completes avatar, deck and sound, asks for
 * consent where the settings want it, and starts ads, tracking and purchases after that. While the
 * second backend answers whether a match is running, the lobby is prepared; the answer decides
 * whether the reconnect data of the login is kept. Most steps run through Attempt, so that one
 * failing step doesn't stop those after it. Start replaces a setup that is still under way.
 */
#include "rummy/startup/SessionSetup.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/comm/JavaCommands.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/platform/notifications/CardGamesOneSignalNotificator.h"
#include "cardGames/platform/notifications/VuradNotificationController.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "cardGames/social/SocialController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "common/platform/analytics/LoaderTrackerController.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/platform/consent/SourcePointController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/services/ExperimentsManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "common/services/SoundsController.h"
#include "common/startup/Milestone.h"
#include "engine/device/CrashReports.h"
#include "rummy/lobby/LobbyLeftPanelView.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/LobbyEntry.h"
#include "rummy/startup/LobbyViews.h"
#include "rummy/startup/StartupChain.h"

namespace rummy {

namespace {

// Seconds for the server cache to count as fetched, on top of the wait for the callback of GetAll.
constexpr double longestWaitForValues = 8;

void SetProgress(float progress)
{
    StartupChain::Instance()->SetProgress(progress);
}

// A step that throws is logged, and the player still reaches the lobby.
void Attempt(const char* name, const std::function<void()>& step)
{
    engine::Guarded(&typeid(SessionSetup), name, step);
}

// Facebook data wins and brings the first name. Otherwise the avatar is the default one or a
// random male one, by the setting, and gets the default name. CompleteAvatar treats that name as
// no name, so a Google account can still replace it.
void GenerateUserData(MAvatarModel& avatar)
{
    if (const auto& social = FacebookController::Instance()->UserFacebookData()) {
        avatar.mode = MAvatarModel::MAvatarMode::Facebook;
        avatar.nickName = social->firstName;
        return;
    }
    const bool isUnisex = LocalDataController::Instance()->GetSettingAsBool("isShowUnisexAvatar", false);
    const auto generated = isUnisex
                               ? MAvatarController::CreateDefaultAvatarModel()
                               : MAvatarController::CreateRandomAvatarModel(MAvatarTypes::GenderType::Male);
    // The generated model is copied into the user's own one, so that whoever holds the user's
    // avatar sees the change. The name is set afterwards, so that it doesn't come from the
    // generated model.
    MAvatarController::CopyMavatarModel(*generated, avatar);
    avatar.nickName = MAvatarController::defaultAvatarName;
}

// Gives a new player an avatar and a nameless one a name, from a sign-in service if there is one.
void CompleteAvatar(const RummyUser& user)
{
    const auto avatars = MAvatarController::Instance();
    MAvatarModel& avatar = *user.GetMAvatar();
    if (StateController::Instance()->IsOtherPlayer()) // A tester looks on, and changes nothing.
        return avatar.FireOnModelChangedEvent(true);
    const auto& social = FacebookController::Instance()->UserFacebookData();
    const auto& account = GoogleController::Instance()->GoogleData();
    // Decided before the avatar is touched, because the steps below fill an empty name and would
    // hide that it was missing. A player of this app who is called "Ann" and has no Facebook data
    // gives false, and nothing is sent.
    bool needsSending = user.IsNeverPlayedInThisApp() || avatar.nickName.empty() || social;

    avatars->TakeOffRemovedItems();
    if (user.IsNeverPlayedInAnyApp())
        GenerateUserData(avatar);
    if (avatar.nickName.empty())
        avatar.nickName = MAvatarController::defaultAvatarName;
    // Compared after the gap has been filled, so a name given just now and a default name from an
    // earlier login are treated alike.
    const bool isNameless = avatar.nickName == MAvatarController::defaultAvatarName;
    // With Facebook data the Google name isn't considered, even if the first name is empty. A name
    // that the player chose is kept in both cases.
    if (social) {
        avatar.fbId = social->userId;
        if (isNameless && !social->firstName.empty())
            avatar.nickName = social->firstName;
    } else if (account && isNameless && !account->displayName.empty()) {
        avatar.nickName = account->displayName;
        needsSending = true;
    }
    if (needsSending)
        avatars->UpdateAvatarInfo();
    // Comes after the last change, so that listeners see the finished avatar.
    avatar.FireOnModelChangedEvent(true);
}

// The group decides which tutorials the player gets. It holds for the whole run.
void ChooseTutorialGroup()
{
    constexpr int firstGroup = 11;
    constexpr int lastGroup = 13;
    const auto game = GameController::Instance();
    // Zero stands for a run without a group. The value stored below lies between 11 and 13, so a
    // later login stops here.
    if (game->experimentFTUE != 0)
        return;
    const int group = ExperimentsManager::Instance()->GetValue(
        LocalDataController::Instance()->GetSetting("FTUEExperiment", "33"));
    // The crash report gets the group as it was delivered, before the fallback below.
    if (const auto crashes = engine::device::CrashReports::Instance())
        crashes->SetValue("expNum", std::to_string(group));
    // A group out of range becomes the first one: 12 stays 12, while 10 and 14 both become 11.
    game->experimentFTUE = group >= firstGroup && group <= lastGroup ? group : firstGroup;
}

// Players who have seen the lobby and new ones have a setting each. Both default to false, so
// without the setting nobody is asked.
bool IsConsentDue()
{
    return LocalDataController::Instance()->GetSettingAsBool(
        LoaderTrackerController::HasSeenLobby() ? "ShowCMPForNewUpdates" : "ShowCMPForNewUsers", false);
}

void HandleOneLinkReceived(const TrackingManager::DeepLink& link)
{
    // A link without a token and one with an empty token end in the same error.
    const std::string token = OneLinkHandler::GetOneLinkBonusToken(link).value_or("");
    if (token.empty())
        return LogError("Failed to retrieve bonus token from deep link");
    Log("Found deep link bonus token");
    LobbyController::Instance()->ClaimBonusCode(token);
}

void PushSetup(const RummyUser& user)
{
    // Another player's notifications don't belong on a tester's device.
    if (StateController::Instance()->IsOtherPlayer())
        return;
    CardGamesOneSignalNotificator::Instance()->SetUserTags(user);
    CardGamesOneSignalNotificator::Instance()->SavePushToken();
}

// The index is the days since registration less one: 2 days give events[1], "Third_day_user". The
// range check keeps the index within the three names, so it must change together with the list.
// Nothing is sent when daysFromLastLogin is 0.
void ConsecutiveDaysTracking(const RummyUser& user)
{
    constexpr const char* events[] = {"Second_day_user", "Third_day_user", "Fourth_day_user"};
    if (user.daysFromLastLogin != 0 && user.daysFromReg >= 1 && user.daysFromReg <= 3)
        TrackingManager::Instance()->AppsFlyerTrackEvent(events[user.daysFromReg - 1]);
}

// Titles other than the two named here, an empty one included, are replaced by "regular" before
// the lobby is shown.
void ForgetUnusualTab()
{
    const auto state = RummyStateController::Instance();
    if (const std::string tab = state->GetLastTabTitle(); tab != "fast" && tab != "regular")
        state->SetLastTabTitle("regular");
}

}

REGISTER_COMPONENT(SessionSetup)

void SessionSetup::Start(const LoginResponseParsed& login, Callback<> finished)
{
    // A login that arrives during an earlier setup must not run beside it, or both would write to
    // the same models and finish the same chain.
    Stop();
    m_setup = Run(login, std::move(finished));
}

void SessionSetup::Stop()
{
    m_setup.Stop();
    LobbyEntry::Instance()->CancelTutorial();
}

// The login is taken by value, because the coroutine outlives the call of Start and reads it again
// after each wait.
Routine SessionSetup::Run(LoginResponseParsed login, Callback<> finished)
{
    SetProgress(0.85F);
    const Completion<> storedValues;
    // The callback holds its own copy of the completion, since it may come when this coroutine has
    // already been stopped.
    ServerPlayerStateController::Instance()->GetAll([storedValues] { storedValues.Set(); });
    co_await storedValues;
    // They say what the player has seen already.
    const auto isFetched = [] { return ServerPlayerStateController::Instance()->ServerCacheFetched(); };
    co_await Until(isFetched, longestWaitForValues);
    Attempt("NotePlayer", [&] { NotePlayer(*login.user); });
    Attempt("PostLoginSetup", [&] { PostLoginSetup(login); });
    // Ads and attribution start in PostCMPLoginSetup, so this wait has to stay in front of it. The
    // controller lives in the coroutine until the answer is there.
    if (IsConsentDue()) {
        SourcePointController consent;
        co_await consent.RequestConsent();
    }
    Attempt("PostCMPLoginSetup", [&] { PostCMPLoginSetup(login); });
    finished();

    // A failure counts as a running match, so that the reconnect is at least tried.
    const Completion<bool> isMatchRunning;
    const auto answered = [isMatchRunning](const std::optional<bool>& isRunning) {
        if (isRunning)
            Log("Hybrid login request successful");
        else
            LogError("Hybrid login request failed");
        isMatchRunning.Set(isRunning.value_or(true));
    };
    // Empty if the login reported no match to return to.
    const std::string gameId = login.reconnectData ? login.reconnectData->gameId : "";
    CommManagerJava::Instance()->SendAdminRequest(
        JavaCommands::SendLoginRequest(gameId).Then(this, answered));
    Attempt("PrepareLobby", [&] { PrepareLobby(); });

    const bool isReconnecting = co_await isMatchRunning;
    // Both sides have to agree. If the login brought a game id but the backend answers false, the
    // data is dropped and the player stays in the lobby.
    PostHybridLogin(isReconnecting ? login.reconnectData : std::nullopt);
    Attempt("MetaDataMultiRequest", [&] { MetaDataMultiRequest(); });
    // Stays last, because it ends the waiting indication and lets the player into the lobby.
    StartupChain::Instance()->Finish();
}

// The exchange yields the player of the login before, and 0 at the first one. With the ids 42, 42
// and 43 in turn, the first login returns early, the second saves the level, and the third also
// raises PlayerChanged.
void SessionSetup::NotePlayer(const RummyUser& user)
{
    if (const auto crashes = engine::device::CrashReports::Instance())
        crashes->SetPlayerId(std::to_string(user.userId));
    const int previous = std::exchange(m_playerId, user.userId);
    if (previous == 0)
        return;
    // A second login in one run does not announce unlocked tables.
    RummyStateController::Instance()->SaveCurrentLevelForTableUnlock(user.GetLevel());
    if (previous != user.userId)
        LobbyLife::PlayerChanged.Raise();
}

void SessionSetup::PostLoginSetup(const LoginResponseParsed& login)
{
    LogWarning("ATT auth: Running post login setup");
    Reach(Milestone::SetupStarted);
    SetProgress(0.9F);
    ForgetUnusualTab();
    CardGamesOneSignalNotificator::Instance()->SetDailyTags();
    DeckController::Instance()->LoadDeck(login.preferredDeckModel);
    Reach(Milestone::DeckLoaded);

    CompleteAvatar(*login.user);
    SoundsController::Instance()->AdjustMusicAndSFX();
    Reach(Milestone::SoundsAdjusted);

    const auto hourly = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::Hourly, 0);
    LobbyLeftPanelView::SetHourlyBonusTaken(hourly && hourly->isEntitled);
    const auto social = SocialController::Instance();
    // The other branch matters at a later login in the same run: a check that was started for a
    // Facebook player must not go on for a guest or a tester.
    if (FacebookController::Instance()->IsLoggedIn() && !StateController::Instance()->IsOtherPlayer()) {
        social->RequestFacebookSocialData();
        social->StartAppRequestCheck();
    } else {
        social->StopAppRequestCheck();
    }
    Reach(Milestone::SocialDataRequested);
}

void SessionSetup::PostCMPLoginSetup(const LoginResponseParsed& login)
{
    Reach(Milestone::ConsentResolved);
    AppLovinAdController::Instance()->Initialize();
    Reach(Milestone::AdsStarted);
    StartTracking(*login.user);

    PurchaseController::Instance()->InitPurchaser(login.cashier);
    RummyPopupManager::Instance()->OnLogin();
    // Listeners of the two events find the deck requested and the avatar completed, as
    // PostLoginSetup ran before.
    LobbyController::Instance()->OnLogin.Raise();
    LobbyLife::SignedIn.Raise();
    LoggerController::Instance()->CheckGameCrashLog();
    MAvatarController::Instance()->GetNewAvatarItemIds();
    DeckController::Instance()->RequestOwnedDecks();
}

void SessionSetup::StartTracking(const RummyUser& user)
{
    const auto tracking = TrackingManager::Instance();
    tracking->AppsFlyerStartTracking(user.userId, {this, HandleOneLinkReceived});
    Reach(Milestone::AttributionStarted);
    // The callback fetches the user from the models instead of capturing the reference, because
    // the player may answer after the login data of Run is gone.
    TrackingManager::ShowATT({this, [] { PushSetup(*RummyModelManager::Instance()->GetUser()); }});
    Reach(Milestone::TrackingPermissionHandled);
    tracking->SetFirebaseUserProperties(user);
    ConsecutiveDaysTracking(user);
}

// Runs while the second backend is answering.
void SessionSetup::PrepareLobby()
{
    // If another scene is open, the lobby is entered later, through
    // StartupChain::HideWelcomeOverlay.
    if (LobbyController::Instance()->IsLobbyScene())
        LobbyEntry::Instance()->ShowLobby();
    // Follows ShowLobby, so that the visible lobby takes no match before Finish. Under the welcome
    // overlay it does nothing.
    StartupChain::Instance()->BlockLobby();
    ChooseTutorialGroup();
    if (ExperimentsManager::Instance()->GetValue(LobbyController::localNotificationExperimentId) ==
        LobbyController::experimentIdOnGroup)
        VuradNotificationController::Instance()->Init();
}

// Writes both ids in either case, so that those of an earlier match don't survive a login without
// one.
void SessionSetup::PostHybridLogin(const std::optional<LoginResponseParsed::ReconnectData>& runningMatch)
{
    const auto models = RummyModelManager::Instance();
    models->lastGameID = runningMatch ? runningMatch->gameId : "";
    models->lastTableID = runningMatch ? runningMatch->tableID : "";
    SetProgress(0.95F);
}

void SessionSetup::MetaDataMultiRequest()
{
    LobbyViews::UpdateHeader();
    LobbyLife::Batch batch;
    // Listeners put their requests into the batch, which then goes out as one. If nobody added
    // any, nothing is sent, but SessionStarted is raised all the same.
    LobbyLife::BatchRequested.Raise(batch);
    if (!batch.empty())
        CommManagerJava::Instance()->MultiRequest(std::move(batch));
    LobbyLife::SessionStarted.Raise();
}

}
