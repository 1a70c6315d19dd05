/*
 * Fills a goods cell with the picture of an avatar item, a deck or an event's goods, sized to the
 * cell. Decks and event goods are handled within one call. An avatar item takes several steps:
 * HandleItems looks up its id, may wait for the catalogue, and requests the prefab, whose arrival
 * continues in ContinueHandleItems. m_id and m_downloading carry the state between these steps,
 * and m_loads tells the latest request from those it has replaced.
 */
#include "cardGames/goods/CardGamesGoodsListItemView.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/MiniGameHost.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/widgets/ItemView.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/Theme.h"

namespace cardGames {

using ui::Image;

REGISTER_COMPONENT(CardGamesGoodsListItemView)

namespace {

// Spares two children by name. HandleItems looks for "DownloadingBundleAnimation" right after this
// call to switch it on again, so it must survive.
void Empty(SceneObject& holder)
{
    for (const auto& child : holder.Children())
        if (child->Name() != "MoreSmall" && child->Name() != "DownloadingBundleAnimation")
            child->Destroy();
}

// Null while there is no user. Wearing then gives up, and HandleItems asks for the male prefab.
std::shared_ptr<MAvatarModel> PlayersAvatar()
{
    const auto& user = ModelManager::Instance()->user;
    return user ? user->GetMAvatar() : nullptr;
}

// Returns the player's portrait with the item, or null if he can't wear it.
std::shared_ptr<MAvatarModel> Wearing(const MavatarItem& item)
{
    // A unisex item fits everybody, any other only an avatar of the same gender. The avatar must
    // also have a slot for this type of item.
    const auto own = PlayersAvatar();
    const bool fits = own && (item.gender == MAvatarTypes::GenderType::Unisex || item.gender == own->gender);
    if (!fits || !own->Slot(item.itemType))
        return nullptr;
    // The item is tried on a copy, so that the player's own avatar keeps what it wears.
    const auto avatar = std::make_shared<MAvatarModel>(*own);
    avatar->mode = MAvatarModel::MAvatarMode::Avatar;
    // Cleared before the slot is filled, so that an item which goes into this very slot isn't
    // wiped.
    avatar->costume.id.clear(); // It would cover the item.
    *avatar->Slot(item.itemType) = item;
    return avatar;
}

}

void CardGamesGoodsListItemView::Fit(SceneObject& icon) const
{
    // The cell's full width is used and the height is reduced. An icon of 200 x 100 has the ratio
    // 0.5, so a cell of 80 x 80 with a padding factor of 0.9 makes it 72 x 36. An icon without a
    // size counts as square, which also avoids a division by zero.
    const auto [shorter, longer] = std::minmax({icon.Width(), icon.Height()});
    const float ratio = longer > 0 ? shorter / longer : 1;
    icon.SetSize(m_rect->Size() * Vector2(1, ratio) * paddingFactor);
}

void CardGamesGoodsListItemView::HandleItems()
{
    SceneObject& holder = *HolderOf(GoodsListType::Items);
    const int32_t itemId = m_imsGoodsList->inventoryItems.at(size_t(m_itemIndex));
    Empty(holder);
    m_id = ModelManager::Instance()->avatarData.GetClientIdFromItemId(itemId).value_or("");
    m_downloading = FindDeepChild(Object(), "DownloadingBundleAnimation");
    if (m_downloading)
        m_downloading->SetActive(true);
    // Counted before the early returns, so that a prefab still loading for the cell's former item
    // is outdated even if this call requests nothing.
    const int load = ++m_loads;
    const auto avatars = MAvatarController::Instance();
    if (itemId == 0 || !avatars)
        return;
    // Removed first, so that repeated calls leave one subscription at most, and none once the
    // request goes out.
    avatars->CatalogueChanged.Remove(this, &CardGamesGoodsListItemView::OnCatalogueChanged);
    // Without an id, an incomplete catalogue means waiting: its next change runs HandleItems from
    // the start. Once it is complete, the request goes out even without an id.
    if (m_id.empty() && !avatars->IsCatalogueComplete())
        return avatars->CatalogueChanged.Add(this, &CardGamesGoodsListItemView::OnCatalogueChanged);
    // If requests 1 and 2 are under way and 1 answers last, m_loads is 2, so its object is
    // destroyed and doesn't appear beside the newer one.
    const auto done = [this, load](const Ref<SceneObject>& itemsObject) {
        if (load == m_loads)
            ContinueHandleItems(itemsObject);
        else
            engine::Destroy(itemsObject);
    };
    const auto own = PlayersAvatar();
    avatars->GetPrefabByIDAsync(m_id, &holder, own ? own->gender : MAvatarTypes::GenderType::Male, this, done,
                                m_shopDisplay);
}

void CardGamesGoodsListItemView::OnCatalogueChanged()
{
    // The cell may have been given goods of another kind while it waited, and only HandleItems
    // removes the subscription.
    if (m_goodsListType == GoodsListType::Items)
        HandleItems();
}

void CardGamesGoodsListItemView::ContinueHandleItems(const Ref<SceneObject>& itemsObject)
{
    SceneObject& holder = *HolderOf(GoodsListType::Items);
    if (m_downloading)
        m_downloading->SetActive(false);
    if (!itemsObject) { // Nothing else may look like what is for sale.
        const auto standIn = SceneObject::Make("StandIn", &holder);
        standIn->Add<Image>()->SetSprite(ui::Theme::GetSprite("avatars/silhouette"));
        return Fit(*standIn);
    }
    // m_id still belongs to this object, because outdated answers never get here.
    const auto item = ModelManager::Instance()->avatarData.GetItemByID(m_id);
    if (const auto avatar = item ? Wearing(*item) : nullptr) {
        const auto figure = Template::Make<MAvatarView>("avatars/Avatar", &holder);
        const float side = std::min(m_rect->Width(), m_rect->Height()) * paddingFactor;
        figure->Object()->SetSize({side, side});
        figure->SetAvatarModel(avatar);
        return itemsObject->Destroy(); // It has kept the bundle in memory until now.
    }
    // Reached when the item has no data or the player can't wear it. The prefab itself is shown
    // then, measured by its active child if it has an ItemView.
    const auto view = itemsObject->Get<ItemView>();
    Fit(view ? *FindActiveChildSize(*view) : *itemsObject);
    if (const auto image = itemsObject->GetBelow<Image>(true))
        image->SetKeepsAspect(true);
}

void CardGamesGoodsListItemView::HandleDecks()
{
    SceneObject& holder = *HolderOf(GoodsListType::Decks);
    Empty(holder);
    const auto& deck = m_imsGoodsList->decks.at(size_t(m_itemIndex));
    const auto decks = DeckController::Instance();
    const auto object = decks ? decks->CreateDeckGoodObject(deck, &holder) : nullptr;
    const auto image = object ? object->GetBelow<Image>(true) : nullptr;
    // Also covers a missing DeckController or deck object. The cell stays empty then.
    if (!image)
        return LogWarning("The deck in a prize has no image");
    image->SetKeepsAspect(true);
    Fit(*image->Object());
}

void CardGamesGoodsListItemView::FitTopicalItem() const
{
    const float side = m_rect->Height() * paddingFactor;
    m_topicalItem->SetSize({side, side});
}

void CardGamesGoodsListItemView::HandleTopicalItems()
{
    m_topicalItemAmountText->SetText(
        std::to_string(m_imsGoodsList->topicalItems.at(size_t(m_itemIndex)).amount));
    // Without a running event there is no art, and the image keeps the sprite it has.
    if (const auto art = TopicalArt::Instance())
        m_topicalItemImage->SetSprite(art->GetTopicalIcon());
    FitTopicalItem();
}

void CardGamesGoodsListItemView::HandleLootBoxes()
{
    // Loot boxes share the topical item's object. Only its size is set here.
    FitTopicalItem();
}

bool CardGamesGoodsListItemView::AreTicketsFull() const
{
    const auto miniGame = MiniGameHost::Instance();
    return miniGame && miniGame->AreTicketsFull();
}

}
