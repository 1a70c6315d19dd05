/*
 * Runs a slot machine against a server, from the first request to the wins of each spin. No spin
 * starts until OnSlotGameInit has stored the initial data. StartSlots checks whether a spin is
 * allowed and StartSpin sets the reels going and asks for the result. The reels stop once both
 * that result and the call of StopSlots have come, in either order. SlotStopped then books the
 * balance, and ShowWins starts the next spin by itself for automatic play and free games.
 */
#include "kits/slot/SlotGameManager.h"

#include "common/base/Log.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/popups/PopupManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/content/Bundle.h"
#include "engine/sound/AudioSource.h"
#include "kits/slot/ModularClass.h"
#include "kits/slot/SlotRealScript.h"
#include "kits/slot/SlotWinView.h"
#include "kits/slot/SlotsAPIManager.h"
#include "kits/slot/SlotsFooterManager.h"
#include "kits/slot/SpinButtonScript.h"

namespace kits {

REGISTER_COMPONENT(SlotGameManager, gameEnum, AllReelClasses, AllImagesName, AllReelItemImages,
                   m_itemTemplate, WinSound, SpinRunSound, SpinEndSound, m_runSound, m_clickSound, SpinButton,
                   m_footer, m_payTable, m_payRows, m_loadingCover, OnBackButtonClick, ShowPayTable,
                   StopSlots)

namespace {

// The codes that make ShowError raise an event besides showing the text.
enum Reason { SessionTimeOut = 401, TooFewCoins = 1001 };
constexpr double secondsBetweenStarts = 0.15;
constexpr double secondsBetweenStops = 0.35;
constexpr int bigWinFactor = 10;

std::string TextOf(int reason)
{
    static const std::map<int, std::string> texts{
        {SessionTimeOut, "Session Time Out"}, {800, "Authentication Failed"},
        {801, "Authentication Failed"},       {900, "Command Validation Error"},
        {TooFewCoins, "Insuficient Funds"},   {5001, "UnKnown Flow"},
        {5002, "Re Login Required"}};
    // A code that is not in the table counts as a failed connection.
    const auto found = texts.find(reason);
    return found == texts.end() ? "Please check your Internet Connection" : found->second;
}

}

// --- life

void SlotGameManager::OnCreated()
{
    // Without a loader or a selected game, the sprites set in the scene stay, as does any that the
    // game does not have. Names and images are parallel lists, so there must be a name for each
    // image.
    const auto loader = ModularClass::Instance();
    if (loader && loader->SelectedGame)
        for (size_t i = 0; i < AllReelItemImages.size(); ++i)
            if (const auto image = loader->SelectedGame->Sprite(AllImagesName.at(i)))
                AllReelItemImages[i] = image;
    // Comes after the exchange of sprites, so that the pay table shows the same symbols as the
    // reels. It needs a row for each name.
    for (const std::string& name : AllImagesName)
        m_payRows->Need<ui::Image>(name + "/Symbol")->SetSprite(SpriteByName(name));
    // The token has to be in place before RequestInit posts the first request.
    if (loader)
        Get<SlotsAPIManager>()->AccessToken = loader->AccessToken;
    RequestInit();
    GameLoaded.Raise();
}

void SlotGameManager::OnEnabled()
{
    // Whatever is added here must be removed in OnDisabled, or enabling the object again would add
    // it twice.
    UpdateBalance.Add(this, &SlotGameManager::BalanceUpdated);
    UpdateVolume.Add(this, &SlotGameManager::ChangeVolume);
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->backButtonClicked.Add(this, &SlotGameManager::OnBackKey);
}

void SlotGameManager::OnDisabled()
{
    UpdateBalance.Remove(this, &SlotGameManager::BalanceUpdated);
    UpdateVolume.Remove(this, &SlotGameManager::ChangeVolume);
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->backButtonClicked.Remove(this, &SlotGameManager::OnBackKey);
}

void SlotGameManager::RequestInit()
{
    m_loadingCover->SetActive(true);
    // Without this data the bet counts as 0, the footer is off and StartSlots asks for the data
    // instead of spinning.
    InitialisedData.reset();
    Get<SlotsAPIManager>()->PostSlotInit();
}

void SlotGameManager::OnSlotGameInit(const SlotStructureClass::InitThreeReelsSlotClass& reply)
{
    // Stored first, because the bets and the controls below are read from it. The selected bet is
    // an index into the bets and is taken over unchecked.
    InitialisedData = reply;
    MyCoinBalance = TempFinalBalance = reply.balance;
    SelectedBetIndex = reply.selectedBet;
    Get<SlotWinView>()->Clear();
    for (const auto& reel : AllReelClasses)
        reel->MakeItems();
    UpdateControls();
    m_loadingCover->SetActive(false);
    GameInitialised.Raise();
}

void SlotGameManager::OnInitFailed(int FailReason)
{
    // The data stays empty, so the next press of the spin button sends the request again.
    m_loadingCover->SetActive(false);
    ShowError(FailReason);
}

void SlotGameManager::OnBackButtonClick()
{
    // A running spin has to end first; the button does nothing until then.
    if (IsSpinning)
        return;
    Object()->Destroy();
    GameClosed.Raise();
}

// --- controls

bool SlotGameManager::CanRunSlots() const
{
    const auto popups = PopupManager::Instance();
    // A missing popup manager counts as no popup.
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
    // Between two free games the reels stand still, but the controls stay off until the last one
    // is over.
    const bool isIdle = !IsSpinning && !m_freeGameFollows;
    SpinButton->SetButtonActive(isIdle, AutoSpin);
    // The spin button gets the state of automatic play as well; the footer is off during it and
    // before the data has come.
    m_footer->SetAllButtons(isIdle && !AutoSpin && InitialisedData);
}

int SlotGameManager::SelectedBet() const
{
    return InitialisedData ? InitialisedData->bets[size_t(SelectedBetIndex)] : 0;
}

int SlotGameManager::LastBetIndex() const
{
    return InitialisedData ? int(InitialisedData->bets.size()) - 1 : 0;
}

void SlotGameManager::SelectHighestBet(int from, int64_t amount)
{
    // Counts down, so with ascending bets the first that fits is the highest. With bets of 10, 20,
    // 50 and 100, from index 3 and an amount of 60, it picks index 2.
    for (int index = from; index >= 1; --index)
        if (InitialisedData->bets[size_t(index)] <= amount) {
            SelectedBetIndex = index;
            return;
        }
}

void SlotGameManager::SetBetAfterSpin()
{
    // Starting from the present bet, this can lower it but not raise it.
    SelectHighestBet(SelectedBetIndex, TempFinalBalance - 1);
}

void SlotGameManager::BalanceUpdated(int64_t NewBalance)
{
    if (NewBalance == MyCoinBalance)
        return;
    // While the reels still turn, the result of the spin is known already, but not in this balance.
    TempFinalBalance += NewBalance - MyCoinBalance;
    MyCoinBalance = NewBalance;
    // During a spin the bet and the controls are left to ShowWins.
    if (!InitialisedData || IsSpinning)
        return;
    SetBetAfterSpin();
    UpdateControls();
}

// --- a spin

void SlotGameManager::StartSlots(bool IsAutoSpin)
{
    // A press during a spin counts only if it turns on automatic play, which then takes over after
    // that spin.
    if (IsSpinning && !IsAutoSpin)
        return;
    if (!InitialisedData)
        return RequestInit();
    AutoSpin = IsAutoSpin;
    if (IsSpinning)
        return UpdateControls();
    // A free game needs no coins.
    if (IsFreeSpinAvailable || MyCoinBalance >= SelectedBet())
        return StartSpin();
    // Automatic play must end here, or the button would go on showing it although nothing spins.
    AutoSpin = false;
    UpdateControls();
    InsufficientBalance.Raise(SelectedBet(), MyCoinBalance);
}

void SlotGameManager::StartSpin()
{
    // The number lets ShowWins notice that another spin has begun while it was waiting.
    ++m_spins;
    IsSpinning = true;
    m_freeGameFollows = CheckBool1 = CheckBool2 = false;
    // Set anew each time, as StopAutoSpin may have put it to 0.
    DefaultWaitTime = secondsBetweenStops;
    UpdateControls();
    Get<SlotWinView>()->Clear();
    // Until the reply comes, the flag and SpinData still stem from the spin before, which granted
    // this free game.
    if (IsFreeSpinAvailable)
        Get<SlotWinView>()->ShowFreeGames(SpinData);
    PlayRunSound(true);
    // Not awaited, so the request goes out while the reels are still starting one by one.
    StartReels();
    Get<SlotsAPIManager>()->PostSlotSpin(SelectedBet());

    if (const auto tracking = TrackingManager::Instance()) {
        tracking->AppsFlyerTrackIncrementalEvent("SlotSpins", 1, {20, 50}, true);
        if (SelectedBetIndex == LastBetIndex())
            tracking->AppsFlyerTrackOneTimeEvent("SlotMaxBet");
    }
}

Routine SlotGameManager::StartReels()
{
    for (const auto& reel : AllReelClasses) {
        reel->StartSlotMove();
        // A fifth reel would start 0.6 seconds after the first.
        co_await Seconds(secondsBetweenStarts);
    }
}

void SlotGameManager::StopAutoSpin()
{
    AutoSpin = false;
    if (gameEnum == GameEnum::Slots_5)
        DefaultWaitTime = 0; // the running spin ends sooner
    UpdateControls();
}

bool SlotGameManager::CanShow(const SlotStructureClass::SpinThreeReelsSlotClass& reply) const
{
    // The mark for an empty place is accepted only in the game with three reels.
    const auto isKnown = [&](const std::string& symbol) {
        return (gameEnum == GameEnum::Slots_3 && symbol == noSymbol) ||
               std::ranges::find(AllImagesName, symbol) != AllImagesName.end();
    };
    // CheckIfCanStop cuts the symbols into threes and relies on this count: 5 reels need 15
    // symbols.
    return reply.symbols.size() == 3 * AllReelClasses.size() && std::ranges::all_of(reply.symbols, isKnown) &&
           int(reply.linePoints.size()) <= Get<SlotWinView>()->LineCount();
}

void SlotGameManager::OnSlotSpin(const SlotStructureClass::SpinThreeReelsSlotClass& reply)
{
    // Taken before the flag below changes, since that will speak of the next spin.
    const int64_t price = IsFreeSpinAvailable ? 0 : SelectedBet();
    // Only the price shows at once; the result waits in TempFinalBalance so that it does not give
    // the win away. From 1000 with a bet of 50 and a win of 200, the balance reads 950 until the
    // reels stop, then 1150.
    MyCoinBalance -= price;
    TempFinalBalance = reply.balance;
    SpinData = reply;
    IsFreeSpinAvailable = gameEnum == GameEnum::Slots_5 && reply.freeGamesLeft > 0;
    TransactionStarted.Raise(price);
    CheckBool2 = true;
    CheckIfCanStop();
}

void SlotGameManager::StopSlots()
{
    // One of the two signs for stopping; the other is set when the result arrives.
    CheckBool1 = true;
    CheckIfCanStop();
}

void SlotGameManager::CheckIfCanStop()
{
    // Called after each sign, so whichever comes second passes.
    if (!CheckBool1 || !CheckBool2)
        return;
    CheckBool1 = CheckBool2 = false; // once for each spin
    for (size_t reel = 0; reel < AllReelClasses.size(); ++reel) {
        // The symbols come reel by reel: the second reel takes those at 3, 4 and 5.
        const auto first = SpinData.symbols.begin() + ptrdiff_t(3 * reel);
        AllReelClasses[reel]->SetSlotsAnswer({{first, first + 3}});
    }
    // Every reel has its answer by now; only the first is told to stop from here.
    AllReelClasses[0]->StopSlots();
}

void SlotGameManager::SlotStopped()
{
    PlayRunSound(false);
    // The win becomes visible here, including any change of balance made since the result came.
    MyCoinBalance = TempFinalBalance;
    GameTransactionComplete.Raise(MyCoinBalance);
    ShowWins();
}

Routine SlotGameManager::ShowWins()
{
    const int spin = m_spins;
    // Worked out before SetBetAfterSpin, which may lower the bet. With a bet of 50, a big win
    // starts at 500.
    const bool isBigWin =
        gameEnum == GameEnum::Slots_5 && !AutoSpin && SpinData.payout >= bigWinFactor * SelectedBet();
    // From here the player may spin again while the wins are still being shown, unless a free game
    // follows.
    IsSpinning = false;
    m_freeGameFollows = IsFreeSpinAvailable;
    if (!IsFreeSpinAvailable) // free games keep their bet
        SetBetAfterSpin();
    UpdateControls();
    const Routine wins = Get<SlotWinView>()->ShowScoreLines(SpinData, !AutoSpin, isBigWin);
    co_await wins;
    // If the number has changed, a newer spin is running and takes care of what follows.
    if (spin == m_spins && (AutoSpin || IsFreeSpinAvailable))
        StartSlots(AutoSpin);
}

// --- errors

void SlotGameManager::StopSlotFoceFully()
{
    // Ends the reels without a result. ShowError does not reset IsSpinning, so after a failed spin
    // this has to come first, or the controls stay off.
    for (const auto& reel : AllReelClasses)
        reel->StopRealError();
    IsSpinning = false;
}

void SlotGameManager::ShowError(int ReasonInt)
{
    LogWarning("Slot machine: " + TextOf(ReasonInt));
    // Also ends a waiting ShowWins, which could otherwise start the next spin after the error.
    StopAllRoutines();
    Get<SlotWinView>()->Stop();
    m_runSound->Stop();
    AutoSpin = m_freeGameFollows = false;
    UpdateControls();
    // Shown after the view was stopped, so that the message is what remains.
    Get<SlotWinView>()->ShowText(TextOf(ReasonInt));
    if (ReasonInt == SessionTimeOut)
        AbortSlot.Raise(true);
    else if (ReasonInt == TooFewCoins)
        InsufficientBalance.Raise(SelectedBet(), MyCoinBalance);
}

// --- looks and sounds

SpritePointer SlotGameManager::SpriteByName(const std::string& SpriteName) const
{
    // The place of the name is the place of the image; an unknown name gives null.
    const auto found = std::ranges::find(AllImagesName, SpriteName);
    return found == AllImagesName.end() ? nullptr
                                        : AllReelItemImages.at(size_t(found - AllImagesName.begin()));
}

void SlotGameManager::PlayRunSound(bool TurnTo)
{
    // Turning the sound off ends here; turning it on starts the loop from the beginning.
    m_runSound->Stop();
    if (TurnTo)
        Play(SpinRunSound, true);
}

void SlotGameManager::PlayWinSound()
{
    Play(WinSound, false);
}

void SlotGameManager::Play(const engine::sound::ClipPointer& clip, bool loops)
{
    // Run and win sounds share this source, so a new clip takes the place of the old one.
    m_runSound->SetClip(clip);
    m_runSound->SetLooping(loops);
    m_runSound->Play();
}

void SlotGameManager::PlayButtonSound()
{
    m_clickSound->Play();
}

void SlotGameManager::ChangeVolume(float VolumeFloat)
{
    m_runSound->SetVolume(VolumeFloat);
    m_clickSound->SetVolume(VolumeFloat);
    // The reels have their own volume, which must follow the same setting.
    for (const auto& reel : AllReelClasses)
        reel->SetVolume(VolumeFloat);
}

}
