#pragma once

#include "rummy/rules/GameType.h"

#include "engine/scene/Instance.h"

namespace rummy {

// A tutorial that steers the player through the running match.
class MatchTutorial {
public:
    virtual ~MatchTutorial() = default;
    virtual void SkipTutorial() = 0;
};

// What the match and its table ask of the tutorials. The instance lives for the whole run.
class MatchTutorials : public SingleInstance<MatchTutorials> {
public:
    // Starts the lesson whose cards have just been dealt. Returns null if they belong to none with a script.
    virtual Ref<MatchTutorial> StartFor(GameType game) = 0;

    virtual bool ArePassingCardsDealt() const = 0; // those of the lesson on passing
    virtual void ExplainPassing() = 0;

    // Some of these moments bring a tip.
    virtual void OnNextRoundDealt() = 0;
    virtual void OnLastRoundEnded() = 0;
};

}
