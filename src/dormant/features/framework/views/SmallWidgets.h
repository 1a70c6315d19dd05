#pragma once

#include "engine/motion/Animator.h"
#include "engine/sound/SoundClip.h"
#include "features/framework/host/TollgroveBaseFeature.h"
#include "features/framework/views/EnterExitViews.h"

#include <map>

namespace features::framework {

class AnimatorStates {
public:
    // Returns false, with a log message, if the animator can't play the state.
    static bool TryPlayAnimation(const Ref<motion::Animator>& animator, const std::string& animationState,
                                 int stateLayer = 0);
    // Returns the seconds until the present pass of the current state ends.
    static double GetCurrentStateRemainingAnimationTime(const Ref<motion::Animator>& animator, int layer = 0);
};

// Runs through a list of sprites on the image of its object.
class DynamicAnimation final : public Component {
    COMPONENT(DynamicAnimation)

public:
    void SetImages(std::vector<SpritePointer> sprites) { m_sprites = std::move(sprites); }

protected:
    void OnEnabled() override { m_cycle = Cycle(); }

private:
    Routine Cycle();

    std::vector<SpritePointer> m_sprites;
    double m_frameDuration = 0.05;
    Routine m_cycle;
};

// Fills the labels of a feature's explanation with its translated texts, "info_1", "info_2" and so on.
class FeatureLocalizationView final : public Component, public IBaseFeatureReceiver {
    COMPONENT(FeatureLocalizationView)

public:
    void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) override;

private:
    std::string m_prefix;
    std::vector<Ref<ui::LabelBase>> m_texts;
};

// Holds sounds that code finds by their names.
class FeatureSoundsHolder final : public Component {
    COMPONENT(FeatureSoundsHolder)

public:
    std::map<std::string, engine::sound::ClipPointer> AudioClips() const; // the first of each name

private:
    std::vector<engine::sound::ClipPointer> m_audioClips;
};

// Comes in and leaves by turns.
class ToggledView final : public BaseEnterExitAnimatedView {
    COMPONENT(ToggledView)

public:
    Task<> ToggleAnimation(); // ends with the animation
};

}
