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

constexpr int64_t leastPause = 60; // in seconds, if the device's clock is ahead of the server's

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
        m_running.clear();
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
    for (const auto& feature : Feature::All()) {
        if (!m_starts.contains(feature->About().season))
            continue;
        if (feature->IsRunning())
            m_running.insert(feature->About().name);
        else
            feature->OnData.Raise();
        feature->OnData.Remove(this, &FeatureOpenings::OnFeatureChanged, feature->About().name);
        feature->OnData.Add(this, &FeatureOpenings::OnFeatureChanged, feature->About().name);
    }

    int64_t next = INT64_MAX;
    for (const auto& [feature, start] : m_starts)
        if (start > Clock::UnixSeconds())
            next = std::min(next, start);
    m_nextQuestion.Stop();
    if (next < INT64_MAX)
        m_nextQuestion = AskAfter(next);
}

// When a running feature closes, the next date is needed.
void FeatureOpenings::OnFeatureChanged(MetaType name)
{
    const auto feature = Feature::Find(name);
    if (feature && feature->IsRunning())
        m_running.insert(name);
    else if (m_running.erase(name) > 0)
        Ask();
}

// The features ask for their new plans at the same time, and the buttons then need the dates after these.
Routine FeatureOpenings::AskAfter(int64_t start)
{
    co_await RealSeconds(double(std::max(leastPause, start - Clock::UnixSeconds() + 1)));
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
