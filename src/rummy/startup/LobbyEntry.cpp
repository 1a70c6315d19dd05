/*
 * Leads the player into the lobby from three sides: after a login, after the lobby scene was
 * loaded again, and after a match. ShowLobby has to run before PostWelcomeOverlay, because it
 * still reads m_hasArrived, which the other clears and turns into m_isWelcomeDue. WelcomeIfDue
 * uses that flag up, at once or when a running match is over, and leads to the tutorial or to the
 * usual news. The news of opened tables compares the player's level with the saved one, so the
 * level is saved after the popups and not before.
 */
#include "rummy/startup/LobbyEntry.h"

#include "cardGames/account/BanUserPopup.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/rewards/LinkGifts.h"
#include "cardGames/social/ReferRedeemBonusPopup.h"
#include "cardGames/social/SocialController.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/platform/analytics/LoaderTrackerController.h"

#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "common/startup/ExternalParamsManager.h"
#include "common/startup/StartWatch.h"
#include "engine/data/Preferences.h"
#include "engine/text/Markup.h"
#include "rummy/lobby/OverlayTableUnlocked.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/MatchSearch.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/LobbyViews.h"
#include "rummy/startup/LoginRoad.h"
#include "rummy/startup/PlatformsReconnectPopup.h"
#include "rummy/startup/TableJoiner.h"

#include <algorithm>

namespace rummy {

using AddMode = PopupManager::AddMode;
using BonusTypes = Bonus::BonusTypes;

namespace {

std::shared_ptr<RummyUser> Player()
{
    return RummyModelManager::Instance()->GetUser();
}

bool IsEntitled(BonusTypes type)
{
    const auto bonus = ModelManager::Instance()->FindBonus(type, 0);
    return bonus && bonus->isEntitled;
}

void CheckForURLInvite()
{
    // The code is read without being taken out, so it outlasts a moment at which it can't be
    // claimed yet. WelcomeIfDue clears the launch parameters at its end.
    const auto code =
        ExternalParamsManager::Instance()->GetParam(ExternalParamsManager::referralRedeemCodeParam, false);
    if (!code || !SocialController::Instance()->CanLookForRedeemCode())
        return;
    Log("Got a redeem code from the launch link");
    SocialController::Instance()->ClaimRedeemCode(*code, true, {});
}

// The player before may have been deleted on another device.
std::string PlayerChangedText()
{
    const std::string text =
        Format("You are now playing as {0}.", engine::text::Literal(Player()->Nickname()));
    const bool canSignOut =
        StateController::Instance()->GetSignedInProvider() != engine::NameOf(SignInProvider::Apple);
    return canSignOut ? text + "\nTo play as this device's guest instead, sign out in the settings." : text;
}

// Starts nothing itself: it only tells whether the player's first match is to begin.
bool StartFirstTimeUserExperienceMode()
{
    const auto settings = LocalDataController::Instance();
    // Both switches count as off when the settings don't have them, so the tutorial needs no
    // remote setting to start.
    const bool isOn = Player()->IsNeverPlayedInThisApp() &&
                      !settings->GetSettingAsBool("FtueKillSwitch", false) &&
                      !settings->GetSettingAsBool("FtueNewKillSwitch", false);
    Log(Format("The tutorial is due: {0}", isOn));
    return isOn;
}

}

REGISTER_COMPONENT(LobbyEntry)

// --- filling the views

void LobbyEntry::Start()
{
    BaseAsyncSceneLoader::Instance()->OnLobbyLoaded.Add(this, &LobbyEntry::OnLobbyLoaded);
    // A link followed before the first login finds no player. Its code then waits for ShowLobby,
    // which looks for it once a login has arrived.
    ExternalParamsManager::LinkFollowed.Add(this, [] {
        if (Player())
            CheckForURLInvite();
    });
    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(this, &LobbyEntry::LoadLayers);
}

void LobbyEntry::LoadLayers()
{
    // The listener takes itself off after one run. OnBackToLobbyAfterGame also calls this method
    // directly, when it may already be off.
    LocalDataController::Instance()->RemoveRemoteSettingsLoadedListener(this, &LobbyEntry::LoadLayers);
    LobbyViews::LoadHolidayLayers();
}

void LobbyEntry::ShowLobby()
{
    Reach(Milestone::LobbyFilling);
    // An exception while filling is caught and logged to the server, and the login goes on with
    // whatever has been filled. Without the guard the steps below would be left out, AllowJoin
    // among them.
    const bool isFilled = engine::Guarded(&typeid(*this), "ShowLobby", [] {
        LobbyViews::Fill();
        TableJoiner::Instance()->OnLobbyLoadStarted.Raise();
    });
    if (!isFilled)
        LoggerController::Instance()->SendLogDataToServer("LoginFailed", "ShowLobby exception");
    LobbyViews::SetSocialButtonsState();
    Reach(Milestone::LobbyFilled);
    LobbyViews::UpdateHeader();
    // The flag is still set here after a real login. A mere refresh of the account doesn't look
    // for the invite again.
    if (m_hasArrived)
        CheckForURLInvite();
    Reach(Milestone::InviteHandled);
    TableJoiner::Instance()->AllowJoin();
    LobbyLife::LobbyShown.Raise(false);
}

void LobbyEntry::OnLobbyLoaded(bool isReconnectFromGame)
{
    if (!Player())
        return;
    // Not every way from a table has done these.
    MatchSearch::Instance()->LeaveGameServer();
    LoggerController::Instance()->StopGameLogging();
    LobbyViews::Fill();
    LobbyViews::UpdateHeader();
    LobbyViews::SetSocialButtonsState();
    LobbyLife::LobbyShown.Raise(isReconnectFromGame);
    const auto lastMatch = MatchEnding::Instance();
    if (!isReconnectFromGame && !lastMatch->GetLoadingNewGame())
        WelcomeIfDue();

    // A login brings the balance and finds a running match, and so does the request for a new match.
    const bool isRematchOpen = lastMatch->IsRematchOpen();
    // Whether a rematch was open is read above, because it is closed here whatever follows, even
    // when a new match is on its way.
    lastMatch->CloseRematch();
    if (isReconnectFromGame || lastMatch->GetLoadingNewGame())
        return;
    // An open rematch needs a whole login. With neither a rematch nor a result the balance is
    // enough, and with a result nothing is requested.
    if (isRematchOpen)
        LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    else if (!lastMatch->Result())
        AccountRefresh::Instance()->FetchBalance();
}

// --- after a login

void LobbyEntry::PostWelcomeOverlay()
{
    Reach(Milestone::LobbyEntered);
    StartWatch::Instance()->StartActivityTimer();
    engine::data::Preferences::Instance().Set(LoaderTrackerController::seenLobbyKey, 1);
    LobbyViews::UpdateProgressBarAvatar();
    const bool hasArrived = std::exchange(m_hasArrived, false);
    // The flag is added to, not replaced: a login that finds a running match leaves the welcome
    // due, and a refresh during that match, with hasArrived false, must not cancel it.
    m_isWelcomeDue |= hasArrived;
    const bool hasFoundMatch = TableJoiner::Instance()->StartReconnectFlow();
    MatchSearch::Instance()->OnLogin(hasFoundMatch);
    if (hasArrived)
        LinkGifts::Instance()->ClaimThoseOfLogin();
    LinkGifts::Instance()->ClaimFollowed();
    if (!hasFoundMatch)
        WelcomeIfDue();
}

// Nothing may cover a running match, so its player is welcomed when it is over.
void LobbyEntry::WelcomeIfDue()
{
    // Clearing the flag while testing it lets several callers ask: a second call does nothing
    // until PostWelcomeOverlay makes a welcome due again.
    if (!std::exchange(m_isWelcomeDue, false))
        return;
    ShowLoginPopups();
    // A new player sees what it opens before the first match, which doesn't wait for a free lobby.
    if (Player()->IsNeverPlayedInThisApp())
        IMSController::Instance()->TriggerEvent(IMSController::Login, false);
    else
        IMSController::Instance()->TriggerWhenFree(IMSController::Login, false);
    Reach(Milestone::LoginEventRaised);

    const auto popups = RummyPopupManager::Instance();
    if (IsTutorialDue()) {
        Log("The tutorial follows the welcome");
        // With no popup on the screen the first match starts at once, and the rest of this method
        // is left out. Otherwise it waits until the last popup has closed, and so also for those
        // that are added below.
        if (!popups->IsPopupShown()) {
            SaveLevelForTableUnlock(); // so that the next visit announces what the first matches open
            return StartFtueGame();
        }
        popups->OnLastPopupClosed.Add(this, &LobbyEntry::StartFtueGame);
    }
    if (IsEntitled(BonusTypes::Invite))
        popups->Show<ReferRedeemBonusPopup>(AddMode::Prize, {this, LobbyViews::UpdateHeader});
    TellOfTables();
    LobbyLife::LobbyEntered.Raise();
    ExternalParamsManager::Instance()->ClearParams();
}

void LobbyEntry::ShowLoginPopups()
{
    const auto popups = RummyPopupManager::Instance();
    const auto state = StateController::Instance();
    if (const auto provider = LoginRoad::Instance()->TakeLostProvider())
        popups->Show<PlatformsReconnectPopup>(AddMode::ShowAndKeep, {}, *provider);
    if (state->IsGuest() && !state->IsDeviceIdStored())
        popups->ShowMessagePopup(
            "Your progress can't be saved, because the disk is full or write-protected.\n"
            "You will lose it when you close the game.",
            AddMode::ShowAndKeep);
    // The exchange stands first, so the flag is cleared even if the player turns out to be a
    // guest. Otherwise the message could turn up after a later login that has changed nothing.
    if (std::exchange(m_hasPlayerChanged, false) && !state->IsGuest() && !state->IsOtherPlayer())
        popups->ShowMessagePopup(PlayerChangedText(), AddMode::ShowAndKeep);
    if (Player()->accountStatus == CommonUser::AccountStatus::WarnBeforeBan)
        popups->Show<BanUserPopup>(AddMode::ShowAndRemove, {}, Player()->accountStatus);
}

// The first match starts by itself only once. If it can't begin, the next login leads into the lobby.
bool LobbyEntry::IsTutorialDue() const
{
    if (m_firstMatchOf == Player()->userId || !StartFirstTimeUserExperienceMode())
        return false;
    Reach(Milestone::FirstTimeMode);
    // Exactly the threshold still allows the tutorial; one game more rules it out, even though the
    // player counts as new to this app.
    if (Player()->gamesPlayed.contractGamesPlayed > GameController::noFtueStartThreshold)
        return false;
    Reach(Milestone::TutorialDue);
    return true;
}

void LobbyEntry::StartFtueGame()
{
    Reach(Milestone::TutorialStarted);
    Log("The tutorial begins");
    // The player is noted before the join, so that a failed one doesn't start the tutorial again
    // at the next login. CancelTutorial then takes the listener off, or popups that close later
    // would join the first table once more.
    m_firstMatchOf = Player()->userId;
    CancelTutorial();
    TableJoiner::Instance()->ConnectToFirstTable();
}

void LobbyEntry::CancelTutorial()
{
    PopupManager::Instance()->OnLastPopupClosed.Remove(this, &LobbyEntry::StartFtueGame);
}

// --- after a match

void LobbyEntry::OnBackToLobbyAfterGame()
{
    LoadLayers();
    IMSController::Instance()->TriggerWhenFree(IMSController::BackToLobby, false);
    TellOfTables();
    TableJoiner::Instance()->AllowJoin();
    LobbyViews::RefreshAfterMatch();
    LobbyLife::BackFromMatch.Raise();
    LobbyViews::SetSocialButtonsState();
}

void LobbyEntry::TellOfTables()
{
    if (RummyStateController::Instance()->GetLastLevelBeforePopups() > 0)
        return PopupManager::Instance()->Tell(AddMode::News, {this, &LobbyEntry::HandleUnlockTable});
    SaveLevelForTableUnlock(); // There is no earlier level to compare with.
}

void LobbyEntry::HandleUnlockTable()
{
    const auto popups = RummyPopupManager::Instance();
    const int lastLevel = RummyStateController::Instance()->GetLastLevelBeforePopups();
    const auto tables = TablesUnlockedSince(lastLevel);
    if (lastLevel > 0 && !tables.empty() && !popups->IsActive("OverlayTableUnlocked"))
        popups->Show<OverlayTableUnlocked>(AddMode::DontShowIfPopupShown, {}, tables);
    // The level is saved once the player has seen the announcement.
    popups->OnLastPopupClosed.Remove(this, &LobbyEntry::SaveLevelForTableUnlock);
    // This is tested after Show, so that an overlay just opened counts too. Removing the listener
    // first keeps a single subscription when the method runs twice.
    if (popups->IsPopupShown())
        popups->OnLastPopupClosed.Add(this, &LobbyEntry::SaveLevelForTableUnlock);
    else
        SaveLevelForTableUnlock();
}

std::vector<std::shared_ptr<RummySitAndGoMatch>> LobbyEntry::TablesUnlockedSince(int lastLevel)
{
    std::vector<std::shared_ptr<RummySitAndGoMatch>> tables;
    for (const auto& world : ModelManager::Instance()->worlds) {
        const auto rummyWorld = std::dynamic_pointer_cast<RummyWorld>(world);
        if (!rummyWorld)
            continue;
        for (const auto& table : rummyWorld->GetSingleMatches()) {
            const auto isAlike = [&](const auto& other) {
                return other->buyIn == table->buyIn && other->variant == table->variant &&
                       other->subVariant == table->subVariant;
            };
            // With a last level of 5 and a present level of 8, tables with a minimum level of 6, 7
            // or 8 are new; one of 5 was open before, and one of 9 is still closed.
            const bool isNew = table->minLevel > lastLevel && table->minLevel <= Player()->GetLevel();
            // Of tables that agree in buy-in, variant and sub-variant the first one found stays,
            // so the announcement doesn't repeat itself.
            if (isNew && std::ranges::none_of(tables, isAlike))
                tables.push_back(table);
        }
    }
    return tables;
}

void LobbyEntry::SaveLevelForTableUnlock()
{
    PopupManager::Instance()->OnLastPopupClosed.Remove(this, &LobbyEntry::SaveLevelForTableUnlock);
    RummyStateController::Instance()->SaveCurrentLevelForTableUnlock(Player()->GetLevel());
}

}
