#pragma once

#include "rummy/rules/GameType.h"

#include "engine/scene/Instance.h"

namespace rummy {

class RummyTable;

// A tutorial that steers the player through the running match.
class MatchTutorial {
public:
    virtual ~MatchTutorial() = default;
    virtual void Leave() = 0; // It can be started again, and then goes on.
};

// What the match and its table ask of the tutorials. The instance lives for the whole run.
class MatchTutorials : public SingleInstance<MatchTutorials> {
public:
    // Starts the game's first, second, ... lesson over the match that has just been dealt, or goes on with it
    // where the cards say. Returns null if that one has no script.
    virtual Ref<MatchTutorial> StartFor(GameType game, int lesson) = 0;
    // Two people who sit down together play at once, and so does a player who has skipped a lesson.
    virtual bool AreLessonsWanted(const RummyTable& table) const = 0;

    virtual void ExplainPassing() = 0;

    // Some of these moments bring a tip.
    virtual void OnNextRoundDealt() = 0;
    virtual void OnLastRoundEnded() = 0;
};

}
