#pragma once

#include "engine/scene/Component.h"

namespace rummy {

// Writes the name of the running mission of players into the label beside it, or else that of the next one.
// The missions take turns, and their campaign's button names each ("title").
class MissionName final : public Component {
    COMPONENT(MissionName)

public:
    // Returns nullopt while no mission runs.
    static std::optional<std::string> OfRunning();
    // Returns "The mission" for one that has ended.
    static std::string Of(int missionId);

protected:
    void OnCreated() override;
    void OnEnabled() override { Show(); }

private:
    void Show();
};

}
