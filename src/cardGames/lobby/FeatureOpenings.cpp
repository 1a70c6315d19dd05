#include "cardGames/lobby/FeatureOpenings.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/lobby/Feature.h"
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
    LobbyLife::PlayerChanged.Add(this, [this] {
        m_starts.clear();
        m_nextQuestion.Stop();
    });
    // The features have asked for their plans before, so no button is closed for a moment only.
    LobbyLife::LobbyEntered.Add(this, &FeatureOpenings::Ask);
    LobbyLife::BackFromMatch.Add(this, &FeatureOpenings::Ask);
}

void FeatureOpenings::Ask()
{
    const auto answered = [this](std::optional<Starts> starts) {
        if (starts)
            Take(std::move(*starts));
    };
    CardGamesCommManager::Instance()->SendRequest(OpeningCommands::Get().Then(this, answered));
}

void FeatureOpenings::Take(Starts starts)
{
    m_starts = std::move(starts);
    for (const auto& feature : Feature::All())
        if (m_starts.contains(feature->About().season) && !feature->IsRunning())
            feature->OnData.Raise();
    m_nextQuestion.Stop();
    const auto next = std::ranges::min_element(m_starts, {}, &Starts::value_type::second);
    if (next != m_starts.end())
        m_nextQuestion = AskAfter(next->second);
}

// The features ask for their new plans at the same time, and the buttons then need the dates after these.
Routine FeatureOpenings::AskAfter(int64_t start)
{
    constexpr double leastPause = 60; // if the device's clock is ahead of the server's
    co_await RealSeconds(std::max(leastPause, double(start - Clock::UnixSeconds() + 1)));
    Ask();
}

std::optional<int64_t> FeatureOpenings::SecondsUntilNextSeason(const std::string& feature) const
{
    const auto start = m_starts.find(feature);
    if (start == m_starts.end())
        return std::nullopt;
    return std::max<int64_t>(0, start->second - Clock::UnixSeconds());
}

}
