#include "common/goods/BuyItemTemplate.h"

#include "common/base/FormatUtils.h"
#include "common/marketing/IMSInteractionZone.h"

namespace common {

REGISTER_COMPONENT(BuyItemTemplate)

void BuyItemTemplate::Describe(Members<BuyItemTemplate>& members)
{
    members.Field("m_buttons", &BuyItemTemplate::m_buttons).Field("m_coins", &BuyItemTemplate::m_coins);
}

void BuyItemTemplate::PopulateTemplate(const IMSInteractionZone& iZone,
                                       const std::function<void()>& button_action)
{
    if (!iZone.dynamicContent.content.empty()) {
        const int64_t cost = iZone.dynamicContent.content.front()["cot"].Long();
        m_coins->SetText("Only <sprite=1> " + FormatUtils::FormatBalance(cost));
    }
    if (button_action) {
        for (const auto& button : m_buttons)
            button->OnClick.Add(this, button_action);
    }
    Object()->SetActive(true);
}

}
