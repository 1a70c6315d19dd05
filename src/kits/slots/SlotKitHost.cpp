/*
 * Signs the player in, lets them open one of two machines, and turns the machine's static events
 * into changes of the player's coins. A successful login hands the token and addresses to
 * CorvaneMain, which then loads the chosen machine and reports progress and the outcome back here.
 * Coins flow both ways: the machine's events set the balance, and a change of the user's balance
 * is raised to the machine. When a session ends, the machine is deleted and the login starts
 * again.
 */
#include "kits/slots/SlotKitHost.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/store/InsufficientFundsPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Deployment.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "engine/ui/Slider.h"
#include "kits/slots/CorvaneMain.h"
#include "kits/slots/SlotGameManager.h"
#include "rummy/comm/RummyCommManager.h"
#include "rummy/startup/LoginResponseParsed.h"

namespace kits {

REGISTER_COMPONENT(SlotKitHost, m_machines, m_retry, m_status, m_progress, SignIn, Open)

namespace {

constexpr int machineVersion = 1;
constexpr int machineIds[] = {1, 7}; // by game

}

void SlotKitHost::OnFirstFrame()
{
    LocalDataController::Instance()->LoadRemoteConfig({}); // the back key waits for it
    SlotGameManager::TransactionStarted.Add(this, &SlotKitHost::OnSpinAccepted);
    SlotGameManager::GameTransactionComplete.Add(this, &SlotKitHost::OnBalanceKnown);
    SlotGameManager::InsufficientBalance.Add(this, &SlotKitHost::OnTooFewCoins);
    SlotGameManager::AbortSlot.Add(this, &SlotKitHost::OnSessionOver);
    const auto loader = Get<CorvaneMain>();
    loader->OnLoadingProgress.Add(this, &SlotKitHost::ShowProgress);
    loader->OnLoadingDone.Add(this, &SlotKitHost::OnLoaded);
    SignIn();
}

void SlotKitHost::SignIn()
{
    // The machines stay hidden until a login succeeds, since Open relies on the Init call in
    // OnSignedIn.
    m_machines->SetActive(false);
    m_retry->SetActive(false);
    ShowStatus("SigningIn");
    StateController::Instance()->CalcDeviceIdAsync({});
    LoginResponseParsed::Request(LoginRequest::OfThisDevice(), this,
                                 [this](const std::optional<LoginResponseParsed>& login, const auto&) {
                                     // A login during maintenance counts as no answer: the
                                     // machines stay hidden and only the retry button appears.
                                     if (login && !login->maintenanceMode)
                                         return OnSignedIn(*login);
                                     ShowStatus("NoAnswer");
                                     m_retry->SetActive(true);
                                 });
}

void SlotKitHost::OnSignedIn(const LoginResponseParsed& login)
{
    PurchaseController::Instance()->InitPurchaser(login.cashier); // for a player without coins
    ShowStatus("Choose");
    m_machines->SetActive(true);
    const Deployment& deployment = Deployment::Current();
    Get<CorvaneMain>()->Init(RummyCommManager::Instance()->LoginToken().value_or(""), deployment.slotsUrl,
                             deployment.contentUrl + "Slots/");
    // Also tells the machine what the player has bought.
    ModelManager::Instance()->user->OnBalanceChange.Add(
        this, [] { SlotGameManager::UpdateBalance.Raise(ModelManager::Instance()->user->GetCoins()); });
}

void SlotKitHost::Open(int game)
{
    ShowStatus("Loading");
    m_machines->SetActive(false);
    m_progress->Object()->SetActive(true);
    // The game is an index into the ids, so only 0 and 1 are valid; game 1 opens machine 7.
    Get<CorvaneMain>()->StartGame(game, machineVersion, machineIds[game]);
}

void SlotKitHost::ShowStatus(std::string_view name)
{
    // Exactly the children with this name are shown, so a name without a child leaves the status
    // blank.
    for (const auto& text : m_status->Children())
        text->SetActive(text->Name() == name);
}

void SlotKitHost::ShowProgress(float part)
{
    m_progress->SetValue(part);
}

void SlotKitHost::OnLoaded(bool isOpen)
{
    m_progress->Object()->SetActive(false);
    // The choice returns after a failed load too, so that the player can try again.
    m_machines->SetActive(true);
    ShowStatus(isOpen ? "Choose" : "NotArrived");
}

void SlotKitHost::OnSpinAccepted(int64_t price)
{
    // The price comes off as soon as the spin is accepted: 1000 coins and a price of 50 give 950.
    // GameTransactionComplete later replaces this with the reported balance.
    OnBalanceKnown(ModelManager::Instance()->user->GetCoins() - price);
}

void SlotKitHost::OnBalanceKnown(int64_t balance)
{
    Balances::Set({.coins = balance});
}

void SlotKitHost::OnTooFewCoins(int64_t bet, int64_t balance)
{
    // The popup gets the shortfall: a bet of 500 with a balance of 120 asks for 380.
    PopupManager::Instance()->Show<InsufficientFundsPopup>(PopupManager::AddMode::DontShowIfPopupShown, {},
                                                           bet - balance);
}

void SlotKitHost::OnSessionOver()
{
    Get<CorvaneMain>()->DeleteSlot();
    SignIn();
}

}
