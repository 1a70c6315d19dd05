/*
 * Registers the ticker component and gives its base the console for output.
 */
#include "dormant/common/base/Mono.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(Ticker)

Ticker::Ticker() : engine::Ticker(engine::TimerManager::Stopped::Advanced, engine::console::Write) {}

}
