// How many rounds the local server's rules and two of its bots play in a second. Gin should reach 2,000.
#include "engine/data/Random.h"
#include "server/bots/Bot.h"

#include <benchmark/benchmark.h>

namespace server {

namespace {

void Rounds(benchmark::State& state, const Rules& rules)
{
    engine::data::Random random(51);
    for (auto _ : state) {
        Round round = Deal(rules, West, random);
        while (!round.result)
            Play(round, round.toMove, ChooseBotMove(round));
        benchmark::DoNotOptimize(round.result->points);
    }
    state.counters["rounds"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}

BENCHMARK_CAPTURE(Rounds, Gin, Rules::OfGin('R'));
BENCHMARK_CAPTURE(Rounds, GinOnly, Rules::OfGin('G'));
BENCHMARK_CAPTURE(Rounds, Jokers, Rules::OfGin('J'));
BENCHMARK_CAPTURE(Rounds, Rummy51, Rules::OfRummy51());

}

}

BENCHMARK_MAIN();
