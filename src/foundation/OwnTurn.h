#pragma once

#include "engine/scene/Routine.h"

namespace foundation {

// A date such as midnight comes for all clients in the same second, and most of them rest in the lobby. Await
// this between such a date and the question to the server. Who has used the game in the last few minutes has
// his turn at once, and the others have theirs somewhere within a minute.
engine::Wait OwnTurn();

}
