/*
 * Plays gin matches over the wire and compares the server's messages word for word. Hands, stock,
 * scores and the bot's moves are laid down before a match starts, which makes the replies
 * predictable. The player under test sits North, the bot or a second client West, and pairs of
 * scores name West first. Messages arrive in order, so each test has to take them in the order in
 * which the match sends them.
 */
#include "server/match/MatchTest.h"

namespace server {

namespace {

// A card is its rank and its suit, with 0 for the ten. North holds two melds and a pair of sevens,
// which the 7S in the stock completes after QC and 0H have been drawn. West holds two melds and
// the run 5S6S, which fits North's spades.
const FixedCards knockDeal{
    .west = "8D8H8S2D3D4D5S6SJDQH", .north = "2S3S4SKHKDKC7D7H5C9H", .upCard = "8C", .stock = "QC0H7S6C"};

class GinMatchTest : public MatchTest {};

}

TEST_F(GinMatchTest, SpeaksEveryStepOfARound)
{
    m_server.PrepareMatch(
        {.firstMover = North,
         .deals = {knockDeal, {.west = "", .north = "AS2S3S4S5S6S7S8S9S0S", .upCard = "KD", .stock = "QD"}},
         .botMoves = {"{{0}}", "{{1}}", "{{3,0H}}"}});
    EXPECT_EQ(m_player.Join(tables::toFiftyPoints), "C1{0}");
    // Nothing comes within the first half second, and the names follow within the next.
    EXPECT_EQ(m_player.Await("C2", 500ms), "silence");
    const std::string players = m_player.Await("C2", 500ms); // soon, since nobody else is signed in
    const Participant villager = m_player.Match().seats[West];
    EXPECT_TRUE(players.starts_with("C2{1,{{-1," + villager.avatar["n"].Text() + ",,(")) << players;
    EXPECT_TRUE(players.ends_with("," + std::to_string(villager.level) +
                                  R"(,ZZ,W,4,0,,},{1001,Guest 1001,,("n":"Guest 1001"),20,ZZ,N,0,0,,}}})"))
        << players;
    Message deal = Parsed(m_player.Next());
    EXPECT_EQ(WirePlayer::Unpack(deal[8])["cBe"].Long(), startCoins - 100);
    // Two cards decide who begins, West's first. North moves first here, so West's must be lower.
    // Their exact values are not compared, which is why the field is replaced by a fixed word.
    EXPECT_LT(ParseCards(deal[3][0].text)->front().rank, ParseCards(deal[3][1].text)->front().rank);
    deal.fields.at(3) = "high";
    EXPECT_EQ(Outline(deal.Write()), "C3{1,1,2S3S4SKHKDKC7D7H5C9H,high,W,N,8C,30,...,50,60,10,NC}");

    EXPECT_EQ(m_player.Play("{{0}}"), "C4{1,0,{{0}},N,W,31,1,30,NC}");
    EXPECT_EQ(m_player.Await("C4"), "C4{1,0,{{0}},W,N,31,2,30,QC}");
    // Both sides have passed the up card, so taking it now is refused with status 6 and the turn
    // stays with the player.
    EXPECT_EQ(m_player.Play("{{2}}"), "C4{1,6}");
    EXPECT_EQ(m_player.Play("{{8}},{}"), "C4{1,0,{{8,QC}},N,W,30,2,30,NC}");
    // The card that the opponent draws is not told, while the player's own draw names it, as in
    // {{1,7S}}.
    EXPECT_EQ(m_player.Await("C4"), "C4{1,0,{{1}},W,W,29,2,30,NC}");
    EXPECT_EQ(m_player.Await("C4"), "C4{1,0,{{3,0H}},W,N,29,2,30,7S}");
    EXPECT_EQ(m_player.Play("{{1}}"), "C4{1,0,{{1,7S}},N,N,28,2,30,NC}");
    // Knocks with 5C left over, lays down three melds and discards 9H. The reply numbers the melds
    // N1 to N3, so that the opponent can refer to them.
    EXPECT_EQ(m_player.Play("{{6,5C},{4,2S3S4S},{4,KHKDKC},{4,7D7H7S},{3,9H}}"),
              "C4{1,0,{{6,5C},{4,2S3S4S,N1},{4,KHKDKC,N2},{4,7D7H7S,N3},{3,9H}},N,N,28,3,30,NC}");
    // 5S and 6S are laid off on N1, the run 2S3S4S, which leaves only JD and QH.
    EXPECT_EQ(m_player.Next(),
              "C4{1,0,{{7,JDQH},{4,2D3D4D,W1},{4,8D8H8S,W2},{5,5S,N1,R1},{5,6S,N1,R2}},W,W,28,3,30,NC}");
    // West keeps 20 points and North 5, so the knock brings 20 - 5 = 15. Without the two cards
    // laid off West would keep 31.
    EXPECT_EQ(Outline(m_player.Next()), "C5{1,R,{{0,0,20},{15,15,5}},0,0,0,12,...}");
    // The result stays up for more than 11 seconds before the next round is dealt.
    EXPECT_EQ(m_player.Await("C3", 11s), "silence");
    EXPECT_EQ(m_player.Await("C3", 1s), "C3{1,2,AS2S3S4S5S6S7S8S9S0S,N,W,KD,30,,10,NC}");
}

TEST_F(GinMatchTest, TheLastRoundEndsTheMatchAndARematchStartsAnew)
{
    Start(tables::toFiftyPoints,
          {.firstMover = North,
           .deals = {{.west = knockDeal.west, .north = "2S3S4SASKHKDKC7D7H9H", .upCard = "7S"}},
           .scores = {30, 10}});
    m_player.Play("{{2}}");
    // A knock without a card is gin, and the reply sorts the run that was sent as 4S3S2SAS.
    EXPECT_EQ(m_player.Play("{{6},{4,4S3S2SAS},{4,KHKDKC},{4,7D7H7S},{3,9H}}"),
              "C4{1,0,{{6},{4,AS2S3S4S,N1},{4,KHKDKC,N2},{4,7D7H7S,N3},{3,9H}},N,N,31,4,30,NC}");
    EXPECT_EQ(m_player.Next(), "C4{1,0,{{7,5S6SJDQH},{4,2D3D4D,W1},{4,8D8H8S,W2}},W,W,31,4,30,NC}");
    const std::string end = m_player.Next();
    // Against gin nothing can be laid off, so West keeps 5 + 6 + 10 + 10 = 31. With the bonus of
    // 25 North gains 56 and goes from 10 to 66, past the 50 that end the match.
    EXPECT_EQ(Outline(end), "C5{1,R,{{30,0,31},{66,56,0}},1,0,1,11,...,...,N,{30,66}}");
    EXPECT_EQ(WirePlayer::Unpack(Parsed(end)[8]).Write(), R"({"cBe":20100,"cGs":200,"xp":110,"xPt":110})");
    EXPECT_EQ(m_player.Tell("C7"), "C7{1,1}");

    EXPECT_EQ(m_player.Tell("CE", "1,0"), "CE{0,N,1}");
    EXPECT_EQ(m_player.Await("CE"), "CE{0,W,1}");
    const std::string opponent = m_player.Match().seats[West].avatar["n"].Text();
    EXPECT_TRUE(m_player.Await("C2").starts_with("C2{2,{{-1," + opponent));
    EXPECT_EQ(Parsed(m_player.Next())[9].text, "51");
    EXPECT_EQ(m_player.Match().scores, (std::array{0, 0}));
    // The first match took 100 and paid 200, which made 20,100. The rematch has taken 100 again,
    // so the player is back at the coins of the start.
    EXPECT_EQ(Coins(m_player), startCoins);
}

TEST_F(GinMatchTest, RefusedMovesGetTheirStatus)
{
    WirePlayer other(m_server);
    StartAgainst(other, tables::toFiftyPoints, {.firstMover = North, .deals = {knockDeal}});
    // Status 2 answers a move out of turn, 1 one that cannot be read and 6 one that can be read
    // but is not possible now.
    EXPECT_EQ(other.Play("{{0}}"), "C4{1,2}");
    for (const char* malformed :
         {"", "7", "{}", "{{x}}", "{{3,ZZ}}", "{{0},{0}}", "{{6},{5,AS}}", "{{3,{AS}}}"})
        EXPECT_EQ(m_player.Play(malformed), "C4{1,1}") << malformed;
    EXPECT_EQ(m_player.Play("{{99}}"), "C4{1,6}");
    // Neither another match's number nor a player who sits in no match gets a move through.
    EXPECT_EQ(m_player.Ask("C4{2,{{0}}}"), "C4{2,6}");
    EXPECT_EQ(WirePlayer(m_server).Ask("C4{1,{{0}}}"), "C4{1,6}");
    // A refused move is answered to its sender alone.
    EXPECT_EQ(other.Next(), "silence");

    // The opponent learns no card that was drawn.
    EXPECT_EQ(m_player.Play("{{9}}"), "C4{1,0,{{9,8C}},N,W,31,2,30,NC}");
    EXPECT_EQ(other.Play("{{1}}"), "C4{1,0,{{1,QC}},W,W,30,2,30,NC}");
    EXPECT_EQ(m_player.Next(), "C4{1,0,{{1}},W,W,30,2,30,NC}");
}

TEST_F(GinMatchTest, TheTutorialGamesFollowTheirScripts)
{
    WirePlayer beginner(m_server, {.ginGames = 0});
    // Waits through the opponent's moves until the beginner is to move. An empty text plays as the
    // bot would. Status 0 in the reply means that the move was accepted.
    const auto play = [&](const std::string& moves) {
        while (!beginner.IsToMove())
            ASSERT_NE(beginner.Await("C4"), "silence");
        EXPECT_EQ(Parsed(moves.empty() ? beginner.PlayLikeTheBot() : beginner.Play(moves))[1].text, "0")
            << moves;
    };
    const auto start = [&](int games) {
        // The number of games played chooses the script, so it must be set before joining.
        m_server.Change(beginner.Id(), [&](Player& account) { account.ginGames = games; });
        beginner.Join(tables::toFiftyPoints);
        beginner.Await("C3");
        EXPECT_TRUE(beginner.Match().seats[West].IsBot());
    };

    start(0);
    for (const char* moves : {"{{2}}", "{{3,KS}}", "{{2}}", "{{3,0C}}", "{{1}}", ""})
        play(moves);
    EXPECT_TRUE(beginner.Match().round.result.value().isGin);
    beginner.Tell("C7");

    start(1);
    EXPECT_TRUE(beginner.Await("C4").starts_with("C4{2,0,{{2}},W,W"))
        << "the bot opens by taking the up card";
    // Knocks with AC, 3D and 2C left over: 1 + 3 + 2 = 6 points, within the ten that gin allows.
    for (const char* moves : {"{{1}}", "{{3,0C}}", "{{1}}", "{{6,AC3D2C},{4,4S5S6S7S},{4,JHJDJC},{3,9D}}"})
        play(moves);
    EXPECT_EQ(beginner.Match().scores, (std::array{0, 40}));
}

TEST_F(GinMatchTest, TheBotPlaysOnWhenThePlayerLeavesTheScript)
{
    // A discard cannot open a round, as no card has been taken yet. The bot must still make a move
    // of its own within the time.
    Start(tables::toFiftyPoints, {.firstMover = West, .botMoves = {"{{3,AS}}", "{{3,AS}}"}});
    EXPECT_EQ(Parsed(m_player.Await("C4", 12s))[3].text, "W");
}

TEST_F(GinMatchTest, CheatsArrangeEachOutcomeForTestersOnly)
{
    Start(tables::toFiftyPoints);
    EXPECT_EQ(m_player.Tell("X2", "1"), "E4");
    EXPECT_EQ(m_player.Tell("X3", "1,10"), "E4");
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    EXPECT_EQ(m_player.Tell("X2", "1"), "X2{1}");
    EXPECT_EQ(m_player.Tell("X3", "1,201"), "X3{1}");
    EXPECT_EQ(m_player.Tell("X3", "2,30"), "X3{0}");
    EXPECT_EQ(Outline(m_player.Next()), "C5{1,R,{{50,50,0},{20,0,0}},0,0,1,11,...,...,W,{50,20}}");

    constexpr int toHundredPoints = 130, faceless = 221, sevenGo = 422;
    constexpr std::array tables{toHundredPoints, tables::toFiftyPoints, faceless, sevenGo};
    m_server.Change(m_player.Id(), [](Player& account) {
        account.level = 4;
        account.coins = 1'000'000;
    });
    // Nine outcomes at each of four tables make 36 matches. For i = 13 the table is the second and
    // the outcome 5.
    for (size_t i = 0; i < 9 * tables.size(); ++i) {
        const int table = tables[i / 9];
        const int outcome = int(i % 9) + 1;
        SCOPED_TRACE(std::to_string(outcome) + " at table " + std::to_string(table));
        Start(table, {.firstMover = North, .scores = {45, 40}});
        // Taking the up card puts the player on the move with a full hand before the cheat deals
        // new cards. The reply names that hand, and the next move then leads to the outcome.
        m_player.Play("{{2}}");
        EXPECT_EQ(Parsed(m_player.Tell("X2", std::to_string(outcome)))[1].text,
                  ToText(m_player.Match().round.hands[North]));
        m_player.PlayLikeTheBot();
        m_player.Await("C5", 10s);
        const MatchState match = m_player.Match();
        ASSERT_TRUE(match.round.result);
        // Outcomes 1 to 4 let North win, 5 to 8 West, and 9 nobody.
        const auto winner = outcome == 9 ? std::nullopt : std::optional(outcome <= 4 ? North : West);
        EXPECT_EQ(match.round.result->winner, winner);
        // Odd outcomes are gin. Outcome 9 is odd, too, so the winner has to be checked first.
        EXPECT_EQ(match.round.result->isGin, winner && outcome % 2 == 1);
        // The last two of each four also end the match. For outcome 7, (7 - 1) % 4 is 2: West wins
        // the match, and by gin. For 9 it is 0, and the match goes on.
        EXPECT_EQ(match.winner, (outcome - 1) % 4 >= 2 ? winner : std::nullopt);
        m_player.Tell("C7");
    }
}

TEST_F(GinMatchTest, TheWallRepeatsTheOnlyRound)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    Start(tables::oneRound);
    m_player.Play("{{2}}");
    m_player.Tell("X2", "9");
    const Message discard =
        Parsed(m_player.Play("{{3," + ToText(m_player.Match().round.hands[North][0]) + "}}"));
    // The reply names North as next again instead of West, with two cards left in the stock: the
    // turn does not pass, since the round ends here.
    EXPECT_EQ(discard[4].text + discard[5].text + discard[6].text, "N23");
    EXPECT_EQ(Outline(m_player.Next()), "C5{1,H,6,...}");
    // Still match 1, but round 2: without a winner even a table of one round deals again.
    EXPECT_TRUE(m_player.Await("C3", 12s).starts_with("C3{1,2,"));
}

}
