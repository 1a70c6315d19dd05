#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// Base of popups that ask the player something. A button runs its action, and then the popup closes.
class AnsweredPopup : public PopupBase {
    COMPONENT(AnsweredPopup)

public:
    using Action = Callback<>;

    void Show(PopupManager* manager) override;

    // Set for a popup that is shown above the queue. The code that created it must also remove it.
    bool isOverPopups = false;

protected:
    void OnCreated() override;
    // Only the first click counts.
    void Answer(const Action& action);
    void SetHeight(float height);

    Ref<SceneObject> m_rectTransform; // the panel; this object without one

private:
    bool m_isClicking = false;
};

}
