// The game and the server have separate rules. These tests hold them against each other.
#include "server/rules/RulesTest.h"

#include "rummy/rules/GinMelds.h"
#include "rummy/rules/Rummy51Melds.h"
#include "server/accounts/Player.h"
#include "server/bots/Bot.h"
#include "server/match/Tutorials.h"
#include "server/rules/Rummy51.h"

namespace server {

namespace {

using cardGames::CardsList;
using rummy::GinMelds;
using rummy::Rummy51Melds;

// A hand of more cards than the default rules deal is arranged as one that still has a card to
// discard.
std::string Sorted(const std::string& hand)
{
    const bool isDiscarding = CardsOf(hand).size() > Rules().handSize;
    return GinMelds::ArrangeOptimalHand(CardsList(hand), isDiscarding).ToString();
}

// value() throws when Without has no result, which ends the test instead of letting it go on with
// a wrong hand.
std::string Minus(const std::string& hand, std::string_view card)
{
    return ToText(Without(CardsOf(hand), CardsOf(card)).value());
}

// Only cards that lie side by side count as melds here.
rummy::GinHand AsHeld(const std::string& hand)
{
    return GinMelds::GetMeldsInOrderedHand(CardsList(hand), true);
}

}

TEST(AgreementTest, TheServerAcceptsEveryKnockOfTheGame)
{
    engine::data::Random random(3);
    for (int i = 0; i < 500 && !HasFailure(); ++i) {
        Round round = Deal(Rules::OfGin('J'), North, random, {.north = i % 2 ? "*J" : "*J$J"});
        // The raised limit lets hands with much deadwood knock too, so each deal puts the game's
        // melds and leftovers before the server.
        round.knockLimit = 200;
        Play(round, North, {MoveKind::PickUp});

        CardsList hand(Sorted(ToText(round.hands[North])));
        const rummy::GinHand held = GinMelds::SortHandForKnock(hand);
        Move knock{.kind = MoveKind::Knock, .cards = CardsOf(held.discardCard.ToString())};
        // The leftovers still hold the card to discard. The knock names that card on its own, so
        // it is taken out of the deadwood.
        knock.deadwood = CardsOf(Minus(held.leftovers.ToString(), held.discardCard.ToString()));
        for (const rummy::Meld& meld : held.melds)
            knock.melds.push_back(CardsOf(meld.ToString()));
        EXPECT_EQ(Play(round, North, knock), Verdict::Accepted) << held.FullInfo();
    }
}

TEST(AgreementTest, TheGameAcceptsAndCountsEveryMeldOfTheBots)
{
    engine::data::Random random(3);
    for (int i = 0; i < 200 && !HasFailure(); ++i) {
        Round round = Deal(Rules::OfRummy51(), North, random);
        while (!round.result)
            Play(round, round.toMove, ChooseBotMove(round));
        for (const TableMeld& laid : round.melds) {
            // Each meld goes in as a RUN, even if it is a set. The points are then asked for with
            // the type that the meld has after the check.
            rummy::Meld meld(CardsList(ToText(laid.cards)), rummy::Meld::RUN);
            ASSERT_TRUE(Rummy51Melds::IsMeldValid(meld)) << meld.ToString();
            EXPECT_EQ(Rummy51Melds::FindMeldScore(meld, meld.type), rummy51::PointsOf(laid.cards))
                << meld.ToString();
        }
    }
}

// The tutorials tell the player where to put each card, and allow no other arranging.
TEST(AgreementTest, TheTutorialCardsFitWhereTheyAreDropped)
{
    const auto dealOfGame = [](int gamesPlayed) {
        return TutorialFor({.ginGames = gamesPlayed}, {}).value().deals.at(0);
    };

    const FixedCards first = dealOfGame(0);
    std::string hand = Minus(Sorted(first.north + first.upCard), "KS");
    // A card takes two characters, so 2 * 5 puts the first card of the stock behind the fifth card
    // of the hand. Below, substr(4, 2) is the third card of the stock; the second one is skipped.
    hand.insert(2 * 5, first.stock.substr(0, 2));
    hand = Minus(hand, "0C") + first.stock.substr(4, 2);
    EXPECT_TRUE(AsHeld(hand).CanKnock(0)) << hand;

    const FixedCards second = dealOfGame(1);
    // The drawn card stays at the end, where it was not sorted in. The knock becomes possible only
    // when 0C has made way for the third card of the stock.
    hand = Sorted(second.north) + second.stock.substr(0, 2);
    EXPECT_FALSE(AsHeld(hand).CanKnock(10)) << hand;
    hand = Minus(hand, "0C") + second.stock.substr(4, 2);
    EXPECT_TRUE(AsHeld(hand).CanKnock(10)) << hand;
}

}
