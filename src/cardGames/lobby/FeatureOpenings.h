#pragma once

#include "cardGames/lobby/MetaType.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Routine.h"
#include "foundation/GrowingPause.h"

#include <map>
#include <optional>
#include <string>

namespace cardGames {

class Feature;

// Knows by the clock which features are open, and sees to it that the player finds them open.
//
// A feature's own plan tells only when it ends, so this class asks the server when the next seasons begin.
// Once a second it looks for features that should run and don't, because their season has just begun or
// because an answer was lost. Those ask the server again, after growing pauses, and soon after the lobby has
// been shown. A match counts for the seasons with which it has begun, so those that end or begin meanwhile
// are asked for at its results: a rematch doesn't lead through the lobby.
class FeatureOpenings final : public Component, public SingleInstance<FeatureOpenings> {
    COMPONENT(FeatureOpenings)

public:
    // Takes the feature's name on the server. Returns nullopt if the server has named no date, and 0 if it
    // has passed: then the season runs, and its plan is on its way.
    std::optional<int64_t> SecondsUntilNextSeason(const std::string& feature) const;

    // Whether the server has named the dates, and each feature that should be open runs.
    bool AreAllRunning() const;

    // Whether the server has the feature. Until it has listed its features, and if it never does, it has all.
    static bool IsOffered(const std::string& feature);
    // The level that opens the feature. Until the server has told it, a remote setting decides.
    static int LevelOf(const std::string& feature, const std::string& setting, int byDefault);
    static inline Event<> LevelsChanged;
    // Features that should be open have been asked for anew. Their offers may be missing too.
    static inline Event<> FeaturesRefreshed;

protected:
    void OnCreated() override;

private:
    struct Openings {
        std::map<std::string, int64_t> starts;            // in Unix seconds
        std::optional<std::map<std::string, int>> levels; // of all features that the server has
    };
    struct Commands;

    void Ask();
    void Take(Openings openings);
    Routine Watch();
    void AskForWhatIsMissing();
    void NoteEnds();
    void AskForWhatHasChanged();
    bool IsDue(const std::string& question, bool isMissing);

    struct Waiting {
        GrowingPause pause{2, 600};
        double end = 0; // in real seconds since the start
    };

    Openings m_openings;
    bool m_isAsking = false;
    bool m_isAnswerMissing = false;
    std::map<std::string, Waiting> m_waiting; // the questions that have had no answer
    Routine m_watch;
    std::map<std::string, int64_t> m_endsInMatch; // of the seasons at its start, in Unix seconds
};

}
