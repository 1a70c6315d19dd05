#pragma once

#include "dormant/common/base/Mono.h"

namespace common {

using Timer = engine::TimerOn<Mono>;

}
