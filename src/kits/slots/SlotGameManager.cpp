/*
 * Runs a slot machine from its first request to the end of each spin. StartSlots checks whether a
 * spin is possible, and StartSpin sets the reels going and asks the service for the result. The
 * reels may stop once both the reply and the call of StopSlots have come, in whichever order.
 * SlotStopped then settles the balance, and ShowWins presents the wins and starts the next spin if
 * one is due. The flags for spinning, automatic spins and free games decide what can be clicked,
 * so UpdateControls follows their changes.
 */
#include "kits/slots/SlotGameManager.h"

#include "common/base/Log.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/popups/PopupManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/bundles/Bundle.h"
#include "engine/sound/AudioSource.h"
#include "kits/slots/ModularClass.h"
#include "kits/slots/SlotRealScript.h"
#include "kits/slots/SlotWinView.h"
#include "kits/slots/SlotsAPIManager.h"
#include "kits/slots/SlotsFooterManager.h"
#include "kits/slots/SpinButtonScript.h"

namespace kits {

REGISTER_COMPONENT(SlotGameManager, gameEnum, allReelClasses, allImagesName, m_allReelItemImages,
                   m_itemTemplate, m_winSound, m_spinRunSound, spinEndSound, m_runSound, m_clickSound,
                   m_spinButton, m_footer, m_payTable, m_payRows, m_loadingCover, OnBack, ShowPayTable,
                   StopSlots)

namespace {

enum Reason { SessionTimeOut = 401, TooFewCoins = 1001 };
constexpr double secondsBetweenStarts = 0.15;
constexpr double secondsBetweenStops = 0.35;
constexpr int bigWinFactor = 10;

std::string TextOf(int reason)
{
    static const std::map<int, std::string> texts{
        {SessionTimeOut, "Session Time Out"}, {800, "Authentication Failed"},
        {801, "Authentication Failed"},       {900, "Command Validation Error"},
        {TooFewCoins, "Insufficient Funds"},  {5001, "Unknown Flow"},
        {5002, "Re Login Required"}};
    // A number that isn't in the table, such as 0, is presented as a connection problem.
    const auto found = texts.find(reason);
    return found == texts.end() ? "Please check your Internet Connection" : found->second;
}

}

// --- life

void SlotGameManager::OnCreated()
{
    // Images and names correspond by index. A sprite that the bundle lacks leaves the built-in one
    // in place, and without a loader all of them stay.
    const auto loader = ModularClass::Instance();
    if (loader && loader->selectedGame)
        for (size_t i = 0; i < m_allReelItemImages.size(); ++i)
            if (const auto image = loader->selectedGame->Sprite(allImagesName.at(i)))
                m_allReelItemImages[i] = image;
    // The pay table is filled after the replacement, so it shows the same art as the reels.
    for (const std::string& name : allImagesName)
        m_payRows->Need<ui::Image>(name + "/Symbol")->SetSprite(SpriteByName(name));
    // The token has to be set before RequestInit sends the first request.
    if (loader)
        Get<SlotsAPIManager>()->accessToken = loader->accessToken;
    RequestInit();
    GameLoaded.Raise();
}

void SlotGameManager::OnEnabled()
{
    UpdateBalance.Add(this, &SlotGameManager::BalanceUpdated);
    UpdateVolume.Add(this, &SlotGameManager::ChangeVolume);
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->BackButtonClicked.Add(this, &SlotGameManager::OnBackKey);
}

void SlotGameManager::OnDisabled()
{
    UpdateBalance.Remove(this, &SlotGameManager::BalanceUpdated);
    UpdateVolume.Remove(this, &SlotGameManager::ChangeVolume);
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->BackButtonClicked.Remove(this, &SlotGameManager::OnBackKey);
}

void SlotGameManager::RequestInit()
{
    m_loadingCover->SetActive(true);
    // Without this data there are no bets, and StartSlots asks for it again instead of spinning. A
    // press of the spin button is thus also the retry after a failed start.
    m_initialisedData.reset();
    Get<SlotsAPIManager>()->PostSlotInit();
}

void SlotGameManager::OnSlotGameInit(const SlotStructureClass::InitThreeReelsSlotClass& reply)
{
    m_initialisedData = reply;
    myCoinBalance = m_tempFinalBalance = reply.balance;
    // SelectedBet uses this index without a check, so the service has to send a valid one.
    selectedBetIndex = reply.selectedBet;
    m_isFreeSpinAvailable = reply.freeGamesLeft > 0;
    // The reply tells only how many free games are left, so that number also serves as the total
    // of a resumed round.
    m_spinData = {.freeGamesLeft = reply.freeGamesLeft, .freeGames = reply.freeGamesLeft};
    GameTransactionComplete.Raise(myCoinBalance); // The answer to the last spin may have been lost.
    Get<SlotWinView>()->Clear();
    if (m_isFreeSpinAvailable)
        Get<SlotWinView>()->ShowFreeGames(m_spinData);
    for (const auto& reel : allReelClasses)
        reel->MakeItems();
    // This has to follow the assignment of the data, without which the footer stays disabled.
    UpdateControls();
    m_loadingCover->SetActive(false);
    GameInitialised.Raise();
}

void SlotGameManager::OnInitFailed(int failReason)
{
    m_loadingCover->SetActive(false);
    ShowError(failReason);
}

void SlotGameManager::OnBack()
{
    // Leaving is refused during a spin, whose result would otherwise not be settled here.
    if (isSpinning)
        return;
    Object()->Destroy();
    GameClosed.Raise();
}

// --- controls

bool SlotGameManager::CanRunSlots() const
{
    const auto popups = PopupManager::Instance();
    return !m_payTable->IsActive() && !(popups && popups->IsPopupShown());
}

void SlotGameManager::ShowPayTable(bool shown)
{
    PlayButtonSound();
    m_payTable->SetActive(shown);
}

void SlotGameManager::OnBackKey()
{
    m_payTable->SetActive(false);
}

void SlotGameManager::UpdateControls()
{
    // Before a free game the button stays inactive although the reels stand still, because
    // ShowWins starts that game itself.
    const bool isIdle = !isSpinning && !m_freeGameFollows;
    m_spinButton->SetButtonActive(isIdle, autoSpin);
    // Free games keep their bet.
    m_footer->SetAllButtons(isIdle && !autoSpin && !m_isFreeSpinAvailable && m_initialisedData);
}

int SlotGameManager::SelectedBet() const
{
    return m_initialisedData ? m_initialisedData->bets[size_t(selectedBetIndex)] : 0;
}

int SlotGameManager::LastBetIndex() const
{
    return m_initialisedData ? int(m_initialisedData->bets.size()) - 1 : 0;
}

void SlotGameManager::SelectHighestBet(int from, int64_t amount)
{
    // The search only goes down, so the bet never rises above the starting index. With bets of 10,
    // 20 and 50, a start at 2 and an amount of 30, it passes 50 and takes index 1. The bets have
    // to be in ascending order and the initial data present.
    for (int index = from; index >= 1; --index)
        if (m_initialisedData->bets[size_t(index)] <= amount) {
            selectedBetIndex = index;
            return;
        }
}

void SlotGameManager::SetBetAfterSpin()
{
    // Starting at the present index means that a spin can lower the player's bet but not raise it.
    SelectHighestBet(selectedBetIndex, m_tempFinalBalance - 1);
}

void SlotGameManager::BalanceUpdated(int64_t newBalance)
{
    if (newBalance == myCoinBalance)
        return;
    // While the reels still turn, the result of the spin is known already, but not in this balance.
    m_tempFinalBalance += newBalance - myCoinBalance;
    myCoinBalance = newBalance;
    if (!m_initialisedData || isSpinning)
        return;
    SetBetAfterSpin();
    UpdateControls();
}

// --- a spin

void SlotGameManager::StartSlots(bool isAutoSpin)
{
    // A request for automatic spins is accepted during a spin: it only sets the flag and redraws
    // the controls, and ShowWins carries on from there.
    if (isSpinning && !isAutoSpin)
        return;
    if (!m_initialisedData)
        return RequestInit();
    autoSpin = isAutoSpin;
    if (isSpinning)
        return UpdateControls();
    // A free game needs no balance. Otherwise a bet of 50 with a balance of 40 ends the automatic
    // spins and reports both numbers.
    if (m_isFreeSpinAvailable || myCoinBalance >= SelectedBet())
        return StartSpin();
    autoSpin = false;
    UpdateControls();
    InsufficientBalance.Raise(SelectedBet(), myCoinBalance);
}

void SlotGameManager::StartSpin()
{
    // The count lets ShowWins notice that another spin has begun while it was waiting.
    ++m_spins;
    isSpinning = true;
    m_freeGameFollows = m_checkBool1 = m_checkBool2 = false;
    // StopAutoSpin may have set this to 0 for the previous spin.
    defaultWaitTime = secondsBetweenStops;
    UpdateControls();
    Get<SlotWinView>()->Clear();
    if (m_isFreeSpinAvailable)
        Get<SlotWinView>()->ShowFreeGames(m_spinData);
    PlayRunSound(true);
    StartReels();
    Get<SlotsAPIManager>()->PostSlotSpin(SelectedBet());

    if (const auto tracking = TrackingManager::Instance()) {
        tracking->AppsFlyerTrackIncrementalEvent("SlotSpins", 1, {20, 50}, true);
        if (selectedBetIndex == LastBetIndex())
            tracking->AppsFlyerTrackOneTimeEvent("SlotMaxBet");
    }
}

Routine SlotGameManager::StartReels()
{
    // The first reel starts at once and the others 0.15 seconds apart, so the fifth one follows
    // after 0.6 seconds.
    for (const auto& reel : allReelClasses) {
        reel->StartSlotMove();
        co_await Seconds(secondsBetweenStarts);
    }
}

void SlotGameManager::StopAutoSpin()
{
    autoSpin = false;
    if (gameEnum == GameEnum::Slots5)
        defaultWaitTime = 0; // the running spin ends sooner
    UpdateControls();
}

bool SlotGameManager::CanShow(const SlotStructureClass::SpinThreeReelsSlotClass& reply) const
{
    const auto isKnown = [&](const std::string& symbol) {
        return (gameEnum == GameEnum::Slots3 && symbol == noSymbol) ||
               std::ranges::find(allImagesName, symbol) != allImagesName.end();
    };
    // CheckIfCanStop cuts the symbols into threes without a check and relies on this count: five
    // reels need 15. An empty place is a valid symbol with three reels only.
    return reply.symbols.size() == 3 * allReelClasses.size() && std::ranges::all_of(reply.symbols, isKnown) &&
           int(reply.linePoints.size()) <= Get<SlotWinView>()->LineCount();
}

void SlotGameManager::OnSlotSpin(const SlotStructureClass::SpinThreeReelsSlotClass& reply)
{
    // The price depends on the old flag, which says whether this spin was free. Further down the
    // flag is replaced by the one for the next spin.
    const int64_t price = m_isFreeSpinAvailable ? 0 : SelectedBet();
    myCoinBalance -= price;
    // The final balance is held back until the reels stand. With 1000 coins, a bet of 50 and a
    // reply of 1150, the balance is 950 during the spin and 1150 after it.
    m_tempFinalBalance = reply.balance;
    m_spinData = reply;
    m_isFreeSpinAvailable = gameEnum == GameEnum::Slots5 && reply.freeGamesLeft > 0;
    TransactionStarted.Raise(price);
    m_checkBool2 = true;
    CheckIfCanStop();
}

void SlotGameManager::StopSlots()
{
    m_checkBool1 = true;
    CheckIfCanStop();
}

void SlotGameManager::CheckIfCanStop()
{
    if (!m_checkBool1 || !m_checkBool2)
        return;
    m_checkBool1 = m_checkBool2 = false; // once for each spin
    // Each reel takes three consecutive symbols, so the second one gets those at 3 to 5. All the
    // answers are handed out before the first reel is told to stop.
    for (size_t reel = 0; reel < allReelClasses.size(); ++reel) {
        const auto first = m_spinData.symbols.begin() + ptrdiff_t(3 * reel);
        allReelClasses[reel]->SetSlotsAnswer({{first, first + 3}});
    }
    allReelClasses[0]->StopSlots();
}

void SlotGameManager::SlotStopped()
{
    PlayRunSound(false);
    // BalanceUpdated may have changed this value since the reply, so it is used instead of the
    // balance in the reply.
    myCoinBalance = m_tempFinalBalance;
    GameTransactionComplete.Raise(myCoinBalance);
    ShowWins();
}

Routine SlotGameManager::ShowWins()
{
    const int spin = m_spins;
    // This is worked out before SetBetAfterSpin, which may lower the bet. At a bet of 20, a big
    // win starts at 200.
    const bool isBigWin =
        gameEnum == GameEnum::Slots5 && !autoSpin && m_spinData.payout >= bigWinFactor * SelectedBet();
    // The spin counts as over before the wins are shown, so the player needn't wait for them to
    // start the next one.
    isSpinning = false;
    m_freeGameFollows = m_isFreeSpinAvailable;
    if (!m_isFreeSpinAvailable) // free games keep their bet
        SetBetAfterSpin();
    UpdateControls();
    const Routine wins = Get<SlotWinView>()->ShowScoreLines(m_spinData, !autoSpin, isBigWin);
    co_await wins;
    // The flags are read after the wait, since the player may have ended the automatic spins
    // meanwhile. If the count has changed, another spin is already under way and this routine must
    // not start one.
    if (spin == m_spins && (autoSpin || m_isFreeSpinAvailable))
        StartSlots(autoSpin);
}

// --- errors

void SlotGameManager::StopSlotForcefully()
{
    // This leaves the controls as they are. ShowError redraws them, and it has to come afterwards,
    // because the spin button stays inactive while isSpinning is set.
    for (const auto& reel : allReelClasses)
        reel->StopRealError();
    isSpinning = false;
}

void SlotGameManager::ShowError(int reasonInt)
{
    LogWarning("Slot machine: " + TextOf(reasonInt));
    // Stopping the routines first keeps StartReels from setting off further reels and ShowWins
    // from starting another spin after the error.
    StopAllRoutines();
    Get<SlotWinView>()->Stop();
    m_runSound->Stop();
    autoSpin = m_freeGameFollows = false;
    UpdateControls();
    Get<SlotWinView>()->ShowText(TextOf(reasonInt));
    if (reasonInt == SessionTimeOut)
        AbortSlot.Raise(true);
    else if (reasonInt == TooFewCoins)
        InsufficientBalance.Raise(SelectedBet(), myCoinBalance);
}

// --- looks and sounds

SpritePointer SlotGameManager::SpriteByName(const std::string& spriteName) const
{
    // An unknown name gives null. The index of the name is also that of the image.
    const auto found = std::ranges::find(allImagesName, spriteName);
    return found == allImagesName.end() ? nullptr
                                        : m_allReelItemImages.at(size_t(found - allImagesName.begin()));
}

void SlotGameManager::PlayRunSound(bool turnTo)
{
    // The run sound and the win sound share one source, so this silences a win sound as well, and
    // PlayWinSound replaces the running loop.
    m_runSound->Stop();
    if (turnTo)
        Play(m_spinRunSound, true);
}

void SlotGameManager::PlayWinSound()
{
    Play(m_winSound, false);
}

void SlotGameManager::Play(const engine::sound::ClipPointer& clip, bool loops)
{
    m_runSound->SetClip(clip);
    m_runSound->SetLooping(loops);
    m_runSound->Play();
}

void SlotGameManager::PlayButtonSound()
{
    m_clickSound->Play();
}

void SlotGameManager::ChangeVolume(float volumeFloat)
{
    m_runSound->SetVolume(volumeFloat);
    m_clickSound->SetVolume(volumeFloat);
    for (const auto& reel : allReelClasses)
        reel->SetVolume(volumeFloat);
}

}
