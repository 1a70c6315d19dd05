// Bots and a player of random moves play through the rules. The checks recount everything from the cards'
// texts in the plainest way, and call nothing of the rules.
#include "server/rules/RulesTest.h"

#include "server/bots/Personality.h"
#include "server/rules/MeldSearch.h"

#include <set>

namespace server {

namespace {

using engine::data::Random;

// The oracle

bool Fits(std::string_view meld, std::string_view pattern)
{
    // A card is two characters, rank and suit. Only a joker has J in the second place, as in "*J";
    // the jack of spades is "JS". A joker fits whatever card the pattern has there. The pattern
    // must be at least as long as the meld.
    for (size_t at = 0; at < meld.size(); at += 2)
        if (meld[at + 1] != 'J' && meld.substr(at, 2) != pattern.substr(at, 2))
            return false;
    return true;
}

// Accepts sets in any order, but runs only in ascending order as they lie on the table. With
// hasHighAce an ace may also follow the king.
bool IsPlainMeld(const Cards& cards, bool hasHighAce)
{
    std::set<int> ranks;
    std::set<Card> naturals;
    size_t jokers = 0;
    for (const Card card : cards) {
        jokers += card.IsJoker();
        // A natural card that occurs twice enters the set once. So 7D 7D 7H gives two naturals for
        // three cards and fails the comparison below.
        if (!card.IsJoker() && naturals.insert(card).second)
            ranks.insert(card.rank);
    }
    if (cards.size() < 3 || naturals.size() + jokers != cards.size())
        return false;
    // Naturals of one rank are a set, and no two of them share a suit, since doubles are already
    // ruled out. Jokers may fill it up to four cards.
    if (ranks.size() == 1)
        return cards.size() <= 4;
    std::string suit;
    // Writes out the whole suit of one natural card, such as AS2S3S up to KS, with 0 for the ten.
    // A card of another suit then fits nowhere.
    for (const char rank : std::string_view(hasHighAce ? "A234567890JQKA" : "A234567890JQK"))
        suit += {rank, ToText(*naturals.begin())[1]};
    const std::string text = ToText(cards);
    // Moves along the suit card by card. For example, 9S*JJS fits where the suit has 9S0SJS. The
    // condition keeps the text from running past the end.
    for (size_t at = 0; at + text.size() <= suit.size(); at += 2)
        if (Fits(text, std::string_view(suit).substr(at)))
            return true;
    return false;
}

int Recount(const Cards& cards, int ace, int joker)
{
    int sum = 0;
    for (const Card card : cards) {
        const char rank = ToText(card)[0];
        // The joker has to be asked for first because its text has no rank. The ten, jack, queen
        // and king all fall through to 10. Ace and joker are parameters, as gin counts them 1 and
        // 15 and Rummy 51 counts them 11 and 25.
        sum += card.IsJoker() ? joker : rank == 'A' ? ace : rank >= '2' && rank <= '9' ? rank - '0' : 10;
    }
    return sum;
}

Cards Sorted(Cards cards)
{
    std::ranges::sort(cards);
    return cards;
}

void Append(Cards& cards, const Cards& more)
{
    cards.insert(cards.end(), more.begin(), more.end());
}

// Stock, pile, both hands and the table together must be exactly the pack, so no move can have
// lost or doubled a card. Both sides are sorted, because play changes the order.
void CheckCards(const Round& round, const Cards& sortedPack)
{
    Cards all = round.stock;
    Append(all, round.pile);
    Append(all, round.hands[West]);
    Append(all, round.hands[North]);
    for (const TableMeld& meld : round.melds) {
        Append(all, meld.cards);
        ASSERT_TRUE(IsPlainMeld(meld.cards, true)) << ToText(meld.cards);
    }
    ASSERT_TRUE(Sorted(all) == sortedPack) << ToText(all);
}

// What is shown at the end of a gin round must be the hand again: deadwood, own melds and the
// cards laid off on the other player's melds.
void CheckShownHand(const Round& round, Seat seat)
{
    const ShownHand& shown = round.result->shown[seat];
    Cards all = shown.deadwood;
    for (const TableMeld& meld : shown.melds) {
        Append(all, meld.cards);
        EXPECT_TRUE(IsPlainMeld(meld.cards, false)) << ToText(meld.cards);
    }
    // A copy, since the cards laid off are added to these melds one after another. A later card
    // may need an earlier one: on 5 6 7 the 9 fits only after the 8.
    auto targets = round.result->shown[Other(seat)].melds;
    for (const LayOff& layOff : shown.layOffs) {
        // An id is one character and a number that starts at 1, so the number 3 means index 2. A
        // number without a meld makes at() throw.
        Cards& meld = targets.at(size_t(std::stoi(layOff.meldId.substr(1)) - 1)).cards;
        meld.insert(layOff.side == Side::Left ? meld.begin() : meld.end(), layOff.card);
        EXPECT_TRUE(IsPlainMeld(meld, false)) << ToText(meld);
        all.push_back(layOff.card);
    }
    EXPECT_EQ(ToText(Sorted(all)), ToText(Sorted(round.hands[seat])));
    EXPECT_EQ(all.size(), round.rules.handSize);
}

void CheckGinScore(const Round& round)
{
    const RoundResult& result = *round.result;
    // The round ended in the knocker's turn, so toMove still names that seat.
    const Seat knocker = round.toMove;
    const int own = Recount(result.shown[knocker].deadwood, 1, 15);
    const int other = Recount(result.shown[Other(knocker)].deadwood, 1, 15);
    // Equal deadwood already is an undercut, except against a knocker with none. With 8 against 20
    // the knocker gets 12, with 8 against 6 the other player gets 2 + 25 = 27, and with 0 against
    // 20 the knocker gets 20 + 25 = 45.
    const bool isUndercut = own > 0 && other <= own;
    EXPECT_LE(own, round.knockLimit);
    EXPECT_EQ(result.winner, isUndercut ? Other(knocker) : knocker);
    EXPECT_EQ(result.points, std::abs(other - own) + (own == 0 || isUndercut ? 25 : 0));
    // Against a hand without deadwood nothing may be laid off.
    EXPECT_TRUE(own > 0 || result.shown[Other(knocker)].layOffs.empty());
    CheckShownHand(round, West);
    CheckShownHand(round, North);
}

void CheckScore(const Round& round, bool hadMelds)
{
    if (!round.result->winner) {
        // Without a winner the stock must have run down: to nothing in Rummy 51, to two cards in
        // gin.
        EXPECT_EQ(round.stock.size(), round.rules.isRummy51 ? 0u : 2u);
    } else if (round.rules.isRummy51) {
        EXPECT_TRUE(round.hands[*round.result->winner].empty());
        // The loser's cards and a bonus, which is 50 if the winner had nothing on the table before
        // the last turn and 25 otherwise. An ace, a king and a joker left in hand make 11 + 10 +
        // 25 = 46, so 71 or 96 points.
        EXPECT_EQ(round.result->points,
                  Recount(round.hands[Other(round.toMove)], 11, 25) + (hadMelds ? 25 : 50));
    } else {
        CheckGinScore(round);
    }
}

// The random player

const auto& OneOf(const auto& items, Random& random)
{
    // The items must not be empty, and the result refers into them, so it lives no longer than
    // they do.
    return items[size_t(random.Next(int(items.size())))];
}

// Returns a move of any kind with the player's own cards. Many of them are illegal.
Move RandomMove(const Round& round, Random& random)
{
    using enum MoveKind;
    // Repeated entries are weights: Draw comes up three times in eight. Discard cannot be legal
    // before drawing and is there to be refused.
    static const std::vector beforeDrawing{Pass,   Draw, Draw, Draw, PickUp, DrawAndDiscard, PickUpAndDiscard,
                                           Discard};
    static const std::vector inGin{Knock, Knock, Knock, Discard, Draw};
    static const std::vector inRummy51{Meld, Meld, Meld, Add, Add, Add, Switch, Undo, Discard, Discard};
    const Cards& hand = round.hands[round.toMove];
    // Card, meld id and side are drawn for each kind of move, whether it needs them or not.
    // Without melds on the table the id stays empty, as OneOf needs something to choose from.
    Move move{OneOf(!round.turn.hasDrawn    ? beforeDrawing
                    : round.rules.isRummy51 ? inRummy51
                                            : inGin,
                    random),
              {OneOf(hand, random)},
              round.melds.empty() ? "" : OneOf(round.melds, random).id,
              Side(random.Next(2))};
    if (move.kind != Knock && move.kind != Meld)
        return move;

    const MeldSearch search(hand, round.rules.isRummy51 ? Aces::LowOrHigh : Aces::Low);
    // One more than the hand has, so that even a split without any meld is better than none.
    int fewest = int(hand.size()) + 1;
    search.ForEachSplit([&](MeldSearch::Melds melds, MeldSearch::Selection rest) {
        // A split that uses up every card is skipped, because a card must remain for the discard
        // below. Among the others the one with the fewest cards left over wins, and the first of
        // equals.
        if (rest == 0 || std::popcount(rest) >= fewest)
            return;
        fewest = std::popcount(rest);
        move.melds = search.CardsOf(melds);
        move.deadwood = search.CardsOf(rest);
    });
    // For Meld these are the cards of one meld, for Knock the discard. If the hand has no meld,
    // Meld gets a single card, and the rules have to refuse it.
    move.cards =
        move.kind == Meld && !move.melds.empty() ? move.melds.front() : Cards{OneOf(move.deadwood, random)};
    // The discard must not be counted as deadwood too.
    move.deadwood = Without(move.deadwood, move.cards).value_or(Cards());
    return move;
}

// A bot always sits at W.
Round PlayCheckedRound(const Rules& rules, bool isNorthRandom, Random& random)
{
    // Ends a round in which nobody gets anywhere, so that it shows as a failure and not as a test
    // that hangs.
    constexpr int mostMoves = 5000;
    const Cards pack = Sorted(rules.AllCards());
    Round round = Deal(rules, Seat(random.Next(2)), random);
    bool hadMelds = false;
    for (int moves = 0; !round.result && moves < mostMoves && !testing::Test::HasFailure(); ++moves) {
        const Seat seat = round.toMove;
        // Noted before the player draws, because CheckScore needs to know how things stood before
        // the last turn. Fewer cards than were dealt means that some already lie on the table. In
        // gin this stays false and is not used.
        if (!round.turn.hasDrawn)
            hadMelds = round.hands[seat].size() < rules.handSize;
        if (seat == West || !isNorthRandom) {
            // A bot may never try an illegal move, while the random player's refused ones are part
            // of the test.
            EXPECT_EQ(Play(round, seat, ChooseBotMove(round)), Verdict::Accepted)
                << ToText(round.hands[seat]);
        } else if (const Round before = round;
                   Play(round, seat, RandomMove(round, random)) != Verdict::Accepted) {
            // A refused move must leave no trace in the round. The copy was made in the if
            // statement, before Play ran. The same player then simply tries again.
            EXPECT_TRUE(Everything(round) == Everything(before));
        }
    }
    EXPECT_TRUE(round.result) << "the round does not end";
    CheckCards(round, pack);
    if (round.result)
        CheckScore(round, hadMelds);
    return round;
}

class SelfPlayTest : public testing::TestWithParam<char> {
protected:
    static constexpr char rummy51 = 'C';

    const Rules m_rules = GetParam() == rummy51 ? Rules::OfRummy51() : Rules::OfGin(GetParam());
    // The variant's letter is the seed, so each variant replays the same rounds in every run and a
    // failure can be repeated.
    Random m_random{uint64_t(GetParam())};
};

}

TEST_P(SelfPlayTest, BotsFinishMostOfTheirRounds)
{
    const int rounds = m_rules.isRummy51 ? 500 : 1000;
    int decided = 0;
    // A failed check ends the loop, so that one broken rule does not fill the output with hundreds
    // of rounds.
    for (int i = 0; i < rounds && !HasFailure(); ++i)
        decided += PlayCheckedRound(m_rules, false, m_random).result.value().winner.has_value();
    // Rounds that end without a winner are allowed, but fewer than a quarter: more than 750 of
    // 1000 rounds must be won, or 375 of 500 in Rummy 51.
    EXPECT_GT(decided, rounds * 3 / 4);
}

// A match of one round gives the random player the best chance.
TEST_P(SelfPlayTest, TheBotBeatsARandomPlayer)
{
    const int matches = m_rules.isRummy51 ? 500 : 1000;
    std::array<int, 2> wins{};
    // Rounds without a winner do not count, so this plays on until enough are decided. The bot at
    // W must then win 950 of 1000, or 475 of 500.
    while (wins[West] + wins[North] < matches && !HasFailure())
        if (const auto winner = PlayCheckedRound(m_rules, true, m_random).result.value().winner)
            ++wins[*winner];
    EXPECT_GE(wins[West], matches * 95 / 100);
}

// Climbing to a dearer room has to mean stronger opponents, and each villager keeps to one room.
TEST(Villagers, GrowStrongerWithTheRooms)
{
    for (const Rules& rules : {Rules::OfGin('R'), Rules::OfRummy51()}) {
        Random random(1);
        Personality personality(2);
        std::array<int, 2> wins{};
        while (wins[West] + wins[North] < 600) {
            // Seats index this array: West comes from room 6 and North from room 0. Both are
            // chosen anew for each round, so the result speaks for the rooms and not for two
            // single villagers.
            const std::array villagers{Villager::In(6, random), Villager::In(0, random)};
            Round round = Deal(rules, Seat(random.Next(2)), random);
            while (!round.result)
                Play(round, round.toMove,
                     ChooseBotMove(round, personality.MannerOf(villagers[round.toMove])));
            if (round.result->winner)
                ++wins[*round.result->winner];
        }
        // Of 600 decided rounds West needs at least 361, since 239 * 3 / 2 is 358, while 360
        // against 240 would not be more.
        EXPECT_GT(wins[West], wins[North] * 3 / 2) << rules.isRummy51;
        // Puts the number of wins into the test report, where a change in strength shows before
        // the limit is reached.
        RecordProperty(rules.isRummy51 ? "rummy51" : "gin", wins[West]);
    }
}

// The beginner melds and knocks, but thinks of no discard.
TEST(Villagers, LetABeginnerWinHalfOfTheRoundsInTheFirstRoom)
{
    for (const Rules& rules : {Rules::OfGin('R'), Rules::OfRummy51()}) {
        Random random(3);
        Personality personality(4);
        std::array<int, 2> wins{};
        while (wins[West] + wins[North] < 600) {
            const Villager villager = Villager::In(0, random);
            Round round = Deal(rules, Seat(random.Next(2)), random);
            while (!round.result) {
                // Made anew for each move, with another random carelessDiscard, while safeKnock
                // stays at 10.
                const Manner beginner{.carelessDiscard = size_t(random.Next(1000)), .safeKnock = 10};
                Play(round, round.toMove,
                     ChooseBotMove(round, round.toMove == West ? beginner : personality.MannerOf(villager)));
            }
            if (round.result->winner)
                ++wins[*round.result->winner];
        }
        // Half of 600 with some room for chance: from 260 to 340 wins pass.
        EXPECT_NEAR(wins[West], 300, 40) << rules.isRummy51;
    }
}

TEST(Villagers, AreMetAgainAsThePlayerKnowsThem)
{
    Random random(1);
    std::map<std::string, std::string> known;
    std::string last;
    for (int match = 0; match < 300; ++match) {
        // Goes through the rooms 0 to 6 in turn and passes the last name along, so that nobody is
        // met twice in a row.
        const Villager villager = Villager::In(size_t(match) % 7, random, last);
        EXPECT_NE(villager.avatar["n"].Text(), last);
        last = villager.avatar["n"].Text();
        const std::string traits = villager.avatar.Write() + std::to_string(villager.level);
        // emplace stores the traits at the first meeting and leaves them alone later, returning
        // the stored entry either way. A villager who comes back with another avatar or level is
        // therefore noticed.
        EXPECT_EQ(known.emplace(villager.avatar["n"].Text(), traits).first->second, traits);
    }
    // Without enough different villagers the checks above would say little.
    EXPECT_GT(known.size(), 50u);
}

// C selects Rummy 51, the other letters are variants of gin. The letter also becomes the end of
// the test's name, which may contain only letters and digits and must be unique.
INSTANTIATE_TEST_SUITE_P(Variants, SelfPlayTest, testing::Values('R', 'O', 'G', 'F', 'S', 'J', 'Y', 'C'),
                         [](const auto& info) { return std::string{info.param}; });

}
