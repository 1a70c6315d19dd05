#include "common/marketing/BuyItemTemplate.h"

#include "common/base/FormatUtils.h"
#include "common/marketing/IMSInteractionZone.h"

namespace common {

REGISTER_COMPONENT(BuyItemTemplate, m_buttons, m_coins)

void BuyItemTemplate::PopulateTemplate(const IMSInteractionZone& iZone,
                                       const std::function<void()>& buttonAction)
{
    if (!iZone.dynamicContent.content.empty()) {
        const int64_t cost = iZone.dynamicContent.content.front()["cot"].Long();
        m_coins->SetText("Only <sprite=coin> " + FormatUtils::FormatBalance(cost));
    }
    if (buttonAction) {
        for (const auto& button : m_buttons)
            button->OnClick.Add(this, buttonAction);
    }
    Object()->SetActive(true);
}

}
