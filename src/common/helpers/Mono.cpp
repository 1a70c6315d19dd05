/*
 * Configures the engine's ticker with Stopped::Advanced and console output, and registers it as a
 * component.
 */
#include "common/helpers/Mono.h"

#include "engine/scene/Members.h"

namespace common::helpers {

REGISTER_COMPONENT(Ticker)

void Ticker::Describe(engine::Members<Ticker>&) {}

Ticker::Ticker() : engine::Ticker(engine::TimerManager::Stopped::Advanced, engine::console::Write) {}

}
