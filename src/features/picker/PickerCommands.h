#pragma once

#include "features/picker/PickerModel.h"
#include "foundation/Query.h"

namespace features::picker {

// The requests to the picker's service.
struct PickerCommands {
    static Query<PickerPlanModel> GetActivePlans();
    static Query<PickerProgressModel> GetUserPlanProgress();
    static Query<TablePlanConfigModel> GetInGameConfigurations();
    static Query<PickerActionModel> OpenBox(int boxIndex, int multiplier);
    static Query<TollgroveGoodsList> CollectPrize(PrizeType type);

    // For testers. Each changes the player's progress on the server.
    static Query<bool> Cheat(const std::string& command, const Json& body);
};

}
