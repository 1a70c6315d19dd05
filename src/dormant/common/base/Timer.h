#pragma once

#include "common/base/Mono.h"

namespace common {

using Timer = engine::TimerOn<Mono>;

}
