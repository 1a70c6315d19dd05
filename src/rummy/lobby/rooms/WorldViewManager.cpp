#include "rummy/lobby/rooms/WorldViewManager.h"

#include "common/base/Log.h"

namespace rummy {

REGISTER_COMPONENT(WorldViewManager)
REGISTER_COMPONENT(WheelView)

void WorldViewManager::RoomLook::Describe(Members<RoomLook>& members)
{
    members.Field("cloth", &RoomLook::cloth).Field("noRewardTint", &RoomLook::noRewardTint);
}

void WorldViewManager::Describe(Members<WorldViewManager>& members)
{
    members.Field("lobbyTab_template", &WorldViewManager::lobbyTab_template)
        .Field("sit_and_go_table_template", &WorldViewManager::sit_and_go_table_template)
        .Field("C4P_table_template", &WorldViewManager::C4P_table_template)
        .Field("MultimetaRewardView", &WorldViewManager::MultimetaRewardView)
        .Field("SmallOpenTable", &WorldViewManager::SmallOpenTable)
        .Field("rooms", &WorldViewManager::m_rooms);
}

const WorldViewManager::RoomLook& WorldViewManager::LookOf(const std::string& worldId) const
{
    for (size_t i = 0; i < m_rooms.size(); ++i)
        if (worldId == std::to_string(i + 1))
            return m_rooms[i];
    LogError("unsupported/unknown room id parsed");
    return m_rooms.at(0);
}

void WheelView::Describe(Members<WheelView>& members)
{
    members.Field("m_icons", &WheelView::m_icons);
}

void WheelView::SetWheel(SpritePointer sprite1, SpritePointer sprite2, SpritePointer sprite3)
{
    const std::array sprites{std::move(sprite1), std::move(sprite2), std::move(sprite3)};
    for (size_t i = 0; i < sprites.size(); ++i) {
        const auto& icon = m_icons.at(i);
        icon->SetSprite(sprites[i]);
        icon->SetNativeSize();
        icon->Object()->SetLocalScale(1);
    }
}

}
