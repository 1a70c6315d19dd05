#pragma once

#include "engine/scene/Task.h"
#include "engine/scene/Template.h"

namespace app {

// Reads the files of the scenes, popups and features in the first seconds of a run, while the loader waits
// anyway, and keeps what it has read. Opening a screen then takes no time for that.
class ReadyViews : public engine::Owner {
public:
    ReadyViews();

private:
    engine::Task<> Read();

    std::vector<std::shared_ptr<const engine::Template>> m_views;
};

}
