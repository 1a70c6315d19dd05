#pragma once

#include "cardGames/quests/Quest.h"

#include "engine/data/Json.h"

namespace cardGames {

// Reads the replies of the quests' service.
class QuestModelParser {
public:
    // A quest that can't be parsed is logged, and ends the list.
    static std::vector<std::shared_ptr<Quest>> ParseQuestsData(const Json& quests);
    static std::shared_ptr<Quest> ParseQuest(const Json& json);
    static EndGameQuestData ParseEndGameQuestData(const Json& reply);
    // The momentum of the active quest counts for all awards of a match.
    static std::vector<QuestBoostAward> ParseQuestForGame(const Json& reply, const Quest& active);
};

}
