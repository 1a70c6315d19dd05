#pragma once

#include "cardGames/lobby/MetaType.h"
#include "engine/core/Instance.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

#include <map>
#include <optional>
#include <set>
#include <string>

namespace cardGames {

// When the next season of each feature begins. The features' own plans tell only when they end, so the lobby
// asks for these dates after each sign-in and each match, when one of them has passed, and when a feature
// closes.
class FeatureOpenings final : public Component, public SingleInstance<FeatureOpenings> {
    COMPONENT(FeatureOpenings)

public:
    // Takes the feature's name on the server. Returns nullopt if the server has named no date, and 0 if it
    // has passed: then the season runs, and its plan is on its way.
    std::optional<int64_t> SecondsUntilNextSeason(const std::string& feature) const;

protected:
    void OnCreated() override;

private:
    void Ask();
    void Take(std::map<std::string, int64_t> starts);
    void OnFeatureChanged(MetaType name);
    Routine AskAfter(int64_t start);

    std::map<std::string, int64_t> m_starts; // in Unix seconds
    std::set<MetaType> m_running;
    Routine m_nextQuestion;
};

}
