/*
 * Fills the content area of the avatar editor. Choosing a category picks a template, takes or
 * makes the page for it, and has that page fill its sections with items sorted out of the
 * catalogue for the gender of the working copy. A full change of the model runs the same filling
 * again, while a smaller one only renews the check marks. The working copy must therefore be in
 * the avatar controller before the content area gets its data.
 */
#include "cardGames/avatars/editor/ACContent.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/editor/ACCategorySection.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/avatars/editor/NewAndLevelComparer.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "engine/ui/ScrollView.h"

namespace cardGames {

namespace {

using enum MAvatarTypes::ItemType;

struct Wardrobe {
    std::vector<MavatarItem> owned;
    std::vector<MavatarItem> locked;
};

// The items of a type for the gender of the working copy, in the order of the editor.
Wardrobe WardrobeOf(MAvatarTypes::ItemType type)
{
    MAvatarData& catalogue = ModelManager::Instance()->avatarData;
    const auto gender = MAvatarController::Instance()->TempAvatarModel()->gender;
    Wardrobe wardrobe;
    // A prize that the player does not own is dropped here, and for the rest the level decides. At
    // level 10, an item with minLevel 10 counts as owned and one with 11 as locked.
    for (const auto& item : *catalogue.GetItemCategories(type, gender).back())
        if (item->inventoryID.empty() || catalogue.PlayerOwns(item->inventoryID))
            (item->minLevel <= catalogue.PlayerLevel() ? wardrobe.owned : wardrobe.locked).push_back(*item);
    const NewAndLevelComparer comparer;
    comparer.Sort(wardrobe.owned);
    comparer.Sort(wardrobe.locked);
    return wardrobe;
}

}

// --- pages

REGISTER_COMPONENT(ACPage)

REGISTER_COMPONENT(ACBodyContent, m_shapeSection)

void ACBodyContent::SetData(ItemType)
{
    m_shapeSection->SetSeparator("Shapes");
    m_shapeSection->SetShapes();
}

REGISTER_COMPONENT(ACCategoryContent, m_categorySectionOwned, m_categorySectionLocked, m_emptyCategoryText)

void ACCategoryContent::SetData(ItemType type)
{
    auto [owned, locked] = WardrobeOf(type);
    m_emptyCategoryText->SetActive(owned.empty() && locked.empty());
    // What is worn can always be taken off, even if the player could not put it on again.
    const bool isWorn = !MAvatarController::Instance()->TempAvatarModel()->Slot(type)->id.empty();
    // The empty item goes in after sorting, so that it stays the first cell, and after the check
    // above, so that it does not count as content. With nothing owned or locked but a trophy worn,
    // the page shows both the text and this cell.
    if ((type == Accessory || type == Trophy || type == Costume) && (!owned.empty() || isWorn))
        owned.insert(owned.begin(), MavatarItem("", type));
    m_categorySectionOwned->SetItems(std::move(owned));
    m_categorySectionLocked->SetItems(std::move(locked));
}

namespace {

constexpr const char* bannerLocation = "AV1"; // in the view

}

REGISTER_COMPONENT(ACFeaturedContent, m_categorySection, m_banner, m_emptyCategoryText)

void ACFeaturedContent::SetData(ItemType)
{
    std::vector<MavatarItem> featured;
    // The page keeps this order of types, and the comparer's order holds only within each type.
    // Locked items are left out even if they are featured.
    for (const ItemType type : {Accessory, Hair, Outfit, Trophy, Costume}) {
        const Wardrobe wardrobe = WardrobeOf(type);
        std::ranges::copy_if(wardrobe.owned, std::back_inserter(featured), &MavatarItem::featured);
    }
    m_emptyCategoryText->SetActive(featured.empty());
    m_banner->SetActive(HasBannerAt(bannerLocation));
    m_categorySection->SetSeparator("Featured");
    m_categorySection->SetItems(std::move(featured));
}

// --- the content area

REGISTER_COMPONENT(ACContent, m_featuredPrefab, m_bodyPrefab, m_categoryPrefab, m_loader)

void ACContent::SetData(const Ref<AvatarCreationPopup>& popup, ItemType type)
{
    m_avatarCreation = popup;
    const auto avatars = MAvatarController::Instance();
    // The handler hangs on this very model object, so later edits have to be copied into it rather
    // than put another object in its place.
    avatars->TempAvatarModel()->OnModelChanged.Add(this, &ACContent::OnModelChanged);
    avatars->CatalogueChanged.Add(this,
                                  [this, avatars] { OnModelChanged(*avatars->TempAvatarModel(), true); });
    SelectCategoryToShow(type);
}

TemplatePointer ACContent::PrefabOf(ItemType type) const
{
    return type == None       ? nullptr
           : type == Featured ? m_featuredPrefab
           : type == Body     ? m_bodyPrefab
                              : m_categoryPrefab;
}

void ACContent::SelectCategoryToShow(ItemType type)
{
    if (type == m_selectedItem)
        return;
    // The category being left is the one reported as watched, so its items keep their marks while
    // it is open. The first call reports None.
    m_avatarCreation->HandleWatchedCategory(std::exchange(m_selectedItem, type));
    if (const auto previous = std::exchange(m_page, nullptr))
        previous->Object()->SetActive(false);
    m_loader->SetActive(false);

    const TemplatePointer prefab = PrefabOf(type);
    if (!prefab)
        return;
    // Pages are kept by template, not by type. Hair and Outfit share one page, which SetData below
    // refills on each switch.
    if (!m_pages[prefab])
        m_pages[prefab] = prefab->Make<ACPage>(Object());
    m_page = m_pages[prefab];
    m_page->Object()->SetActive(true);
    m_page->SetData(type);
    UpdateCheckMarks();
    // A shared page may still be scrolled to where the last category left it.
    if (const auto list = m_page->Object()->GetBelow<ui::ScrollView>())
        list->SetVerticalPosition(1);
}

void ACContent::OnModelChanged(MAvatarModel&, bool fullChange)
{
    if (!m_page)
        return;
    if (fullChange)
        m_page->SetData(m_selectedItem);
    UpdateCheckMarks();
}

// Needs a current page, which both callers make sure of.
void ACContent::UpdateCheckMarks()
{
    for (const auto& section : m_page->Object()->GetAllBelow<ACCategorySection>())
        section->UpdateCheckMark();
}

}
