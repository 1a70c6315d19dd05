/*
 * Shows a bonus and takes its claim to the end. Show notes the time, and a claim leads to
 * OnBonusClaimed, which closes the popup on failure or else flies the credited coins. The hook
 * that runs after the flight leads, unless overridden, to HideWhenRead, which relies on the time
 * that Show has noted.
 */
#include "cardGames/rewards/BonusPopup.h"

#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"

namespace cardGames {

REGISTER_COMPONENT(BonusPopup, m_coinsEmitter, m_footer)

static constexpr double timeToRead = 2.5;

void BonusPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    m_shownSince = Clock::RealNow();
}

Routine BonusPopup::HideWhenRead()
{
    // An inactive footer, as RemoveFooter leaves it, marks a bonus that collects itself. With an
    // active footer, or none, the popup hides without this wait.
    const bool collectsItself = m_footer && !m_footer->IsActive();
    // Waits only for what is left of the 2.5 seconds: if claim and flight took 1.8, another 0.7.
    if (collectsItself)
        co_await RealSeconds(m_shownSince + timeToRead - Clock::RealNow());
    HideWhenInFront();
}

void BonusPopup::PlaySoundFor(const IMSGoodsList& goods)
{
    if (const auto sounds = CardGamesSoundsController::Instance())
        goods.CoinsValue() != 0 ? sounds->playPurchaseSuccess() : sounds->playBonusReceived();
}

void BonusPopup::ShowWorking(const Ref<ui::Button>& button)
{
    button->SetInteractable(false);
    button->Need("Caption")->SetActive(false);
    button->Need("Working")->SetActive(true);
}

void BonusPopup::RemoveFooter()
{
    m_footer->SetActive(false);
    Object()->SetHeight(Object()->Height() - m_footer->Height());
}

void BonusPopup::OnBonusClaimed(Award awarded)
{
    if (!awarded) {
        Log("The bonus was not paid");
        HideWhenInFront();
        return;
    }
    IMSController::Instance()->TriggerWhenFree(IMSController::BonusAward, true);
    // Both are virtual, so the call through the member pointer reaches a derived popup's override.
    const auto landed = awarded->goodsList->CoinsValue() > 0 ? &BonusPopup::OnCoinsLanded
                                                             : &BonusPopup::OnCollectedWithoutCoins;
    PrizeFlight::bonus.Fly(m_coinsEmitter, awarded->credited, {this, landed});
}

}
