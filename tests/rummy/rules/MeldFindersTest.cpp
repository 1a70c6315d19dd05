// Compares both finders with simple, slow searches, over random hands that are the same in every run.
#include "dormant/cardGames/cards/CardsListBuilder.h"
#include "rummy/rules/CardValue.h"
#include "rummy/rules/GinMelds.h"
#include "rummy/rules/Rummy51Melds.h"

#include <random>

using namespace rummy;

namespace {

// Every other hand comes from two suits only, and so is full of melds.
std::vector<CardsList> DealHands(int count, int size, int packs, const CardsList& jokers)
{
    // Neither deck holds jokers; they are put into each hand separately, so a test decides exactly
    // how many there are.
    CardsList all, half;
    for (int i = 0; i < packs; ++i) {
        all += cardGames::CardsListBuilder::FullDeckNoJokers();
        half += cardGames::CardsListBuilder::SingleSuit(Card::Hearts);
        half += cardGames::CardsListBuilder::SingleSuit(Card::Clubs);
    }
    // Seeded with the count, so a test that changes its count gets different hands altogether.
    std::mt19937 random(count);
    std::vector<CardsList> hands;
    for (int i = 0; i < count; ++i) {
        // A reference, so each shuffle goes on from the order that the previous one left in the
        // same deck.
        CardsList& deck = i % 2 ? half : all;
        std::shuffle(deck.begin(), deck.end(), random);
        CardsList& hand = hands.emplace_back(jokers);
        // The size includes the jokers: a hand of 11 with two jokers takes 9 cards from the deck.
        hand.insert(hand.end(), deck.begin(), deck.begin() + size - jokers.size());
    }
    return hands;
}

// Any joker will do in a meld, so they all count as one card here.
CardsList WithJokersAlike(CardsList cards)
{
    std::replace(cards.begin(), cards.end(), Card("$J"), Card("*J"));
    return cards;
}

// What the cards of a meld can be worth in Rummy 51.
int PointsOf(const CardsList& meld)
{
    const int size = int(meld.size());
    int most = 0;
    // If the natural cards share one rank, the meld is a set and its jokers count like the others:
    // 7H7S*J is worth 3 * 7 = 21. One card with two jokers ends here too.
    for (const Card card : meld)
        if (!card.IsJoker() &&
            std::ranges::all_of(meld, [&](Card other) { return other.IsJoker() || other.rank == card.rank; }))
            return size * GetCardValue(card, GameType::Contract);
    // Otherwise it is a run, and each place where it could start is tried. QHKH*J fits from the
    // Jack for 30 and from the Queen for 31, so the result is 31. The Ace counts 1 at the low end
    // and 11 at the high end.
    for (int lowest = 1; lowest + size <= Card::Ace + 1; ++lowest) {
        int points = 0, highest = lowest + size - 1;
        for (int order = lowest; order <= highest; ++order)
            points += order == Card::Ace ? 11 : std::min(order, 10);
        // Looks at ranks alone, so the cards must already be known to form a legal meld. An Ace
        // also fits a run that starts at 1.
        const auto fits = [&](Card card) {
            return card.IsJoker() || (card.rank >= lowest && card.rank <= highest) ||
                   (card.rank == Card::Ace && lowest == 1);
        };
        if (std::ranges::all_of(meld, fits))
            most = std::max(most, points);
    }
    return most;
}

// The plain way: the first card is left over or lies in one of the melds, and so on with what remains.
class SlowSearch {
public:
    SlowSearch(std::vector<CardsList> melds, GameType game) : m_melds(std::move(melds)), m_game(game) {}

    // Returns at least `impossible` if no melds are worth the points that are asked for.
    int LeastDeadwood(const CardsList& hand, bool mayThrowOne, int missingPoints = 0)
    {
        // The large value travels up through the sums and loses against any way that does reach
        // the points.
        if (hand.empty())
            return missingPoints > 0 ? impossible : 0;
        // The recursive calls below add entries while this iterator is held, which std::map
        // allows. The new entry can't be read before it is filled in, since those calls look up
        // shorter hands.
        const auto [known, isNew] = m_known.try_emplace({hand.ToString(), mayThrowOne, missingPoints});
        if (!isNew)
            return known->second;

        const CardsList others(hand.begin() + 1, hand.end());
        // First choice: the card stays in the hand and costs its value.
        int least = GetCardValue(hand[0], m_game) + LeastDeadwood(others, mayThrowOne, missingPoints);
        // Second choice: the card is thrown away at no cost, which uses up the one discard.
        if (mayThrowOne)
            least = std::min(least, LeastDeadwood(others, false, missingPoints));
        // Third choice: the card lies in a meld. Melds without it can wait, because their own
        // cards come first in a later call.
        for (const auto& meld : m_melds) {
            if (!meld.Contains(hand[0]))
                continue;
            // A fresh copy for each meld, because a meld that doesn't fit may already have taken
            // some cards out before the search for them stops.
            CardsList rest = hand;
            if (std::all_of(meld.begin(), meld.end(), [&](Card card) { return rest.Remove(card); }))
                least = std::min(
                    least, LeastDeadwood(rest, mayThrowOne, std::max(0, missingPoints - PointsOf(meld))));
        }
        return known->second = least;
    }

    // Far above the deadwood of the hands used here: 14 cards at no more than 15 each make 210.
    static constexpr int impossible = 1000;

private:
    std::vector<CardsList> m_melds;
    GameType m_game;
    // Holds results for one list of melds and one game, so each hand gets a search of its own. The
    // missing points are part of the key, which lets one search answer with and without them.
    std::map<std::tuple<std::string, bool, int>, int> m_known;
};

bool IsLegal(const CardsList& cards, GameType game)
{
    CardsList naturals = cards;
    std::erase_if(naturals, [](Card card) { return card.IsJoker(); });
    // Jokers alone are no meld.
    if (naturals.empty())
        return false;
    // The limit of four includes jokers, as a set has one card for each suit.
    bool isSet = cards.size() <= 4, isRun = true;
    for (int i = 0; i < int(naturals.size()); ++i) {
        // The same card twice spoils sets and runs alike; it can happen with two packs.
        if (naturals.IndexOf(naturals[i]) != i)
            return false;
        isSet &= naturals[i].rank == naturals[0].rank;
        isRun &= naturals[i].suit == naturals[0].suit;
    }
    // The ranks from lowest to highest must fit into the number of cards; jokers fill the gaps,
    // and spare ones lengthen the run. 5H8H with two jokers spans 3, which is less than 4, so it
    // fits.
    const auto fitsWithAceAs = [&](int ace) {
        const auto rank = [=](Card card) { return card.rank == Card::Ace ? ace : card.rank; };
        const auto [lowest, highest] = std::minmax_element(naturals.begin(), naturals.end(),
                                                           [&](Card a, Card b) { return rank(a) < rank(b); });
        return rank(*highest) - rank(*lowest) < int(cards.size());
    };
    // The Ace is low in both games and may also follow the King in Contract. KHAH2H fails either
    // way, with a span of 12 for three cards.
    return isSet || (isRun && (fitsWithAceAs(1) || (game == GameType::Contract && fitsWithAceAs(14))));
}

std::vector<CardsList> AllLegalMelds(const CardsList& hand, GameType game)
{
    std::vector<CardsList> melds;
    // Each bit of the number picks one card, so a hand of 11 gives 2048 selections and one of 14
    // gives 16384. Equal cards from two packs repeat some melds, which doesn't change a minimum.
    for (unsigned chosen = 0; chosen < 1u << hand.size(); ++chosen) {
        CardsList cards;
        for (std::size_t i = 0; i < hand.size(); ++i) {
            if (chosen >> i & 1)
                cards.push_back(hand[i]);
        }
        if (cards.size() >= 3 && IsLegal(cards, game))
            melds.push_back(cards);
    }
    return melds;
}

}

TEST(MeldFinders, GinLeavesTheLeastDeadwood)
{
    for (const char* jokers : {"", "*J", "*J$J"}) {
        for (const auto& hand : DealHands(1000, 11, 1, CardsList(jokers))) {
            const auto best = GinMelds::ArrangeOptimalHand(hand, true);
            // The search chooses from the finder's own list, so this test judges the choice and
            // would not notice a meld that the list lacks.
            const auto candidates = GinMelds::GetAllMeldsInHand(hand);
            SlowSearch search({candidates.begin(), candidates.end()}, GameType::Gin);
            ASSERT_EQ(best.deadwood, search.LeastDeadwood(hand, true)) << hand.ToString();

            // Reads the arranged hand again by neighbours alone: the layout itself must show melds
            // that are just as good.
            const auto shown = GinMelds::GetMeldsInOrderedHand(best.ToCardsList(), true);
            ASSERT_EQ(shown.deadwood, best.deadwood) << "as laid out: " << best.ToString();
        }
    }
}

TEST(MeldFinders, Rummy51LeavesTheLeastDeadwood)
{
    for (const char* jokers : {"", "*J", "*J$J"}) {
        for (const auto& hand : DealHands(400, 14, 2, CardsList(jokers))) {
            const auto best = Rummy51Melds::GetOptimumMelds(hand);
            std::vector<CardsList> candidates;
            for (const auto& meld : Rummy51Melds::GetAllMeldsInHand(hand))
                candidates.push_back(WithJokersAlike(meld));
            // Jokers are made alike in the melds and in the hand. Otherwise a meld listed with *J
            // would seem out of reach once another meld had taken *J, though $J could serve.
            SlowSearch search(std::move(candidates), GameType::Contract);
            ASSERT_EQ(best.myDeadwood, search.LeastDeadwood(WithJokersAlike(hand), false)) << hand.ToString();

            // A copy, because IsMeldValid may change the type of the meld it is given.
            for (Meld meld : best.myOptimumMelds)
                ASSERT_TRUE(Rummy51Melds::IsMeldValid(meld)) << meld.MeldInfo();
        }
    }
}

TEST(MeldFinders, MissNoLegalMeldAndInventNone)
{
    for (const char* jokers : {"", "*J", "*J$J"}) {
        // A joker makes many more selections legal, and the search tries each of them, so hands
        // with jokers are fewer: 10 here and 2 in the second loop, against 200 and 40.
        const int count = *jokers ? 10 : 200;
        for (const auto& hand : DealHands(count, 11, 1, CardsList(jokers))) {
            SlowSearch search(AllLegalMelds(hand, GameType::Gin), GameType::Gin);
            ASSERT_EQ(GinMelds::ArrangeOptimalHand(hand, true).deadwood, search.LeastDeadwood(hand, true))
                << hand.ToString();
        }
        for (const auto& hand : DealHands(count / 5, 13, 2, CardsList(jokers))) {
            SlowSearch search(AllLegalMelds(hand, GameType::Contract), GameType::Contract);
            ASSERT_EQ(Rummy51Melds::GetOptimumMelds(hand).myDeadwood, search.LeastDeadwood(hand, false))
                << hand.ToString();
        }
    }
}

TEST(MeldFinders, SortShowsEveryChanceToOpen)
{
    for (const char* jokers : {"", "*J", "*J$J"}) {
        for (const auto& hand : DealHands(60, 14, 2, CardsList(jokers))) {
            SlowSearch search(AllLegalMelds(hand, GameType::Contract), GameType::Contract);
            // Asks first for melds worth 51 points. If there are none, the layout is measured
            // against the least deadwood without that demand.
            int least = search.LeastDeadwood(hand, false, 51);
            const bool canOpen = least < search.impossible;
            if (!canOpen)
                least = search.LeastDeadwood(hand, false);

            const CardsList sorted = Rummy51Melds::ArrangeOptimalHand(hand, false, 51);
            std::vector<Meld> shown;
            // Starts as the whole layout and loses each meld that is found, so what remains is the
            // deadwood that the player would see.
            CardsList unmelded = sorted;
            for (const auto& [start, meld] : Rummy51Melds::FindNeighbourMelds(sorted, 51)) {
                shown.push_back(meld);
                unmelded.RemoveSomeCards(meld);
            }
            EXPECT_EQ(CalcDeadwood(unmelded, GameType::Contract), least) << sorted.ToString();
            EXPECT_EQ(Rummy51Melds::CalcMeldsPoints(shown) >= 51, canOpen) << sorted.ToString();
        }
    }
}
