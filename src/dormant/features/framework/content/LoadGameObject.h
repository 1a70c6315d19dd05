#pragma once

#include "features/framework/content/TollgroveRemoteAssetManager.h"

namespace features::framework {

// Loads a bundle that holds a single view. The result is null after a failure.
Task<TemplatePointer> LoadGameObjectFromAssetBundle(Ref<TollgroveRemoteAssetManager> assets, std::string path,
                                                    FetchOptions options = {});

}
