/*
 * Fills the nodes of downloaded banners and offers with texts, prices and click handlers. Nodes
 * are found by name, and a missing one is skipped, so content may leave out what it doesn't need.
 * FillDirectOffer reads the first content entry and passes its values to the helpers for coins,
 * price and pack.
 */
#include "cardGames/marketing/banners/BannerParts.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/FindDeepChild.h"
#include "common/goods/GoodsText.h"
#include "common/models/ModelParser.h"
#include "common/widgets/ButtonsOverViewRummy.h"
#include "engine/data/Numbers.h"
#include "engine/text/Markup.h"
#include "foundation/Wording.h"

namespace cardGames {

namespace {

// Without a text the node is hidden and keeps its old words.
void ShowOrHide(const Ref<SceneObject>& root, std::initializer_list<std::string_view> names,
                const std::optional<std::string>& text)
{
    if (const auto node = FindAnyDeepChild(root, names))
        node->SetActive(text.has_value());
    if (text)
        SetDeepText(root, names, *text);
}

// Says what the first pack holds: how many cards, and how many of them have its stars.
void FillPackText(const Ref<SceneObject>& root, const IMSGoodsList& goods)
{
    const auto label = FindDeep<ui::LabelBase>(root, "PackText");
    if (!label || goods.packs.empty())
        return;
    const PackModel& pack = goods.packs.front();
    label->SetText(Format(label->Pattern(), wording::Count(pack.numCardInPack, "card"),
                          pack.maxRarityNumCards, GoodsText::Stars(pack.maxRarity)));
}

}

void WireClick(const Ref<SceneObject>& node, const Owner* owner, std::function<void()> action)
{
    if (!node)
        return;
    const auto button = node->Get<ui::Button>() ? node->Get<ui::Button>() : node->Add<ui::Button>();
    // Without this, wiring the same node again would run the owner's action twice for each click.
    // Listeners of other owners stay.
    button->OnClick.RemoveAllOf(owner);
    button->OnClick.Add(owner, std::move(action));
    if (!node->Get<ButtonsOverViewRummy>())
        node->Add<ButtonsOverViewRummy>();
}

void FillCoinsAndPrice(const Ref<SceneObject>& root, std::optional<int64_t> coins,
                       const std::optional<std::string>& priceUsd, const StorePackage& package)
{
    std::optional<std::string> amount, price;
    if (coins)
        amount = wording::Amount(*coins);
    if (priceUsd)
        price = PurchaseController::Instance()->GetLocalizedPrice(*priceUsd, package);
    ShowOrHide(root, {"CoinsText", "CoinsAmount"}, amount);
    ShowOrHide(root, {"PriceText", "CostText"}, price);
    SetDeepActive(root, "TimerBG", false);
    SetDeepActive(root, "TimerText", false);
}

void FillDirectOffer(const Ref<SceneObject>& root, const IMSInteractionZone& zone)
{
    // For a zone without content an empty Json stands in, so the coins and the price count as
    // absent and are hidden.
    const Json offer = zone.dynamicContent.content.empty() ? Json() : zone.dynamicContent.content.front();
    FillCoinsAndPrice(root, offer["gds"].As<int64_t>(), offer["cot"].As<std::string>(),
                      IMSGoodsViewPopup::PackageOf(zone, 0));
    // Without "pMe" the label keeps the text that came with the content.
    if (offer["pMe"])
        SetDeepText(root, {"CoinsMoreText"}, wording::Percent(offer["pMe"].Double()));
    FillPackText(root, *ModelParser::ParseGoodsList(offer["gLt"]));
}

void FillNickname(const Ref<SceneObject>& root)
{
    const auto label = FindDeep<ui::LabelBase>(root, "Nickname");
    const auto player = SignedInPlayer();
    if (!label || !player)
        return;
    std::string name = player->Nickname();
    const bool isGuest = name.empty() || name == "Guest";
    // A rich label reads markup, so the name is made literal or its characters could change the
    // formatting.
    if (label.As<ui::RichLabel>())
        name = engine::text::Literal(name);
    // A guest is greeted without a name: "Welcome, {0}" becomes "Welcome".
    std::string text = label->Text();
    // For a guest the comma goes too, if there is one: "Hi {0}!" has none and becomes "Hi !". A
    // label without a slot gets the name as its whole text. Filling uses up the slot, so the label
    // must still have its original text.
    const std::string_view slot = isGuest && text.find(", {0}") != text.npos ? ", {0}" : "{0}";
    const size_t place = text.find(slot);
    label->SetText(place == text.npos ? name : text.replace(place, slot.size(), isGuest ? "" : name));
}

// A first child named "1.5" gives 1.5. A missing node, a missing child or a name that is no number
// gives no value.
std::optional<float> ReadLayoutVersion(const Ref<SceneObject>& root)
{
    const auto version = FindDeepChild(root, "Version");
    const auto first = version ? version->Child(0) : nullptr;
    return first ? engine::data::ParseNumber<float>(first->Name()) : std::nullopt;
}

}
