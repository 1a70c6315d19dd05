/*
 * Holds the one copy of the player's bank and moves it from state to state. Answers to
 * AskForPiggy, sent alone or in the lobby's batch, end in SetUserPiggy, which replaces the bank,
 * plans the next question and raises OnPiggyUpdated for the views. The reply after a match changes
 * the bank in place, or leads to a question for the whole one. A purchase leaves through
 * PurchasePiggy and comes back from the cashier in OnPurchaseCompleted or OnPurchaseCanceled, with
 * m_purchase set in between.
 */
#include "cardGames/piggy/PiggyController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/piggy/PiggyCommands.h"
#include "cardGames/piggy/PiggyPopup.h"
#include "cardGames/piggy/PiggyStoredValues.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

REGISTER_COMPONENT(PiggyController)

namespace {

using AddMode = PopupManager::AddMode;

// For the push campaigns.
void SetPiggyTags(const UserPiggyData& piggy, const User& player)
{
    // A player of any other type gets "false" even when the condition holds.
    const auto text = [&](bool value) {
        return value && player.userType == CommonUser::UserType::NonPaying ? "true" : "false";
    };
    const int reminder = LocalDataController::Instance()->GetSettingAsInt("PiggyTimeToCoolDown", 0);
    OneSignalNotificator::Instance()->SendTags(
        {{"Piggy_full", text(piggy.piggyState == PiggyState::Full)},
         {"piggy_time_to_cooldown", std::to_string(reminder)},
         {"piggy_awake", text(piggy.piggyState != PiggyState::Cooldown)}});
}

}

void PiggyController::OnCreated()
{
    // The next player must not see this bank, nor get a reminder or a question that was planned
    // for it. The event comes last, so that the views already find no bank.
    LobbyLife::PlayerChanged.Add(this, [this] {
        m_bank = nullptr;
        m_purchase.reset();
        m_isReminderDue = false;
        m_nextState.Stop();
        OnPiggyUpdated.Raise();
    });
    LobbyLife::BatchRequested.Add(this, &PiggyController::JoinBatch);
    LobbyLife::LobbyShown.Add(this, &PiggyController::CheckIfUnlockInTheBegin);
    MatchLife::MatchEnded.Add(this, &PiggyController::OnMatchEnded);
    EndOfMatch::UnlockingContent.Add(this, &PiggyController::LockUnlockPiggy);

    FeaturePlace::views.Add(this, "Piggy", Template::Find("piggy/PiggyHeaderView"));
    Openers::decisions.Add(this, marketing::Decision::Piggy,
                           [this](const auto&) { ShowOffer(AddMode::DontShowIfPopupShown); });
    Openers::decisions.Add(this, marketing::Decision::PiggyConditional,
                           [this](const auto&) { ShowReminder(); });
    Openers::actions.Add(this, marketing::Action::Piggy,
                         [this](const auto&, int) { ShowOffer(AddMode::ShowAndRemove); });
    Openers::actions.Add(this, marketing::Action::PiggyInfo, [](const auto&, int) { ShowInfo(); });
}

void PiggyController::OnFirstFrame()
{
    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(this, &PiggyController::ReadSettings);
    // The bank stays the same here, but the views have to ask again whether it is offered.
    IMSController::Instance()->IMSEventDataChanged.Add(this, [this] { OnPiggyUpdated.Raise(); });
    CashierController::Instance()->PurchaseCompleted.Add(this, &PiggyController::OnPurchaseCompleted);
    CashierController::Instance()->PurchaseCanceled.Add(this, &PiggyController::OnPurchaseCanceled);
}

void PiggyController::ReadSettings()
{
    const auto settings = LocalDataController::Instance();
    intervalForReminder = settings->GetSettingAsInt("PiggyIntervalForReminderMin", 720);
}

int PiggyController::OpeningLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinPiggyLevel", 9);
}

// --- the state

bool PiggyController::IsPiggyActiveForUser() const
{
    return HasBannerAt("PG");
}

bool PiggyController::IsLocked() const
{
    // The opening level itself counts as open: with 9, a player at level 8 is locked out and one
    // at level 9 is not.
    return SignedInLevel() < OpeningLevel();
}

bool PiggyController::HasPiggy() const
{
    return IsPiggyActiveForUser() && !IsLocked() && m_bank;
}

bool PiggyController::IsAwake() const
{
    // HasPiggy has to come first, since it proves that m_bank is not null. Callers of IsAwake rely
    // on the same and then read the bank without a check.
    return HasPiggy() && m_bank->piggyState != PiggyState::Cooldown;
}

bool PiggyController::ShowTimeReminder() const
{
    // With 720 minutes, an end 700 minutes ahead gives a reminder and one 800 minutes ahead does
    // not. An interval of zero or less gives none.
    return IsAwake() && m_bank->endDateInterval > 0 &&
           m_bank->endDate <= DateTime::LocalNow() + TimeSpan::FromMinutes(intervalForReminder);
}

// --- the server

void PiggyController::JoinBatch(LobbyLife::Batch& batch)
{
    if (IsPiggyActiveForUser() && !IsLocked())
        batch.push_back(AskForPiggy());
}

void PiggyController::RefreshPiggy()
{
    // Set before sending, because OpenOnceKnown waits until the answer has cleared it.
    m_isAsking = true;
    CommManagerJava::Instance()->SendRequest(AskForPiggy());
}

RequestSignature PiggyController::AskForPiggy()
{
    const auto answered = [this](const auto& piggy) {
        // Cleared after a failure too, since the handler gets the outcome of either kind.
        // Otherwise a player who waits for the bank would go on waiting.
        m_isAsking = false;
        SetUserPiggy(piggy);
    };
    return PiggyCommands::GetPiggy().Then(this, answered);
}

void PiggyController::SetUserPiggy(const Outcome<std::shared_ptr<UserPiggyData>>& piggy)
{
    // After a failure the bank held so far stays as it is.
    if (!piggy) {
        m_nextState.OnFailure(piggy);
        return LogWarning("The piggy bank has not arrived");
    }
    const UserPiggyData& bank = **piggy;
    // The whole reply is dropped, so the bank that was put to sleep at the purchase stays asleep
    // until a later answer.
    if (IsStillShown(bank)) // It must not be sold again.
        return m_nextState.AskAgain();
    m_paidBank.Clear();
    const bool isFirst = !m_bank;
    const bool isSame = m_bank && m_bank->piggyPlanID == bank.piggyPlanID;
    // Compares the new reply with the bank held so far, so it must run before m_bank is replaced.
    // If one plan sends 300 seconds and later 0, the bank becomes overdue, and another 0 keeps it
    // so. A first reply with 0 does not, because there is nothing to compare it with.
    m_isOverdue = isSame && bank.piggyState != PiggyState::Cooldown && bank.endDateInterval <= 0 &&
                  (m_isOverdue || m_bank->endDateInterval > 0);
    m_bank = *piggy;
    // A sleeping bank can't be bought, so its package is not handed to the purchase controller.
    if (IsAwake()) {
        PurchaseController::Instance()->AddExternalPackage(bank.packageID, bank.externalPackageID);
        PurchaseController::Instance()->UpdatePurchaser();
    }
    // An overdue bank is asked for again, and one with an end ahead is asked for at that end: an
    // interval of 300 means five minutes from now. Without an end, a question planned earlier must
    // be stopped.
    if (m_isOverdue)
        m_nextState.AskAgain();
    else if (bank.endDateInterval > 0)
        m_nextState.AskAt(Clock::UnixSeconds() + bank.endDateInterval);
    else
        m_nextState.Stop();
    SetPiggyTags(bank, *SignedInPlayer());
    OnPiggyUpdated.Raise();
    // A purchase recovered by the cashier is matched with the first bank only. It has no goods to
    // show here, so the null makes OnPurchaseCompleted raise PurchaseCancelled, and the bank still
    // goes to sleep.
    if (isFirst && CashierController::Instance()->TakeRecovered(bank.Package()) && IsAwake())
        OnPurchaseCompleted(bank.Package(), nullptr);
    // The exchange clears the flag first, so one postponed reminder is told once.
    if (std::exchange(m_isReminderDue, false))
        PopupManager::Instance()->Tell(AddMode::News, {this, &PiggyController::ShowReminder});
}

// Whether the server may still name the bank that the player has bought. Matches may have added to it. The
// next one can belong to the same plan, and usually begins with less. If it holds as much, only time tells.
bool PiggyController::IsStillShown(const UserPiggyData& bank) const
{
    constexpr double longestDelay = 60;
    // If plan 7 was bought with 5000 coins, a reply within 60 seconds that shows plan 7 awake with
    // 5200 coins is taken for the old bank. One with 1000 coins, another plan or a sleeping bank
    // is accepted at once.
    return m_paidBank.Is(bank.piggyPlanID) && bank.piggyState != PiggyState::Cooldown &&
           bank.coinsBalance >= m_paidCoins && Clock::RealNow() < m_paidAt + longestDelay;
}

void PiggyController::OnMatchEnded(const MatchLife::MatchEnd& end, MatchLife::Hold hold)
{
    // Cleared before the checks, so that the results can't show the coins of an earlier match if
    // no answer comes for this one.
    m_lastDeposit.reset();
    if (!IsPiggyActiveForUser() || IsLocked())
        return;
    // The captured hold lives as long as this handler. If the bank is there but the reply failed,
    // nothing changes and LastDeposit stays empty.
    const auto answered = [this, hold](const std::optional<EndGamePiggyData>& endGame) {
        if (!m_bank)
            RefreshPiggy(); // The match has opened it.
        else if (endGame)
            UpdatePiggy(*endGame);
    };
    CommManagerJava::Instance()->SendRequest(
        PiggyCommands::GetEndGameSingleMatchPiggyUpdate(end.match->id, SignedInPlayer()->userId, 0, 0)
            .Then(this, answered));
}

void PiggyController::UpdatePiggy(const EndGamePiggyData& endGame)
{
    // The short reply has no package, price or end, so it can't wake a sleeping bank by itself.
    // LastDeposit stays empty in this case.
    if (!IsAwake() && endGame.piggyState != PiggyState::Cooldown)
        return RefreshPiggy(); // The match has begun a new one.
    m_lastDeposit = endGame.piggyCoinsDelta;
    // The views hear of the new coins at once, before the second answer brings the rest.
    const bool hasBecomeFull = m_bank->UpdateAfterMatch(endGame);
    OnPiggyUpdated.Raise();
    if (hasBecomeFull)
        RefreshPiggy(); // A full one has another end.
}

// --- opening it

void PiggyController::OpenPiggy()
{
    m_isReminderDue = false;
    // Pressing again during the wait does not start a second one.
    if (!m_opening.IsRunning())
        m_opening = OpenOnceKnown();
}

// Its campaign may have begun after the sign-in, which has then not asked for it.
Routine PiggyController::OpenOnceKnown()
{
    const auto popups = PopupManager::Instance();
    if (!m_bank) {
        const auto waiting = Waiting::ForServer();
        RefreshPiggy();
        const auto isAnswered = [this] { return !m_isAsking; };
        co_await Until(isAnswered);
        if (waiting.IsLeft())
            co_return;
    }
    // Unlike ShowOffer, this opens the popup for a sleeping bank too, because the player has asked
    // for it.
    if (m_bank)
        popups->Show<PiggyPopup>(AddMode::ShowAndRemove);
    else if (!popups->IsPopupShown()) // The failure has not been reported.
        popups->ShowMessagePopup("The piggy bank did not open. Please try again.", AddMode::ShowAndRemove);
}

void PiggyController::CheckIfUnlockInTheBegin()
{
    // Remembers that the player has seen the lobby with the bank still locked. LockUnlockPiggy
    // needs this mark, so a player who was past the level all along gets no announcement.
    if (IsPiggyActiveForUser() && IsLocked())
        PiggyStoredValues::SetShouldShowPiggyUnlocked();
}

void PiggyController::LockUnlockPiggy()
{
    if (!IsPiggyActiveForUser() || IsLocked() || !PiggyStoredValues::GetShouldShowPiggyUnlocked())
        return;
    // Without this, the popup would come back after each later match.
    PiggyStoredValues::ClearShouldShowPiggyUnlocked();
    PopupManager::Instance()->AddPopupToQueue(
        "PiggyUnlockedPopup", AddMode::DontShowIfPopupShown, {}, false,
        [](const auto&) { CardGamesSoundsController::Instance()->tableUnlocked(); });
}

void PiggyController::ShowOffer(AddMode mode)
{
    if (IsAwake())
        PopupManager::Instance()->Show<PiggyPopup>(mode);
}

void PiggyController::ShowInfo()
{
    PopupManager::Instance()->ShowView<PopupBase>("PiggyInfoPopup", AddMode::ShowAndKeep);
}

void PiggyController::ShowReminder()
{
    // SetUserPiggy calls this again when the bank arrives. Until then both conditions below are
    // false, so nothing is shown now.
    m_isReminderDue = !m_bank && !IsLocked(); // It may still be on its way.
    if (ShowTimeReminder() || (IsAwake() && m_bank->ShowCapacityReminder()))
        ShowOffer(AddMode::DontShowIfPopupShown);
}

// --- buying it

void PiggyController::PurchasePiggy()
{
    // The caller gets an event here too, because the popup has already locked its buttons and
    // unlocks them on this one.
    if (!IsAwake())
        return PurchaseCancelled.Raise();
    // The next lines overwrite m_purchase. If the first purchase were forgotten, its completion
    // could no longer be told by its own package.
    const auto underWay = m_purchase;
    const StorePackage offer = m_bank->Package();
    m_purchase = offer; // first, because the cashier may cancel within the call
    CashierController::Instance()->BuyPackage(offer, {.imsMetaData = m_bank->packageMetaData}, false,
                                              AddMode::DontShowIfPopupShown);
    if (underWay) // The cashier has refused a second one, and told the player that the first is coming.
        m_purchase = underWay;
}

// It may also have been bought from the popup of a failed attempt, or in an earlier run.
void PiggyController::OnPurchaseCompleted(const StorePackage& package, const GoodsPointer& goods)
{
    // A purchase under way decides what to expect. Without one, the present bank does, and with
    // neither the event is ignored, as it is for packages of other kinds.
    const auto offer = m_purchase || !m_bank ? m_purchase : std::optional(m_bank->Package());
    if (!offer || !offer->IsSameAs(package))
        return;
    m_purchase.reset();
    Log("The piggy bank was bought: " + offer->id);
    if (m_bank) {
        // Plan, coins and time are what IsStillShown later compares with, and they are noted
        // before the bank is changed below.
        if (m_bank->Package().IsSameAs(package)) { // Otherwise it is the next one.
            m_paidBank.Set(m_bank->piggyPlanID);
            m_paidCoins = m_bank->coinsBalance;
            m_paidAt = Clock::RealNow();
        }
        // From here on IsAwake is false, so the bank can't be sold a second time while the answer
        // is on its way.
        m_bank->OverrideToCooldownStateWhileRefreshing();
    }
    // This comes before OnPiggyUpdated, so that the popup already knows its goods and does not
    // redraw itself as asleep.
    if (goods)
        PurchaseSuccessful.Raise(goods);
    else
        PurchaseCancelled.Raise(); // There is nothing to show yet.
    OnPiggyUpdated.Raise();
    RefreshPiggy();
}

void PiggyController::OnPurchaseCanceled(const std::string& package)
{
    // The cashier reports other packages here as well, and those must not end this purchase.
    if (!m_purchase || m_purchase->id != package)
        return;
    m_purchase.reset();
    Log("The piggy bank was not bought: " + package);
    PurchaseCancelled.Raise();
}

}
