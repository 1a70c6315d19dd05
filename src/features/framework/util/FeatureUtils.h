#pragma once

#include "engine/ui/Button.h"

namespace features::framework {

// Small jobs that many views of the features have.
class FeatureUtils {
public:
    static void DestroyChildren(const Ref<SceneObject>& parent);

    // Runs the action at the next click only, besides what the button does anyway.
    static void AddSingleUseListener(const Ref<ui::Button>& button, std::function<void()> onClick);
    // Ends with the click, or after this time.
    static Task<> WaitForClick(Event<>& click, double maxWaitTime);

    // Returns whether the position of an object is on the screen.
    static bool IsUIFullyInsideCanvas(const SceneObject& object);

    // Returns the tag that shows an image of a sheet inside a rich text.
    static std::string GetSpriteStringTag(std::string_view sheet, int index)
    {
        return Format("<sprite=\"{0}\" index={1}>", sheet, index);
    }
};

// Lifts an object above everything else on the screen for as long as it exists, so that an introduction can
// darken the rest.
class PulledUI {
public:
    explicit PulledUI(const Ref<SceneObject>& object);
    ~PulledUI();
    PulledUI(const PulledUI&) = delete;

private:
    Ref<Component> m_canvas;
};

}
