#pragma once

#include "cardGames/cards/CardsList.h"

// Short names for the card types, for the whole rummy layer.
namespace rummy {

}
