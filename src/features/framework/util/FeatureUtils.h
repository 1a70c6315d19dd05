#pragma once

#include "engine/ui/Button.h"
#include "features/framework/util/Events.h"

namespace features::framework {

// Draws an object above everything else on its screen for as long as it exists.
class PulledUI {
public:
    explicit PulledUI(const Ref<SceneObject>& object);
    ~PulledUI();
    PulledUI(const PulledUI&) = delete;

private:
    Ref<Component> m_canvas;
};

// Small jobs that many views of the features have.
class FeatureUtils {
public:
    static void DestroyChildren(const Ref<SceneObject>& parent);

    // Runs the action at the next click only, besides what the button does anyway.
    static void AddSingleUseListener(const Ref<ui::Button>& button, std::function<void()> onClick)
    {
        Events::AddOnce(button->OnClick, std::move(onClick));
    }
    // Ends with the click, or after this time.
    static Task<> WaitForClick(Event<>& click, double maxWaitTime);

    // Lifts an object above everything else on the screen until the result is dropped, so that an
    // introduction can darken the rest.
    static std::shared_ptr<const PulledUI> PullUIForFtue(const Ref<SceneObject>& object)
    {
        return std::make_shared<const PulledUI>(object);
    }

    // Returns whether the position of an object is on the screen.
    static bool IsUIFullyInsideCanvas(const Ref<SceneObject>& object);

    // Returns the tag that shows an image of a sheet inside a rich text.
    static std::string GetSpriteStringTag(std::string_view sheet, int index)
    {
        return Format("<sprite=\"{0}\" index={1}>", sheet, index);
    }
};

}
