#pragma once

#include "engine/scene/Singleton.h"

namespace common {

// The base of the game's singleton controllers. One that was destroyed is not created again.
template <class T>
using SingletonBehaviour = engine::Singleton<T, true>;

}
