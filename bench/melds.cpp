// How fast the meld finders arrange a hand. They run while the player drags a card, so the median should
// stay below 50 us for gin and below 2 ms for Rummy 51 with two jokers.
#include "dormant/cardGames/cards/CardsListBuilder.h"
#include "rummy/rules/GinMelds.h"
#include "rummy/rules/Rummy51Melds.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <random>

using namespace rummy;
using cardGames::CardsListBuilder;

namespace {

CardsList TwoPacks(CardsList deck)
{
    // The copy is made before the append starts, so the list never reads from itself while it
    // grows.
    return deck += CardsList(deck);
}

// Deals 5000 hands of `size` cards, jokers included. The deck must hold at least `size` cards less
// the jokers.
std::vector<CardsList> DealHands(CardsList deck, int size, const CardsList& jokers)
{
    // The fixed seed deals the same hands in every run, so that the times of two runs can be
    // compared.
    std::mt19937 random(51);
    std::vector<CardsList> hands;
    for (int i = 0; i < 5000; ++i) {
        std::shuffle(deck.begin(), deck.end(), random);
        // The jokers take places of the hand and do not add to it: for size 14 and two jokers, 12
        // cards come from the top of the deck and the jokers follow.
        CardsList& hand = hands.emplace_back(deck.begin(), deck.begin() + size - jokers.size());
        hand += jokers;
    }
    return hands;
}

template <class Arrange>
void Measure(benchmark::State& state, const std::vector<CardsList>& hands, Arrange arrange)
{
    using Microseconds = std::chrono::duration<double, std::micro>;
    std::vector<double> times;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        // The count of times taken so far also picks the hand. After hand 4999 it starts again at
        // hand 0.
        benchmark::DoNotOptimize(arrange(hands[times.size() % hands.size()]));
        times.push_back(Microseconds(std::chrono::steady_clock::now() - start).count());
    }
    // Sorting puts the median in the middle and the slowest at the end.
    std::sort(times.begin(), times.end());
    // As a rate, this is divided by the elapsed time and shows hands per second.
    state.counters["hands"] = benchmark::Counter(double(times.size()), benchmark::Counter::kIsRate);
    state.counters["median_us"] = times[times.size() / 2];
    state.counters["slowest_us"] = times.back();
}

void Gin(benchmark::State& state)
{
    Measure(state, DealHands(CardsListBuilder::FullDeckNoJokers(), 11, {}),
            [](const CardsList& hand) { return GinMelds::ArrangeOptimalHand(hand, true); });
}
BENCHMARK(Gin);

void Rummy51WithTwoJokers(benchmark::State& state)
{
    Measure(state, DealHands(TwoPacks(CardsListBuilder::FullDeckNoJokers()), 14, CardsList("*J$J")),
            [](const CardsList& hand) { return Rummy51Melds::ArrangeOptimalHand(hand, true, 51); });
}
BENCHMARK(Rummy51WithTwoJokers);

// Hands of one or two suits are full of melds.
void WorstHands(benchmark::State& state)
{
    CardsList suits = CardsListBuilder::SingleSuit(Card::Hearts);
    // With one suit the two packs hold hearts alone, so equal cards and long runs are frequent.
    if (state.range(0) == 2)
        suits += CardsListBuilder::SingleSuit(Card::Clubs);
    Measure(state, DealHands(TwoPacks(suits), 14, CardsList("*J$J")),
            [](const CardsList& hand) { return Rummy51Melds::ArrangeOptimalHand(hand, true, 51); });
}
BENCHMARK(WorstHands)->ArgName("suits")->Arg(1)->Arg(2);

}

BENCHMARK_MAIN();
