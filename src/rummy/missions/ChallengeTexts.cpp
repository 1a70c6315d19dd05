/*
 * Turns a challenge into the two lines that views show: the task and the condition under which a
 * match or purchase counts. GetTask looks the type up in a table of patterns and fills in the
 * challenge's thresholds. GetCondition builds its line from the bet and its operator, or from the
 * mission's type if purchases are asked for.
 */
#include "rummy/missions/ChallengeTexts.h"

#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "foundation/Wording.h"
#include "rummy/missions/RummyMission.h"

namespace rummy {

namespace {

// {0} is the first threshold and {1} the second.
struct Task {
    ChallengeType type;
    std::string_view text;
    bool isAmount = false; // of coins, which is written short
};

// A pattern that contains {1 makes a second threshold mandatory in GetTask. The purchase patterns
// hold their number in the text itself, so thresholds don't affect them.
constexpr Task tasks[] = {
    {ChallengeType::PlayXGames, "Play {0:match;matches}"},
    {ChallengeType::WinXGames, "Win {0:match;matches}"},
    {ChallengeType::WinXGamesRow, "Win {0:match;matches} in a row"},
    {ChallengeType::EarnCoins, "Earn {0} coins", true},
    {ChallengeType::WinNGamesWithMPoints, "Win {0:match;matches} with {1:point;points}"},
    {ChallengeType::WinNGamesInMRounds, "Win {0:match;matches} in {1:round;rounds}"},
    {ChallengeType::SumNBets, "Buy in for {0} in all", true},
    {ChallengeType::WinNGameWithMultiplierMPlus, "Win {0:match;matches} with <sprite=2>×{1} or more"},
    {ChallengeType::WinNGameWithMultiplierMPlusInARow,
     "Win {0:match;matches} in a row with <sprite=2>×{1} or more"},
    {ChallengeType::WinNStars, "Win {0:star;stars}"},
    {ChallengeType::Purchase1Time, "Buy anything"},
    {ChallengeType::Purchase2Times, "Make 2 purchases"},
    {ChallengeType::Purchase3Times, "Make 3 purchases"},
    {ChallengeType::Purchase4Times, "Make 4 purchases"},
    {ChallengeType::Purchase5Times, "Make 5 purchases"},
    {ChallengeType::Purchase6Times, "Make 6 purchases"},
    {ChallengeType::WinNRounds, "Win {0:round;rounds}"},
    {ChallengeType::WinGinNRounds, "Win {0:round;rounds} with gin"},
    {ChallengeType::LevelUp, "Gain {0:level;levels}"},
};

// Stands in for the first threshold when a challenge brings none.
constexpr int usualThreshold = 5;

}

std::string ChallengeTexts::GetTask(const Challenge& challenge)
{
    // The cast to a reference throws std::bad_cast for a challenge that is not a RummyChallenge,
    // whereas GetCondition casts a pointer and copes with that case.
    const ChallengeType type = dynamic_cast<const RummyChallenge&>(challenge).chType;
    const auto task = std::ranges::find(tasks, type, &Task::type);
    const auto& thresholds = challenge.thresholds;
    // Checked before formatting, because {1} would otherwise have no real value. The search also
    // finds forms such as {1:point;points}, so a WinNGamesWithMPoints challenge with a single
    // threshold is logged and gets an empty text.
    if (task == std::end(tasks) ||
        (task->text.find("{1") != std::string_view::npos && thresholds.size() < 2)) {
        LogError(Format("Unsupported challenge type: {0}", int(type)));
        return {};
    }
    const int first = thresholds.empty() ? usualThreshold : thresholds.front();
    // The 0 can only meet patterns without {1}, since the check above has turned the others away.
    const int second = thresholds.size() < 2 ? 0 : thresholds[1];
    if (task->isAmount)
        return Format(task->text, wording::ShortAmount(first));
    // For WinNGamesWithMPoints, thresholds of 3 and 50 become "Win 3 matches with 50 points".
    return engine::data::FormatWith(PluralFormatProvider(), task->text, first, second);
}

std::string ChallengeTexts::GetCondition(const Challenge& challenge, MissionTypes mission)
{
    const auto* rummyChallenge = dynamic_cast<const RummyChallenge*>(&challenge);
    if (rummyChallenge && rummyChallenge->AsksForPurchases())
        return mission == MissionTypes::PurchaseOnly ? "For money" : "For money or gems";
    // A bet of 0 means that the buy-in is not restricted, so there is nothing to say.
    if (challenge.bet == 0)
        return "";
    const bool namesGames = rummyChallenge && rummyChallenge->rummyTableFilterData->NamesVariants();
    const std::string buyIn = wording::ShortAmount(challenge.bet) + (namesGames ? " at marked tables" : "");
    switch (challenge.betOperator) {
    case BetOperator::Max:
        return "Buy-in up to " + buyIn;
    case BetOperator::Min:
        return "Buy-in of " + buyIn + " or more";
    case BetOperator::Exact:
        return "Buy-in of " + buyIn;
    }
    // Reached when the operator is none of the three above.
    return {};
}

}
