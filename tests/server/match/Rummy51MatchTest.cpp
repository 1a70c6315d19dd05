/*
 * Plays one-round matches with melds, where C4 messages carry the moves and C5 the end of the
 * round. Fixed deals and testers' commands put known cards in the hands. The last field of a C4
 * counts the cards of both hands, West first, and so ties one step to the next.
 */
#include "server/match/MatchTest.h"

namespace server {

class Rummy51MatchTest : public MatchTest {};

TEST_F(Rummy51MatchTest, SpeaksEveryTableMove)
{
    const FixedCards deal{.west = "ACAD2C3D4C5D6C7D8C9D0CJD$J",
                          .north = "KHKDKC9S*JJS0S8S2H3H4H5H9C",
                          .upCard = "8D",
                          .stock = "6H2D"};
    WirePlayer other(m_server);
    StartAgainst(other, tables::rummy51, {.firstMover = North, .deals = {deal}});
    EXPECT_EQ(m_player.Play("{{1}}"), "C4{1,0,{{1,6H}},N,N,78,2,30,NC,{13,14}}");
    EXPECT_EQ(m_player.Play("{{4,KHKDKC}}"), "C4{1,0,{{4,KHKDKC,N1}},N,N,78,2,30,NC,{13,11}}");
    // The kings count 30, and with them alone on the table the discard is refused. Move 14 takes
    // them back: their owner gets the full hand of 14 listed, the other player an empty field
    // instead.
    EXPECT_EQ(m_player.Play("{{3,9C}},{}"), "C4{1,7}");
    other.Await("C4{1,0,{{4");
    EXPECT_EQ(m_player.Play("{{14}}"),
              "C4{1,0,{{14},{},KHKDKC9S*JJS0S8S2H3H4H5H9C6H},N,N,78,2,30,NC,{13,14}}");
    EXPECT_EQ(other.Next(), "C4{1,0,{{14},{},},N,N,78,2,30,NC,{13,14}}");

    // Meld numbers are not used again: N1 was undone, so the kings become N2 and the spades N3.
    // The 8S goes to the front of N3, and the 0S replaces its joker, which returns to the hand, so
    // 7 cards remain.
    m_player.Play("{{4,KHKDKC}}");
    m_player.Play("{{4,9S*JJS}}");
    EXPECT_EQ(m_player.Play("{{5,8S,N3,0}}"), "C4{1,0,{{5,8S,N3,0}},N,N,78,2,30,NC,{13,7}}");
    EXPECT_EQ(m_player.Play("{{13,0S,N3}}"), "C4{1,0,{{13,0S,N3,*J}},N,N,78,2,30,NC,{13,7}}");
    EXPECT_EQ(Outline(m_player.Reconnect()).substr(Outline(m_player.Reconnect()).find("}},") + 3),
              "2H3H4H5H9C6H*J,,W,N,2,30,30,1,78,8D,1,{0,0},NC,50,{60,60},60,0,...,0,...,0,"
              "{{KHKDKC,N2,1},{8S9S0SJS,N3,1}},{13,7}}");

    // Six more cards leave just the 9C. The test sends no discard; the server makes it and the
    // round ends.
    m_player.Play("{{4,2H3H4H5H6H*J}}");
    // The client's animation may outlast the time, and the last card is discarded nonetheless.
    EXPECT_EQ(m_player.Await("C4"), "C4{1,0,{{3,9C}},N,N,78,4,30,NC,{13,0}}");
    EXPECT_EQ(Outline(m_player.Next()),
              "C5{1,R,{{0,0},{161,161}," + deal.west + "},1,0,1,12,...,...,N,{0,161}}");
}

// While the clock stands still, ten undos pass and the next gets code 6.
TEST_F(Rummy51MatchTest, UndosComeNoFasterThanAnotherTableShowsThem)
{
    Start(tables::rummy51);
    m_player.Play("{{1}}");
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(m_player.Play("{{14}}").starts_with("C4{1,0,{{14}"));
    EXPECT_EQ(m_player.Play("{{14}}"), "C4{1,6}");
    m_server.Advance(2s);
    EXPECT_TRUE(m_player.Play("{{14}}").starts_with("C4{1,0,{{14}"));
}

// After the draw, melds of 4, 3, 3 and 3 cards leave the 3H alone. Neither a lost connection nor
// leaving may turn this into a defeat. The coins are counted after the stake was paid, so the win
// adds both buy-ins of 250.
TEST_F(Rummy51MatchTest, LeavingWhileTheLastCardIsShownLosesNothing)
{
    const FixedCards deal{
        .west = "2C4D6C8D0CQD2D4C6D8C0D2H4H", .north = "0HJHQHKH5S6S7S9C9D9SACADAS", .stock = "3H"};
    const std::function<void()> ways[] = {
        [this] {
            m_player.Disconnect();
            m_server.Advance(100s);
        },
        [this] { m_player.Tell("C7"); },
    };
    for (const auto& leave : ways) {
        WirePlayer other(m_server);
        StartAgainst(other, tables::rummy51, {.firstMover = North, .deals = {deal}});
        m_player.Play("{{1}}");
        for (const char* meld : {"0HJHQHKH", "5S6S7S", "9C9D9S", "ACADAS"})
            m_player.Play(std::string("{{4,") + meld + "}}");
        const int64_t coins = Coins(m_player);
        leave();
        EXPECT_EQ(m_player.Match().winner, North);
        EXPECT_EQ(Coins(m_player), coins + 500);
        m_player.Reconnect();
    }
}

TEST_F(Rummy51MatchTest, TheBotGoesOutByAMeldAndItsLastDiscard)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    Start(tables::rummy51);
    EXPECT_TRUE(m_player.Tell("X5", "1").starts_with("X5{0,KCKDKSQCQDQH"));
    EXPECT_EQ(m_player.Tell("X4", "2"), "X4{0}");
    EXPECT_TRUE(m_player.Next().starts_with("C8{0,1,"));
    m_player.Play("{{8}}");
    EXPECT_EQ(m_player.Tell("X4", "1"), "X4{1}");

    // Waits until West, the first count in field 9, holds one card at most. The move that gets
    // there must be a meld, 4, and the next one the discard, 3.
    Message move;
    do
        move = Parsed(m_player.Await("C4", 5s));
    while (move[9][0].Number() > 1);
    EXPECT_EQ(move[2][0][0].text, "4");
    EXPECT_EQ(Parsed(m_player.Await("C4", 3s))[2][0][0].text, "3");
    EXPECT_EQ(Parsed(m_player.Await("C5", 2s))[9].text, "W");
}

// Among codes 1 to 7 the odd ones change North's hand and the even ones West's, but the reply
// lists the asking player's own hand either way. 0 and 9 are refused.
TEST_F(Rummy51MatchTest, TestersHaveTheCardsDealtThatTheyAskFor)
{
    const std::string contract = "KCKDKSQCQDQH";
    const std::string hunt = "2S3S4S5S5H6H7HKCKDKSQCQDQH";
    const std::string jokers = "*JKCKD$JQCQD";
    const std::pair<Seat, std::string> expected[] = {{North, contract},
                                                     {West, contract},
                                                     {North, hunt},
                                                     {West, hunt},
                                                     {North, jokers},
                                                     {West, jokers},
                                                     {North, "AS2S3SQHKHAHACADAS"}};
    Start(tables::rummy51);
    EXPECT_EQ(m_player.Tell("X5", "1"), "E4");
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    EXPECT_EQ(m_player.Tell("X5", "0"), "X5{1}");
    EXPECT_EQ(m_player.Tell("X5", "9"), "X5{1}");
    for (int code = 1; code <= 7; ++code) {
        SCOPED_TRACE(code);
        const auto& [seat, cards] = expected[code - 1];
        EXPECT_EQ(Parsed(m_player.Tell("X5", std::to_string(code)))[1].text,
                  ToText(m_player.Match().round.hands[North]));
        EXPECT_TRUE(ToText(m_player.Match().round.hands[seat]).starts_with(cards));
    }

    m_player.Play("{{1}}");
    // Code 8 leaves two cards in the stock, so the round runs out without a winner.
    m_player.Tell("X5", "8");
    EXPECT_EQ(m_player.Match().round.stock.size(), 2U);
    while (!m_player.Match().round.result) {
        if (m_player.IsToMove())
            m_player.PlayLikeTheBot();
        else
            m_player.Await("C4", 10s);
    }
    EXPECT_FALSE(m_player.Match().round.result->winner);
}

}
