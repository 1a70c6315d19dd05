// The blocks that IMSTemplatePopup lays over a zone's image. In each list, element i belongs to offer i.
#pragma once

#include "common/marketing/IMSInteractionZone.h"

namespace cardGames {

// The base of blocks that sell one to four packages. The derived classes differ in their wording.
class PromotionTemplate : public Component {
    COMPONENT(PromotionTemplate)

public:
    void PopulateTemplate(const IMSInteractionZone& iZone, const std::function<void(int)>& buttonAction);
    const Ref<ui::LabelBase>& GetTimer() const { return m_timerText; }

protected:
    using Labels = std::vector<Ref<ui::LabelBase>>;
    using Objects = std::vector<Ref<SceneObject>>;
    struct Offer {
        size_t index;
        std::string prize;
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
    Ref<ui::LabelBase> m_timerText;
    Objects m_voucherContainer;
    Labels m_voucherValue;
    Labels m_voucherQuantity;
};

class PromotionTemplateSimple final : public PromotionTemplate {
    COMPONENT(PromotionTemplateSimple)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplateSimple2 final : public PromotionTemplate {
    COMPONENT(PromotionTemplateSimple2)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplateSimple3 final : public PromotionTemplate {
    COMPONENT(PromotionTemplateSimple3)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplateSingleLine1 final : public PromotionTemplate {
    COMPONENT(PromotionTemplateSingleLine1)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplateSingleLine2 final : public PromotionTemplate {
    COMPONENT(PromotionTemplateSingleLine2)

private:
    void PopulateFields(const Offer& offer) override;
};

class PromotionTemplateTwoLines1 final : public PromotionTemplate {
    COMPONENT(PromotionTemplateTwoLines1)

private:
    void PopulateFields(const Offer& offer) override;
};

// Each offer has one layout with vouchers and one without, and a set of texts for each.
class PromotionTemplateOffers final : public PromotionTemplate {
    COMPONENT(PromotionTemplateOffers)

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
    void PopulateTemplate(const IMSInteractionZone& material, const std::function<void()>& buttonAction);

private:
    std::vector<Ref<ui::Button>> m_buttons;
    Ref<ui::LabelBase> m_coins;
};

}
