/*
 * Holds the templates of the ladder, the three offers and the popup for an ended season. The
 * controller fetches this container when it needs a view and shows the template it gets.
 */
#pragma once

#include "features/battlePass/BattlePassController.h"

namespace features::battlePass {

// The views of the battle pass.
class BattlePassContentContainer final : public TollgroveContentContainerBase {
    COMPONENT(BattlePassContentContainer)

public:
    const TemplatePointer& BattlePassPopupView() const { return m_battlePassPopupView; }
    const TemplatePointer& OfferView(BattlePassOffer offer) const;
    const TemplatePointer& PassEndedPopup() const { return m_passEndedPopup; }

private:
    TemplatePointer m_battlePassPopupView;
    TemplatePointer m_activatePopup;
    TemplatePointer m_completedPopup;
    TemplatePointer m_rewardsPopup;
    TemplatePointer m_passEndedPopup;
};

}
