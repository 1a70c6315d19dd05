#include "server/features/Seasons.h"
#include "server/Files.h"
#include "server/match/MatchTest.h"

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
    EXPECT_EQ(std::pair(next.start, next.IsRunning(first.end)), std::pair(start + 7 * day, false));
    EXPECT_GT(next.id, first.id);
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
    const Seasons::Rules rules{.collect = [](Json& left) { return Json::Array({left["points"]}); },
                               .lasting = {"dice"}};
    Json record;
    EXPECT_TRUE(seasons.Enter(record, monday, rules).owed.IsEmpty());
    record.Set("points", 7).Set("dice", 2);
    EXPECT_TRUE(seasons.Enter(record, monday + 7 * day - 1, rules).owed.IsEmpty());
    EXPECT_EQ(seasons.Enter(record, monday + 30 * day, rules).owed.Write(), "[7]");
    const Seasons::Entry again = seasons.Enter(record, monday + 30 * day, rules);
    EXPECT_EQ(again.season.start, monday + 28 * day);
    EXPECT_TRUE(again.owed.IsEmpty());
    EXPECT_EQ(std::pair(record["dice"].Int(), record.Has("points")), std::pair(2, false));
}

// The date of the machine jumps, and each step tells by how many weeks from the first one. The record tells
// in which week it was begun.
TEST(SeasonsTest, AWrongDateTakesNothingAway)
{
    struct Case {
        const char* what;
        std::vector<int> weeks;
        const char* expected;
    };
    const Case cases[] = {
        {"an empty battery", {60, 0, 0, 60, 61}, "60 60 60 60 61"},
        {"an empty battery, twice", {60, 0, 60, 0, 60}, "60 60 60 60 60"},
        {"an empty battery for longer than a season", {60, 0, 1, 60}, "60 60 1 60"},
        {"a season has passed meanwhile", {60, 0, 61}, "60 60 61"},
        {"a date that was ahead", {60, 90, 60, 60, 61, 62, 90}, "60 90 60 60 61 62 90"},
        {"a first start with a date that was ahead", {90, 60, 60, 61, 62}, "90 90 90 61 62"},
    };
    const Seasons seasons(Json::Parse(R"({"hours":168})"));
    for (const Case& each : cases) {
        Json record;
        std::string steps;
        for (const int week : each.weeks) {
            const int64_t now = monday + week * 7 * day;
            const Seasons::Entry entry =
                seasons.Enter(record, now, {.collect = [](Json&) { return Json(); }});
            EXPECT_EQ(entry.season.start, now);
            if (!record["begun"])
                record.Set("begun", week);
            steps += (steps.empty() ? "" : " ") + record["begun"].Text();
        }
        EXPECT_EQ(steps, each.expected) << each.what;
    }
}

// Whatever the hours become, no number goes back, and nothing is forgotten.
TEST(SeasonsTest, GoOnWhenTheirLengthChanges)
{
    const Seasons::Rules rules{.collect = [](Json& left) { return Json::Array({left["points"]}); }};
    const Json weekly = Json::Object({{"hours", 168}});
    const int64_t start = monday + 7 * day;
    const int64_t end = start + 7 * day;
    for (const int hours : {24, 100, 192, 336, 2000}) {
        SCOPED_TRACE(hours);
        Json record;
        const int before = Seasons(weekly).Enter(record, start + 4 * day, rules).season.id;
        record.Set("points", 7);
        const Json ending = Json(weekly).Set("until", end).Set("isEnding", true);
        EXPECT_EQ(Seasons(ending).Enter(record, end + hour, rules).owed.Write(), "[7]");

        const Seasons changed(Json::Object({{"hours", hours}, {"from", end}}));
        int last = before;
        for (int64_t time = end + hour; time < end + 100 * day; time += 12 * hour) {
            const Seasons::Entry entry = changed.Enter(record, time, rules);
            EXPECT_TRUE(entry.owed.IsEmpty());
            EXPECT_GE(entry.season.id, last + (time == end + hour));
            EXPECT_TRUE(entry.season.IsRunning(time));
            EXPECT_EQ(record.Count(), 1 + size_t(record.Has("otherSeasons")));
            last = entry.season.id;
        }
    }
}

// Earlier versions counted the seasons. When these became longer, a record waited for a number of years
// ahead.
TEST(SeasonsTest, FindsTheRecordsOfEarlierVersionsAgain)
{
    const Seasons seasons(Json::Parse(R"({"hours":336})"));
    const int present = int((monday - 4 * day) / (14 * day));
    const int later = 2 * present;
    const auto numbered = [](int season, int points) {
        return Json::Object({{"season", season}, {"points", points}});
    };
    const auto enter = [&](Json& record, int64_t time) {
        return seasons.Enter(record, time,
                             {.collect = [](Json& left) { return Json::Array({left["points"]}); }});
    };
    Json running = numbered(present, 1);
    EXPECT_TRUE(enter(running, monday).owed.IsEmpty());
    EXPECT_EQ(running["points"].Int(), 1) << "the season goes on";
    Json ended = numbered(present - 1, 2);
    EXPECT_EQ(enter(ended, monday).owed.Write(), "[2]");
    Json waiting = numbered(present, 3).Set("laterSeason", later);
    EXPECT_TRUE(enter(waiting, monday).owed.IsEmpty());
    EXPECT_EQ(enter(waiting, monday + 14 * day).owed.Write(), "[3]");
    Json replaced =
        numbered(present, 4)
            .Set("otherSeasons", Json::Array().Add(Json::Object({{"record", numbered(later, 5)}})));
    EXPECT_EQ(enter(replaced, monday).owed.Write(), "[5]");
    EXPECT_EQ(enter(replaced, monday + 14 * day).owed.Write(), "[4]");
}

namespace {

// A player who is in the middle of everything, with prizes to collect.
class WrongDateTest : public MatchTest {
protected:
    WrongDateTest()
    {
        m_server.RunFeatures({"albums", "bingo", "monopoly", "giftCalendar", "miniGame", "missions",
                              "battlePass", "picker", "quests", "topicals"});
        Ask("getLeftovers");
        m_server.Change(m_player.Id(), [this](Player& account) {
            for (const auto& [feature, progress] : m_progress.Members())
                for (const auto& [member, value] : progress.Members())
                    account.records[feature].Set(member, value);
            Json album = account.records["albums"]["albums"][0];
            album.Set("sets", album["sets"].Text().replace(0, 1, "C"));
            album.Set("cards", album["cards"].Text().replace(0, 10, "1211111111"));
            account.records["albums"].Set("albums", Json::Array({album}));
            std::vector<Json> cards(account.records["bingo"]["cards"].begin(),
                                    account.records["bingo"]["cards"].end());
            cards[0].Set("dTs",
                         Json::Parse("[0,1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20,21,22,23,24]"));
            account.records["bingo"].Set("cards", cards);
            Json run = account.records["missions"]["daily"];
            Json mission = run["mission"];
            mission.Set("chs", Json::Array({Json(mission["chs"][0]).Set("cSs", "C"), mission["chs"][1]}));
            account.records["missions"].Set("daily", run.Set("mission", mission));
        });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/api/" + command, body);
    }

    // Returns what the features know of the present seasons.
    std::map<std::string, std::string> Progress() const
    {
        std::map<std::string, std::string> progress;
        for (const auto& [feature, record] : m_server.Account(m_player.Id()).records)
            for (const auto& [member, value] : record.Members()) {
                if (feature == "missions" && value["mission"])
                    progress[feature + " " + member] = value["mission"].Write();
                else if (m_progress.Has(feature) && member != "otherSeasons" && member != "archive" &&
                         member != "last")
                    progress[feature + " " + member] = value.Write();
            }
        return progress;
    }

    const Json m_progress = Json::Parse(R"({
        "pass": {"crowns": 500, "passes": 1, "free": [1, 2], "paid": [1]},
        "minigame": {"state": "I", "stage": 6, "best": 6, "won": [{"gTe": "C", "quy": 4000}]},
        "board": {"tier": 2, "state": "C", "tile": 5, "points": 3},
        "picker": {"tier": 3, "state": "C"},
        "bingo": {"collected": 2, "points": 4},
        "quests": {"points": 200},
        "calendar": {"bought": 1, "claimed": [0]},
        "albums": {"stars": 40},
        "topical": {}
    })");
};

}

TEST_F(WrongDateTest, ASeasonGoesOnWhenTheDateIsRightAgain)
{
    const auto before = Progress();
    const int64_t coins = Coins(m_player);
    for (const int days : {400, 40, -80}) {
        m_server.Advance(days * 24h);
        Ask("getLeftovers");
        m_server.Advance(-days * 24h);
        EXPECT_TRUE(Ask("getLeftovers")["lOs"]["lst"].IsEmpty()) << days;
        auto after = Progress();
        for (const auto& [member, value] : before)
            EXPECT_EQ(after[member], value) << member << " after " << days;
    }
    EXPECT_EQ(Coins(m_player), coins);
}

TEST_F(WrongDateTest, WhatWasPaidOnAWrongDateIsNotPaidAgain)
{
    m_server.Advance(40 * 24h);
    const std::string paid = ClaimLeftovers();
    EXPECT_EQ(paid, "albums missions pass strongbox bingo calendar minigame board picker quests");
    m_server.Advance(-40 * 24h);
    EXPECT_EQ(ClaimLeftovers(), "");
    EXPECT_EQ(m_server.Account(m_player.Id()).records["pass"]["crowns"].Int(), 500);
    m_server.Advance(40 * 24h);
    EXPECT_EQ(ClaimLeftovers(), "");
}

}
