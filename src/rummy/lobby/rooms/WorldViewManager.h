#pragma once

namespace rummy {

class RummySitAndGoMatch;

// Holds the templates and the art from which the lobby and marketing views build their tables.
class WorldViewManager final : public Component,
                               public SingleInstance<WorldViewManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(WorldViewManager)

public:
    // How the tiles of one room look.
    struct RoomLook {
        static const engine::MemberLists& Members();

        SpritePointer cloth;
        engine::Colour noRewardTint;
        SpritePointer view; // of the fell behind the room
        engine::Colour skyTint;
    };

    // An unknown room is logged and looks like the first, so that its tables can still be played.
    const RoomLook& LookOf(const std::string& worldId) const;
    // Throws an Error for a variant that has no tile.
    const TemplatePointer& TileOf(const RummySitAndGoMatch& offer) const;

    TemplatePointer lobbyTabTemplate;
    TemplatePointer sitAndGoTableTemplate;
    TemplatePointer c4PTableTemplate;
    TemplatePointer multimetaRewardView;
    TemplatePointer smallOpenTable;

private:
    std::vector<RoomLook> m_rooms;
};

// Shows three icons at their own sizes.
class WheelView final : public Component {
    COMPONENT(WheelView)

public:
    void SetWheel(SpritePointer sprite1, SpritePointer sprite2, SpritePointer sprite3);

private:
    std::vector<Ref<ui::Image>> m_icons;
};

}
