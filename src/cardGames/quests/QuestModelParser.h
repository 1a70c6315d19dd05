#pragma once

#include "cardGames/quests/Quest.h"

#include "engine/data/Json.h"

namespace cardGames {

// Reads the replies of the quests' service.
class QuestModelParser {
public:
    // A quest that can't be parsed is logged, and ends the list.
    static std::shared_ptr<QuestsList> ParseQuestsData(const Json& quests);
    static std::shared_ptr<Quest> ParseQuest(const Json& json);
    static EndGameQuestData ParseEndGameQuestData(const Json& reply);
    // Returns an empty list if no quest is active.
    static std::vector<QuestBoostAward> ParseQuestForGame(const Json& reply);
};

}
