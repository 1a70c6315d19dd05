#pragma once

namespace engine {

// The real program calls this once. Until then the work is done inside the call, because tests and scripts
// have to be repeatable.
void StartBackground();
bool IsBackgroundStarted();

// Whether any of this work is unfinished. Frames that are stepped faster than the clock have to wait for it.
bool IsBackgroundBusy();

// Counts one piece of work on the main thread, from its start until its result has arrived.
class BackgroundWork {
public:
    BackgroundWork();
    ~BackgroundWork();
    BackgroundWork(const BackgroundWork&) = delete;
    BackgroundWork& operator=(const BackgroundWork&) = delete;
};

}
