#pragma once

#include <string_view>

namespace common {

// A view that a stand-in lays over the whole game, as the screen of another program would. The game gets
// neither clicks nor the back key while it exists.
class StandInScreen {
public:
    explicit StandInScreen(std::string_view view);
    StandInScreen(const StandInScreen&) = delete;
    StandInScreen& operator=(const StandInScreen&) = delete;
    ~StandInScreen();

    SceneObject* operator->() const { return &*m_root; }

private:
    Ref<SceneObject> m_root;
};

}
