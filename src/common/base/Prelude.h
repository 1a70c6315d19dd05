// The build precompiles this header and puts it in front of every file of the game's layers. Each layer
// sees the engine's short names and everything in the layers below it without a qualifier.
#pragma once

#include "engine/standard.h"

#include "engine/Aliases.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace common {
using namespace engine::aliases;
}
namespace cardGames {
using namespace common;
}
namespace rummy {
using namespace cardGames;
}
namespace qa {
using namespace rummy;
}
