#include "rummy/missions/ChallengeTexts.h"
#include "foundation/Wording.h"

#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "rummy/missions/RummyMission.h"

namespace rummy {

namespace {

// {0} is the first threshold and {1} the second. An amount of coins is written short.
struct Wording {
    ChallengeType type;
    bool isAmount;
    std::string_view adHoc;
    std::string_view daily; // empty if it is no task for a day
};

constexpr Wording wordings[] = {
    {ChallengeType::Play_X_Games, false, "Play {0:match;matches}", "Play {0:match;matches}"},
    {ChallengeType::Win_X_Games, false, "Win {0:match;matches}", "Win {0:match;matches}"},
    {ChallengeType::Win_X_Games_Row, false, "Win {0:match;matches} in a row",
     "Win {0:match;matches} in a row"},
    {ChallengeType::Earn_Coins, true, "Earn {0} coins", "Earn {0} coins"},
    {ChallengeType::Win_N_Games_With_M_Points, false, "Win {0:match;matches} with {1:point;points}", ""},
    {ChallengeType::Win_N_Games_In_M_Rounds, false, "Win {0:match;matches} in {1:round;rounds}", ""},
    {ChallengeType::Sum_N_Bets, true, "Buy in for {0} in all", "Buy in for {0} in all"},
    {ChallengeType::Win_N_Game_With_Multiplier_M_Plus, false,
     "Win {0:match;matches} with <sprite=2>×{1} or more",
     "Win {0:match;matches} with <sprite=2>×{1} or more"},
    {ChallengeType::Win_N_Game_With_Multiplier_M_Plus_In_A_Row, false,
     "Win {0:match;matches} in a row with <sprite=2>×{1} or more",
     "Win {0:match;matches} in a row with <sprite=2>×{1} or more"},
    {ChallengeType::Win_N_Stars, false, "Win {0:star;stars}", "Win <sprite=2>{0:star;stars}"},
    {ChallengeType::Purchase_1_Time, false, "Buy anything", ""},
    {ChallengeType::Purchase_2_Times, false, "Make 2 purchases", ""},
    {ChallengeType::Purchase_3_Times, false, "Make 3 purchases", ""},
    {ChallengeType::Purchase_4_Times, false, "Make 4 purchases", ""},
    {ChallengeType::Purchase_5_Times, false, "Make 5 purchases", ""},
    {ChallengeType::Purchase_6_Times, false, "Make 6 purchases", ""},
    {ChallengeType::Win_N_Rounds, false, "Win {0:round;rounds}", "Win {0:round;rounds}"},
    {ChallengeType::Win_Gin_N_Rounds, false, "Win {0:round;rounds} with gin",
     "Win {0:round;rounds} with gin"},
    {ChallengeType::Level_Up, false, "Level up {0:time;times}", ""},
};

constexpr int usualThreshold = 5;

std::string Missing(std::string_view what, ChallengeType type)
{
    LogError(Format("{0}: {1}", what, int(type)));
    return "N/A";
}

std::string Write(const Challenge& challenge, std::string_view Wording::*text,
                  std::string (*writeAmount)(int64_t amount))
{
    const ChallengeType type = dynamic_cast<const RummyChallenge&>(challenge).m_ch_type;
    const auto wording = std::ranges::find(wordings, type, &Wording::type);
    const auto& thresholds = challenge.m_thresholds;
    const bool isKnown = wording != std::end(wordings) && !(wording->*text).empty();
    if (!isKnown || ((wording->*text).find("{1") != std::string_view::npos && thresholds.size() < 2))
        return Missing("Unsupported challenge type", type);
    const int first = thresholds.empty() ? usualThreshold : thresholds.front();
    const int second = thresholds.size() < 2 ? 0 : thresholds[1];
    if (wording->isAmount)
        return Format(wording->*text, writeAmount(first));
    return engine::data::FormatWith(PluralFormatProvider(), wording->*text, first, second);
}

}

std::string ChallengeTexts::GetDescriptionFromChallenge(const Challenge& challenge)
{
    return Write(challenge, &Wording::adHoc, [](int64_t amount) { return wording::ShortAmount(amount); });
}

std::string ChallengeTexts::GetTitleFromDailyChallenge(const Challenge& challenge)
{
    return Write(challenge, &Wording::daily, wording::ShortAmount);
}

std::string ChallengeTexts::GetDescriptionFromDailyChallenge(const Challenge& challenge)
{
    const ChallengeType type = dynamic_cast<const RummyChallenge&>(challenge).m_ch_type;
    const auto wording = std::ranges::find(wordings, type, &Wording::type);
    if (wording == std::end(wordings) || wording->daily.empty())
        return Missing("Error in requesting mission text", type);
    return GetTables(challenge);
}

std::string ChallengeTexts::GetTables(const Challenge& challenge)
{
    const auto* rummyChallenge = dynamic_cast<const RummyChallenge*>(&challenge);
    if (rummyChallenge && rummyChallenge->AsksForPurchases())
        return {};
    return wording::ShortAmount(challenge.m_bet) + " tables and above";
}

}
