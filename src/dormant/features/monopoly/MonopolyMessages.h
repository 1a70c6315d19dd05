#pragma once

#include "features/framework/comm/MMessage.h"
#include "features/monopoly/MonopolyModel.h"

namespace features::monopoly {

// The board game as a game server could send it, for a host that carries its features' traffic there. The
// card game asks the board game's service instead.
struct MonopolyParser {
    static MonopolyPlanModel ParsePlanCommand(const MMessage& message);                   // "Q1"
    static AwardDataModel ParseAwardItemsCommand(const MMessage& message);                // "Q2"
    static MonopolyProgressModel ParseProgressCommand(const MMessage& message);           // "Q4"
    static MonopolyRollDiceModel ParseMonopolyRollDiceCommand(const MMessage& message);   // "Q5"
    static TollgroveGoodsList ParseCollectPrizeCommand(const MMessage& message);          // "Q6"
    static MonopolyGoCollectModel ParseMonopolyGoCollectCommand(const MMessage& message); // "Q7"
};

}
