/*
 * Runs one scenario for many seasonal features: a match that begins 30 seconds before a season
 * ends and finishes after it must still count for that season, and pay once. A row of `matches`
 * says how to find the end, how to bring the player close to a prize, and whether the prize shows
 * as a growing number or as something owed at login. The fixture reads the account through these
 * functions, while the test moves the clock past the end between the start and the finish of the
 * match.
 */
#include "server/match/MatchTest.h"

#include "server/Files.h"
#include "server/features/Seasons.h"

namespace server {

namespace {

constexpr int table = 420; // regular gin to 50 points, buy-in 2,500
constexpr int64_t gain = 2500;

// A player one step before the next prize of a feature, whose season ends during the match.
struct LastMatch {
    // Goes to RunFeatures. The player's record can have another key, such as "topical" for
    // topicals or "board" for monopoly.
    const char* feature;
    std::function<int64_t(const Player&, int64_t now)> end;
    std::function<void(Player&)> prepare{};
    bool owes = false;                           // The next login offers the prize.
    std::function<int64_t(const Player&)> won{}; // what grows with the match itself, by more than `usual`
    // What the match yields without the prize. With 2,500 here, a balance of 100,000 must end
    // above 102,500.
    int64_t usual = 0;
    int level = 20;

    // GoogleTest prints this name for a failed case. The three missions rows print alike, so tell
    // them apart by their index.
    friend void PrintTo(const LastMatch& match, std::ostream* out) { *out << match.feature; }
};

// Returns the end of the running season, or of the next one.
auto EndOfSeason(const char* data, const char* mission = nullptr)
{
    // The closure keeps the pointers and not the text, so pass string literals.
    return [=](const Player&, int64_t now) {
        const Json feature = ReadData(std::string(data) + ".json");
        return Seasons(mission ? feature["missions"][mission] : feature).At(now).end;
    };
}
auto EndIn(const char* record, const char* member)
{
    // at() needs the record to exist, so the test calls Enter before it first asks for the end.
    return [=](const Player& account, int64_t) { return account.records.at(record)[member].Long(); };
}

auto Goods(const char* type)
{
    return [=](const Player& account) {
        int64_t count = 0;
        for (const Json& entry : account.goods)
            count += entry["gTe"].Text() == type ? entry["quy"].Long(1) : 0;
        return count;
    };
}
auto Member(const char* record, const char* member)
{
    return [=](const Player& account) { return account.records.at(record)[member].Long(); };
}
int64_t ContestPoints(const Player& account)
{
    // Uses find and not at, because a player without this record simply has zero points.
    const auto record = account.records.find("contests");
    int64_t points = 0;
    if (record != account.records.end())
        for (const auto& [id, entry] : record->second["entries"].Members())
            points += entry["points"].Long();
    return points;
}

// Leaves one step of the first task.
auto NearlyDone(const char* mission)
{
    return [=](Player& account) {
        Json run = account.records["missions"][mission];
        Json open = run["mission"];
        std::vector<Json> tasks(open["chs"].begin(), open["chs"].end());
        // A threshold of 3 gives a progress of 2, so one more step completes the task. The new
        // value is then put back level by level, since tasks, open and run are copies.
        tasks[0].Set("uCPs", tasks[0]["thd"][0].Long() - 1);
        account.records["missions"].Set(mission, run.Set("mission", open.Set("chs", tasks)));
    };
}

const LastMatch matches[] = {
    {.feature = "missions",
     .end = EndOfSeason("missions", "daily"),
     .prepare = NearlyDone("daily"),
     .owes = true},
    {.feature = "missions",
     .end = EndOfSeason("missions", "ramble"),
     .prepare = NearlyDone("ramble"),
     .won = [](const Player& account) { return account.coins; },
     .usual = gain},
    {.feature = "missions",
     .end = EndOfSeason("missions", "harvest-home"),
     .prepare = NearlyDone("harvest-home"),
     .won = [](const Player& account) { return account.coins; },
     .usual = gain},
    {.feature = "quests",
     .end = EndOfSeason("quests"),
     .prepare = [](Player& account) { account.records["quests"].Set("design", 1).Set("points", 40); },
     .owes = true,
     .level = 16},
    {.feature = "topicals",
     .end = EndOfSeason("topicals"),
     .prepare =
         [](Player& account) {
             account.records["topical"].Set("collected", Json::Array({0})).Set("points", 11);
         },
     .owes = true},
    {.feature = "picker",
     .end = EndOfSeason("picker"),
     .prepare = [](Player& account) { account.records["picker"].Set("items", 10); },
     .won = Goods("PR")},
    {.feature = "monopoly",
     .end = EndOfSeason("monopoly"),
     .prepare = [](Player& account) { account.records["board"].Set("items", 8); },
     .won = Goods("MR")},
    {.feature = "bingo", .end = EndOfSeason("bingo"), .won = Goods("BI")},
    {.feature = "albums", .end = EndOfSeason("albums"), .won = Goods("K")},
    {.feature = "contests", .end = EndOfSeason("contests"), .won = ContestPoints},
    {.feature = "race", .end = EndIn("race", "end"), .won = Member("race", "items")},
    {.feature = "piggy", .end = EndIn("piggy", "until"), .won = Member("piggy", "coins")},
};

class LastMatchTest : public MatchTest, public testing::WithParamInterface<LastMatch> {
protected:
    int64_t End() const
    {
        return GetParam().end(
            m_server.Account(m_player.Id()),
            std::chrono::floor<std::chrono::seconds>(m_server.Now().time_since_epoch()).count());
    }
    void AdvanceTo(int64_t moment) { m_server.Advance(Time(std::chrono::seconds(moment)) - m_server.Now()); }
    // Rows without `won` yield 0 here, and the test skips the comparison for them.
    int64_t Won() const { return GetParam().won ? GetParam().won(m_server.Account(m_player.Id())) : 0; }
    void Enter() const // the present seasons
    {
        for (const char* command : {"race/assignUserToRace", "piggy/getPiggy"})
            m_player.Rest().Ask(std::string("/services/") + command, Json::Object());
    }
};

}

TEST_P(LastMatchTest, CountsIfItBeganInTimeAndIsPaidOnce)
{
    const LastMatch& match = GetParam();
    m_server.RunFeatures({match.feature});
    m_server.Change(m_player.Id(), [&](Player& account) {
        account.isTester = true;
        account.level = match.level;
    });
    Enter();
    // If the first Enter fell into a pause, this lands ten minutes before the end of the season
    // that follows, and the second Enter joins that one.
    AdvanceTo(End() - 600); // a pause may have come first
    Enter();
    // Clears what is owed so far, so that the later checks see only what this match brings.
    ClaimOwed();
    // Kept in a variable, because End() can name the next season as soon as this one is over.
    const int64_t end = End();
    AdvanceTo(end - 30);
    if (match.prepare)
        m_server.Change(m_player.Id(), match.prepare);
    // Read before Start takes the buy-in, so that a victory alone shows as a net gain of 2,500
    // coins.
    const int64_t before = Won();

    Start(table);
    AdvanceTo(end + 20);
    EXPECT_TRUE(ClaimOwed().IsEmpty()) << "The season goes on for this player.";
    m_player.Tell("X3", "1,10");
    m_server.Advance(1s);
    Enter();
    if (match.won)
        EXPECT_GT(Won(), before + match.usual);
    // This call also collects the prize, so the next one must find nothing.
    EXPECT_EQ(!ClaimOwed().IsEmpty(), match.owes);
    EXPECT_TRUE(ClaimOwed().IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Features, LastMatchTest, testing::ValuesIn(matches));

}
