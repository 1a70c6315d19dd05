/*
 * Shows how redeeming a code went: an error as coloured text in the entry popup, a prize in a
 * popup of its own. There Init stores the award, Show starts Collect, and the callbacks after
 * collecting start CloseAfter.
 */
#include "rummy/rewards/RummyRedeemCodePopup.h"

#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(RummyRedeemCodePopup)

void RummyRedeemCodePopup::OnTextChanged(std::string value)
{
    // An empty value leaves the message standing, so emptying the field doesn't wipe out the
    // error.
    if (!value.empty())
        m_statusText->SetText("");
    RedeemCodePopup::OnTextChanged(std::move(value));
}

void RummyRedeemCodePopup::ErrorStatusText(const std::string& errorText)
{
    m_statusText->SetText("<color=rowan>" + errorText + "</color>");
}

RedeemCodePopup::PrizeOpener RummyRedeemCodePopup::OpenerOfPrize() const
{
    return [](PopupManager::AddMode mode, const std::shared_ptr<BonusAwarded>& awarded) {
        PopupManager::Instance()->Show<RummyRedeemCodeBonusPopup>(mode, {}, awarded);
    };
}

REGISTER_COMPONENT(RummyRedeemCodeBonusPopup, m_goods)

void RummyRedeemCodeBonusPopup::Init(const Award& awarded)
{
    if (!awarded)
        return;
    m_bonusAwarded = awarded;
    m_goods->SetData(awarded->goodsList, true, true, false);
    if (const auto coins = m_goods->CoinsText())
        coins->SetText(wording::ShortCoins(awarded->goodsList->CoinsValue()));
    PlaySoundFor(*awarded->goodsList);
}

void RummyRedeemCodeBonusPopup::Show(PopupManager* manager)
{
    BonusPopup::Show(manager);
    // Show may run again for the same popup, but only the first call starts collecting, so the
    // bonus isn't claimed twice.
    if (!std::exchange(m_isCollected, true))
        Collect();
}

Routine RummyRedeemCodeBonusPopup::Collect()
{
    co_await RealSeconds(1.25);
    OnBonusClaimed(m_bonusAwarded);
}

Routine RummyRedeemCodeBonusPopup::CloseAfter(double seconds)
{
    co_await RealSeconds(seconds);
    HideWhenInFront();
}

}
