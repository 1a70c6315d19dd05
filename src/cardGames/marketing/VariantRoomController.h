#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <string_view>

namespace cardGames {

// Shows one open table of the variant room at a time.
class VariantRoomController final : public Component, public SingleInstance<VariantRoomController> {
    COMPONENT(VariantRoomController)

public:
    // Its children are the open tables, each named after its marketing zone.
    void SetData(Ref<SceneObject> openTableContainer);
    // Returns false, and shows no table, if there is no such table.
    bool FireInvokeForItem(std::string_view iZoneId);

    Event<> OnSelectedItem; // before another table is shown

private:
    static constexpr float offsetOut = 10000; // out of sight

    Ref<SceneObject> m_openTableContainer;
};

}
