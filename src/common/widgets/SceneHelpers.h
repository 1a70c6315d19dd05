// Components with one small purpose, for templates and clips to put on any object.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

#include <functional>
#include <string>

namespace common {

// Logs when its object is enabled and disabled.
class EnableDisableDebug final : public Component {
    COMPONENT(EnableDisableDebug)

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// Covers the screen behind an open menu and takes the clicks beside it. Each of them logs the window's mode.
class FullScreenButton final : public ui::Button {
    COMPONENT(FullScreenButton)

public:
    void OnPointerDown(const ui::PointerEventPointer& event) override;
    void OnPointerClick(const ui::PointerEventPointer& event) override;
};

// Makes the object of a background at least as high as the screen: a narrow window is higher than the art.
class ReachesTop final : public Component {
    COMPONENT(ReachesTop)

protected:
    void OnFirstFrame() override;

private:
    void Fit();

    float m_height = 0; // in its template
};

class SetSiblingLast final : public Component {
    COMPONENT(SetSiblingLast)

public:
    void SetSiblings() { Object()->SetLastSibling(); }
};

// The clip between two pages of the store calls it when the new page may be built.
class GemStoreAnimationEvent final : public Component {
    COMPONENT(GemStoreAnimationEvent)

public:
    void InjectDataNow();

    std::function<void()> onAnimationEnd;
};

// Tells the topical event that a prize has been collected.
class IsAnimationOver final : public Component {
    COMPONENT(IsAnimationOver)

public:
    void OnAnimationEnd();

    static inline Event<> IsCollectAnimationOver;
};

// Holds a note for readers of the template.
class EditorSpacer final : public Component {
    COMPONENT(EditorSpacer)

protected:
    void OnCreated() override { Destroy(); }

private:
    std::string m_note;
};

// Arranges all its children on an arc whose middle is straight above its object.
class CurvedHorizontalLayout final : public Component {
    COMPONENT(CurvedHorizontalLayout)

public:
    float radius = 5;
    float angle = 90; // degrees, from the first child to the last

protected:
    void OnFrame() override;
};

// Destroys its object after some seconds of game time.
class DestroyObj final : public Component {
    COMPONENT(DestroyObj)

protected:
    void OnFrame() override;

private:
    double m_timer = 0.5;
};

class DestroyGameObject final : public Component {
    COMPONENT(DestroyGameObject)

public:
    void SelfDestruct() { Object()->Destroy(); }
};

// Lays its object out before it is drawn, for code that needs the positions by then.
class LayoutRebuild final : public Component {
    COMPONENT(LayoutRebuild)

public:
    void ForceUpdate();

protected:
    void OnFirstFrame() override { ForceUpdate(); }
};

// Hides particles whose position has become NaN.
class ParticleNaNcheck final : public Component {
    COMPONENT(ParticleNaNcheck)

protected:
    void OnFirstFrame() override;
};

}
