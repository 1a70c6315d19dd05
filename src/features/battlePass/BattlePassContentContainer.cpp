/*
 * Registers the view templates as members and picks the one that belongs to an offer.
 */
#include "features/battlePass/BattlePassContentContainer.h"

namespace features::battlePass {

REGISTER_COMPONENT(BattlePassContentContainer, m_battlePassPopupView, m_activatePopup, m_completedPopup,
                   m_rewardsPopup, m_passEndedPopup)

const TemplatePointer& BattlePassContentContainer::OfferView(BattlePassOffer offer) const
{
    switch (offer) {
    case BattlePassOffer::Activate:
        return m_activatePopup;
    case BattlePassOffer::Completed:
        return m_completedPopup;
    case BattlePassOffer::Rewards:
        // Leaves the switch so that the function returns a template on every path.
        break;
    }
    return m_rewardsPopup;
}

}
