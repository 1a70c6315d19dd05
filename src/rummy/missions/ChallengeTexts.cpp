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

constexpr Task tasks[] = {
    {ChallengeType::Play_X_Games, "Play {0:match;matches}"},
    {ChallengeType::Win_X_Games, "Win {0:match;matches}"},
    {ChallengeType::Win_X_Games_Row, "Win {0:match;matches} in a row"},
    {ChallengeType::Earn_Coins, "Earn {0} coins", true},
    {ChallengeType::Win_N_Games_With_M_Points, "Win {0:match;matches} with {1:point;points}"},
    {ChallengeType::Win_N_Games_In_M_Rounds, "Win {0:match;matches} in {1:round;rounds}"},
    {ChallengeType::Sum_N_Bets, "Buy in for {0} in all", true},
    {ChallengeType::Win_N_Game_With_Multiplier_M_Plus, "Win {0:match;matches} with <sprite=2>×{1} or more"},
    {ChallengeType::Win_N_Game_With_Multiplier_M_Plus_In_A_Row,
     "Win {0:match;matches} in a row with <sprite=2>×{1} or more"},
    {ChallengeType::Win_N_Stars, "Win {0:star;stars}"},
    {ChallengeType::Purchase_1_Time, "Buy anything"},
    {ChallengeType::Purchase_2_Times, "Make 2 purchases"},
    {ChallengeType::Purchase_3_Times, "Make 3 purchases"},
    {ChallengeType::Purchase_4_Times, "Make 4 purchases"},
    {ChallengeType::Purchase_5_Times, "Make 5 purchases"},
    {ChallengeType::Purchase_6_Times, "Make 6 purchases"},
    {ChallengeType::Win_N_Rounds, "Win {0:round;rounds}"},
    {ChallengeType::Win_Gin_N_Rounds, "Win {0:round;rounds} with gin"},
    {ChallengeType::Level_Up, "Level up {0:time;times}"},
};

constexpr int usualThreshold = 5;

}

std::string ChallengeTexts::GetTask(const Challenge& challenge)
{
    const ChallengeType type = dynamic_cast<const RummyChallenge&>(challenge).m_ch_type;
    const auto task = std::ranges::find(tasks, type, &Task::type);
    const auto& thresholds = challenge.m_thresholds;
    if (task == std::end(tasks) ||
        (task->text.find("{1") != std::string_view::npos && thresholds.size() < 2)) {
        LogError(Format("Unsupported challenge type: {0}", int(type)));
        return {};
    }
    const int first = thresholds.empty() ? usualThreshold : thresholds.front();
    const int second = thresholds.size() < 2 ? 0 : thresholds[1];
    if (task->isAmount)
        return Format(task->text, wording::ShortAmount(first));
    return engine::data::FormatWith(PluralFormatProvider(), task->text, first, second);
}

std::string ChallengeTexts::GetTables(const Challenge& challenge)
{
    const auto* rummyChallenge = dynamic_cast<const RummyChallenge*>(&challenge);
    if (rummyChallenge && rummyChallenge->AsksForPurchases())
        return {};
    return "Buy-in from " + wording::ShortAmount(challenge.m_bet) + " on";
}

}
