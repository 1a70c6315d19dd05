#pragma once

namespace common {

class IMSInteractionZone;

// The buy block of a marketing template popup: a price in coins and the buttons that pay it.
class BuyItemTemplate final : public Component {
    COMPONENT(BuyItemTemplate)

public:
    void PopulateTemplate(const IMSInteractionZone& iZone, const std::function<void()>& buttonAction);

private:
    std::vector<Ref<ui::Button>> m_buttons;
    Ref<ui::LabelBase> m_coins;
};

}
