/*
 * Loads a bundle through the asset manager and returns the first of its views.
 */
#include "dormant/features/framework/content/LoadGameObject.h"

namespace features::framework {

Task<TemplatePointer> LoadGameObjectFromAssetBundle(Ref<TollgroveRemoteAssetManager> assets, std::string path,
                                                    FetchOptions options)
{
    const auto loaded = co_await assets->LoadAssetBundle(path, "1", options);
    // An empty list stands in for a bundle that failed to load, which leads to null below.
    const auto views = loaded.assetBundle ? loaded.assetBundle->Views() : std::vector<TemplatePointer>();
    co_return views.empty() ? nullptr : views.front();
}

}
