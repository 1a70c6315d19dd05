#pragma once

#include "engine/scene/Singleton.h"

namespace common {

// Base of the game's own controllers that exist once: one that has died is not replaced.
template <class T>
using SingletonBehaviour = engine::Singleton<T, true>;

}
