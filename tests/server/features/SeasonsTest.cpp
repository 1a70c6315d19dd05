#include "server/features/Seasons.h"
#include "server/Files.h"

namespace server {

namespace {

constexpr int64_t monday = 1'767'571'200; // 5 January 2026

}

TEST(SeasonsTest, FollowEachOtherWithTheirPauses)
{
    const Seasons seasons(
        Json::Parse(R"({"hours":144,"pauseHours":24,"startHour":9,"plans":["harvest","fair"]})"));
    const int64_t start = monday + 9 * hour;
    const Season first = seasons.At(start);
    EXPECT_EQ(std::pair(first.start, first.end), std::pair(start, start + 6 * day));
    EXPECT_EQ(seasons.At(start + 6 * day - 1).id, first.id);

    const Season next = seasons.At(first.end);
    EXPECT_EQ(std::tuple(next.id, next.start, next.IsRunning(first.end)),
              std::tuple(first.id + 1, start + 7 * day, false));
    EXPECT_TRUE(next.IsRunning(next.start));
    EXPECT_NE(next.plan.Text(), first.plan.Text());
    EXPECT_EQ(seasons.At(start + 14 * day).plan.Text(), first.plan.Text());
}

// Whoever comes on any day finds at most one of them closed.
TEST(SeasonsTest, OfDifferentFeaturesHaveDifferentPauses)
{
    std::map<std::string, Seasons> features;
    for (const char* name : {"bingo", "monopoly", "miniGame", "picker", "battlePass"})
        features.emplace(name, Seasons(ReadData(std::string(name) + ".json")));
    const Seasons quests(ReadData("quests.json"));
    const Seasons harvest(ReadData("topicals.json"));
    for (int64_t time = monday; time < monday + 26 * 7 * day; time += hour) {
        std::string closed;
        for (const auto& [name, seasons] : features)
            if (!seasons.IsRunning(time))
                closed += name + ' ';
        EXPECT_LE(std::ranges::count(closed, ' '), 1) << closed << "at hour " << (time - monday) / hour;
        const bool isForExperts = quests.IsRunning(time) && !quests.At(time).plan["untilLevel"];
        EXPECT_NE(isForExperts, harvest.IsRunning(time)) << "They take turns.";
    }
}

TEST(SeasonsTest, SettleAnEndedSeasonOnceHoweverLate)
{
    const Seasons seasons(Json::Parse(R"({"hours":168})"));
    std::string settled;
    const Seasons::Settle settle = [&](const Season& ended, const Json& record) {
        settled += std::to_string((ended.start - monday) / day) + ":" + record["points"].Text() + " ";
        return Seasons::End{Json::Array({record["points"]}), Json::Object({{"dice", record["dice"]}})};
    };
    Json record;
    EXPECT_TRUE(seasons.Enter(record, monday, settle).owed.IsEmpty());
    record.Set("points", 7).Set("dice", 2);
    EXPECT_TRUE(seasons.Enter(record, monday + 7 * day - 1, settle).owed.IsEmpty());
    EXPECT_EQ(settled, "");
    EXPECT_EQ(seasons.Enter(record, monday + 30 * day, settle).owed.Write(), "[7]");
    const Seasons::Entry again = seasons.Enter(record, monday + 30 * day, settle);
    EXPECT_EQ(again.season.start, monday + 28 * day);
    EXPECT_TRUE(again.owed.IsEmpty());
    EXPECT_EQ(settled, "0:7 ");
    EXPECT_EQ(std::pair(record["dice"].Int(), record.Has("points")), std::pair(2, false));
}

// The date of the machine jumps, and each step tells by how many weeks from the first one. A "!" marks the
// steps that begin a new record.
TEST(SeasonsTest, AWrongDateTakesNothingAway)
{
    struct Case {
        const char* what;
        std::vector<int> weeks;
        const char* expected;
    };
    const Case cases[] = {
        {"an empty battery", {60, 0, 0, 60, 61}, "60 0 0 60 61!"},
        {"an empty battery, twice", {60, 0, 60, 0, 60}, "60 0 60 0 60"},
        {"a season has passed meanwhile", {60, 0, 61}, "60 0 61!"},
        {"a date that was ahead", {60, 90, 60, 60, 61, 62}, "60 90! 60 60 61! 62!"},
    };
    const Seasons seasons(Json::Parse(R"({"hours":168})"));
    for (const Case& each : cases) {
        Json record;
        std::string steps;
        for (const int week : each.weeks) {
            bool isNew = false;
            const Seasons::Entry entry =
                seasons.Enter(record, monday + week * 7 * day, [&](const Season&, const Json&) {
                    isNew = true;
                    return Seasons::End();
                });
            steps += (steps.empty() ? "" : " ") + std::to_string((entry.season.start - monday) / day / 7) +
                     (isNew ? "!" : "");
        }
        EXPECT_EQ(steps, each.expected) << each.what;
    }
}

}
