// More components with one small purpose, for templates and clips to put on any object.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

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
