/*
 * Fills a purchase template from an interaction zone and then shows it; the price is read from the
 * first content entry, and without content the text stays as it was.
 */
#include "common/goods/BuyItemTemplate.h"

#include "common/marketing/IMSInteractionZone.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(BuyItemTemplate, m_buttons, m_coins)

void BuyItemTemplate::PopulateTemplate(const IMSInteractionZone& iZone,
                                       const std::function<void()>& button_action)
{
    if (!iZone.dynamicContent.content.empty()) {
        const int64_t cost = iZone.dynamicContent.content.front()["cot"].Long();
        m_coins->SetText("Only <sprite=coin> " + wording::Amount(cost));
    }
    // Calling an empty std::function throws, so none is attached.
    if (button_action) {
        for (const auto& button : m_buttons)
            button->OnClick.Add(this, button_action);
    }
    Object()->SetActive(true);
}

}
