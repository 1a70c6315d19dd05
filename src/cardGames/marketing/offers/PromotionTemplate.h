// The blocks that IMSTemplatePopup lays over a zone's image. In each list, element i belongs to offer i.
#pragma once

#include "common/marketing/IMSInteractionZone.h"

namespace cardGames {

// The base of blocks that sell one to four packages. The derived classes differ in their wording.
class PromotionTemplate : public Component {
    COMPONENT(PromotionTemplate)

public:
    void PopulateTemplate(const IMSInteractionZone& iZone, const std::function<void(int)>& button_action);
    const Ref<ui::LabelBase>& GetTimer() const { return m_timer_text; }

protected:
    using Labels = std::vector<Ref<ui::LabelBase>>;
    using Objects = std::vector<Ref<SceneObject>>;
    struct Offer {
        size_t index;
        std::string coins;
        std::string price;
        std::string percent;
        Json voucher; // the last among its goods, or missing
    };

    virtual void PopulateFields(const Offer& offer) = 0;
    void Write(const Offer& offer, const std::string& coins, const std::string& price) const;
    void WriteVoucher(const Offer& offer, const std::string& value) const;

    Labels m_percent;
    Labels m_coins;
    Labels m_price; // there are as many offers as these
    std::vector<Ref<ui::Button>> m_buttons;
    Ref<ui::LabelBase> m_timer_text;
    Objects m_voucherContainer;
    Labels m_voucherValue;
    Labels m_voucherQuantity;
};

class PromotionTemplate_Simple final : public PromotionTemplate {
    COMPONENT(PromotionTemplate_Simple)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplate_Simple2 final : public PromotionTemplate {
    COMPONENT(PromotionTemplate_Simple2)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplate_Simple3 final : public PromotionTemplate {
    COMPONENT(PromotionTemplate_Simple3)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplate_SingleLine1 final : public PromotionTemplate {
    COMPONENT(PromotionTemplate_SingleLine1)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplate_SingleLine2 final : public PromotionTemplate {
    COMPONENT(PromotionTemplate_SingleLine2)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplate_TwoLines1 final : public PromotionTemplate {
    COMPONENT(PromotionTemplate_TwoLines1)

private:
    void PopulateFields(const Offer& offer) override;
};

// Each offer has one layout with vouchers and one without, and a set of texts for each.
class PromotionTemplate_Offers final : public PromotionTemplate {
    COMPONENT(PromotionTemplate_Offers)

private:
    void PopulateFields(const Offer& offer) override;

    Labels m_percent2;
    Labels m_coins2;
    Labels m_price2;
    Objects m_withVouchers;
    Objects m_withoutVouchers;
};

// Shows the coins of a gift, and the buttons that claim it.
class BonusTemplate final : public Component {
    COMPONENT(BonusTemplate)

public:
    void PopulateTemplate(const IMSInteractionZone& material, const std::function<void()>& button_action);

private:
    std::vector<Ref<ui::Button>> m_buttons;
    Ref<ui::LabelBase> m_coins;
};

}
