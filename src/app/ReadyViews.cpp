#include "app/ReadyViews.h"

#include "common/popups/FindView.h"
#include "engine/scene/SceneLoader.h"

namespace app {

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
    for (const engine::ClassInfo* popup : common::ClassesOpenedByType()) {
        co_await engine::NextFrame();
        m_popups.push_back(common::FindView(popup->shortName));
    }
}

}
