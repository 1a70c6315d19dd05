/*
 * Checks how time is divided into seasons and what happens to a player's record when one of them
 * ends. The first tests ask At and IsRunning about moments around a border; the next ones pass a
 * record to Enter, which returns the season together with whatever the ended one still owes. The
 * same record goes through call after call, as it carries the memory of earlier seasons. The last
 * test repeats this on a whole server with many features at once.
 */
#include "server/features/Seasons.h"
#include "server/Files.h"
#include "server/match/MatchTest.h"

namespace server {

namespace {

// Midnight UTC. Seasons of 168 hours begin exactly here, so whole weeks added to it are again
// starts of seasons.
constexpr int64_t monday = 1'767'571'200; // 5 January 2026

}

TEST(SeasonsTest, FollowEachOtherWithTheirPauses)
{
    // 144 hours and a pause of 24 make 168, so each season starts a week after the one before, on
    // Monday at 9.
    const Seasons seasons(
        Json::Parse(R"({"hours":144,"pauseHours":24,"startHour":9,"plans":["harvest","fair"]})"));
    const int64_t start = monday + 9 * hour;
    const Season first = seasons.At(start);
    EXPECT_EQ(std::pair(first.start, first.end), std::pair(start, start + 6 * day));
    // The end does not belong to the season: one second earlier it is still the first one.
    EXPECT_EQ(seasons.At(start + 6 * day - 1).id, first.id);

    // During a pause At returns the season to come, which does not run yet. Its start is seven
    // days after the first one's, one day after this moment.
    const Season next = seasons.At(first.end);
    EXPECT_EQ(std::pair(next.start, next.IsRunning(first.end)), std::pair(start + 7 * day, false));
    EXPECT_GT(next.id, first.id);
    EXPECT_TRUE(next.IsRunning(next.start));
    EXPECT_NE(next.plan.Text(), first.plan.Text());
    // With two plans in turn, the third season has the plan of the first.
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
    // Half a year, hour by hour: 26 weeks of 168 hours are 4,368 moments.
    for (int64_t time = monday; time < monday + 26 * 7 * day; time += hour) {
        // Each closed feature adds its name and one space, so the number of spaces is the number
        // of closed features.
        std::string closed;
        for (const auto& [name, seasons] : features)
            if (!seasons.IsRunning(time))
                closed += name + ' ';
        EXPECT_LE(std::ranges::count(closed, ' '), 1) << closed << "at hour " << (time - monday) / hour;
        // A plan without untilLevel is open to high levels, too. At each hour either such a quest
        // runs or the topical event does, never both and never neither.
        const bool isForExperts = quests.IsRunning(time) && !quests.At(time).plan["untilLevel"];
        EXPECT_NE(isForExperts, harvest.IsRunning(time)) << "They take turns.";
    }
}

TEST(SeasonsTest, SettleAnEndedSeasonOnceHoweverLate)
{
    const Seasons seasons(Json::Parse(R"({"hours":168})"));
    // collect sees the record that the ended season left and returns what is owed for it. The
    // members named in lasting move on into the next season.
    const Seasons::Rules rules{.collect = [](Json& left) { return Json::Array({left["points"]}); },
                               .lasting = {"dice"}};
    Json record;
    EXPECT_TRUE(seasons.Enter(record, monday, rules).owed.IsEmpty());
    record.Set("points", 7).Set("dice", 2);
    // The last second of the first week still belongs to the season, so nothing is settled yet.
    EXPECT_TRUE(seasons.Enter(record, monday + 7 * day - 1, rules).owed.IsEmpty());
    // Four weeks have ended by now, but the seven points are paid once and not once per week.
    EXPECT_EQ(seasons.Enter(record, monday + 30 * day, rules).owed.Write(), "[7]");
    const Seasons::Entry again = seasons.Enter(record, monday + 30 * day, rules);
    // Day 30 lies in the fifth week, which began on day 28.
    EXPECT_EQ(again.season.start, monday + 28 * day);
    EXPECT_TRUE(again.owed.IsEmpty());
    EXPECT_EQ(std::pair(record["dice"].Int(), record.Has("points")), std::pair(2, false));
}

// The date of the machine jumps, and each step tells by how many weeks from the first one. The record tells
// in which week it was begun.
TEST(SeasonsTest, AWrongDateTakesNoProgressAway)
{
    struct Case {
        const char* what;
        std::vector<int> weeks;
        const char* expected;
    };
    const Case cases[] = {
        {"an empty battery, twice", {60, 0, 0, 60, 0, 60, 61}, "60 0 0 60 0 60 61"},
        {"a season has passed meanwhile", {60, 0, 61}, "60 0 61"},
        {"a date that was ahead", {60, 90, 60, 60, 61, 62}, "60 90 60 60 61 62"},
    };
    const Seasons seasons(Json::Parse(R"({"hours":168})"));
    for (const Case& each : cases) {
        Json record;
        std::string steps;
        for (const int week : each.weeks) {
            // Whole weeks after a season's start are starts themselves, which is why the season
            // found must begin at this very moment.
            const int64_t now = monday + week * 7 * day;
            const Seasons::Entry entry =
                seasons.Enter(record, now, {.collect = [](Json&) { return Json(); }});
            EXPECT_EQ(entry.season.start, now);
            // Only a record that is new to its season lacks the mark. For weeks 60, 90 and 60 the
            // steps are 60, 90 and 60: the second visit finds the mark of the first, so the record
            // was kept while the date was ahead. Had it been lost, a new mark could not be told
            // from the old one by its week alone, but the repeated 60 before 61 shows that 61
            // begins anew.
            if (!record["begun"])
                record.Set("begun", week);
            steps += (steps.empty() ? "" : " ") + record["begun"].Text();
        }
        EXPECT_EQ(steps, each.expected) << each.what;
    }
}

TEST(SeasonsTest, SettleTheRunningOneWhenTheirLengthChanges)
{
    const Seasons::Rules rules{.collect = [](Json& left) { return Json::Array({left["points"]}); }};
    Json record;
    // The first season lasts a week, so day 4 is in its middle. Only its id is kept for the
    // comparison.
    const int before =
        Seasons(Json::Object({{"hours", 168}})).Enter(record, monday + 4 * day, rules).season.id;
    record.Set("points", 7);
    const Seasons changed(Json::Object({{"hours", 24}}));
    // On day 5 the week would still run, but with seasons of 24 hours it is over. The points are
    // paid now and the new id is higher than the old one.
    const Seasons::Entry entry = changed.Enter(record, monday + 5 * day, rules);
    EXPECT_EQ(entry.owed.Write(), "[7]");
    EXPECT_GT(entry.season.id, before);
}

namespace {

// A player who is in the middle of everything, with prizes to collect.
class WrongDateTest : public MatchTest {
protected:
    // The sign-in comes before the changes because they build on albums, bingo cards and missions
    // that the records must already hold. Each nested value is changed in a local copy and then
    // stored again under its key.
    WrongDateTest()
    {
        m_server.RunFeatures({"albums", "bingo", "monopoly", "giftCalendar", "miniGame", "missions",
                              "battlePass", "picker", "quests", "topicals"});
        m_player.SignIn();
        m_server.Change(m_player.Id(), [this](Player& account) {
            // Sets member by member, so whatever else a record holds stays. An empty entry such as
            // topical changes nothing.
            for (const auto& [feature, progress] : m_progress.Members())
                for (const auto& [member, value] : progress.Members())
                    account.records[feature].Set(member, value);
            Json album = account.records["albums"]["albums"][0];
            album.Set("sets", album["sets"].Text().replace(0, 1, "C"));
            album.Set("cards", album["cards"].Text().replace(0, 10, "1211111111"));
            account.records["albums"].Set("albums", Json::Array({album}));
            std::vector<Json> cards(account.records["bingo"]["cards"].begin(),
                                    account.records["bingo"]["cards"].end());
            // Marks 0 to 24, which are the 25 fields of the first card.
            cards[0].Set("dTs",
                         Json::Parse("[0,1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20,21,22,23,24]"));
            account.records["bingo"].Set("cards", cards);
            Json run = account.records["missions"]["daily"];
            Json mission = run["mission"];
            // Only the first of the two entries becomes C; the second is put back as it was.
            mission.Set("chs", Json::Array({Json(mission["chs"][0]).Set("cSs", "C"), mission["chs"][1]}));
            account.records["missions"].Set("daily", run.Set("mission", mission));
        });
    }

    // The keys are names of records, which can differ from those of the features: topicals keeps
    // its progress in topical.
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

TEST_F(WrongDateTest, ASeasonGoesOnWhenTheDateIsRightAgainAndPaysOnce)
{
    const int64_t before = Coins(m_player);
    m_server.Advance(40 * 24h);
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    EXPECT_GT(Coins(m_player), before);
    m_server.Advance(-40 * 24h);
    ClaimOwed(); // what the later seasons have begun with
    const int64_t after = Coins(m_player);
    // The same jump once more, there and back, must not pay a second time.
    for (const int days : {40, -40}) {
        m_server.Advance(days * 24h);
        ClaimOwed();
        EXPECT_EQ(Coins(m_player), after) << days;
    }
    // Back at the right date, the crowns and cards set by the fixture are there again.
    const auto records = m_server.Account(m_player.Id()).records;
    EXPECT_EQ(records.at("pass")["crowns"].Int(), 500);
    EXPECT_EQ(records.at("albums")["albums"][0]["cards"].Text().substr(0, 10), "1211111111");
}

}
