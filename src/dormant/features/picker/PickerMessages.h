#pragma once

#include "features/framework/comm/MMessage.h"
#include "features/picker/PickerModel.h"

namespace features::picker {

struct CollectedPrize {
    PrizeType type = PrizeType::Tier;
    TollgroveGoodsList goods{};
};

// Pickers that a match has earned.
struct AwardedPickers {
    int amount = 0;
    std::string sessionId{}; // of the player's visit to the picker, if there is one
};

// The picker as a game server could send it, for a host that carries its features' traffic there. The card
// game asks the picker's service instead.
struct PickerParser {
    static PickerPlanModel ParsePlanCommand(const MMessage& message);                // "P1"
    static AwardDataModel ParseAwardCommand(const MMessage& message);                // "P2"
    static TablePlanConfigModel ParseTableConfiguration(const MMessage& message);    // "P3"
    static PickerProgressModel ParseProgressCommand(const MMessage& message);        // "P4"
    static AwardedPickers ParseNotifyAwardedPickersCommand(const MMessage& message); // "P5"
    static PickerActionModel ParseOpenBoxCommand(const MMessage& message);           // "P6"
    static CollectedPrize ParseCollectPrizeCommand(const MMessage& message);         // "P7"
    static std::string
    ParseCloseLoungeCommand(const MMessage& message); // "P8"; returns the visit's session id
};

}
