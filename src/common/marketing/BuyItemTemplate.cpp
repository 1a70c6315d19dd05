/*
 * Fills in the price and wires the buttons of a buy block, then shows it. The price is the "cot"
 * of the first content entry; without content the label keeps its text, and without an action the
 * buttons get no handler.
 */
#include "common/marketing/BuyItemTemplate.h"

#include "common/marketing/IMSInteractionZone.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(BuyItemTemplate, m_buttons, m_coins)

void BuyItemTemplate::PopulateTemplate(const IMSInteractionZone& iZone,
                                       const std::function<void()>& buttonAction)
{
    if (!iZone.dynamicContent.content.empty()) {
        const int64_t cost = iZone.dynamicContent.content.front()["cot"].Long();
        m_coins->SetText("Only <sprite=coin> " + wording::Amount(cost));
    }
    if (buttonAction) {
        for (const auto& button : m_buttons)
            button->OnClick.Add(this, buttonAction);
    }
    Object()->SetActive(true);
}

}
