#include "app/ReadyViews.h"

#include "common/popups/FindView.h"
#include "engine/scene/SceneLoader.h"
#include "features/framework/host/ContentContainers.h"

namespace app {

namespace {

constexpr double firstScreen = 0.25;                 // seconds, in which the loader's own images arrive
constexpr std::chrono::milliseconds longestShare(2); // of a frame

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
    co_await engine::Seconds(firstScreen);
    for (const std::string& scene : engine::SceneLoader::Names()) {
        co_await engine::NextFrame();
        engine::SceneLoader::KeepReady(scene);
    }
    // Small files share a frame, so that all of them are read before the lobby appears.
    std::optional<std::chrono::steady_clock::time_point> frameStart;
    for (const engine::ClassInfo* type : ClassesWithViews()) {
        if (!frameStart || std::chrono::steady_clock::now() - *frameStart > longestShare) {
            co_await engine::NextFrame();
            frameStart = std::chrono::steady_clock::now();
        }
        m_views.push_back(common::FindView(type->shortName));
    }
}

}
