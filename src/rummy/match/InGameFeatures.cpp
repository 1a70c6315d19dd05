/*
 * Fetches in one request what the registered features need for a match and hands each its part of
 * the reply. The start of a round picks the readers that want it and passes their names to Ask,
 * whose reply reaches HandOut only while the same match is active. The flag m_hasAsked decides
 * whether a request counts as the start or as a reconnect.
 */
#include "rummy/match/InGameFeatures.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/comm/JavaCommands.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(InGameFeatures)

void InGameFeatures::OnCreated()
{
    MatchLife::RoundStarted.Add(this, &InGameFeatures::OnRoundStarted);
}

void InGameFeatures::OnRoundStarted(const MatchLife::RoundStart& start)
{
    if (!start.isFirstRound && !start.isReconnect)
        return;
    std::vector<std::string> parts = readers.Keys();
    std::erase_if(parts, [&](const std::string& part) { return !readers.Find(part)->wants(start); });
    // If no reader wants a first round, the flag stays false, and a feature that asks later still
    // gets the data of the start.
    m_hasAsked = start.isReconnect;
    if (!parts.empty())
        Ask(parts);
}

void InGameFeatures::Ask(const std::vector<std::string>& parts)
{
    // The first request of a new match sends false, and a second one in the same match sends true.
    const bool isReconnect = std::exchange(m_hasAsked, true);
    const RummyModelManager& models = *RummyModelManager::Instance();
    const int match = models.activeMatch->gameTransId;
    const auto answered = [this, parts, match, isReconnect](bool success, const Json& reply) {
        if (!success && isReconnect)
            return; // What the start of the match has told stays true.
        const auto& active = RummyModelManager::Instance()->activeMatch;
        if (active && active->gameTransId == match)
            HandOut(parts, reply, isReconnect);
    };
    CommManagerJava::Instance()->SendRequest(
        JavaCommands::GetInGameFeatures(isReconnect, models.lastTableID, std::to_string(match))
            .Then(this, answered));
}

void InGameFeatures::HandOut(const std::vector<std::string>& parts, const Json& reply, bool isReconnect)
{
    for (const std::string& part : parts)
        engine::Guarded(&typeid(*this), part, [&] {
            // The reader is looked up again because it may have been removed while the request was
            // under way.
            if (const Reader* reader = readers.Find(part))
                reader->take(reply[part][isReconnect ? "reconnectGame" : "startGame"], isReconnect);
        });
}

}
