#include "rummy/missions/ChallengeTexts.h"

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
    {ChallengeType::PlayXGames, false, "Play {0:game;games}", "Play {0:game;games}"},
    {ChallengeType::WinXGames, false, "Win {0:game;games}", "Win {0:game;games}"},
    {ChallengeType::WinXGamesRow, false, "Win {0:game;games} in a row", "Win {0:game;games} in a row"},
    {ChallengeType::EarnCoins, true, "Earn {0} coins", "Earn {0} coins"},
    {ChallengeType::WinNGamesWithMPoints, false, "Win {0:game;games} with {1:point;points}", ""},
    {ChallengeType::WinNGamesInMRounds, false, "Win {0:game;games} in {1:round;rounds}", ""},
    {ChallengeType::SumNBets, true, "Buy in a total of {0}", "{0} total buy-in"},
    {ChallengeType::WinNGameWithMultiplierMPlus, false, "Win {0:game;games}-  <sprite=2>{1}x & up",
     "Win {0:game;games}-  <sprite=2>{1}x & up"},
    {ChallengeType::WinNGameWithMultiplierMPlusInARow, false,
     "Win {0:game;games}-  <sprite=2>{1}x & up in a row",
     "Win {0:game;games}-  <sprite=2>{1}x & up in a row"},
    {ChallengeType::WinNStars, false, "Win & collect {0:star;stars}", "Win <sprite=2>{0:star;stars}"},
    {ChallengeType::Purchase1Time, false, "Buy anything", ""},
    {ChallengeType::Purchase2Times, false, "Make 2 purchases", ""},
    {ChallengeType::Purchase3Times, false, "Make 3 purchases", ""},
    {ChallengeType::Purchase4Times, false, "Make 4 purchases", ""},
    {ChallengeType::Purchase5Times, false, "Make 5 purchases", ""},
    {ChallengeType::Purchase6Times, false, "Make 6 purchases", ""},
    {ChallengeType::WinNRounds, false, "Win {0:round;rounds}", "Win {0:round;rounds}"},
    {ChallengeType::WinGinNRounds, false, "Win {0:round;rounds} with Gin", "Win {0:round;rounds} with Gin"},
    {ChallengeType::LevelUp, false, "Level up {0:time;times}", ""},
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
    const ChallengeType type = dynamic_cast<const RummyChallenge&>(challenge).chType;
    const auto wording = std::ranges::find(wordings, type, &Wording::type);
    const auto& thresholds = challenge.thresholds;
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
    return Write(challenge, &Wording::adHoc, [](int64_t amount) { return FormatUtils::FormatPrice(amount); });
}

std::string ChallengeTexts::GetTitleFromDailyChallenge(const Challenge& challenge)
{
    return Write(challenge, &Wording::daily, FormatUtils::FormatBuyInRoundDown);
}

std::string ChallengeTexts::GetDescriptionFromDailyChallenge(const Challenge& challenge)
{
    const ChallengeType type = dynamic_cast<const RummyChallenge&>(challenge).chType;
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
    return FormatUtils::FormatBuyInRoundDown(challenge.bet) + " tables & above";
}

}
