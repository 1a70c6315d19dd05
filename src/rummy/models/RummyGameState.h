#pragma once

#include "engine/core/Enum.h"

#include <cstdint>

namespace rummy {

enum class RummyGameState : std::int32_t {
    Initial, // nothing dealt yet
    Deal,
    WaitingForAck, // the player has moved, and the server has not answered yet
    PlayerPass,    // gin: the player may take the face-up card or pass
    OppoPass,
    PlayerTurnDraw,
    PlayerTurnDrawToDiscard, // Rummy 51: the player drags the card just drawn
    PlayerTurnDiscard,       // the player has drawn, and must discard, knock or lay melds
    OppoTurnDraw,
    OppoTurnDiscard,
    EndRound,
    EndGame,
};
ENUM_NAMES(RummyGameState, Initial, Deal, WaitingForAck, PlayerPass, OppoPass, PlayerTurnDraw,
           PlayerTurnDrawToDiscard, PlayerTurnDiscard, OppoTurnDraw, OppoTurnDiscard, EndRound, EndGame)

}
