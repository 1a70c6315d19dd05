/*
 * Drives a whole server through connected players on a clock moved by hand, and checks wire
 * messages, match state and coins from the search for an opponent to the rematch. Join or
 * StartAgainst brings players to a table, and Advance or a wait in Await lets time pass. Of two
 * people, the first to join sits at West unless a prepared seat says otherwise. The last two tests
 * do without the fixture: one calls the scoring rule directly, the other runs servers on a fast
 * real clock.
 */
#include "server/match/MatchTest.h"

#include "server/World.h"

#include <thread>

namespace server {

// Adds a second person. The ids follow the order of construction, so the fixture's m_player is
// 1001 and m_other 1002, as the expected messages spell out.
class MatchLifeTest : public MatchTest {
protected:
    // Ends the running match with m_player as the winner. Both players stay at the results, where
    // their CE answers count towards a rematch.
    void EndWithWin()
    {
        m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
        EXPECT_EQ(m_player.Tell("X3", "1,10"), "X3{0}");
    }

    WirePlayer m_other{m_server, account};
};

// m_other has searched for 2.5 s when m_player comes, yet the match is not announced within the
// next 500 ms. third finds that pair complete and elsewhere waits at another table, so both get a
// bot.
TEST_F(MatchLifeTest, PeopleAtOneTableMeetAndOthersGetABot)
{
    WirePlayer elsewhere(m_server);
    WirePlayer third(m_server);
    m_other.Join(tables::toFiftyPoints);
    elsewhere.Join(tables::oneRound);
    m_server.Advance(2500ms);
    m_player.Join(tables::toFiftyPoints);
    third.Join(tables::toFiftyPoints);
    EXPECT_EQ(m_player.Await("C2", 500ms), "silence");
    m_server.Advance(3s);
    EXPECT_EQ(m_player.Match().seats[West].player, m_other.Id());
    EXPECT_EQ(m_player.OwnSeat(), North);
    EXPECT_TRUE(elsewhere.Match().seats[West].IsBot());
    EXPECT_TRUE(third.Match().seats[West].IsBot());
}

// Seven visits of 600 ms fill 4.2 s. Each new visitor joins before the assignment destroys the one
// before, so m_player has company throughout, and the wait must still end with a bot.
TEST_F(MatchLifeTest, NobodyKeepsAnotherWaitingByComingAndGoing)
{
    m_player.Join(tables::toFiftyPoints);
    std::unique_ptr<WirePlayer> visitor;
    for (int i = 0; i < 7; ++i) {
        auto next = std::make_unique<WirePlayer>(m_server, account);
        next->Join(tables::toFiftyPoints);
        m_server.Advance(150ms);
        visitor = std::move(next); // The last one leaves.
        m_server.Advance(450ms);
    }
    EXPECT_TRUE(m_player.Match().seats[West].IsBot());
}

// The games played decide the opponent: after one game a player can meet a person, with the usual
// 30 s a turn, while a player without any gets a bot even if a person waits at the same table,
// whoever came first.
TEST_F(MatchLifeTest, ANewPlayerMeetsAFriendAndLearnsOnlyWhenAlone)
{
    constexpr AccountSetup afterFirstGame{.ginGames = 1, .contractGames = 0};
    WirePlayer newcomer(m_server, afterFirstGame);
    newcomer.Join(tables::toFiftyPoints);
    m_server.Advance(2s);
    m_other.Join(tables::toFiftyPoints);
    m_server.Advance(2s);
    EXPECT_EQ(newcomer.Match().seats[North].player, m_other.Id());
    EXPECT_EQ(newcomer.Match().turnTime, 30s);

    for (const bool comesFirst : {true, false}) {
        WirePlayer first(m_server, {.ginGames = 0, .contractGames = 0});
        WirePlayer person(m_server, account);
        (comesFirst ? first : person).Join(tables::toFiftyPoints);
        (comesFirst ? person : first).Join(tables::toFiftyPoints);
        m_server.Advance(3s);
        EXPECT_TRUE(first.Match().seats[West].IsBot()) << "the client has chosen the table";
    }

    WirePlayer alone(m_server, afterFirstGame);
    alone.Join(tables::toFiftyPoints);
    m_server.Advance(3s);
    m_server.Advance(1h);
    EXPECT_FALSE(alone.Match().winner) << "who reads a lesson for long has lost it";
}

TEST_F(MatchLifeTest, TheLobbyOpensInTheRoomThatSuitsThePlayer)
{
    const auto roomOf = [](WirePlayer& who) { return who.SignIn()["plr"]["iWd"].Text(); };
    WirePlayer rich(m_server, {.level = 50, .coins = 7'500'000});
    WirePlayer young(m_server, {.level = 3, .coins = 7'500'000});
    EXPECT_EQ(roomOf(rich), "7");
    EXPECT_EQ(roomOf(young), "3") << "no further than the level allows";
    rich.Join(tables::stars);
    m_server.Advance(4s);
    EXPECT_EQ(roomOf(rich), "3") << "where the last match was";
    m_server.Change(rich.Id(), [](Player& account) { account.coins = 300; });
    EXPECT_EQ(roomOf(rich), "1") << "what is left pays no buy-in there";
    // The vouchers change nothing while 300 coins still cover a buy-in of 100. With 99 coins they
    // decide the room.
    m_server.Grant(rich.Id(), Json::Parse(R"([{"gTe":"V","vae":500},{"gTe":"V","vae":4000,"gVt":["S"]}])"));
    EXPECT_EQ(roomOf(rich), "1");
    m_server.Change(rich.Id(), [](Player& account) { account.coins = 99; });
    EXPECT_EQ(roomOf(rich), "4") << "only a voucher still pays a buy-in";
}

// The prepared seat goes to the first who joins, so m_player is left with West. waitsForPerson
// keeps the search from ending with a bot.
TEST_F(MatchLifeTest, ATestCanChooseTheSeatAndKeepTheBotAway)
{
    m_server.PrepareMatch({.seat = North, .waitsForPerson = true});
    m_other.Join(tables::toFiftyPoints);
    EXPECT_EQ(m_other.Await("C2"), "silence");
    m_player.Join(tables::toFiftyPoints);
    m_player.Await("C2");
    EXPECT_EQ(m_player.OwnSeat(), West);
}

// What a turn takes beyond its 30 s comes out of a bank of 60 s for the whole match. CM tells that
// a player has begun to draw on it, with the seat, the seconds left and the full size.
TEST_F(MatchLifeTest, SlowTurnsSpendTheTimeBankUntilItIsEmpty)
{
    StartAgainst(m_other, tables::toFiftyPoints);
    EXPECT_EQ(m_player.Await("CM", 32s), "silence") << "the first turn allows for the way to the table";
    EXPECT_EQ(m_player.Await("CM", 500ms), "CM{1,N,60,60}");
    m_server.Advance(20s);
    const Message snapshot = Parsed(m_player.Reconnect());
    EXPECT_EQ(snapshot[8].text + " " + snapshot[17][0].text + " " + snapshot[17][1].text, "0 60 40");
    m_player.Play("{{0}}");
    m_server.Advance(29s);
    m_other.Play("{{0}}");
    EXPECT_EQ(m_player.Await("CM", 30s), "CM{1,N,40,60}");
    m_server.Advance(41s); // A move of the last second is still on its way.
    // The move one second after the last 40 s still counts. Both players then finish a turn, so
    // that m_player's next overrun starts with an empty bank.
    for (WirePlayer* who : {&m_player, &m_player, &m_other, &m_other}) // Each draws and discards.
        EXPECT_EQ(Parsed(who->PlayLikeTheBot())[1].text, "0");
    EXPECT_EQ(m_player.Await("CM"), "CM{1,N,0,60}");
    // Even with an empty bank the loss comes 1.5 to 2 s late, which leaves room for a move under
    // way.
    EXPECT_EQ(m_player.Await("C5", 1500ms), "silence");
    EXPECT_EQ(Outline(m_player.Await("C5", 500ms)), "C5{1,T,N,...,{0,0}}");
    EXPECT_EQ(Outline(m_other.Await("C5")), "C5{1,T,N,...,{0,0}}");
    EXPECT_EQ(Coins(m_other), startCoins + 100);
}

// Reconnects in one phase after another. Counted from 0, field 7 of the snapshot is 1 while the up
// card is on offer, 2 after a draw, 3 after the round and 4 after the match.
TEST_F(MatchLifeTest, APlayerComesBackInEveryPhase)
{
    const auto snapshot = [&] {
        Message message = Parsed(Outline(m_player.Reconnect()));
        message.fields.at(2) = "seats";
        return message.Write();
    };
    // The hands fix the final score. North draws 7S and ends the round with three melds and the 5C
    // over. West's 5S and 6S fit onto 2S3S4S, which leaves JD and QH: 20 less 5 is 15, and North
    // goes from 4 to 19.
    const FixedCards deal{
        .west = "8D8H8S2D3D4D5S6SJDQH", .north = "2S3S4SKHKDKC7D7H5C9H", .upCard = "8C", .stock = "7SQC"};
    StartAgainst(m_other, tables::toFiftyPoints, {.firstMover = North, .deals = {deal}, .scores = {3, 4}});
    EXPECT_EQ(m_player.SignIn()["mGe"].Write(), R"({"gMId":"1","gTId":"7"})");
    EXPECT_EQ(m_player.Join(tables::oneRound), "C1{2,7,1}");

    // Move 0 passes the up card and 1 draws from the stock. 52 cards less two hands of 10 and the
    // up card leave 31, or 30 after the draw. 4 of the 30 s are gone, hence 26.
    m_player.Play("{{0}}");
    m_server.Advance(4s);
    EXPECT_EQ(snapshot(), "C8{0,1,seats," + deal.north +
                              ",,W,W,1,26,30,1,31,8C,0,{3,4},NC,50,{60,60},60,10,...,1,...,0}");
    m_other.Play("{{0}}");
    m_player.Play("{{1}}");
    EXPECT_EQ(snapshot(), "C8{0,1,seats," + deal.north +
                              "7S,,W,N,2,30,30,1,30,8C,1,{3,4},NC,50,{60,60},60,10,...,0,...,2}");
    m_player.PlayLikeTheBot();
    EXPECT_EQ(snapshot().substr(0, 60), "C8{0,1,seats,2S3S4SKHKDKC7D7H5C7S,,W,N,3,12,30,1,30,8C9H,1,{");
    EXPECT_NE(m_player.Await("C3"), "silence");

    m_player.Disconnect();
    m_other.Tell("C7");
    EXPECT_EQ(Parsed(snapshot())[7].text, "4");
    EXPECT_EQ(Outline(m_player.Next()), "C5{1,A,,...,{3,19}}");
    EXPECT_EQ(m_other.Reconnect(), "C8{1}");
    m_server.Advance(1h);
    EXPECT_EQ(m_player.Ask("C8{1,1001," + m_player.Token() + "}"), "C8{1}");
}

// m_other has no seat in match 1. Another player's id with one's own token gives E5, and leaving,
// asking for a profile or chatting has no effect that m_player hears of.
TEST_F(MatchLifeTest, NobodyTakesOverAnotherPlayersSeat)
{
    Start(tables::toFiftyPoints);
    EXPECT_EQ(m_other.Ask("C8{1,1001," + m_other.Token() + "}"), "E5");
    EXPECT_EQ(m_other.Ask("C8{1,1002," + m_other.Token() + ",abcde}"), "C8{1}");
    EXPECT_EQ(m_other.Ask("C7{1}"), "C7{1,2}");
    EXPECT_EQ(m_other.Ask("CI{1,1001}"), "CI{1,1}");
    EXPECT_EQ(m_other.Ask("CA{1,{T1}}"), "silence");
    EXPECT_EQ(m_player.Next(), "silence");
}

// The last field of C6 is 2 for a lost connection and 0 for a present player. Once the turn passes
// to the absent West, 30 s of turn and 60 s of bank go by before the loss.
TEST_F(MatchLifeTest, APlayerWhoStaysAwayLosesByTheClock)
{
    StartAgainst(m_other, tables::toFiftyPoints);
    m_other.Disconnect();
    EXPECT_EQ(m_player.Next(), "C6{1,W,2}");
    m_other.Reconnect();
    EXPECT_EQ(m_player.Next(), "C6{1,W,0}");
    EXPECT_EQ(m_other.Next(), "C6{1,N,0}") << "the news may have been lost";
    m_other.Disconnect();
    m_player.Play("{{0}}");
    EXPECT_EQ(m_player.Await("C5", 90s), "silence");
    EXPECT_EQ(Outline(m_player.Await("C5", 10s)), "C5{1,T,W,...,{0,0}}");
    EXPECT_EQ(Coins(m_player), startCoins + 100);
    EXPECT_EQ(Coins(m_other), startCoins - 100);
    EXPECT_EQ(m_player.Tell("CE", "1,0"), "CE{0,N,1}");
    EXPECT_EQ(m_player.Next(), "CE{0,W,0}");
}

// mGe in the sign-in reply points to an end that the client may not have shown. That holds if the
// player was away or lost the connection 3 s after the end, but not after 20 s, nor once an answer
// about the rematch proves that the results were seen.
TEST_F(MatchLifeTest, TheLoginNamesAMatchWhoseEndThePlayerHasNotSeen)
{
    const struct {
        Duration untilDisconnected; // from the end of the match; negative if the player was away
        bool answers;               // to the question for a rematch, which only the results ask
        bool isNamed;
    } cases[] = {{-1s, false, true}, {3s, false, true}, {20s, false, false}, {3s, true, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        StartAgainst(m_other, tables::toFiftyPoints);
        if (one.untilDisconnected < 0s)
            m_player.Disconnect();
        m_other.Tell("C7");
        m_server.Advance(std::max<Duration>(one.untilDisconnected, 0s));
        if (one.answers)
            m_player.Tell("CE", "0,0");
        if (one.untilDisconnected >= 0s)
            m_player.Disconnect();
        // After 20 s the login no longer names the match, yet a reconnect still gets it and its
        // end. An answer stops both.
        const std::string id = std::to_string(m_player.Match().id);
        EXPECT_EQ(m_player.SignIn()["mGe"]["gMId"].Text(), one.isNamed ? id : "");
        // A client that has shown the end asks only if it waits for a rematch.
        EXPECT_EQ(m_player.Reconnect().starts_with("C8{0,"), !one.answers);
        EXPECT_EQ(Outline(m_player.Next()), one.answers ? "silence" : "C5{" + id + ",A,,...,{0,0}}");
        EXPECT_FALSE(m_other.SignIn().Has("mGe")) << "who has left knows it";
    }
}

// No Disconnect comes before this sign-in, so the 60 s since the end must not pass as proof that
// the player saw it.
TEST_F(MatchLifeTest, TheLoginNamesAnEndThatWentToADeadConnection)
{
    StartAgainst(m_other, tables::toFiftyPoints);
    m_other.Tell("C7");
    m_server.Advance(60s); // Nothing has told the server that the player is gone.
    EXPECT_TRUE(m_player.SignIn().Has("mGe"));
}

TEST_F(MatchLifeTest, WhoLosesTheConnectionAtTheResultsDeclinesTheRematch)
{
    StartAgainst(m_other, tables::toFiftyPoints);
    EndWithWin();
    m_other.Tell("CE", "1,0");
    m_player.Tell("CE", "1,0");
    m_other.Disconnect();
    EXPECT_EQ(m_player.Await("CE"), "CE{0,W,0}");
    EXPECT_EQ(m_player.Await("C2", 10s), "silence") << "nobody is dealt cards while away";
}

TEST_F(MatchLifeTest, ARematchNeedsBothPlayersAndTheirCoins)
{
    StartAgainst(m_other, tables::toFiftyPoints);
    EXPECT_EQ(m_other.Tell("CE", "1,0"), "silence") << "the match is still running";
    EndWithWin();
    m_other.Tell("CE", "1,0");
    m_player.Tell("CE", "1,0");
    EXPECT_TRUE(m_other.Await("C2").starts_with("C2{2,{{1002,"));
    m_player.Await("C3");
    // The news must carry match 2, and even a question about match 1 is answered with match 2.
    m_other.Disconnect();
    EXPECT_EQ(m_player.Next(), "C6{2,W,2}") << "the first match no longer takes part";
    EXPECT_EQ(Parsed(m_player.Ask("C8{1,1001," + m_player.Token() + "}"))[1].text, "2");
    m_other.Reconnect();

    m_player.Tell("C7");
    m_server.Change(m_other.Id(), [](Player& account) { account.coins = 99; });
    m_player.Tell("CE", "1,0");
    EXPECT_EQ(m_other.Tell("CE", "1,0"), "CE{0,W,0}");
    EXPECT_EQ(m_other.Tell("CE", "0,0"), "silence") << "it is known already";
    EXPECT_EQ(m_player.Await("C2"), "silence");
}

// A yes reserves no coins: they are checked again when the rematch is due. m_player's 99 are one
// short of the buy-in, and m_other must not be charged.
TEST_F(MatchLifeTest, CoinsSpentAfterTheAnswerCallTheRematchOff)
{
    StartAgainst(m_other, tables::toFiftyPoints);
    EndWithWin();
    const int64_t before = Coins(m_other);
    m_other.Tell("CE", "1,0");
    m_player.Tell("CE", "1,0");
    m_server.Change(m_player.Id(), [](Player& account) { account.coins = 99; });
    EXPECT_EQ(m_other.Next(), "CE{0,N,1}");
    EXPECT_EQ(m_other.Await("CE", 5s), "CE{0,N,0}");
    EXPECT_EQ(std::pair(Coins(m_player), Coins(m_other)), std::pair(int64_t(99), before));
}

TEST_F(MatchLifeTest, ARematchShowsTheDecksThatThePlayersHaveChosenSince)
{
    const auto choose = [&](const char* deck) {
        m_server.Change(m_other.Id(),
                        [&](Player& account) { account.records["decks"].Set("preferred", deck); });
    };
    m_server.Grant(m_other.Id(), Json::Parse(R"([{"gTe": "CD", "id": "2"}])"));
    choose("2");
    StartAgainst(m_other, tables::toFiftyPoints);
    EXPECT_EQ(m_player.Match().seats[West].deck["back"].Text(), "CardDecks/deck_2_back.png");

    choose("0");
    EndWithWin();
    m_other.Tell("CE", "1,0");
    m_player.Tell("CE", "1,0");
    m_player.Await("C2");
    EXPECT_EQ(m_player.Match().seats[West].deck.Write(), Json().Write()) << "the default deck";
}

// Without a word from m_other, the offer ends between 9 and 10 minutes after the results, whether
// m_player has asked or not.
TEST_F(MatchLifeTest, WhoStaysAtTheResultsLearnsWhenTheRematchIsOff)
{
    for (const bool hasAsked : {false, true}) {
        StartAgainst(m_other, tables::toFiftyPoints);
        EndWithWin();
        if (hasAsked)
            m_player.Tell("CE", "1,0");
        EXPECT_EQ(m_player.Await("CE", 9min), "silence");
        EXPECT_EQ(m_player.Await("CE", 1min), "CE{0,W,0}");
    }
}

TEST_F(MatchLifeTest, ChatGoesToBothAndTheBotSometimesAnswers)
{
    Start(tables::toFiftyPoints);
    EXPECT_EQ(m_player.Tell("CA", "{free chat!!!,hello}"), "E3");
    int answers = 0;
    for (int i = 0; i < 20; ++i) {
        EXPECT_EQ(m_player.Tell("CA", "{T9}"), "CA{1,N,{T9}}");
        answers += m_player.Await("CA", 3s) == "CA{1,W,{T3}}";
    }
    EXPECT_GT(answers, 0);
    EXPECT_LT(answers, 20);

    // The pause keeps the phrases above from counting here. Five go through at once, the sixth is
    // dropped, and 2 s later there is room for another.
    m_server.Advance(10s);
    for (int i = 0; i < 5; ++i)
        EXPECT_NE(m_player.Tell("CA", "{T1}"), "silence");
    EXPECT_EQ(m_player.Tell("CA", "{T1}"), "silence") << "too much at once";
    m_server.Advance(2s);
    EXPECT_NE(m_player.Tell("CA", "{T1}"), "silence");
}

TEST_F(MatchLifeTest, TellsTheOpponentsProfile)
{
    m_server.Change(m_other.Id(), [](Player& account) { account.statistics.gamesWon = 17; });
    StartAgainst(m_other, tables::toFiftyPoints);
    const Message profile = Parsed(m_player.Tell("CI", "1002"));
    EXPECT_EQ(profile[2].text + " " + profile[6].text, "20 19900");
    EXPECT_GT(profile[4].Number(), 0) << "the experience that the level takes";
    EXPECT_NE(profile[5].text.find(R"(~"nGWTl":17~)"), std::string::npos);
    m_player.Tell("C7");
    Start(tables::toFiftyPoints);
    const int level = m_player.Match().seats[West].level;
    EXPECT_TRUE(m_player.Tell("CI", "-1").starts_with("CI{2,0," + std::to_string(level) + ","));
}

TEST_F(MatchLifeTest, EveryTableIsPlayedToItsEnd)
{
    // One table of each kind, whatever its buy-in.
    std::map<std::string, TableOffer> kinds;
    // The key is the JSON of five traits, and emplace keeps the first table for a key, so tables
    // that differ in the buy-in alone are played once.
    m_server.Access([&](World& world) {
        for (const auto& [id, table] : world.rooms.Tables())
            kinds.emplace(Json::Array({table.isRummy51, table.json["gVt"], table.json["sGVt"],
                                       table.json["wTe"], table.HasStars()})
                              .Write(),
                          table);
    });
    for (const auto& [kind, table] : kinds) {
        SCOPED_TRACE(kind);
        // At this level, no match brings the rewards of a new one.
        constexpr AccountSetup rich{.level = 60, .coins = 1'000'000};
        WirePlayer west(m_server, rich);
        WirePlayer north(m_server, rich);
        west.Join(table.id);
        north.Join(table.id);
        // After a round, 25 s bring the next deal; otherwise whoever is to move plays. A refused
        // move must end the test, or the loop could repeat it for ever.
        for (north.Await("C3"); !north.Match().winner;) {
            if (north.Match().round.result)
                m_server.Advance(25s);
            else
                ASSERT_EQ(Parsed((west.IsToMove() ? west : north).PlayLikeTheBot())[1].text, "0");
        }
        const MatchState match = north.Match();
        const int best = match.scores[*match.winner];
        EXPECT_GT(best, match.scores[Other(*match.winner)]);
        EXPECT_TRUE((table.targetPoints && best >= table.targetPoints) ||
                    (table.rounds && match.roundNumber >= table.rounds));
        EXPECT_EQ(Coins(west) + Coins(north), 2 * rich.coins);
        EXPECT_GE(Coins(*match.winner == West ? west : north), rich.coins + table.buyIn);
    }
}

// A server with other tables has taken over an open game.
TEST_F(MatchLifeTest, NobodySitsDownAtATableThatTheLobbyShowsOtherwise)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.records["game"] = "an earlier lobby"; });
    EXPECT_EQ(m_player.Join(tables::toFiftyPoints), "C1{1}");
    m_player.SignIn();
    EXPECT_EQ(m_player.Join(tables::toFiftyPoints), "C1{0}");
}

// A limit of 0 does not count. With three rounds, 500:0 after the second decides nothing, and
// 30:30 after the third goes on until 30:31 in the fourth. With both limits the first one reached
// decides: 50:0 in round 1, or 0:9 after round 3.
TEST(MatchScoreTest, EndsByPointsOrRoundsAndPlaysOffATie)
{
    const struct {
        int target, rounds, roundNumber;
        std::array<int, 2> scores;
        std::optional<Seat> winner;
    } cases[] = {
        {50, 0, 9, {49, 0}, {}},   {50, 0, 1, {49, 50}, North}, {0, 3, 2, {500, 0}, {}},
        {0, 3, 3, {2, 1}, West},   {0, 3, 3, {30, 30}, {}},     {0, 3, 4, {30, 31}, North},
        {50, 3, 1, {50, 0}, West}, {50, 3, 3, {0, 9}, North},   {50, 3, 2, {49, 9}, {}},
    };
    for (const auto& one : cases) {
        const MatchState match{.table = {.targetPoints = one.target, .rounds = one.rounds},
                               .roundNumber = one.roundNumber,
                               .scores = one.scores};
        EXPECT_EQ(WinnerByScore(match), one.winner) << &one - cases;
    }
}

// Equal seeds must deal North the same hand. Nothing in the loop moves the clock, so the match has
// to begin by itself, within 2.5 s of real time.
TEST(MatchSeedTest, RepeatsTheDealsAndAFastClockPlaysByItself)
{
    const auto deal = [](uint64_t seed) {
        LocalServer server({.clock = Clock::Real(100), .seed = seed});
        WirePlayer player(server);
        const auto start = std::chrono::steady_clock::now();
        player.Join(tables::toFiftyPoints);
        while (!server.MatchOf(player.Id()) && std::chrono::steady_clock::now() < start + 2500ms)
            std::this_thread::sleep_for(1ms);
        return ToText(player.Match().round.hands[North]);
    };
    EXPECT_EQ(deal(1), deal(1));
    EXPECT_NE(deal(1), deal(2));
}

}
