#pragma once

#include "engine/bundles/Bundle.h"
#include "features/framework/content/TollgroveRemoteAssetManager.h"

#include <map>

namespace features::framework {

// The texts of a skin's bundle, one for each language code.
struct BundleTextMap {
    static BundleTextMap Read(const engine::content::Bundle& bundle); // empty if the bundle has none

    std::map<std::string, std::string> texts;
};

// Loads a bundle that holds a single view. The result is null after a failure.
Task<TemplatePointer> LoadGameObjectFromAssetBundle(Ref<TollgroveRemoteAssetManager> assets, std::string path,
                                                    FetchOptions options = {});

}
