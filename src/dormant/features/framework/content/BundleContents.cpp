/*
 * Reads the texts by language from a skin's bundle, and loads bundles to take their first view.
 */
#include "dormant/features/framework/content/BundleContents.h"

#include "dormant/features/framework/util/TextTools.h"
#include "engine/data/Xml.h"

namespace features::framework {

BundleTextMap BundleTextMap::Read(const engine::content::Bundle& bundle)
{
    BundleTextMap map;
    const auto text = bundle.Text("BundleTextMap");
    if (!text)
        return map;
    // Ampersands are encoded before parsing, since a bare one isn't valid XML.
    const auto root = engine::data::ParseXml(TextTools::EncodeAmp(*text), bundle.Name());
    for (const auto& group : root.children)
        for (const auto& key : group.children)
            if (const auto *language = key.Find("lang"), *words = key.Find("text"); language && words)
                map.texts[*language] = *words;
    return map;
}

Task<TemplatePointer> LoadGameObjectFromAssetBundle(Ref<TollgroveRemoteAssetManager> assets, std::string path,
                                                    FetchOptions options)
{
    const auto loaded = co_await assets->LoadAssetBundle(path, "1", options);
    // A missing bundle counts as one without views, so both give null.
    const auto views = loaded.assetBundle ? loaded.assetBundle->Views() : std::vector<TemplatePointer>();
    co_return views.empty() ? nullptr : views.front();
}

}
