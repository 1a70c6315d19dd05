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
    for (const char* name : {"bingo", "board", "minigame", "picker", "pass"})
        features.emplace(name, Seasons(ReadData(std::string(name) + ".json")));
    features.emplace("race", Seasons(ReadData("race.json")["season"]));
    const Seasons quests(ReadData("quests.json"));
    const Seasons harvest(ReadData("topical.json"));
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
        return Json::Object({{"dice", record["dice"]}});
    };
    Json record;
    seasons.Enter(record, monday, settle);
    record.Set("points", 7).Set("dice", 2);
    seasons.Enter(record, monday + 7 * day - 1, settle);
    EXPECT_EQ(settled, "");
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(seasons.Enter(record, monday + 30 * day, settle).start, monday + 28 * day);
    EXPECT_EQ(settled, "0:7 ");
    EXPECT_EQ(std::pair(record["dice"].Int(), record.Has("points")), std::pair(2, false));
}

}
