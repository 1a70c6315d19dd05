/*
 * Tells the player how many invited friends have joined and what the bonus is worth, then claims
 * it. Show fills the texts, OnCollect sends the claim, and OnClaimed starts the flight of the
 * prize with the hiding of the popup as its callback.
 */
#include "dormant/rummy/rewards/InviteBonusPopup.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(InviteBonusPopup, m_subTitleText, m_amountText, m_collectButton, OnCollect)

void InviteBonusPopup::Show(PopupManager* manager)
{
    BonusPopup::Show(manager);
    const auto bonus =
        std::dynamic_pointer_cast<InviteBonus>(ModelManager::Instance()->FindBonus(BonusTypes::Invite, 0));
    // The cast gives null both for a missing bonus and for one of another type. The texts then
    // stay as they were.
    if (!bonus)
        return;
    const size_t friends = bonus->inviters.size();
    m_subTitleText->SetText(friends == 1 ? "your friend joined the game"
                                         : Format("{0} friends joined the game", friends));
    // The bonus's general goods are what one friend brings.
    const auto& goods = bonus->goodsList ? bonus->goodsList : bonus->imsGoodsList;
    m_amountText->SetText(wording::Coins(goods->CoinsValue()));
}

void InviteBonusPopup::OnCollect()
{
    ShowWorking(m_collectButton);
    BonusController::Instance()->ClaimBonus({.type = BonusTypes::Invite},
                                            {this, &InviteBonusPopup::OnClaimed});
}

void InviteBonusPopup::OnClaimed(Award awarded)
{
    // Without an award the flight still starts, with an empty hold, so the popup's hiding callback
    // is passed on in either case.
    PrizeFlight::invite.Fly(m_coinsEmitter, awarded ? awarded->credited : BalanceHold(),
                            {this, &InviteBonusPopup::HideWhenInFront});
}

}
