/*
 * Builds the root object of the services and keeps it across scenes.
 */
#include "app/Services.h"

#include "engine/content/Assets.h"

namespace app {

using engine::Template;

engine::Ref<engine::SceneObject> CreateServices()
{
    const auto services = Template::Make("Services");
    services->KeepAcrossScenes();
    // The empty folder is views itself, whose template is the root already.
    for (const std::string& folder : engine::content::ListAssets("views", "Services.xml"))
        if (!folder.empty())
            Template::Make(folder + "Services", services);
    return services;
}

}
