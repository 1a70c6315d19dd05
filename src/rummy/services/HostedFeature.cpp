/*
 * Finds the registered feature whose screen is the base popup, and the object on that screen to
 * which goods of a kind belong.
 */
#include "rummy/services/HostedFeature.h"

#include "common/popups/PopupBase.h"
#include "common/popups/PopupManager.h"
#include "features/framework/views/GemCounter.h"

namespace rummy {

namespace {

Ref<PopupBase> BasePopup()
{
    const auto popups = PopupManager::Instance();
    return popups ? popups->GetBasePopup() : nullptr;
}

}

const HostedFeature* HostedFeature::OnTop()
{
    const auto base = BasePopup();
    for (const MetaType& name : all.Keys()) {
        const HostedFeature* feature = all.Find(name);
        // Compares the objects themselves, so a registered feature without a controller, or whose
        // screen is not the base popup, is passed over.
        if (base && feature->controller && feature->controller->Screen() == base->Object())
            return feature;
    }
    return nullptr;
}

Ref<SceneObject> HostedFeature::CounterOnTop(GoodsListType kind)
{
    // Gems skip the registry: a GemCounter below the base popup is enough.
    if (kind == GoodsListType::MiniGameGems) {
        const auto base = BasePopup();
        const auto counter = base ? base->Object()->GetBelow<features::framework::GemCounter>() : nullptr;
        return counter ? counter->Object() : nullptr;
    }
    const HostedFeature* feature = OnTop();
    return feature && feature->counterOf ? feature->counterOf(kind) : nullptr;
}

}
