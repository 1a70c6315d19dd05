#pragma once

#include "common/helpers/Mono.h"

namespace common::helpers {

using Timer = engine::TimerOn<Mono>;

}
