/*
 * Keeps the start flag and the count of unfinished work in plain variables, which only the main
 * thread may touch.
 */
#include "engine/core/Background.h"

namespace engine {

namespace {

bool isStarted = false;
int unfinished = 0;

}

void StartBackground()
{
    isStarted = true;
}

bool IsBackgroundStarted()
{
    return isStarted;
}

bool IsBackgroundBusy()
{
    return unfinished > 0;
}

BackgroundWork::BackgroundWork()
{
    ++unfinished;
}

BackgroundWork::~BackgroundWork()
{
    --unfinished;
}

}
