#pragma once

#include "cardGames/services/CardGamesStateController.h"

#include "engine/data/Preferences.h"

namespace cardGames {

// What is stored for the player about the topical events.
struct TopicalStoredValues {
    // The points that the panel at the table has shown last.
    static int64_t GetActiveTopicalProgress(int topicalId)
    {
        return engine::data::Preferences::Instance().Long(ProgressKey(topicalId));
    }
    static void SetActiveTopicalProgress(int topicalId, int64_t points)
    {
        engine::data::Preferences::Instance().Set(ProgressKey(topicalId), points);
    }
    static void ForgetActiveTopicalProgress(int topicalId)
    {
        engine::data::Preferences::Instance().Delete(ProgressKey(topicalId));
    }

private:
    static std::string ProgressKey(int topicalId)
    {
        return StateController::Instance()->OfPlayer("TopicalProgress_" + std::to_string(topicalId));
    }
};

}
