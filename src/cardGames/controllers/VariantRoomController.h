#pragma once

#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/scene/Component.h"

#include <string_view>

namespace cardGames::controllers {

// Shows one open table of the variant room at a time.
class VariantRoomController final : public engine::Component,
                                    public engine::SingleInstance<VariantRoomController> {
    COMPONENT(VariantRoomController)

public:
    // Its children are the open tables, each named after its marketing zone.
    void SetData(engine::Ref<engine::SceneObject> openTableContainer);
    // False if there is no such table; then none is in sight.
    bool FireInvokeForItem(std::string_view iZoneId);

    engine::Event<> OnSelectedItem; // before another table is shown

private:
    static constexpr float OFFSET_OUT = 10000; // out of sight

    engine::Ref<engine::SceneObject> m_openTableContainer;
};

}
