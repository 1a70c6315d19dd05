/*
 * Checks the wording of challenges and the tables on which they make progress. Make builds a
 * challenge from a type and its thresholds, with a minimum bet of 2500 that the tests then vary.
 * The first test compares the task and condition texts. The second runs a challenge against four
 * tables that differ from a common one in a single respect, and reads the answer as a string of
 * table names.
 */
#include "engine/WorldTest.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/RummyMission.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummySitAndGoMatch.h"

using namespace rummy;
using enum rummy::ChallengeType;

class ChallengesTest : public WorldTest {
protected:
    static RummyChallenge Make(ChallengeType type, std::vector<int> thresholds)
    {
        // A new filter is made for each challenge, so a test can change it through the shared
        // pointer without touching other challenges.
        RummyChallenge challenge(Challenge(), type, std::make_shared<RummyTableFilterData>());
        challenge.thresholds = std::move(thresholds);
        challenge.bet = 2500;
        challenge.betOperator = cardGames::BetOperator::Min;
        return challenge;
    }
};

TEST_F(ChallengesTest, SayWhatToDo)
{
    // Thresholds fill the numbers of the text in order, as 2 and 3 do in "2 matches in 3 rounds".
    // The 5 of the winning streak appears with no threshold at all. A multiplier task that has
    // just one of its two thresholds gives an empty text.
    const struct {
        ChallengeType type;
        std::vector<int> thresholds;
        std::string task;
    } cases[] = {
        {PlayXGames, {1}, "Play 1 match"},
        {WinXGamesRow, {}, "Win 5 matches in a row"},
        {SumNBets, {12'345}, "Buy in for 12.3K in all"},
        {WinNGamesInMRounds, {2, 3}, "Win 2 matches in 3 rounds"},
        {WinNGameWithMultiplierMPlus, {1, 2}, "Win 1 match with <sprite=2>×2 or more"},
        {WinNGameWithMultiplierMPlus, {1}, ""},
        {EarnNPoints, {2}, ""},
    };
    for (const auto& each : cases)
        EXPECT_EQ(ChallengeTexts::GetTask(Make(each.type, each.thresholds)), each.task);

    const auto condition = [](const RummyChallenge& challenge, MissionTypes mission) {
        return ChallengeTexts::GetCondition(challenge, mission);
    };
    RummyChallenge games = Make(PlayXGames, {1});
    EXPECT_EQ(condition(games, MissionTypes::PlayOnly), "Buy-in of 2,500 or more");
    games.betOperator = BetOperator::Max;
    EXPECT_EQ(condition(games, MissionTypes::PlayOnly), "Buy-in up to 2,500");
    games.betOperator = BetOperator::Exact;
    EXPECT_EQ(condition(games, MissionTypes::PlayOnly), "Buy-in of 2,500");
    // The bet set by Make plays no part in the condition of a purchase; the type of the mission
    // decides the words.
    EXPECT_EQ(condition(Make(Purchase1Time, {1}), MissionTypes::PurchaseAndPlay), "For money or gems");
    EXPECT_EQ(condition(Make(Purchase1Time, {1}), MissionTypes::PurchaseOnly), "For money");
}

TEST_F(ChallengesTest, CountWhereTheirTaskCanBeMet)
{
    RummySitAndGoMatch plain;
    plain.buyIn = 2500;
    // Copies of plain keep its buy-in of 2500, exactly the bet of the challenge, so these tables
    // also show that the limit itself counts. The cheap one lies just below it.
    RummySitAndGoMatch stars = plain;
    stars.starsThresholds = {20, 40};
    stars.starsMultipliers = {1, 2.5F};
    RummySitAndGoMatch contract = plain;
    contract.gameType = GameType::Contract;
    RummySitAndGoMatch cheap = plain;
    cheap.buyIn = 2499;

    const auto counts = [&](const Challenge& challenge) {
        std::string tables;
        // Names are appended in this fixed order, so the expected strings depend on it, and each
        // ends in a space.
        for (const auto& [name, table] :
             {std::pair("plain ", &plain), {"stars ", &stars}, {"contract ", &contract}, {"cheap ", &cheap}})
            if (RummyMissionController::IsChallengeActiveInActiveMatch(challenge, *table))
                tables += name;
        return tables;
    };
    EXPECT_EQ(counts(Make(PlayXGames, {1})), "plain stars contract ");
    EXPECT_EQ(counts(Make(WinNStars, {1})), "stars ");
    EXPECT_EQ(counts(Make(WinNGameWithMultiplierMPlus, {1, 2})), "stars ");
    // The highest multiplier of the stars table is 2.5, which meets a demand for 2 but not for 3.
    EXPECT_EQ(counts(Make(WinNGameWithMultiplierMPlus, {1, 3})), "");
    EXPECT_EQ(counts(Make(WinGinNRounds, {1})), "plain stars ");

    RummyChallenge filtered = Make(PlayXGames, {1});
    // A filter on variants applies on top of the bet: no table here matches RegularC4P, so even
    // those with a fitting buy-in drop out.
    filtered.rummyTableFilterData->unifiedVariants = {"RegularC4P"};
    EXPECT_EQ(counts(filtered), "");
    filtered.rummyTableFilterData->unifiedVariants = {"RegularRegular"};
    EXPECT_EQ(counts(filtered), "plain stars contract ");
    // With Max the bet becomes an upper limit: 2499 now passes, and 2500 still does.
    filtered.betOperator = cardGames::BetOperator::Max;
    EXPECT_EQ(counts(filtered), "plain stars contract cheap ");
}
