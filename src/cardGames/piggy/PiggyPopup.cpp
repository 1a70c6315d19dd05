/*
 * Shows the bank as asleep, on offer or boosted, sells it and plays the clip that breaks it.
 * Refresh draws the state and runs again on each change of the bank or the prices, until a
 * purchase begins. OnPurchase then locks the buttons and leaves the rest to the controller, whose
 * events either unlock them or start PlayBreakAnimation. During that clip, its own calls show the
 * goods, fly the coins and bring the close button back.
 */
#include "cardGames/piggy/PiggyPopup.h"

#include "cardGames/piggy/PiggyController.h"
#include "cardGames/piggy/PiggyCountdown.h"
#include "cardGames/piggy/PiggySounds.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/PopupManager.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(PiggyPopup, m_animator, m_closeButton, m_breakButton, m_breakButtonText, m_infoButton,
                   m_timer, m_coinsTrailOrigin, m_sleeping, m_offer, m_boost, m_titleFull, m_titleLastChance,
                   m_titleAccumulating, m_fill, m_fillBar, m_goodsActive, m_bonusAmount, m_savedText,
                   m_offerTimer, m_goodsBoost, m_goodsPurchase, OnPurchase, ShowInfo, PlaySignSwooshInSFX,
                   PlayBreakSequenceSFX, TimelinePiggyShowRewardsAfterAnimation, FlyCoinsComet)

namespace {

const PrizeFlight flight{1.5F, 3, 1, 0.5F, {{0.56F, 0.765F}}};

// Needs a bank. Refresh returns early without one, and the helpers that read it are called from
// there.
const UserPiggyData& ThePiggy()
{
    return *PiggyController::Instance()->Bank();
}

void ShowSaved(const Ref<GoodsListPanelsView>& view, float factor)
{
    view->Object()->SetActive(!ThePiggy().IsEmpty());
    if (!ThePiggy().IsEmpty())
        view->SetData(ThePiggy().GoodsWithCoins(factor));
}

}

void PiggyPopup::OnCreated()
{
    PopupBase::OnCreated();
    const auto controller = PiggyController::Instance();
    controller->OnPiggyUpdated.Add(this, &PiggyPopup::Refresh);
    PurchaseController::PricesArrived.Add(this, &PiggyPopup::Refresh);
    // The cashier shows the goods of a purchase that an earlier popup began, or an earlier run.
    controller->PurchaseSuccessful.Add(this, [this](const GoodsPointer& goods) {
        // The flag tells whether this popup began the purchase, and taking it keeps the clip from
        // starting twice.
        if (std::exchange(m_isBuying, false))
            PlayBreakAnimation(goods);
    });
    // The order matters: Refresh does nothing while m_isBuying is set, and it has to follow
    // AllowQuit, which enables the break button even for an empty bank.
    controller->PurchaseCancelled.Add(this, [this] {
        m_isBuying = false;
        AllowQuit(true);
        Refresh();
    });
}

// A popup that received its goods has already cleared m_isBuying, so only one that was still
// waiting hands them over to the cashier.
void PiggyPopup::OnDestroyed()
{
    // Another popup may have replaced this one while the player was paying.
    if (const auto cashier = CashierController::Instance(); cashier && m_isBuying)
        cashier->ShowGoodsOfPendingPurchase();
}

void PiggyPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // The bank known so far is drawn at once, and the answer to the question redraws it through
    // OnPiggyUpdated.
    if (!m_bought) {
        Refresh();
        return PiggyController::Instance()->RefreshPiggy();
    }
    // Another popup has interrupted the clip.
    TimelinePiggyShowRewardsAfterAnimation();
    m_animator->Play("broken");
    // The interrupted clip may not have reached the flight of the coins, which would have brought
    // this button back.
    m_closeButton->SetActive(true);
}

void PiggyPopup::Close()
{
    PopupBase::Close();
    m_music = {};
}

void PiggyPopup::OnClose()
{
    // The hidden button also blocks other ways of closing during a purchase and the clip.
    if (m_closeButton->IsActive())
        HideThis();
}

void PiggyPopup::ShowInfo()
{
    PiggyController::ShowInfo();
}

// --- the offer

void PiggyPopup::Refresh()
{
    const auto controller = PiggyController::Instance();
    // The controller puts the bank to sleep right after a purchase and tells the views. Without
    // these checks the sleeping state would replace the break clip.
    if (m_bought || m_isBuying || IsClosing() || !controller->Bank())
        return;
    const bool isAwake = controller->IsAwake();
    const bool isBoosted = isAwake && ThePiggy().IsBoostActive();
    m_sleeping->SetActive(!isAwake);
    m_offer->SetActive(isAwake && !isBoosted);
    m_boost->SetActive(isBoosted);
    m_breakButton->Object()->SetActive(isAwake);
    // An awake bank without coins or goods can be looked at but not bought.
    m_breakButton->SetInteractable(!ThePiggy().IsEmpty());
    m_fill->SetActive(isAwake);
    if (isAwake)
        ShowFill();
    m_timer->Update();
    m_boostTimer.Stop();
    if (isBoosted)
        ShowBoost();
    else if (isAwake)
        ShowOffer();
    if (isAwake) {
        const std::string price =
            PurchaseController::Instance()->GetLocalizedPrice(ThePiggy().cost, ThePiggy().Package());
        m_breakButtonText->SetText(Format(m_breakButtonText->Pattern(), price));
    }
    const bool isFull = ThePiggy().piggyState == PiggyState::Full;
    m_animator->Play(!isAwake ? "PIGGY_Sleeping_Idle"
                     : isFull ? "PIGGY_Full_Entry"
                              : "PIGGY_Accumulating_Entry");
    m_music = ScreenMusic(isAwake ? PiggySounds::awakeMusic : PiggySounds::sleepingMusic);
}

void PiggyPopup::ShowOffer()
{
    const bool isFull = ThePiggy().piggyState == PiggyState::Full;
    // Being full goes before the last chance, so exactly one of the three titles shows.
    const bool isLastChance = !isFull && PiggyController::Instance()->ShowTimeReminder();
    m_titleFull->SetActive(isFull);
    m_titleLastChance->SetActive(isLastChance);
    m_titleAccumulating->SetActive(!isFull && !isLastChance);
    ShowSaved(m_goodsActive, 1);
}

// A new bank holds coins already, so the bar compares what the player sees: the coins saved and the size.
void PiggyPopup::ShowFill()
{
    const UserPiggyData& piggy = ThePiggy();
    // 2500 coins of 10000 fill a quarter of the bar. A size of zero gives an empty bar instead of
    // a division by zero, and more coins than the size leave it just full.
    const double share = piggy.cap > 0 ? double(piggy.coinsBalance) / double(piggy.cap) : 0;
    m_fillBar->SetFill(std::clamp(float(share), 0.F, 1.F));
}

void PiggyPopup::ShowBoost()
{
    const UserPiggyData& piggy = ThePiggy();
    // A multiplier of 1.5 reads as 50. Rounding keeps a float just below the whole number from
    // losing a point.
    m_bonusAmount->SetText(Format(m_bonusAmount->Pattern(), std::lround((piggy.coinsMultiplier - 1) * 100)));
    m_savedText->Object()->SetActive(piggy.coinsBalance > 0);
    m_savedText->SetText(Format(m_savedText->Pattern(), wording::Amount(piggy.coinsBalance)));
    ShowSaved(m_goodsBoost, piggy.coinsMultiplier);

    const TimeSpan left = piggy.coinsMultiplierEndDate - DateTime::LocalNow();
    const bool isNearEnd = left <= TimeSpan::FromDays(2);
    // If the bank ends first or together with the boost, m_timer already shows the nearer end.
    const bool endsWithBank = piggy.endDateInterval > 0 && piggy.endDate <= piggy.coinsMultiplierEndDate;
    m_offerTimer->Object()->SetActive(isNearEnd && !endsWithBank);
    // Runs even when its text is hidden, because its end redraws the popup without the boost.
    if (isNearEnd)
        m_boostTimer =
            DateUtils::RunTimer(*this, left, m_offerTimer, m_offerTimer->Pattern(), [this] { Refresh(); });
}

// --- buying and breaking it

void PiggyPopup::OnPurchase()
{
    // All this precedes PurchasePiggy, which may raise PurchaseCancelled within the call. Locking
    // the buttons afterwards would leave them locked.
    AllowQuit(false);
    m_boostTimer.Stop();
    m_isBuying = true;
    PiggySounds::playPiggyPurchaseButtonSFX();
    PiggyController::Instance()->PurchasePiggy();
}

void PiggyPopup::AllowQuit(bool allow)
{
    m_closeButton->SetActive(allow);
    m_infoButton->SetActive(allow);
    m_breakButton->SetInteractable(allow);
}

void PiggyPopup::PlayBreakAnimation(const GoodsPointer& goods)
{
    // From here Refresh leaves the popup alone. The amounts held back are kept for FlyCoinsComet,
    // which passes them to the flight.
    m_bought = goods;
    m_credited = Balances::HoldBack(*goods);
    AllowQuit(false);
    m_boostTimer.Stop();
    m_animator->Play("break");
}

void PiggyPopup::TimelinePiggyShowRewardsAfterAnimation()
{
    // The clip calls this at its moment for the goods, and Show calls it when the popup returns
    // after an interruption.
    m_goodsPurchase->SetData(m_bought);
}

void PiggyPopup::FlyCoinsComet()
{
    // The player can close the popup only once the coins have landed.
    flight.Fly(m_coinsTrailOrigin, m_credited, {this, [this] { m_closeButton->SetActive(true); }});
}

void PiggyPopup::PlaySignSwooshInSFX()
{
    PiggySounds::playPiggySignSwooshIn();
}

void PiggyPopup::PlayBreakSequenceSFX()
{
    m_music = ScreenMusic::Silence();
    PiggySounds::playPiggyBreakSequence();
}

}
