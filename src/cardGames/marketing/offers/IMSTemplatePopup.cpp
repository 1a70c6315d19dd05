/*
 * Shows a zone's single downloaded picture and lays a matching block of texts and buttons over it.
 * Init requests the picture and Show puts the popup on screen; whichever happens second calls
 * ShowGraphic, so filling needs both. ShowGraphic scales the picture, places the closing controls
 * around it, then lets FillTemplate choose a block by the zone's action and template id. Presses
 * in a block return through OnDirectBuy to IMSController, which runs the action. A missing
 * picture, a timeout or the end of the zone's view limit hides the popup.
 */
#include "cardGames/marketing/offers/IMSTemplatePopup.h"

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "cardGames/marketing/offers/PromotionTemplate.h"
#include "cardGames/store/CashierController.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/marketing/BuyItemTemplate.h"
#include "common/marketing/IMSController.h"
#include "common/services/LocalDataController.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(IMSTemplatePopup, m_offerTemplateParents, m_bonusTemplateParent, m_buyItemTemplateParent,
                   m_popupImage, m_closeImage, m_noThanksBtn, m_noTemplateButton, m_loader, OnClick,
                   OnCloseClick)

namespace {

constexpr float closeButtonInset = 4;
// With the buttons at its edges, such a picture fits a screen of any shape.
constexpr Vector2 largestPicture{1800, 880};

// Searches direct children only. The first child with the name decides, even if a later one has
// the same name.
template <class Block>
Ref<Block> FindBlock(const Ref<SceneObject>& parent, const std::string& name)
{
    for (const auto& child : parent->Children())
        if (child->Name() == name)
            return child->Get<Block>();
    return nullptr;
}

}

// --- loading

void IMSTemplatePopup::Init(MarketingData::ZonePointer iZone)
{
    m_iZone = std::move(iZone);
    // The zone is dereferenced from here on, so callers must pass one that is not null.
    CashierController::Instance()->CloseWhenRecovered(*this, IMSGoodsViewPopup::PackagesOf(*m_iZone));
    // A missing or non-positive setting means no timeout. The timer starts before the request, so
    // that a picture delivered at once can still stop it.
    if (const int seconds = LocalDataController::Instance()->GetSettingAsInt("PromoPopupLoadTimeout", 0);
        seconds > 0)
        m_timeout = AbortLoading(seconds);
    Log("Loading promo popup with source image: " + m_iZone->source, Module::IMS);
    const auto assets = RemoteAssetManager::Instance();
    assets->GetImage(assets->CdnBase(), m_iZone->source, this,
                     [this](const SpritePointer& picture, bool) { OnGraphicLoaded(picture); });
}

// If the popup is still waiting in the queue when the time is up, nothing happens: the download
// goes on, and the popup has no further timeout.
Routine IMSTemplatePopup::AbortLoading(int seconds)
{
    co_await RealSeconds(seconds);
    if (m_shown)
        HideWhenInFront();
}

void IMSTemplatePopup::OnGraphicLoaded(const SpritePointer& picture)
{
    // Stopped on failure as well as success, so that the timer can't close a popup that already
    // has its picture.
    m_timeout.Stop();
    m_picture = picture;
    // m_picture stays null here, so a later Show would not try to fill the popup.
    if (!picture) {
        HideWhenInFront();
        IMSPopup::ContentMissing.Raise(*m_iZone);
    } else if (m_shown)
        ShowGraphic();
}

void IMSTemplatePopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // The exchange lets only the first Show fill the popup; a repeated one would wire the buttons
    // and report the impression again.
    if (!std::exchange(m_shown, true) && m_picture)
        ShowGraphic();
}

// --- the content

void IMSTemplatePopup::ShowGraphic()
{
    const std::string templateId = m_iZone->templateId.empty() ? "S1" : m_iZone->templateId;
    const Vector2 size = m_picture->Size();
    // The smallest factor wins. A 1200 x 800 picture with "S1" may grow by 1.42857, 1.5 or 1.1, so
    // it takes 1.1 and becomes 1320 x 880. A 600 x 400 one is held to 1.42857 by the first limit.
    const float scale = std::min({templateId.starts_with('B') ? 1.5F : 1.42857F, largestPicture.x / size.x,
                                  largestPicture.y / size.y});
    m_loader->SetActive(false);
    m_popupImage->SetSprite(m_picture);
    m_popupImage->SetNativeSize();
    m_popupImage->Object()->SetLocalScale({scale, scale, 1});
    m_popupImage->Object()->SetActive(true);

    // Half the scaled size: for 1320 x 880 the corner is (660, 440), which puts the close image at
    // (656, 436) and the other button at (0, -440).
    const Vector2 corner = size * (scale / 2);
    const std::string& closing = m_iZone->closeBtnType;
    m_closeImage->SetAnchoredPosition({corner.x - closeButtonInset, corner.y - closeButtonInset});
    // "W" and "N" show neither control, "L" shows the button at the bottom edge, and any other
    // value, even an empty one, shows the close image.
    m_closeImage->SetActive(closing != "W" && closing != "N" && closing != "L");
    m_noThanksBtn->SetAnchoredPosition({0, -corner.y});
    m_noThanksBtn->SetActive(closing == "L");

    // Content for which there is no block may have left the way out to it.
    if (!FillTemplate(templateId) && !m_noThanksBtn->IsActive())
        m_closeImage->SetActive(true);
    IMSController::Instance()->FireImpressionTracking(*m_iZone);
}

bool IMSTemplatePopup::FillTemplate(const std::string& templateId)
{
    // A missing block yields false, which makes ShowGraphic bring back the close image if no other
    // way out is shown.
    const auto fill = [this](const auto& block) {
        if (block)
            block->PopulateTemplate(*m_iZone, [this] { OnClick(); });
        return bool(block);
    };
    switch (m_iZone->action.id) {
    case marketing::Action::DirectBuy:
        return FillOffers(templateId);
    case marketing::Action::ClaimDynamicBonus:
        return fill(FindBlock<BonusTemplate>(m_bonusTemplateParent, templateId));
    // The template id is ignored for this action.
    case marketing::Action::BuyItem:
        return fill(FindBlock<BuyItemTemplate>(m_buyItemTemplateParent, "S30"));
    default:
        // Such actions need no texts, so one plain button is enough. Returning true keeps the
        // closing controls as the zone chose them.
        m_noTemplateButton->SetActive(true);
        return true;
    }
}

bool IMSTemplatePopup::FillOffers(const std::string& templateId)
{
    // At least one, so that the index below can't wrap around when the action has no values. Three
    // values select the third parent; more values than parents give no block.
    const size_t offers = std::max<size_t>(m_iZone->action.values.size(), 1);
    const auto block = offers <= m_offerTemplateParents.size()
                           ? FindBlock<PromotionTemplate>(m_offerTemplateParents[offers - 1], templateId)
                           : nullptr;
    if (!block) {
        Log("The promotion's template does not fit its offers", Module::IMS);
        return false;
    }
    block->PopulateTemplate(*m_iZone, [this](int index) { OnDirectBuy(index); });

    const auto& limit = m_iZone->viewLimit;
    // Only the text depends on isVisible. The countdown below runs for a hidden limit too and
    // still closes the popup at its end.
    block->GetTimer()->Object()->SetActive(limit && limit->isVisible);
    if (limit)
        DateUtils::CountDownTo(*this, limit->expires, block->GetTimer(), "", [this] { HideWhenInFront(); });
    return true;
}

// --- buttons

void IMSTemplatePopup::OnDirectBuy(int index)
{
    IMSController::Instance()->ExecuteAction(m_iZone, index);
}

void IMSTemplatePopup::OnCloseClick()
{
    // OnBack arrives here too, so the back key can't skip a block that has been left in charge of
    // closing.
    if (m_closeImage->IsActive() || m_noThanksBtn->IsActive())
        HideThis();
}

}
