#pragma once

#include "cardGames/quests/models/Quest.h"
#include "cardGames/topicals/models/Topical.h"

#include "engine/data/Json.h"

namespace cardGames::parsers {

// Reads the replies about quests, and those about the topical event in its older form.
class QuestModelParser {
    using Json = engine::data::Json;
    using Topical = topicals::models::Topical;

public:
    // A quest that can't be read ends the list, with a line in the log.
    static std::shared_ptr<quests::models::QuestsList> ParseQuestsData(const Json& quests);
    static std::shared_ptr<quests::models::Quest> ParseQuest(const Json& json);
    static quests::models::EndGameQuestData ParseEndGameQuestData(const Json& reply);
    // Nothing without an active quest.
    static std::vector<quests::models::QuestBoostAward> ParseQuestForGame(const Json& reply);

    static void ParseTopicalProgressData(const Json& reply, Topical& topical);
    static void ParseTopicalCheckpointOnly(const Json& reply, Topical& topical);
};

}
