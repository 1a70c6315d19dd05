#pragma once

namespace cardGames {

enum class RematchAnswer { Undecided = -1, Decline, Accept };

// What each player has said to a rematch, by local seat.
struct RematchAnswersContainer {
    explicit RematchAnswersContainer(int numberOfPlayers)
        : answers(size_t(numberOfPlayers), RematchAnswer::Undecided)
    {
    }

    // Records the answer. Returns Decline for a decline, and else the first answer that is not Accept.
    RematchAnswer SetAnswerGetState(int playerPosition, bool accept)
    {
        answers.at(size_t(playerPosition)) = accept ? RematchAnswer::Accept : RematchAnswer::Decline;
        if (!accept)
            return RematchAnswer::Decline;
        const auto other =
            std::ranges::find_if(answers, [](auto each) { return each != RematchAnswer::Accept; });
        return other == answers.end() ? RematchAnswer::Accept : *other;
    }

    std::vector<RematchAnswer> answers;
};

}
