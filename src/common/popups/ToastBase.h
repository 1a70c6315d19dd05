#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

#include <optional>
#include <string>

namespace engine::ui {
class CanvasGroup;
class RichLabel;
}
namespace common {

class ToastManager;

// A short message over the screen. Its manager sets it up, shows it and closes it.
class ToastBase : public Component {
    COMPONENT(ToastBase)

public:
    // One line, as wide as its text.
    void AutoSetup(const std::string& text, const std::optional<Vector3>& position = {});
    // Several lines. Without a height, the template's height is kept.
    void Setup(const std::string& text, float width, const std::optional<Vector3>& position = {},
               float height = 0);
    virtual void Show(ToastManager* manager);
    virtual void ShowImmediately(ToastManager* manager);
    virtual void PlayOpenAnimation();
    virtual void OnEnterAnimDone() {}
    virtual void Close();
    virtual void PlayCloseAnimation();
    virtual void OnExitAnimDone();
    virtual Vector3 GetPosition() const { return {0, 219, 0}; }

    const std::string& Text() const;
    void UpdateToastAlpha(float value);

protected:
    void OnCreated() override;

private:
    bool Begin(ToastManager* manager);
    void Grow(float scale, double seconds, motion::Ease ease, void (ToastBase::*whenDone)());

    Ref<ToastManager> m_manager;
    Ref<ui::CanvasGroup> m_canvasGroup;
    Ref<ui::RichLabel> m_text;
    Ref<SceneObject> m_plate; // behind the text, no larger than it needs
    motion::Tween m_growth;
    motion::Tween m_fading;
    bool m_undergoneSetup = false;
    bool m_isClosing = false;
};

}
