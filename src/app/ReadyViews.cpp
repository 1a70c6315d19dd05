#include "app/ReadyViews.h"

#include "common/popups/FindView.h"
#include "engine/scene/SceneLoader.h"
#include "features/framework/host/ContentContainers.h"

namespace app {

namespace {

// The classes whose views are found by their names: popups, overlays, and the containers that list the views
// of a feature.
std::vector<const engine::ClassInfo*> ClassesWithViews()
{
    const auto& popups = common::ClassesOpenedByType();
    std::vector<const engine::ClassInfo*> classes(popups.begin(), popups.end());
    const std::type_info& container = typeid(features::framework::TollgroveContentContainerBase);
    for (const engine::ClassInfo* type : engine::ClassInfo::All())
        if (type->IsA(container) && *type->type != container)
            classes.push_back(type);
    return classes;
}

}

ReadyViews::ReadyViews()
{
    Read();
}

engine::Task<> ReadyViews::Read()
{
    // One file a frame is slow enough for the loader's animation, and fast enough to end before the lobby.
    for (const std::string& scene : engine::SceneLoader::Names()) {
        co_await engine::NextFrame();
        engine::SceneLoader::KeepReady(scene);
    }
    for (const engine::ClassInfo* type : ClassesWithViews()) {
        co_await engine::NextFrame();
        m_views.push_back(common::FindView(type->shortName));
    }
}

}
