#include "engine/core/Background.h"

namespace engine {

namespace {

bool isStarted = false;

}

void StartBackground()
{
    isStarted = true;
}

bool IsBackgroundStarted()
{
    return isStarted;
}

}
