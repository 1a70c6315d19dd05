/*
 * Runs the variant room, a list of categories that each stand for a marketing zone. Open shows the
 * room only if marketing has a banner for it, and otherwise a message. Selecting an item brings
 * its table into view through VariantRoomController, whose instance must exist before an item gets
 * its data, and whose event clears the marks of all items.
 */
#include "cardGames/marketing/VariantRoomPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/VariantRoomController.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/ScrollView.h"

namespace cardGames {

REGISTER_COMPONENT(VariantCategoryItem, m_selectedItem, m_banner, OnSelectItem)
REGISTER_COMPONENT(VariantRoomPopup, m_itemTemplate, m_arrowUp, m_arrowDown, m_contentPlaceholder,
                   m_scrollRect)

void VariantCategoryItem::SetData(MarketingData::ZonePointer iZone)
{
    m_iZone = std::move(iZone);
    Object()->SetName(m_iZone->id);
    const auto zones = BannersAt(VariantRoomPopup::location);
    m_banner->location = VariantRoomPopup::location;
    // The second of three zones gets 1. A zone that isn't in the list gets 3, one past the last.
    m_banner->index = int(std::ranges::find(zones, m_iZone) - zones.begin());
    VariantRoomController::Instance()->OnSelectedItem.Add(this, &VariantCategoryItem::DisableItem);
}

void VariantCategoryItem::OnSelectItem()
{
    if (!m_iZone)
        return;
    // If no table is there for the first child, the zone's own action runs instead.
    if (!VariantRoomController::Instance()->FireInvokeForItem(
            m_iZone->childIds.empty() ? "" : m_iZone->childIds[0]))
        IMSController::Instance()->ExecuteAction(m_iZone, 0);
    // Has to come last, because the event raised by FireInvokeForItem switches off this item's
    // mark too.
    m_selectedItem->SetActive(true);
}

bool VariantCategoryItem::ShowsTables() const
{
    return m_iZone && m_iZone->action.id == marketing::Action::VariantTab;
}

void VariantRoomPopup::Open(PopupManager::AddMode mode)
{
    if (HasBannerAt(location))
        PopupManager::Instance()->Show<VariantRoomPopup>(mode);
    else
        PopupManager::Instance()->ShowAutoMessagePopup(
            "There are no special tables right now. Please come back later.", 4,
            PopupManager::AddMode::ShowAndRemove);
}

void VariantRoomPopup::OnCreated()
{
    PopupBase::OnCreated();
    m_scrollRect->OnScrolled.Add(this, &VariantRoomPopup::OnScroll);
}

void VariantRoomPopup::Init()
{
    m_arrowUp->SetActive(false);
    m_arrowDown->SetActive(false);
    if (!HasBannerAt(location))
        LogError("Marketing has no banner for the variant room, which needs one at " + location);
}

void VariantRoomPopup::PlayOpenAnimation()
{
    // The fade begins only after 0.1 seconds, and without this the popup would be visible until
    // then.
    UpdatePopupAlpha(0);
    motion::Count(this, 0, 1, 0.3, [this](double alpha) { UpdatePopupAlpha(float(alpha)); }).Delay(0.1);
}

void VariantRoomPopup::OnScroll(Vector2 vec)
{
    // The ranges overlap: at y = 0.5 both arrows show, at the top (1) only the lower one, at the
    // bottom (0) only the upper one.
    m_arrowUp->SetActive(vec.y < 0.9F);
    m_arrowDown->SetActive(vec.y > 0.2F);
}

}
