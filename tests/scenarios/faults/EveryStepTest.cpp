// Plays a short match again and again, each time with a fault at another step (docs/stress.md).
#include "scenarios/faults/PatientPlayer.h"

#include "server/net/Message.h"

#include <iostream>

using namespace std::chrono_literals;
using server::North;
using server::West;

using namespace engine::aliases;

namespace {

enum class Hit { None, CutBefore, CutAfter, Delay, Kill };
ENUM_NAMES(Hit, None, CutBefore, CutAfter, Delay, Kill)

struct ShortMatch {
    const char* name;
    int table;
    server::MatchSetup setup;
    const char* firstPhase; // the steps before it are the same for both games
};

// The opponent wins the first round with a knock, and the player the second one and the match with a gin.
const ShortMatch gin{
    "Gin",
    130,
    {.firstMover = North,
     .deals = {{.west = "2S3S4SKHKDKC7D7H9H5C",
                .north = "AC3D5H8C9DJHQS2H8S0C",
                .upCard = "6D",
                .stock = "4DJC0S7S"},
               {.west = "KSKHQDQCJSJH0D0C9S9H", .north = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"}},
     .botMoves = {"{{0}}", "{{1}}", "{{3,JC}}"}},
    "start"};

// The opponent opens with jokers, which the player adds to and takes. Each goes out once.
const ShortMatch rummy51{"Rummy51",
                         4,
                         {.firstMover = West,
                          .deals = {{.west = "8S9S*JJSKHKDKC2C4D6C8D0CQD",
                                     .north = "0HJHQHACADAH7SQS0S3D4D5D9C",
                                     .upCard = "2H",
                                     .stock = "4C6H8C6D2H4H"},
                                    {.west = "0HJHQHKH5S6S7S9C9D9SACADAS",
                                     .north = "2C4D6C8D0CQD2D4C6D8C0D2H4H",
                                     .upCard = "3C",
                                     .stock = "3HKS"}}},
                         "search"};

// Names each request and message by its kind and by the phase in which it travels: "round 1 >C4 3 W".
class StepNames {
public:
    // Has to see the traffic in order, because it keeps the phase and the round between calls. The
    // phase changes before the name is built, so the first >C3 is itself called "round 1 >C3".
    std::string Of(std::string_view where, std::string_view text)
    {
        if (where == "C1")
            m_phase = "search";
        else if (where == ">C3")
            m_phase = "round " + std::to_string(++m_round);
        else if (where == ">C5")
            m_phase = "after round " + std::to_string(m_round);

        std::string name = m_phase + " " + std::string(where);
        // A C4 is told apart by a text in its fields, and value() throws if it can't be read. An
        // unreadable >C4 just keeps the shorter name.
        if (where == "C4")
            name += " " + server::Message::Read(text).value()[1][0][0].text;
        if (const auto answer = where == ">C4" ? server::Message::Read(text) : std::nullopt)
            name += " " + (*answer)[2][0][0].text + " " + (*answer)[3].text;
        return name;
    }

private:
    std::string m_phase = "start";
    int m_round = 0;
};

// Kill gets the same cut as CutAfter; the restart that sets it apart comes from mustDie in Play.
server::Fault FaultFor(Hit hit)
{
    constexpr auto beyondEveryTimeOut = 35s;
    if (hit == Hit::Delay)
        return {.delay = beyondEveryTimeOut};
    return {.cut = hit == Hit::CutBefore, .cutAfter = hit != Hit::CutBefore};
}

// Returns the steps of the run, each kind once.
std::vector<std::string> Play(const ShortMatch& match, const std::string& target, Hit hit)
{
    std::string name = Format("{0} {1} {2}", match.name, hit, target);
    SCOPED_TRACE(name);
    // The trace keeps the readable name. The driver gets letters, digits and dashes: "Gin CutAfter
    // round 1 >C3" turns into "Gin-CutAfter-round-1--C3".
    std::ranges::replace_if(name, [](unsigned char letter) { return !std::isalnum(letter); }, '-');

    std::vector<std::string> steps;
    StepNames names;
    bool mustDie = false;
    TestDriver game("Faults/" + name);
    // The runs share a seed, since a target is met again only if the match takes the same course
    // as in the run that listed the steps.
    PlaceServers(game, uint64_t(LengthOfRun("STRESS_SEED", 1)));
    IgnoreReportsOfInjectedFaults(game);
    game.Server().PrepareMatch(match.setup);
    game.Server().SetFaultPolicy(
        [&](std::string_view where, std::string_view text) -> std::optional<server::Fault> {
            // Naming comes before the early return, or a skipped item would leave the phase and
            // the round behind.
            const std::string step = names.Of(where, text);
            if (where.ends_with("XX") || std::ranges::count(steps, step) > 0)
                return std::nullopt;
            // The step is on the list before it is compared, so a repeat after the fault goes
            // through untouched. Otherwise each new attempt would be hit as well and the match
            // might never recover.
            steps.push_back(step);
            if (step != target)
                return std::nullopt;
            mustDie = hit == Hit::Kill;
            return FaultFor(hit);
        });

    PatientPlayer player(game);
    // The policy only sets mustDie. The client is killed here, from the player's side, and not
    // while the server is still dealing with the step. The exchange clears the flag, so one step
    // brings one kill.
    player.betweenLooks = [&] {
        if (std::exchange(mustDie, false))
            game.Restart(app::Driver::Exit::Kill);
    };
    try {
        game.Start();
        player.SitDown(match.table);
        player.FinishMatch();
        const server::MatchState end = player.Match().value();
        game.WaitUntil([&] { return WinnerByScore(end).has_value(); }, "a match that is not lost on time", 0);
        player.ReachLobby();
        player.CheckLobby();
        EXPECT_EQ(game.Server().Account(app::Driver::playerId).statistics.roundsPlayed, end.roundNumber);
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    // Without this, a run whose fault was never injected would pass as if the game had survived
    // it.
    EXPECT_TRUE(hit == Hit::None || std::ranges::count(steps, target) > 0) << "the step never came";
    game.Stop();
    game.Server().SetFaultPolicy({});
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << problem;
    return steps;
}

void HitEveryStep(const ShortMatch& match, int shortRun)
{
    std::vector<std::string> steps = Play(match, "", Hit::None);
    ASSERT_FALSE(testing::Test::HasFailure());
    // Drops what comes before the first step of firstPhase. For "search" these are the steps named
    // "start ..."; if no step fits, the whole list goes and nothing more is played.
    steps.erase(steps.begin(), std::ranges::find_if(steps, [&](const auto& step) {
                    return step.starts_with(match.firstPhase);
                }));

    std::vector<std::pair<std::string, Hit>> runs;
    const char* only = std::getenv("STRESS_STEP");
    for (const std::string& step : steps)
        for (const Hit hit : {Hit::CutBefore, Hit::CutAfter, Hit::Delay, Hit::Kill})
            if (!only || app::Matches(Format("{0} {1}", hit, step), only))
                runs.emplace_back(step, hit);

    // A short run takes samples that are spread evenly from the end backwards.
    const size_t count = std::min(runs.size(), size_t(LengthOfRun("STRESS_RUNS", shortRun)));
    for (size_t run = 0; run < count; ++run) {
        // With 100 runs and a count of 5 this takes the indexes 99, 79, 59, 39 and 19. As count is
        // at most the number of runs, none is taken twice, and with no runs the division is not
        // reached.
        const auto& [step, hit] = runs[runs.size() - 1 - run * runs.size() / count];
        Play(match, step, hit);
    }
    std::cout << Format("{0}: {1} kinds of step, {2} of {3} runs\n", match.name, steps.size(), count,
                        runs.size());
}

}

TEST(Faults, AtEveryStepOfGin)
{
    HitEveryStep(gin, 5);
}

TEST(Faults, AtEveryStepOfRummy51)
{
    HitEveryStep(rummy51, 3);
}
