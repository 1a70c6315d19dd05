#pragma once

#include "engine/motion/Animator.h"
#include "features/framework/host/TollgroveBaseFeature.h"

namespace features::framework {

// A view that comes in and leaves with the states "Enter" and "Exit" of its animator. A new view is inside.
class BaseEnterExitAnimatedView : public Component {
    COMPONENT(BaseEnterExitAnimatedView)

public:
    // The tasks end with the animation.
    Task<> PlayEnterAnimation();
    Task<> PlayExitAnimation();
    // These do nothing if the view is there already, or if it is hidden.
    void TryPlayEnterAnimation();
    void TryPlayExitAnimation();

protected:
    enum class State { Inside, Outside };

    Ref<motion::Animator> m_anim;
    State m_state = State::Inside;

private:
    bool TryToMove(State state);
};

// Lets the clips of an animator act on its feature.
class FeatureAnimationTools final : public Component, public IBaseFeatureReceiver {
    COMPONENT(FeatureAnimationTools)

public:
    Event<int> OnEventAction; // carries the index that the clip has given
    Event<std::string> OnPlaySound;

    void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) override
    {
        m_baseFeature = baseFeature;
    }

    // Clips call these.
    void CallEventAction(int index) { OnEventAction.Raise(index); }
    void PlayFeatureSound(std::string sound) { m_baseFeature->PlaySound(sound); }
    void PlayBoundSound(std::string sound) { OnPlaySound.Raise(sound); }
    void DestroyThisObject() { Object()->Destroy(); }

private:
    Ref<TollgroveBaseFeature> m_baseFeature;
};

}
