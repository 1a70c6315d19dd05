/*
 * Sets up a lounge and the optional view outside it. SetUp hands the controller and the service
 * object to the views below the lounge, fills in the skin's images, and then does the same for the
 * external view. Both trees finally share one render texture, and the controller hears that the
 * lounge is finished.
 */
#include "features/framework/views/BaseLounge.h"

#include "engine/ui/Canvas.h"
#include "features/framework/content/FeatureImages.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/FastForward.h"

namespace features::framework {

REGISTER_COMPONENT(FeatureExternalViewCreator, m_externalViewTemplate)

void FeatureExternalViewCreator::SetBaseFeature(const Ref<TollgroveBaseFeature>&)
{
    // Without a template m_externalView stays null, and SetUp finishes the lounge without an
    // external view.
    if (!m_externalViewTemplate)
        return TollgroveLogger::Error("The screen has no template for its outer view");
    m_externalView = m_externalViewTemplate->Make();
}

void FeatureExternalViewCreator::OnDestroyed()
{
    if (m_externalView)
        m_externalView->Destroy();
}

void LoungeBase::SetUp(IBaseLoungeController& controller)
{
    // Set before anything else, because InjectReferences and the watcher below read it.
    m_baseController = &controller;
    Object()->Add<foundation::FastForward>()->Watch(
        [watched = m_baseController] { return watched && !watched->IsInteractable(); });
    InjectReferences(Object());
    OnNormalViewInjectReferencesFinish();
    const auto skin = controller.BaseFeature()->skin; // null if it could not be loaded
    if (skin)
        PopulateDynamicImages(Object(), skin);

    // Looked up only after the first InjectReferences, since FeatureExternalViewCreator makes its
    // view when it receives the service object.
    const auto creator = Object()->GetBelow<IExternalViewCreator>();
    const auto externalView = creator ? creator->ExternalView() : nullptr;
    if (!externalView)
        return OnLoungeFinished();
    InjectReferences(externalView);
    if (skin)
        PopulateDynamicImages(externalView, skin);
    UpdateRT(externalView);
}

void LoungeBase::InjectReferences(const Ref<SceneObject>& target)
{
    InjectController(target);
    for (const auto& receiver : target->GetAllBelow<IBaseFeatureReceiver>(true))
        receiver->SetBaseFeature(m_baseController->BaseFeature());
}

void LoungeBase::UpdateRT(const Ref<SceneObject>& externalView)
{
    const auto texture = std::make_shared<RenderTexture>();
    // The first receiver may move the external view into the lounge, so all are collected before.
    auto receivers = Object()->GetAllBelow<IRenderTextureReceiver>(true);
    std::ranges::copy(externalView->GetAllBelow<IRenderTextureReceiver>(true), std::back_inserter(receivers));
    for (const auto& receiver : receivers)
        receiver->SetRenderTexture(texture);
    OnLoungeFinished();
    // Not awaited: the lounge counts as finished even if it has no canvas above it yet.
    WaitForCanvas();
}

Task<> LoungeBase::WaitForCanvas()
{
    const auto hasCanvas = [this] { return bool(Object()->GetAbove<ui::Canvas>()); };
    co_await engine::Until(hasCanvas);
    OnCanvasInParentFound();
}

// An override that does not call this version keeps the news from the controller. The same holds
// for OnCanvasInParentFound.
void LoungeBase::OnLoungeFinished()
{
    m_baseController->OnLoungeFinish();
}

void LoungeBase::OnCanvasInParentFound()
{
    m_baseController->OnCanvasInParentFound();
}

}
