// The results of a match while all features run, and each has something to show.
#include "scenarios/together/Balances.h"

#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"
#include "rummy/match/GameController.h"
#include "server/World.h"

using namespace std::chrono_literals;
using engine::data::Format;
using engine::data::Json;

namespace {

constexpr int playerId = app::Driver::playerId;
constexpr double hour = 3600;
constexpr int gin = 620;
constexpr int rummy51 = 613;
// 72 hours lead from Friday noon to Monday noon, and the rest to half past twelve.
constexpr double toMonday = 72.5 * hour; // from the start of the clock, a Friday noon with contests

// Of each pair, only one may be in sight.
constexpr std::pair<const char*, const char*> pairs[] = {
    {"Buttons/Quest", "Buttons/Topical"},
    {"QuestPanel", "TopicalPanel"},
    {"ContestPanel/Open", "RaceBanner"},
    {"ContestPanel/Panel", "RaceLeaderboard"},
};

// Plays matches with all features on. Once started through its own Start, it also looks regularly
// whether two things that exclude each other are in sight together, so a test of the class can
// fail at any frame without a check of its own.
class FullMatch : public Scenario {
protected:
    void Start(double after)
    {
        // Installed before the game starts, so that the first screens are watched too. The frame
        // runs first, and the look sees its result.
        m_game.WrapFrames([this](const std::function<void()>& step) {
            step();
            constexpr int framesBetweenLooks = 10;
            // Looks at frames 10, 20, 30 and so on. Two things that are in sight together for
            // fewer than ten frames may go unnoticed.
            if (++m_frames % framesBetweenLooks == 0)
                LookAtPairs();
        });
        // Has to come before the start, so that the game signs in at the wanted hour.
        m_game.Skip(after);
        m_game.Start({.level = 20,
                      .coins = 1'000'000,
                      .isTester = true,
                      .features = {"all"},
                      .campaigns = {"everyday"}});
        m_patient.ReachLobby();
        if (!m_game.CanClick("Buttons/Race")) // on Sundays
            return;
        m_game.Click("Buttons/Race");
        m_game.Wait("RacePopup/Introduction");
        m_patient.ReachLobby();
    }
    void WinMatch(int table)
    {
        using Turn = TablePlayer::Turn;
        // The cast gives both branches a common type; the two players' classes alone would not
        // convert to each other.
        TablePlayer& player = table == rummy51 ? static_cast<TablePlayer&>(m_rummy51) : m_gin;
        // Goes on until it is an ordinary turn. A finished round is waited out, and an offered
        // card is passed. The pass always goes to the gin player, so such an offer may come up
        // only at a gin table.
        for (Turn turn = player.WaitForTurn(); turn == Turn::RoundOver || turn == Turn::PassOrTake;
             turn = player.WaitForTurn())
            turn == Turn::RoundOver ? player.WaitForNextRound() : m_gin.Pass();
        // Begins only here, so that the requests made while sitting down and playing are still
        // answered.
        if (m_losesAnswers)
            LoseFirstAnswers();
        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 60);
        m_game.Wait("Results");
    }

    bool m_losesAnswers = false; // from the end of the next match on, the first one to each kind of request
    // Also proves at the end of a test that some answers were really lost.
    std::set<std::string> m_lost;
    std::set<std::string> m_seen; // of the pairs
    PatientPlayer m_patient{m_game};

private:
    void LoseFirstAnswers()
    {
        IgnoreReportsOfInjectedFaults(m_game);
        m_server.SetFaultPolicy([this](std::string_view where, std::string_view) {
            const bool isRequest = where.starts_with("/api/") || where.starts_with("/services/");
            // The insertion succeeds only for a path that is new, so the first answer of each kind
            // is cut off and a repeated request gets through. Files are sorted out before the
            // insertion and never enter the set.
            return isRequest && m_lost.emplace(where).second ? std::optional(server::Fault{.cutAfter = true})
                                                             : std::nullopt;
        });
    }
    void LookAtPairs()
    {
        for (const auto& [one, other] : pairs) {
            const bool showsOne = m_game.IsVisible(one);
            const bool showsOther = m_game.IsVisible(other);
            if (showsOne)
                m_seen.insert(one);
            if (showsOther)
                m_seen.insert(other);
            // Reports each pair once. Otherwise a lasting overlap would add a failure and a
            // picture every ten frames.
            if (showsOne && showsOther && m_faulty.insert(one).second) {
                m_game.Screenshot("both");
                ADD_FAILURE() << one << " and " << other;
            }
        }
    }

    GinPlayer m_gin{m_game};
    Rummy51Player m_rummy51{m_game};
    int m_frames = 0;
    std::set<std::string> m_faulty;
};

struct MatchOn {
    const char* name;
    int table;
    // In seconds from the start of the clock, which decides whether contest or race, quest or
    // harvest is running.
    double after;
};

// Wins the same match again and again from the same starting point, leaves its results in a
// different way each time, and compares what the player has gained.
class FullResults : public FullMatch, public testing::WithParamInterface<MatchOn> {
protected:
    using Possessions = std::map<std::string, int64_t>;

    // The next win brings a level, and stages of the quest and of the mission of players.
    void ApproachPrizes()
    {
        // The account is changed while the game is stopped, so that the game loads the new state
        // at its restart and works with no older one.
        m_game.Stop();
        m_server.Access([](server::World& world) {
            server::Player& account = *world.players.Find(playerId);
            account.level = 20;
            // One point short, so that any win is enough for the next level.
            account.xp = world.wallet.ExperienceOfLevel(account.level) - 1;
            Json& quest = account.records["quests"];
            // This runs before each match, so what an earlier one has collected is cleared.
            // Otherwise the stage would pay only the first time.
            quest.Set("design", 1).Set("points", 49).Set("collected", Json::Array());
            quest.Remove("matches").Remove("until");
            Json& race = account.records["race"];
            race.Set("items", 1).Remove("finish");
            Json& missions = account.records["missions"];
            for (const char* name : {"ramble", "errands", "harvest-home", "prizes"})
                missions.Remove(name);
            // The answer supplies the ids and thresholds needed below, so it has to be fetched
            // after the old records are gone.
            const Json running = world.api.Run("/api/getChallenges", account, Json::Object());
            for (const Json& mission : running["msns"]) {
                constexpr int daily = 1;
                if (mission["mTe"].Int() == daily)
                    continue;
                // One short of the threshold: if 5 are needed, 4 are entered, and the match brings
                // the last.
                const int64_t almost = mission["chs"][0]["thd"][0].Long() - 1;
                world.api.Run("/api/cheatMission", account,
                              Json::Object({{"mId", mission["mId"]}, {"oId", 1}, {"cPs", almost}}));
            }
        });
        m_game.Restart();
        m_patient.ReachLobby();
    }

    // Without packs, whose number is left to chance.
    Possessions Owned()
    {
        const server::Player account = Account();
        Possessions owned{{"coins", account.coins}, {"gems", account.gems}, {"level", account.level}};
        for (const Json& good : account.goods)
            if (good["gTe"].Text() != "K")
                owned[good["gTe"].Text() + good["vae"].Text()] += good["quy"].Long();
        return owned;
    }

    // As soon as a press counts, because it may leave while others wait for it to come to rest.
    void Tap(const std::string& path)
    {
        // Does nothing while presses are blocked. The caller looks again a moment later, so a
        // missed tap is no failure.
        if (!engine::ui::Input::Instance()->TakesPresses())
            return;
        for (const auto& object : app::FindObjects(path))
            if (const auto point = app::ReachFor(object).point) {
                // Only the first object that can be reached is pressed. What lies under something
                // else has no such point and is passed over.
                m_game.Press(*point);
                return m_game.Release();
            }
    }

    // Answers what comes up until the player may leave. Skips when that has been on offer for so long.
    void WatchResults(double secondsUntilSkip)
    {
        constexpr double step = 0.2;
        // Starts at 0 for each match, so that the caller can expect exactly one prize.
        m_missionPrizes = 0;
        for (double waited = 0; !m_game.CanClick("Controls/Lobby"); waited += step) {
            // A condition that is never met, with no time to wait, makes the test fail here with
            // the usual report instead of looping for ever.
            if (waited > 60)
                m_game.WaitUntil([] { return false; }, "the end of the results", 0);
            if (m_game.CanClick("AdHocMissionClaimPopup/Collect")) {
                m_game.Click("AdHocMissionClaimPopup/Collect");
                ++m_missionPrizes;
            }
            EXPECT_FALSE(m_game.IsVisible("Packs/ItemBG/[min 0]")) << "a pack of which nothing is known";
            for (const char* popup : {"OverlayTableUnlocked", "QuestStageRewardPopup", "NewDeckOpeningPopup"})
                if (m_game.CanClick(popup))
                    Tap(popup);
            // The time runs down only while the button can be clicked. From 0 the first look
            // already taps, from 3 about the sixteenth, and from 1000 none within the minute that
            // the loop allows.
            if (m_game.CanClick("Results/SkipButton") && (secondsUntilSkip -= step) < 0)
                Tap("Results/SkipButton");
            m_game.Run(step);
        }
    }

    // Wins a match, leaves its results in the given way, and returns what the player has gained.
    Possessions GainAfter(const std::function<void()>& leaveResults)
    {
        // Has to come before the possessions are read, because it changes the level itself.
        ApproachPrizes();
        const Possessions before = Owned();
        m_server.PrepareMatch({.firstMover = server::North, .deals = {slowDeal}});
        m_patient.SitDown(GetParam().table);
        m_patient.Play(15);
        // What the turns have brought towards the next roll or hammer is left to chance, and stays for later.
        for (const char* game : {"board", "picker"})
            ChangeRecord(game, [](Json& record) { record.Set("items", 12); }); // for one of each, and a rest
        WinMatch(GetParam().table);
        leaveResults();
        m_patient.ReachLobby();
        if (m_losesAnswers) { // The features ask only once, and then again at the next login.
            // The losses must end before the restart, or the login that is to bring what is
            // missing could lose answers too.
            m_server.SetFaultPolicy({});
            m_game.Restart();
            m_patient.ReachLobby();
        }
        ExpectTheServersBalances(m_game);
        Possessions gained = Owned();
        // Kinds that are new keep their whole quantity, and one that is used up becomes negative:
        // 8 before and none after give -8. Unchanged kinds stay in the map with 0, and count when
        // two results are compared.
        for (const auto& [kind, quantity] : before)
            gained[kind] -= quantity;
        return gained;
    }

    int m_missionPrizes = 0;
};

}

TEST_P(FullResults, BringTheSameHoweverThePlayerLeavesThem)
{
    constexpr double never = 1000;
    Start(GetParam().after);
    const bool hasContest = GetParam().after == 0;
    const auto watch = [&](double secondsUntilSkip) {
        // Copies the number of seconds, because the returned function runs after the outer one has
        // ended.
        return [=, this] {
            WatchResults(secondsUntilSkip);
            EXPECT_EQ(m_missionPrizes, 1);
            m_game.Wait(hasContest ? "ContestPanel/Open" : "Results/Race/RaceBanner"); // after the ranking
            m_game.Run(5); // until the offer stands still, too
            m_game.Screenshot(secondsUntilSkip == never ? "watched" : "skipped");
        };
    };
    // The patiently watched results are the measure for all the other ways. The check of the level
    // makes sure that the prizes were paid at all, as equal but empty gains would prove nothing.
    const Possessions watched = GainAfter(watch(never));
    EXPECT_EQ(watched.at("level"), 1);
    for (const double moment : {0.0, 3.0, 7.0}) {
        SCOPED_TRACE(Format("skipped after {0} s", moment));
        EXPECT_EQ(GainAfter(watch(moment)), watched);
    }
    // The game is killed while the results are still being told, so the gain has to come from the
    // server at the next start.
    EXPECT_EQ(GainAfter([&] {
                  m_game.Run(5);
                  m_game.Stop(Exit::Kill);
                  m_game.Restart();
              }),
              watched)
        << "killed";
    m_losesAnswers = true;
    // Nothing is done at the results themselves. The patient player finds the way back to the
    // lobby while the answers are being lost.
    EXPECT_EQ(GainAfter([] {}), watched) << "with lost answers";
    EXPECT_FALSE(m_lost.empty());
    // With a contest its panel must have been seen and the race's banner not, and the other way
    // round on the Monday.
    EXPECT_EQ(m_seen.contains("ContestPanel/Open"), hasContest);
    EXPECT_EQ(m_seen.contains("RaceBanner"), !hasContest);
}

INSTANTIATE_TEST_SUITE_P(Together, FullResults,
                         testing::Values(MatchOn{"GinWithQuestAndContest", gin, 0},
                                         MatchOn{"GinWithHarvestAndRace", gin, toMonday},
                                         MatchOn{"Rummy51WithContest", rummy51, 0}),
                         [](const auto& info) { return info.param.name; });

// --- what speaks by itself

namespace {

// Tells whether any visible object of the one path covers part of a visible object of the other.
// Hidden objects are left out, so a path without a visible match overlaps nothing.
bool Overlap(const std::string& one, const std::string& other)
{
    const auto areas = [](const std::string& path) {
        std::vector<engine::Rect> found;
        for (const auto& object : app::FindObjects(path))
            if (app::IsInSight(*object))
                found.push_back(engine::Screen::BoundsOf(*object));
        return found;
    };
    for (const engine::Rect& first : areas(one))
        for (const engine::Rect& second : areas(other))
            if (first.x < second.Right() && second.x < first.Right() && first.y < second.Top() &&
                second.y < first.Top())
                return true;
    return false;
}

}

// A task of the missions and a rank in the contest advance with the same match.
TEST_F(FullMatch, TellsRankAndTaskAndHidesNeitherResultNorOpponent)
{
    // Starts the game directly instead of through Start, so here the pairs are not watched and the
    // race is not opened first.
    m_game.Start({.level = 20, .coins = 1'000'000, .isTester = true, .features = {"all"}});
    m_patient.ReachLobby();
    m_server.PrepareMatch({.firstMover = server::North});
    m_patient.SitDown(gin);
    m_patient.Play(15);
    WinMatch(gin);
    std::set<std::string> told;
    std::set<std::string> faults;
    std::map<std::string, int> looks; // at which the one covers the other
    // The looks are added up over the whole time, not only in a row. The fourth one, after about
    // 0.8 seconds of overlap in total, makes it a fault.
    constexpr int mostWhileMoving = 3;
    constexpr double step = 0.2;
    for (double waited = 0; waited < 40; waited += step) {
        if (m_game.CanClick("AdHocMissionClaimPopup/Collect"))
            m_game.Click("AdHocMissionClaimPopup/Collect");
        const bool tellsRank = m_game.IsVisible("ContestPanel/Panel/Points");
        const bool tellsTask = m_game.IsVisible("Missions/*/Tooltip");
        // Only the first sighting gets past the insertion. One more second lets the panel come to
        // rest before the picture is taken.
        if (tellsRank && told.insert("rank").second) {
            m_game.Run(1);
            m_game.Screenshot("rank");
        }
        if (tellsTask && told.insert("task").second) {
            m_game.Run(1);
            m_game.Screenshot("task");
        }
        for (const char* speaker : {"ContestPanel/Panel", "Missions/*/Tooltip"})
            for (const char* place : {"Results/Rival/Portrait/Avatar", "Outcome/Won"}) {
                const std::string name = std::string(speaker) + " over " + place;
                // The order of the conditions matters: a look is counted only when there is an
                // overlap beside a visible score, and a fault is noted only above the limit. Its
                // picture is taken once.
                if (m_game.IsVisible("Results/Score") && Overlap(speaker, place) &&
                    ++looks[name] > mostWhileMoving && faults.insert(name).second)
                    m_game.Screenshot("covered");
            }
        m_game.Run(step);
    }
    // Both must have been told, since a panel that never shows could not cover anything either.
    EXPECT_EQ(told, (std::set<std::string>{"rank", "task"}));
    EXPECT_EQ(faults, std::set<std::string>());
}

// --- the moments at which the one takes the other's place

class Replacement : public FullMatch, public testing::WithParamInterface<MatchOn> {};

TEST_P(Replacement, DuringAMatchShowsNeverBoth)
{
    // Starts 150 seconds before the change and then plays for 200, so the change falls into the
    // match. With 2 hours that is 7050 seconds after the start of the clock.
    Start(GetParam().after - 150);
    m_patient.SitDown(GetParam().table);
    m_patient.Play(200);
    WinMatch(GetParam().table);
    m_patient.ReachResults();
    m_game.Run(5);
    m_patient.ReachLobby();
    m_game.Run(240); // until the results of the contest are final
    m_patient.SitDown(GetParam().table);
    m_patient.Play(15);
    // The looks at the pairs do the real checking. This makes sure that both sides were seen at
    // all, which is not asked of the change from quest to harvest.
    for (const char* each : {"RaceBanner", "ContestPanel/Open"})
        EXPECT_TRUE(m_seen.contains(each) || GetParam().after == 60 * hour) << each;
}

// Counted from Friday noon, these are 14:00 and 16:00 on the same day, and the midnight with which
// Monday begins.
INSTANTIATE_TEST_SUITE_P(Together, Replacement,
                         testing::Values(MatchOn{"OfTheContestByTheRace", gin, 2 * hour},
                                         MatchOn{"OfTheRaceByTheContest", gin, 4 * hour},
                                         MatchOn{"OfTheQuestByTheHarvest", gin, 60 * hour}),
                         [](const auto& info) { return info.param.name; });

// The client hears of a contest up to a minute after it has begun, and the table at once.
TEST_F(FullMatch, AContestThatHasJustBegunHidesTheRace)
{
    Start(4 * hour - 60);
    // Rounds down to the full hour and adds one: 15:59:10 gives 16:00. The start must reach the
    // lobby within its minute, or this would already be 17:00.
    const auto begins = engine::Clock::UnixSeconds() / 3600 * 3600 + 3600;
    // One second past the beginning, so the player sits down before the client has to know of the
    // contest.
    m_game.Run(double(begins - engine::Clock::UnixSeconds()) + 1);
    m_patient.SitDown(gin);
    m_patient.Play(15);
    EXPECT_TRUE(m_seen.contains("ContestPanel/Open"));
}
