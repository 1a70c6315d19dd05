#pragma once

#include "features/framework/host/TollgroveBaseFeature.h"
#include "features/framework/views/RenderTexture.h"

namespace features::framework {

// What a lounge needs of its feature's controller.
class IBaseLoungeController {
public:
    virtual ~IBaseLoungeController() = default;

    virtual Ref<TollgroveBaseFeature> BaseFeature() const = 0;
    virtual void OnLoungeFinish() {}        // the lounge and its external view are ready
    virtual void OnCanvasInParentFound() {} // the lounge is on the screen
    virtual void ExitFeature() = 0;
    virtual bool IsInteractable() const { return true; } // false while something plays or the server is asked
};

// A view that gets its feature's controller when the lounge is set up.
template <class Controller>
class ILoungeModuleReceiver {
public:
    virtual ~ILoungeModuleReceiver() = default;
    virtual void SetModel(const Ref<Controller>& controller) = 0;
};

// Creates a view outside the lounge, such as a board with its own camera, which the lounge then shows.
class IExternalViewCreator {
public:
    virtual ~IExternalViewCreator() = default;
    virtual Ref<SceneObject> ExternalView() const = 0;
};

class FeatureExternalViewCreator : public Component,
                                   public IBaseFeatureReceiver,
                                   public IExternalViewCreator {
    COMPONENT(FeatureExternalViewCreator)

public:
    void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) override;
    Ref<SceneObject> ExternalView() const override { return m_externalView; }

protected:
    void OnDestroyed() override;

private:
    TemplatePointer m_externalViewTemplate;
    Ref<SceneObject> m_externalView;
};

// The part of a lounge that does not depend on its feature.
class LoungeBase : public Component {
protected:
    void SetUp(IBaseLoungeController& controller);

    // Hands the controller to the views below the target, and then the service object.
    void InjectReferences(const Ref<SceneObject>& target);
    virtual void InjectController(const Ref<SceneObject>& target) = 0;
    virtual void OnNormalViewInjectReferencesFinish() {}
    virtual void OnLoungeFinished();
    virtual void OnCanvasInParentFound();

private:
    void UpdateRT(const Ref<SceneObject>& externalView);
    Task<> WaitForCanvas();

    Ref<IBaseLoungeController> m_baseController;
};

// The main screen of a feature. It hands the controller and the service object to all views below it, and
// puts the skin's sprites into their images.
//
//     class BingoLounge final : public BaseLounge<BaseBingoController> { COMPONENT(BingoLounge) ... };
template <class Controller>
class BaseLounge : public LoungeBase {
public:
    void Init(const Ref<Controller>& controller)
    {
        m_controller = controller;
        SetUp(*controller);
    }

protected:
    void InjectController(const Ref<SceneObject>& target) override
    {
        for (const auto& module : target->GetAllBelow<ILoungeModuleReceiver<Controller>>(true))
            module->SetModel(m_controller);
    }

    Ref<Controller> m_controller;
};

}
