/*
 * Turns the entries of a zone's content into the texts of sale and gift blocks. PopulateTemplate
 * wires the buttons, reads an entry into an Offer and passes it to the derived class's
 * PopulateFields, which chooses the wording and writes it through the shared helpers at the
 * offer's index. The lists of labels may differ in length, as the helpers skip an index that a
 * list lacks. A block is activated last, once its texts are in place.
 */
#include "cardGames/marketing/offers/PromotionTemplate.h"

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/goods/GoodsText.h"
#include "common/models/ModelParser.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(PromotionTemplate, m_percent, m_coins, m_price, m_buttons, m_timerText, m_voucherContainer,
                   m_voucherValue, m_voucherQuantity)
REGISTER_COMPONENT(PromotionTemplateSimple)
REGISTER_COMPONENT(PromotionTemplateSimple2)
REGISTER_COMPONENT(PromotionTemplateSimple3)
REGISTER_COMPONENT(PromotionTemplateSingleLine1)
REGISTER_COMPONENT(PromotionTemplateSingleLine2)
REGISTER_COMPONENT(PromotionTemplateTwoLines1)
REGISTER_COMPONENT(PromotionTemplateOffers, m_percent2, m_coins2, m_price2, m_withVouchers, m_withoutVouchers)
REGISTER_COMPONENT(BonusTemplate, m_buttons, m_coins)

namespace {

// A block need not have every kind of text or object. What explains a text is its child, and hidden with it.
void SetText(const std::vector<Ref<ui::LabelBase>>& labels, size_t index, const std::string& text)
{
    if (index >= labels.size())
        return;
    labels[index]->SetText(text);
    labels[index]->Object()->SetActive(!text.empty());
}

void SetActive(const std::vector<Ref<SceneObject>>& objects, size_t index, bool active)
{
    if (index < objects.size())
        objects[index]->SetActive(active);
}

// Returns the amount of coins, or without any the icons and amounts of the other goods.
std::string PrizeOf(const Json& entry)
{
    // An amount given directly wins, and the list of goods is then not read.
    if (entry.Has("gds"))
        return wording::Amount(entry["gds"].Long());
    const auto goods = ModelParser::ParseGoodsList(entry["gLt"]);
    return GoodsText::OfPrize(*goods, wording::Amount(goods->CoinsValue()));
}

// What stands before the prize.
std::string CoinFor(const std::string& prize)
{
    // A prize that begins with '<' opens with markup, such as the icon of other goods, so it gets
    // no coin. One that begins with a digit does.
    return prize.starts_with('<') ? "" : "<sprite=coin>";
}

// Each voucher replaces the one before, so of two the second is returned. Without any, the result
// stays missing and tests as false.
Json LastVoucherOf(const Json& entry)
{
    Json voucher;
    for (const Json& goods : entry["gLt"])
        if (goods["gTe"].Text() == "V")
            voucher = goods;
    return voucher;
}

}

void PromotionTemplate::PopulateTemplate(const IMSInteractionZone& iZone,
                                         const std::function<void(int)>& buttonAction)
{
    // The action and the index are captured by value, because the handler runs long after this
    // call. The third button reports 2.
    for (size_t i = 0; i < m_buttons.size(); ++i)
        m_buttons[i]->OnClick.Add(this, [buttonAction, i] { buttonAction(int(i)); });

    const auto& entries = iZone.dynamicContent.content;
    // The number of price labels limits the offers. With two labels and three entries the third
    // entry is ignored; with three labels and two entries the third label is hidden below.
    for (size_t i = 0; i < std::min(m_price.size(), entries.size()); ++i) {
        const Json& entry = entries[i];
        // The same index selects the entry and the package, so the price belongs to the goods
        // shown. A "pMe" of 50 becomes "50%"; without it the empty text hides the label.
        PopulateFields({.index = i,
                        .prize = PrizeOf(entry),
                        .price = PurchaseController::Instance()->GetLocalizedPrice(
                            entry["cot"].Text(), IMSGoodsViewPopup::PackageOf(iZone, i)),
                        .percent = entry.Has("pMe") ? entry["pMe"].Text() + '%' : "",
                        .voucher = LastVoucherOf(entry)});
    }
    for (const Labels* labels : {&m_price, &m_percent, &m_coins})
        for (size_t i = entries.size(); i < labels->size(); ++i)
            (*labels)[i]->Object()->SetActive(false);
    Object()->SetActive(true);
}

// Only the coins and the price are worded by the derived classes; the percentage is the same in
// each wording that calls this.
void PromotionTemplate::Write(const Offer& offer, const std::string& coins, const std::string& price) const
{
    SetText(m_coins, offer.index, coins);
    SetText(m_price, offer.index, price);
    SetText(m_percent, offer.index, offer.percent);
}

void PromotionTemplate::WriteVoucher(const Offer& offer, const std::string& value) const
{
    // Hiding the container covers an offer without a voucher, whatever the texts inside it then
    // hold.
    SetActive(m_voucherContainer, offer.index, bool(offer.voucher));
    SetText(m_voucherValue, offer.index, value);
    SetText(m_voucherQuantity, offer.index, offer.voucher["quy"].Text());
}

// --- the wordings

void PromotionTemplateSimple::PopulateFields(const Offer& offer)
{
    Write(offer, offer.prize, offer.price);
}

void PromotionTemplateSimple2::PopulateFields(const Offer& offer)
{
    Write(offer, CoinFor(offer.prize) + offer.prize, "Only " + offer.price);
}

void PromotionTemplateSimple3::PopulateFields(const Offer& offer)
{
    Write(offer, CoinFor(offer.prize) + " " + offer.prize, offer.price);
}

void PromotionTemplateSingleLine1::PopulateFields(const Offer& offer)
{
    // The whole sentence goes into the price label, and the other labels are left alone. The price
    // is appended outside Format, so that nothing in it is taken for a placeholder. The last size
    // tag stays open, so the price is drawn at 60 too.
    SetText(m_price, offer.index,
            Format("Get <size=85>{0}<b>{1}</b></size> for <size=60>", CoinFor(offer.prize), offer.prize) +
                offer.price);
}

void PromotionTemplateSingleLine2::PopulateFields(const Offer& offer)
{
    // Here the sentence is split: the coins label holds the prize, and the price label reads, for
    // example, "Only $4.99".
    Write(offer, Format("Get <size=80>{0}<b>{1}</b></size>", CoinFor(offer.prize), offer.prize),
          "Only " + offer.price);
}

void PromotionTemplateTwoLines1::PopulateFields(const Offer& offer)
{
    Write(offer, Format("{0} <b>{1}</b>", CoinFor(offer.prize), offer.prize), "Only " + offer.price);
    // The voucher's value is shown as it was sent, while PromotionTemplateOffers shortens it.
    WriteVoucher(offer, offer.voucher["vae"].Text());
}

void PromotionTemplateOffers::PopulateFields(const Offer& offer)
{
    // The "Get" is added only in a block with a single coins label; blocks with several start with
    // the prize.
    const std::string coins =
        (m_coins.size() == 1 ? "Get " : "") + Format("{0} <b>{1}</b>", CoinFor(offer.prize), offer.prize);
    Write(offer, coins, offer.price);
    // Both layouts get the same texts, since the switches at the end decide which of them is seen.
    SetText(m_coins2, offer.index, coins);
    SetText(m_price2, offer.index, offer.price);
    SetText(m_percent2, offer.index, offer.percent);
    WriteVoucher(offer, wording::ShortAmount(offer.voucher["vae"].Long()));
    // These two must stay opposites, so that an offer shows exactly one of its layouts.
    SetActive(m_withVouchers, offer.index, bool(offer.voucher));
    SetActive(m_withoutVouchers, offer.index, !offer.voucher);
}

// --- the gift

void BonusTemplate::PopulateTemplate(const IMSInteractionZone& material,
                                     const std::function<void()>& buttonAction)
{
    // Without entries the label keeps the text of the view, and the gift can still be claimed.
    if (const auto& entries = material.dynamicContent.content; !entries.empty()) {
        const std::string prize = PrizeOf(entries.front());
        m_coins->SetText(CoinFor(prize) + " " + prize);
    }
    // A gift has no index, so all buttons share one action.
    for (const auto& button : m_buttons)
        button->OnClick.Add(this, buttonAction);
    Object()->SetActive(true);
}

}
