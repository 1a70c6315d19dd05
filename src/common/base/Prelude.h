// The build precompiles this header and puts it in front of every file above the engine. Each layer sees the
// engine's short names and everything in the layers below it without a qualifier. Only the framework is
// apart: many of its names occur in the game too, so the game's layers name it, as in features::MMessage.
#pragma once

#include "engine/standard.h"

#include "engine/Aliases.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace foundation {
using namespace engine::aliases;
}
// Each feature module has a namespace in here, such as features::bingo, and so sees the framework.
namespace features {
namespace framework {
}
using namespace foundation;
using namespace framework;
}
namespace common {
using namespace foundation;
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
namespace kits {
using namespace rummy;
}
