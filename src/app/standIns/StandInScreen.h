#pragma once

#include "engine/scene/SceneObject.h"

#include <string_view>

namespace app {

// A view that a stand-in lays over the whole game, as the screen of another program would. The game gets
// neither clicks nor the back key while it exists.
class StandInScreen {
public:
    explicit StandInScreen(std::string_view view);
    StandInScreen(const StandInScreen&) = delete;
    StandInScreen& operator=(const StandInScreen&) = delete;
    ~StandInScreen();

    engine::SceneObject* operator->() const { return &*m_root; }

private:
    engine::Ref<engine::SceneObject> m_root;
};

}
