#pragma once

#include "engine/ui/CanvasGroup.h"
#include "features/framework/host/PopupRef.h"

#include <optional>
#include <vector>

namespace features::framework {

// Hides the controls of a screen while something else plays over it.
class IUIFade {
public:
    virtual ~IUIFade() = default;

    // An object that stays visible while everything else is faded out.
    struct Exception {
        Ref<SceneObject> object;
        bool takesInput = false;
    };

    // A newer fade takes over from one that runs, whose task then ends at once. Without a duration, in
    // seconds, it lasts as long as the view says.
    virtual Task<> FadeOut(std::vector<Exception> exceptions = {}, std::optional<double> duration = {}) = 0;
    virtual Task<> FadeIn(std::optional<double> duration = {}) = 0;
};

class IUIFadeView final : public Component, public IUIFade {
    COMPONENT(IUIFadeView)

public:
    Task<> FadeOut(std::vector<Exception> exceptions = {}, std::optional<double> duration = {}) override;
    Task<> FadeIn(std::optional<double> duration = {}) override;

private:
    // The canvas group of an exception, and what it was like before.
    struct Lifted {
        Ref<ui::CanvasGroup> group;
        bool wasAdded;
        float alpha;
        bool takesInput;
        bool ignoresParents;
    };

    void Lift(const Exception& exception);
    void ReleaseExceptions();
    static void Fade(const Ref<ui::CanvasGroup>& group, float alpha, double seconds);
    // Returns whether the fade has ended without being replaced.
    Task<bool> WaitForFade(double seconds);

    std::vector<Ref<ui::CanvasGroup>> m_fadeGroups;
    double m_defaultFadeOutTime = 1;
    double m_defaultFadeInTime = 1;
    std::vector<Lifted> m_exceptions;
    int m_fades = 0;
};

}
