#pragma once

#include "common/startup/Milestone.h"

namespace common {

// Posts the milestones of a start to the funnel's backend, which shows where starts stop. Each milestone is
// posted at most once in a run, and nothing is retried.
class LoaderTrackerController final
    : public Component,
      public SingleInstance<LoaderTrackerController, engine::InstancePolicy::FirstStays> {
    COMPONENT(LoaderTrackerController)

public:
    // The preference that is 1 once the lobby has been entered on this device.
    static constexpr const char* seenLobbyKey = "LoaderTracking_seen_lobby";
    static bool HasSeenLobby();

    // Ignores a milestone that is not beyond the last one.
    void TrackLoaderEvent(Milestone milestone);

private:
    int m_lastEventId = 0;
};

}
