#include "rummy/services/HostedFeature.h"

#include "common/popups/PopupBase.h"
#include "common/popups/PopupManager.h"

namespace rummy {

const HostedFeature* HostedFeature::OnTop()
{
    const auto popups = PopupManager::Instance();
    const auto base = popups ? popups->GetBasePopup() : nullptr;
    for (const MetaType& name : all.Keys()) {
        const HostedFeature* feature = all.Find(name);
        if (base && feature->controller && feature->controller->Screen() == base->Object())
            return feature;
    }
    return nullptr;
}

Ref<SceneObject> HostedFeature::CounterOnTop(GoodsListType kind)
{
    const HostedFeature* feature = OnTop();
    return feature && feature->counterOf ? feature->counterOf(kind) : nullptr;
}

}
