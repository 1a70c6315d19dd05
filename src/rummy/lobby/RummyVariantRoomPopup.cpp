/*
 * Builds the list of banners for this location and keeps the message and the spinner in step with
 * the chosen offer. Init fills the list, OnFirstFrame selects a category in it, and OnLateFrame
 * then checks the offers in each frame. When the marketing data changes, the whole popup is opened
 * again rather than the list being patched.
 */
#include "rummy/lobby/RummyVariantRoomPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/VariantRoomController.h"
#include "cardGames/marketing/offers/IMSPopup.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/ScrollView.h"

namespace rummy {

REGISTER_COMPONENT(RummyVariantRoomPopup, m_noDataArrivedMessage, m_loader)

void RummyVariantRoomPopup::Init()
{
    VariantRoomPopup::Init();
    VariantRoomController::Instance()->SetData(m_contentPlaceholder);

    auto zones = BannersAt(location);
    // Zones of order 0 go to the end, and the rest keep their sequence: orders 0, 2, 1 become 2,
    // 1, 0.
    std::ranges::stable_partition(zones, [](const auto& zone) { return zone->order != 0; });
    for (const auto& zone : zones)
        AddItem()->SetData(zone);

    // CanScroll counts the list's children, so this has to follow the loop that adds them.
    m_arrowDown->SetActive(CanScroll());
    IMSController::Instance()->IMSEventDataChanged.Add(this, &RummyVariantRoomPopup::ReopenIfOutdated);
}

// The banner of a category whose campaign has ended is empty. The room opens again with those that are left.
void RummyVariantRoomPopup::ReopenIfOutdated()
{
    const auto isOffered = [zones = BannersAt(location)](const Ref<SceneObject>& category) {
        return std::ranges::count(zones, category->Name(), &IMSInteractionZone::id) > 0;
    };
    // Only a listed category that is gone triggers this. A new banner alone doesn't, and neither
    // does an empty list, for which all_of is true.
    if (IsInFront() && !IsClosing() && !std::ranges::all_of(m_scrollRect->Content()->Children(), isOffered))
        Open(PopupManager::AddMode::ShowAndRemove);
}

void RummyVariantRoomPopup::OnFirstFrame()
{
    VariantRoomPopup::OnFirstFrame();
    // Any other action may join a table, or buy something.
    for (const auto& category : m_scrollRect->Content()->GetAllBelow<VariantCategoryItem>())
        if (category->ShowsTables())
            return category->OnSelectItem();
}

// A spinner that turned on behind the offer would have the still screen drawn in every frame.
void RummyVariantRoomPopup::OnLateFrame()
{
    // The chosen offer is the one whose anchored position equals a default Vector2. If none is
    // there and the list has items, both the message and the spinner stay hidden.
    const auto offers = m_contentPlaceholder->GetAllBelow<IMSPopup>();
    const auto chosen = std::ranges::find(
        offers, Vector2(), [](const Ref<IMSPopup>& offer) { return offer->Object()->AnchoredPosition(); });
    const bool isMissing =
        m_scrollRect->Content()->ChildCount() == 0 || (chosen != offers.end() && (*chosen)->HasFailed());
    m_noDataArrivedMessage->SetActive(isMissing);
    m_loader->SetActive(!isMissing && chosen != offers.end() && !(*chosen)->HasContent());
}

Ref<VariantCategoryItem> RummyVariantRoomPopup::AddItem()
{
    return m_itemTemplate->Make<VariantCategoryItem>(m_scrollRect->Content());
}

bool RummyVariantRoomPopup::CanScroll() const
{
    return m_scrollRect->Content()->ChildCount() > maxVisibleItems;
}

void RummyVariantRoomPopup::OnScroll(Vector2 vec)
{
    if (CanScroll())
        VariantRoomPopup::OnScroll(vec);
}

}
