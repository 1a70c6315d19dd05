/*
 * Finds the feature whose controller's screen is the popup manager's base popup. Without a
 * manager, a base popup or a match the answer is Undefined.
 */
#include "rummy/featureHost/HostedFeature.h"

#include "common/popups/PopupBase.h"
#include "common/popups/PopupManager.h"

namespace rummy {

HostedFeature::Feature HostedFeature::OnTop()
{
    const auto popups = PopupManager::Instance();
    const auto base = popups ? popups->GetBasePopup() : nullptr;
    for (const Feature feature : All.Keys()) {
        const auto& controller = All.Find(feature)->controller;
        if (base && controller && controller->Screen() == base->Object())
            return feature;
    }
    return Undefined;
}

}
