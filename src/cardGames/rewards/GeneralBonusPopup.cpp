/*
 * Claims a bonus and shows the award once the answer has come. PayAndShow sends the claim and uses
 * the delegate of ShowWhenPaid, which completes the offer with the award and opens the popup. Init
 * then fills the popup from that offer. The bonus is collected either by OnCollect or, with
 * autoClose, by a routine that Show starts, and m_isCollected lets just one of them through.
 */
#include "cardGames/rewards/GeneralBonusPopup.h"

#include "cardGames/rewards/BonusController.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/PlaceOfClick.h"

namespace cardGames {

REGISTER_COMPONENT(GeneralBonusPopup, m_goods, m_descriptionText, m_headerImage, m_coins, m_collectButton,
                   OnCollect)

void GeneralBonusPopup::PayAndShow(const BonusController::Claim& claim, PopupManager::AddMode mode,
                                   PopupClosedDelegate closed)
{
    const auto bonuses = BonusController::Instance();
    // The delegate of ShowWhenPaid ignores an empty award, so a refused claim has to reach
    // `closed` from here. It is made before the claim is sent, and thus takes the place of the
    // click at that time.
    const auto claimed = [closed, show = ShowWhenPaid(mode, closed, {.type = claim.type})](
                             const Award& award) { award ? show(award) : closed(); };
    bonuses->ClaimBonus(claim, {bonuses.Get(), claimed});
}

BonusClaimedDelegate GeneralBonusPopup::ShowWhenPaid(PopupManager::AddMode mode, PopupClosedDelegate closed,
                                                     Offer offer)
{
    const auto popups = PopupManager::Instance();
    const auto claimed = [=, place = PlaceOfClick()](const Award& awarded) mutable {
        if (!awarded)
            return;
        // Has to be set before `show` is made, because that lambda copies the offer.
        offer.awarded = awarded;
        const auto show = [=] { popups->Show<GeneralBonusPopup>(mode, closed, offer); };
        place.Answer({popups.Get(), show}, awarded->credited);
    };
    return {popups.Get(), claimed};
}

void GeneralBonusPopup::Init(const Offer& offer)
{
    m_offer = offer;
    Describe();

    const auto& goods = offer.awarded->goodsList;
    m_goods->SetData(goods, true, true, false);
    if (goods->IsEmpty()) // The player had no room for them.
        HideWhenInFront();
    else
        PlaySoundFor(*goods);
    for (const auto& decoration : m_coins)
        decoration->SetActive(goods->CoinsValue() != 0);
    if (offer.autoClose)
        RemoveFooter();
}

void GeneralBonusPopup::Describe()
{
    switch (m_offer.type) {
    case BonusTypes::FacebookConnect:
        return m_descriptionText->SetText("Thank you for signing in with Facebook.");
    case BonusTypes::RewardedSlotVideoBonus:
    case BonusTypes::RewardedHourlyVideoBonus:
    case BonusTypes::RewardedVideoLoseInARow:
    case BonusTypes::RewardedVideoLevelUp:
        return m_descriptionText->SetText("Thank you for watching.");
    case BonusTypes::RewardedVideoBonus:
        m_headerImage->SetActive(true);
        return m_descriptionText->SetText("This is yours:");
    default:
        // Without coins the description stays as it was.
        if (m_offer.awarded->goodsList->CoinsValue() > 0)
            m_descriptionText->SetText("This is yours:");
    }
}

void GeneralBonusPopup::Show(PopupManager* manager)
{
    BonusPopup::Show(manager);
    // The flag is set before the delay, so that the back key can't collect a second time
    // meanwhile. Without autoClose it is left untouched for OnCollect.
    if (m_offer.autoClose && !std::exchange(m_isCollected, true))
        CollectByItself();
}

Routine GeneralBonusPopup::CollectByItself()
{
    co_await Seconds(m_offer.openDelay);
    OnBonusClaimed(m_offer.awarded);
}

void GeneralBonusPopup::OnCollect()
{
    if (std::exchange(m_isCollected, true))
        return;
    ShowWorking(m_collectButton);
    OnBonusClaimed(m_offer.awarded);
}

}
