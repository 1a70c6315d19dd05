#pragma once

#include "features/framework/comm/MMessage.h"
#include "features/picker/PickerModel.h"

namespace features::picker {

// The picker as a game server could send it, for a host that carries its features' traffic there. The card
// game asks the picker's service instead.
struct PickerParser {
    static PickerPlanModel ParsePlanCommand(const MMessage& message);             // "P1"
    static AwardDataModel ParseAwardCommand(const MMessage& message);             // "P2"
    static TablePlanConfigModel ParseTableConfiguration(const MMessage& message); // "P3"
    static PickerProgressModel ParseProgressCommand(const MMessage& message);     // "P4"
    static int ParseNotifyAwardedPickersCommand(const MMessage& message);         // "P5"
    static PickerActionModel ParseOpenBoxCommand(const MMessage& message);        // "P6"
    static TollgroveGoodsList ParseCollectPrizeCommand(const MMessage& message);  // "P7"
};

}
