/*
 * Answers how a room looks and which template a table gets, and fills the three icons of a wheel.
 * The looks are found by position in m_rooms, so their order there has to follow the numbering of
 * the worlds.
 */
#include "rummy/lobby/rooms/WorldViewManager.h"

#include "common/base/Log.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/rules/GinVariant.h"

namespace rummy {

REGISTER_COMPONENT(WorldViewManager, lobbyTabTemplate, sitAndGoTableTemplate, c4PTableTemplate,
                   multimetaRewardView, smallOpenTable, m_rooms)
REGISTER_COMPONENT(WheelView, m_icons)

REGISTER_RECORD(WorldViewManager::RoomLook, cloth, noRewardTint, view, skyTint)

const WorldViewManager::RoomLook& WorldViewManager::LookOf(const std::string& worldId) const
{
    // Ids are the positions counted from 1, as text: "3" finds m_rooms[2], while "03" matches
    // nothing.
    for (size_t i = 0; i < m_rooms.size(); ++i)
        if (worldId == std::to_string(i + 1))
            return m_rooms[i];
    LogError("There is no room " + worldId);
    // Even this fallback needs one configured room; with an empty list it throws.
    return m_rooms.at(0);
}

const TemplatePointer& WorldViewManager::TileOf(const RummySitAndGoMatch& offer) const
{
    // Decided before the check for playable variants, so an offer of coins for points gets a tile
    // whatever its variant. With stars it uses the ordinary sit-and-go tile.
    if (IsCoinsForPoints(offer.subVariant))
        return offer.IsStarsMatch() ? sitAndGoTableTemplate : c4PTableTemplate;
    if (!IsPlayable(offer.variant))
        throw Error("unimplemented variant type for Gin");
    return sitAndGoTableTemplate;
}

void WheelView::SetWheel(SpritePointer sprite1, SpritePointer sprite2, SpritePointer sprite3)
{
    const std::array sprites{std::move(sprite1), std::move(sprite2), std::move(sprite3)};
    for (size_t i = 0; i < sprites.size(); ++i) {
        // Throws if the component has fewer than three icons assigned.
        const auto& icon = m_icons.at(i);
        icon->SetSprite(sprites[i]);
        icon->SetNativeSize();
        icon->Object()->SetLocalScale(1);
    }
}

}
