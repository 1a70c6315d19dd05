#include "cardGames/lobby/FeatureOpenings.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/lobby/LobbyLife.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(FeatureOpenings)

namespace {

using Starts = std::map<std::string, int64_t>;

struct OpeningCommands : MainCommands {
    static Query<Starts> Get()
    {
        return {Plain("getOpenings"), [](const Json& reply) {
                    Starts starts;
                    for (const auto& [feature, start] : reply["ops"].Members())
                        starts[feature] = start.Long();
                    return starts;
                }};
    }
};

}

void FeatureOpenings::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, [this] { m_starts.clear(); });
    LobbyLife::SessionStarted.Add(this, &FeatureOpenings::Refresh);
    LobbyLife::BackFromMatch.Add(this, &FeatureOpenings::Refresh);
}

void FeatureOpenings::Refresh()
{
    const auto answered = [this](std::optional<Starts> starts) {
        if (!starts)
            return;
        m_starts = std::move(*starts);
        OnChanged.Raise();
    };
    CardGamesCommManager::Instance()->SendRequest(OpeningCommands::Get().Then(this, answered));
}

std::optional<int64_t> FeatureOpenings::SecondsUntilNextSeason(const std::string& feature) const
{
    const auto start = m_starts.find(feature);
    if (start == m_starts.end())
        return std::nullopt;
    return std::max<int64_t>(0, start->second - Clock::UnixSeconds());
}

}
