/*
 * Fills the banners in the strip beside the game and links their tooltips to it. Each injector
 * wires its tooltip, and those with goods draw the zone's entries into the loaded asset and turn a
 * click into a purchase or a claim. Opening one tooltip raises the strip's close event, to which
 * the other injectors listen, so they need not know each other. The panel component reports
 * whether a banner is there and follows the rounds of a match.
 */
#include "cardGames/marketing/banners/TableInjectors.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/banners/BannerParts.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"
#include "common/services/BackgroundController.h"
#include "common/widgets/ButtonsOverViewRummy.h"

namespace cardGames {

REGISTER_COMPONENT(BannerMetaPanel)

namespace {

constexpr int goodsInSmallPanel = 3;

}

// --- the tooltip

void IMSTableInjector::WireTooltip()
{
    const auto button = FindDeepChild(m_loadedAsset, "btn_tooltip");
    if (!button)
        return;
    WireClick(button, this, [this] { OnTooltipClick(); });
    // The same button opens and closes the tooltip, so a second click has to count even right
    // after the first.
    button->Get<ButtonsOverViewRummy>()->SetClickProtectionDelay(0);
    BackgroundController::Instance()->OnGoingToBackground.Add(this, &IMSTableInjector::HideTooltip);
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &IMSTableInjector::HideTooltip);
}

void IMSTableInjector::OnTooltipClick()
{
    if (m_isTooltipOpen)
        return HideTooltip();
    // This injector listens to the event too. Its flag is still false here, so its own HideTooltip
    // does nothing; raised after SetTooltipOpen(true), the event would close the tooltip at once.
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Raise(); // closes the other panels' tooltips
    SetTooltipOpen(true);
}

void IMSTableInjector::HideTooltip()
{
    // Several events and each click on an offer end up here. Without the check, a closed panel
    // would trigger "Anim_Out" and reset the strip's clear button while another panel's tooltip is
    // open.
    if (m_isTooltipOpen)
        SetTooltipOpen(false);
}

void IMSTableInjector::SetTooltipOpen(bool isOpen)
{
    m_isTooltipOpen = isOpen;
    // Without an asset or an animator the flag and the strip's clear button still change, so the
    // state stays consistent.
    if (const auto animator = m_loadedAsset ? m_loadedAsset->GetBelow<motion::Animator>() : nullptr)
        animator->SetTrigger(isOpen ? "Anim_In" : "Anim_Out");
    const auto strip = TableBannerView::Instance();
    if (!strip)
        return;
    strip->HandleBannerClearButton(isOpen);
    if (const auto tooltip = isOpen ? FindDeepChild(m_loadedAsset, "Tooltip") : nullptr)
        strip->PlaceTooltip(*tooltip);
}

bool IMSTableInjector::FitsSmallPanel(const IMSGoodsList& goods, const Ref<SceneObject>&) const
{
    return goods.CountOfGoods() <= goodsInSmallPanel;
}

// --- the bonus

void IMSTableBonusInjector::BannerInject()
{
    if (Content().empty())
        return;
    WireTooltip();
    const auto item = FindDeepChild(m_loadedAsset, "Item_1");
    const IMSPODynamicContent offer = OfferParser::ParsePODynamicContent(Content().front());
    // Only the first entry of the zone is drawn. If the item or a matching panel is missing,
    // nothing is filled and the button stays unwired.
    if (const auto panel = item ? ShowPanel(*offer.imsGoodsList, item) : nullptr) {
        IMSGoodsViewPopup::FillOffer(offer, IMSGoodsViewPopup::PackageOf(*m_iZone, 0), panel);
        WireAction(FindDeepChild(item, "actionBtn"), 0);
    }
}

void IMSTableBonusInjector::OnClick(int index)
{
    HideTooltip();
    Log("The gift at the table was clicked");
    // The two claims go through the base's click; any other action is run as a direct purchase.
    const marketing::Action action = m_iZone->action.id;
    if (action == marketing::Action::ClaimBonus || action == marketing::Action::ClaimDynamicBonus)
        IMSTableInjector::OnClick(index);
    else
        IMSController::Instance()->ExecuteDirectBuyAction(m_iZone, index, true);
}

// --- the offers

void IMSTablePOInjector::BannerInject()
{
    if (Content().empty())
        return;
    WireTooltip();
    FillOffers();
}

void IMSTablePOInjector::OnClick(int index)
{
    HideTooltip();
    Log(Format("Offer {0} at the table was clicked", index));
    IMSController::Instance()->ExecuteDirectBuyAction(m_iZone, index, true);
}

// --- the panel in the strip

bool BannerMetaPanel::IsLive() const
{
    return HasBannerAt(Get<IMSBannerViewV2>()->location);
}

// The data that comes with a match raises no change event.
void BannerMetaPanel::OnRound(bool)
{
    const auto banner = Get<IMSBannerViewV2>();
    // Takes away the handler that OnResults added, so a banner that is missing during play does
    // not close the panel.
    banner->OnNoBanner.RemoveAllOf(this);
    banner->UpdateModel();
}

// The strip closes the gap of a banner that was withdrawn. During a match another one may still come, and one
// whose download has failed is tried again.
void BannerMetaPanel::OnResults()
{
    const auto closeIfEmpty = [this] {
        if (!IsLive())
            Object()->SetActive(false);
    };
    // The event covers a banner that is withdrawn later, the direct call one that is missing
    // already.
    Get<IMSBannerViewV2>()->OnNoBanner.Add(this, closeIfEmpty);
    closeIfEmpty();
}

}
