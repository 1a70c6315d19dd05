#pragma once

#include "engine/ui/CanvasGroup.h"
#include "features/framework/screen/FeatureController.h"

namespace features::framework {

// The base of the parts of a feature's screen. Each of them shows the controller's model by itself.
template <class Controller>
class FeaturePart : public Component, public ILoungeModuleReceiver<Controller> {
public:
    void SetModel(const Ref<Controller>& controller) final
    {
        m_controller = controller;
        m_model = controller->Model();
        OnModelSet();
    }

protected:
    virtual void OnModelSet() = 0; // follows the model's events, and shows it as it is

    void PlayAudioClip(const engine::sound::ClipPointer& clip, bool loop = false) const
    {
        m_controller->BaseFeature()->Host().sounds->PlayAudioClip(clip, loop);
    }

    void FillRow(const Ref<SceneObject>& row, const TollgroveGoodsList& goods) const
    {
        m_controller->BaseFeature()->FillRow(row, goods);
    }

    Ref<Controller> m_controller;
    decltype(std::declval<Controller&>().Model()) m_model;
};

// The base of a component that makes the controls of its canvas group unusable while the feature takes no
// input.
template <class Controller>
class FeatureLock : public FeaturePart<Controller> {
protected:
    void OnModelSet() override
    {
        const auto update = [this] {
            this->template Get<ui::CanvasGroup>()->SetInteractable(this->m_controller->IsInteractable());
        };
        this->m_controller->OnInteractableChanged.Add(this, update);
        update();
    }
};

}
