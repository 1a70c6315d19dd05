#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace common {

class ScreensManager;

using ScreenClosedDelegate = std::function<void()>;

// The base of views that fill the screen, one at a time. They open and close without animation.
class ScreenBase : public Component {
    COMPONENT(ScreenBase)

public:
    virtual void OnClose() {} // of the child "CloseButton"
    virtual void Show(ScreensManager* manager, ScreenClosedDelegate closeDelegate);
    virtual void OnBack() {}
    virtual void Close();

protected:
    void OnFirstFrame() override;
    void OnDisabled() override;

    Ref<ScreensManager> m_manager;

private:
    ScreenClosedDelegate m_closeDelegate;
};

}
