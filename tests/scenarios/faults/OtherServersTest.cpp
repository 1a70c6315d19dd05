// Matches of servers that send less than ours, other values, or nothing where ours always sends something.
#include "scenarios/faults/CoinPath.h"

#include "rummy/match/MatchServices.h"
#include "rummy/startup/TableJoiner.h"
#include "server/net/Message.h"

using namespace rummy;
using server::Message;
using server::North;

namespace {

// This table is joined through a Rummy51Player, whereas the others that these tests join go
// through m_player.
constexpr int rummy51Table = 112;

// Changes the fields of all messages with this code.
server::Fault Edited(const char* where, const std::function<void(Message::List&)>& edit)
{
    return {.where = where, .times = 99, .change = [edit](const std::string& text) {
                Message message = *Message::Read(text);
                edit(message.fields);
                return message.Write();
            }};
}

// The second argument is the index of the field that lists the seats: 1 in C2, as in
// "C2{99,{...}}", but 2 in C8. In each seat it empties item 7, which is the P in Bea's record
// further down.
server::Fault WithUnmarkedPeople(const char* where, size_t seats)
{
    return Edited(where, [seats](Message::List& fields) {
        for (Message::Field& seat : fields.at(seats).list)
            seat.list.at(7) = "";
    });
}

// The tests share one pattern: bend what the server sends, by a fault or a message of their own,
// then check that the client still finds its way on. Where a test goes through several cases,
// m_patient clears up after each, so that the next one starts from the lobby.
class OtherServers : public Gin {
protected:
    void SetUp() override { IgnoreReportsOfInjectedFaults(m_game); }
    // Goes no further than the request for a table, unlike Join of the players, so a test can step
    // in while the search is still running.
    void Search(const char* table)
    {
        TableJoiner::Instance()->ConnectToTable(Models().GetSingleRummyMatch(table));
        m_game.WaitUntil([] { return GameServer().connected; }, "the request for a table");
        m_game.Run(0.1);
    }

    PatientPlayer m_patient{m_game};
};

}

TEST_F(OtherServers, KeepTheMatchWhoseTableIsFetchedAgain)
{
    // Goes with the edit of C3 in the first case: the table has to lack its timer when it is
    // fetched again as well as at the start.
    const auto endTimers = [](Message::List& fields) {
        fields.at(17) = Message::List();
        fields.at(18) = -1;
    };
    struct Case {
        const char* name;
        int table;
        std::vector<server::Fault> faults;
    };
    const Case cases[] = {
        {"no game timer",
         7,
         {Edited(">C3", [](auto& fields) { fields.at(10) = -1; }), Edited(">C8", endTimers)}},
        {"people without a mark", 7, {WithUnmarkedPeople(">C2", 1), WithUnmarkedPeople(">C8", 2)}},
        {"a text in place of the turns",
         rummy51Table,
         {Edited(">C8", [](auto& fields) { fields.at(23) = "none"; })}},
    };
    StartInLobby();
    Rummy51Player rummy51(m_game);
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        for (const server::Fault& fault : each.faults)
            m_server.Inject(fault);
        // The cast gives both branches the base type, so the reference binds to the player object
        // itself.
        TablePlayer& player = each.table == rummy51Table ? static_cast<TablePlayer&>(rummy51) : m_player;
        player.Join(each.table, {.firstMover = North});
        player.WaitForTurn();
        m_server.DropConnections();
        // Waiting for the popup first proves that the client noticed the loss. WaitGone alone
        // could succeed before the popup had opened.
        m_game.Wait("DisconnectedPopup");
        m_game.WaitGone("DisconnectedPopup");
        // Turns that compare below RoundOver belong to a round still being played, so this fails
        // if the match ended with the connection.
        EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
        m_patient.wantsToQuit = true;
        m_patient.ReachLobby();
        // A fault lasts for 99 messages, so without this the edits of one case would spill into
        // the next.
        m_server.ClearFaults();
    }
}

// Partial maintenance closes the connection, whatever the player is doing.
TEST_F(OtherServers, MaintainPartsAtAnyMoment)
{
    StartInLobby({.isTester = true});
    // The message falls 0.2, 0.8, 1.4 seconds and so on after the search began, so that it hits
    // different stages of it.
    for (double moment = 0.2; moment < 8; moment += 0.6) {
        SCOPED_TRACE(moment);
        Search("110");
        m_game.Run(moment);
        m_server.SendToAll("CF{2}");
        m_game.Run(0.1);
        // Whether there is a match by now depends on the moment. If there is, the player must get
        // back into it; if not, the search has to end with a message.
        if (m_server.HasMatchToReturnTo())
            EXPECT_LT(m_player.WaitForTurn(), Turn::RoundOver);
        else
            m_game.Wait("MessagePopup", "The server did not answer*");
        m_patient.wantsToQuit = true;
        m_patient.ReachLobby();
    }
    for (const bool asksForRematch : {false, true}) {
        SCOPED_TRACE(asksForRematch);
        m_player.Join(110, {.firstMover = North});
        m_player.WaitForTurn();
        // Reaches the results by a debug command instead of playing the match out.
        GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
        m_game.Wait("Controls/Rematch", 60);
        if (asksForRematch)
            m_game.Click("Controls/Rematch");
        m_server.SendToAll("CF{2}");
        m_game.Run(5);
        // The seat is lost with the connection, and nothing may promise a rematch.
        EXPECT_FALSE(m_game.CanClick("Controls/Rematch") || m_game.IsVisible("Controls/Cover"));
        m_patient.ReachLobby();
    }
}

TEST_F(OtherServers, EndASearchWithoutADeal)
{
    const std::string player = "{1001,Me,,(),5,GB,W,,0,,}";
    const std::string first = R"({7,Bea,,("n":"Bea"),5,GB,N,P,0,,})";
    const std::string second = R"({8,Cleo,,("n":"Cleo"),5,GB,N,,0,,})";
    struct Case {
        const char* name;
        std::vector<std::string> messages;
        // Null means that the popup must be back to searching, with no opponent found.
        const char* opponent;
        const char* popup;
        const char* text;
    };
    // The later messages of the cases repeat the 99, so they speak of the same match.
    const std::string found = "C2{99,{" + player + "," + first + "}}";
    const Case cases[] = {
        {"no deal", {found}, "Bea", "MessagePopup", "The server did not answer*"},
        {"the opponent has gone",
         {found, "C2{99,{" + player + "}}"},
         nullptr,
         "DisconnectPopup",
         "*no word of an opponent*"},
        {"another opponent", {found, "C2{99,{" + player + "," + second + "}}"}, "Cleo", "MessagePopup", "*"},
        {"left before the deal", {found, "CD{99,}"}, "Bea", "MessagePopup", "Your opponent left*"},
        {"left, told otherwise", {found, "C5{99,A,,,{0,0}}"}, "Bea", "MessagePopup", "Your opponent left*"},
    };
    StartInLobby();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        m_server.PrepareMatch({.waitsForPerson = true});
        Search("7");
        for (const std::string& message : each.messages) {
            m_server.SendToAll(message);
            // Gives the client time to take in each message before the next one changes the
            // picture.
            m_game.Run(0.5);
        }
        if (each.opponent)
            EXPECT_EQ(m_game.Text("SearchingForPlayerPopup/Found/Name"), each.opponent);
        else
            m_game.Wait("SearchingForPlayerPopup/Search/Name");
        Save(each.name, 0.5);
        m_game.Wait(each.popup, each.text, 45);
        m_patient.ReachLobby();
        m_patient.CheckLobby();
    }
}

TEST_F(OtherServers, CountTheirOwnBonus)
{
    StartInLobby();
    // Only seats with points above zero are raised. The popup's 40 is made up of these 15 and the
    // 25 that would be there without the edit.
    m_server.Inject(Edited(">C5", [](Message::List& fields) {
        for (Message::Field& seat : fields.at(2).list)
            if (const int points = seat[1].Number().value(); points > 0)
                seat.list.at(1) = points + 15;
    }));
    WinWithGin(7)(m_game, m_patient);
    m_patient.FinishRound();
    m_game.Wait("OverlayEndRound/Bonus", "with 40 bonus points");
    Save("bonus");
}

TEST_F(OtherServers, MayEndAMatchWhileARoundIsCounted)
{
    StartInLobby();
    WinWithGin(7)(m_game, m_patient);
    m_patient.FinishRound();
    m_game.Run(1);
    m_server.SendToAll("CD{" + m_player.Match().Name() + ",}");
    m_game.Wait("Results", 20);
    // Looks once a second for ten seconds, since the overlay of the interrupted count could also
    // turn up late, over the results.
    for (int second = 0; second < 10; ++second) {
        m_game.Run(1);
        EXPECT_FALSE(m_game.IsVisible("OverlayEndRound"));
    }
}

TEST_F(OtherServers, MayRememberAPassForTheWholeRound)
{
    // C8 brings the table back after a lost connection, so the edit shows only once the
    // connections are dropped below.
    m_server.Inject(Edited(">C8", [](auto& fields) { fields.at(21) = 1; }));
    StartInLobby();
    m_player.Join(
        7, {.firstMover = North,
            .deals = {{.west = "3H4HKCJD9S7C6D2CAH8H", .north = "AC3D5H7H9DJHQS2H8S0C", .upCard = "5D"}},
            .botMoves = {"{{2}}", "{{3,8H}}"}});
    m_player.Pass();
    m_player.WaitForTurn();
    m_server.DropConnections();
    m_game.Wait("DisconnectedPopup");
    m_game.WaitGone("DisconnectedPopup");
    // The pile must be open to the player even though the fetched table still carries the 1 in
    // field 21.
    m_player.TakeFromPile();
    m_player.WaitForTurn();
    EXPECT_TRUE(m_player.Hand().Contains(Card("8H")));
}

TEST_F(OtherServers, MayIgnoreTheWishToQuit)
{
    StartInLobby();
    m_player.Join(7, {.firstMover = North});
    m_player.WaitForTurn();
    // The reply names the running match, which simply goes on. As the player makes no move after
    // asking to leave, the warning about the extra time has to appear.
    m_server.Inject({.where = "C7", .reply = "C7{" + m_player.Match().Name() + ",1}"});
    m_game.Key(Key::Back);
    m_game.Click("QuestionPopup/[Leave]");
    m_game.Wait("[Your extra time is running out*]", 50);
}

TEST_F(OtherServers, MayForgetAMatchWhileItsLastCardsAreCounted)
{
    StartInLobby();
    Rummy51Player rummy51(m_game);
    // North's cards form groups with none left over: 0H to KH, three aces, three nines, and 5S to
    // 7S.
    rummy51.Join(rummy51Table, {.firstMover = North,
                                .deals = {{.west = "2C4D6C8D0CQD2D4C6D8C0D2H4H",
                                           .north = "0HJHQHKHACADAS9C9D9S5S6S7S",
                                           .upCard = "3C",
                                           .stock = "3H"}}});
    rummy51.Draw();
    rummy51.WaitForTurn();
    m_game.Click("HuntButton");
    // A figure beginning with 1 shows that the count is under way, so the connection drops in the
    // middle of it.
    m_game.Wait("LoserCards/Count/Points", "1*");
    // Has to be in place before the drop, or the client could still fetch the real match.
    m_server.Inject({.where = "C8", .times = 9, .reply = "C8{1}"});
    m_server.DropConnections();
    m_game.Wait("Results", 20);
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("DisconnectedPopup"));
}

TEST_F(OtherServers, MayAllowNoRematch)
{
    StartInLobby({.isTester = true});
    // The refusal comes first because the edit of C3 is not cleared and would take the button from
    // a later pass.
    for (const bool isRefused : {true, false}) {
        SCOPED_TRACE(isRefused);
        if (!isRefused)
            m_server.Inject(Edited(">C3", [](auto& fields) { fields.at(9) = 0; }));
        m_player.Join(110, {.firstMover = North});
        m_player.WaitForTurn();
        GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
        // Waits for NewMatch, which both passes show, and then a second longer, so that a late
        // Rematch button would be seen too.
        m_game.Wait("Controls/NewMatch", 60);
        m_game.Run(1);
        EXPECT_EQ(m_game.IsVisible("Controls/Rematch"), isRefused);
        if (isRefused) {
            m_server.Inject({.where = "CE", .reply = "CE{4}"});
            m_game.Click("Controls/Rematch");
            // Once refused, the cover must go within two seconds and leave the way to a new match
            // open.
            m_game.WaitGone("Controls/Cover", 2);
            EXPECT_TRUE(m_game.CanClick("Controls/NewMatch"));
        }
        Save(isRefused ? "refused" : "none");
        m_patient.ReachLobby();
    }
}
