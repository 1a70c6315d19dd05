/*
 * Checks the state machine of a rummy table and the hands, piles, timers and melds that go with
 * it. The fixture subscribes to the events of the table and of one player and writes each as a
 * short string into m_events, so a test can compare both what happened and in which order. Go
 * clears that list, runs through some states and returns what they raised. Error cases compare the
 * text of the exception and then check that the data was left as it was.
 */
#include "engine/WorldTest.h"
#include "support/ErrorText.h"

#include "rummy/models/RummyPlayer.h"

#include "engine/data/Format.h"

using namespace rummy;
using rummy::Card;
using rummy::CardsList;
using enum RummyGameState;

class RummyTableTest : public WorldTest {
protected:
    RummyTableTest()
    {
        m_table.OnStateExit.Add(&m_listener, [this](RummyGameState state) { Note("exit ", state); });
        m_table.OnStateEnter.Add(&m_listener, [this](RummyGameState state) { Note("enter ", state); });
        m_table.OnCardDrawnFromDeck.Add(&m_listener, [this](int left) { Note("deck ", left); });
        m_table.OnDiscardPileChanged.Add(&m_listener, [this] { m_events.push_back("pile"); });
        m_player->OnCardAddedToHand.Add(&m_listener,
                                        [this](Card card, bool) { Note("hand ", card.ToString()); });
        m_table.SetPlayer(0, m_player);
        m_table.SetPlayer(1, m_opponent);
    }
    template <class Value>
    void Note(std::string_view event, const Value& value)
    {
        m_events.push_back(engine::data::Format("{0}{1}", event, value));
    }
    // Returns the events that these state changes raise.
    std::vector<std::string> Go(std::initializer_list<RummyGameState> states)
    {
        // Drops the events of earlier steps, so a result belongs to this call alone.
        m_events.clear();
        for (const auto state : states)
            m_table.SetState(state);
        return m_events;
    }

    using Events = std::vector<std::string>;
    // Members are destroyed in reverse order, so the listener and the event list outlive the table
    // and the players whose events they serve.
    engine::Owner m_listener;
    Events m_events;
    // Has to be declared before the players, because their constructors receive it and members are
    // initialized in order of declaration.
    RummyTable m_table;
    std::shared_ptr<RummyPlayer> m_player =
        std::make_shared<RummyPlayer>(m_table, 0, PlayerState::Connected, std::make_shared<RummyUser>());
    std::shared_ptr<RummyPlayer> m_opponent =
        std::make_shared<RummyPlayer>(m_table, 1, PlayerState::Bot, nullptr);
};

TEST_F(RummyTableTest, GoesThroughAMatch)
{
    EXPECT_EQ(m_table.State(), Initial);
    EXPECT_EQ(Go({Deal}), (Events{"exit Initial", "enter Deal"}));
    // Entering the current state again raises no event, but the previous state still moves on and
    // is now Deal as well.
    EXPECT_EQ(Go({Deal}), Events());
    EXPECT_EQ(m_table.PrevState(), Deal);
    // WaitingForAck is silent. The exit from PlayerPass is held back until the next real state is
    // known, so listeners see a direct step from PlayerPass to OppoPass.
    EXPECT_EQ(Go({PlayerPass, WaitingForAck, OppoPass}),
              (Events{"exit Deal", "enter PlayerPass", "exit PlayerPass", "enter OppoPass"}));
    EXPECT_TRUE(m_table.IsOpponentTurn());
    EXPECT_EQ(
        Go({PlayerTurnDraw, PlayerTurnDiscard}),
        (Events{"exit OppoPass", "enter PlayerTurnDraw", "exit PlayerTurnDraw", "enter PlayerTurnDiscard"}));
    EXPECT_TRUE(m_table.IsPlayerTurn());
    EXPECT_EQ(Go({WaitingForAck, PlayerTurnDiscard}), Events()) << "the server refused the move";
    // Waiting twice must not lose the state that was left: the exit still names PlayerTurnDiscard
    // and not WaitingForAck.
    EXPECT_EQ(Go({WaitingForAck, WaitingForAck, EndRound}),
              (Events{"exit PlayerTurnDiscard", "enter EndRound"}));
    EXPECT_EQ(Go({EndGame}), (Events{"exit EndRound", "enter EndGame"}));
    EXPECT_FALSE(m_table.IsPlayerTurn() || m_table.IsOpponentTurn());
    EXPECT_TRUE(Logged("rummy table state changed from PlayerTurnDiscard to WaitingForAck"));
}

TEST_F(RummyTableTest, MapsSeats)
{
    // The local place is 0 if our seat and the server's seat are both even or both odd, and 1
    // otherwise. Numbers above 1 wrap: seats 3 and 0 give 1. The way back yields the server's seat
    // modulo 2.
    const int cases[][3] = {{0, 0, 0}, {0, 1, 1}, {1, 0, 1}, {1, 1, 0}, {0, 3, 1}, {3, 0, 1}};
    for (const auto& [ours, server, local] : cases) {
        m_table.serverToLocalPos = ours;
        EXPECT_EQ(m_table.ServerToLocalPos(server), local) << ours << " " << server;
        EXPECT_EQ(m_table.LocalToServerPos(local), server % 2) << ours << " " << server;
    }
    // Relies on the last case of the loop, which leaves our seat at 3: local place 0 then maps to
    // server seat 1.
    EXPECT_EQ(m_player->ServerPos(), 1);
    // Places outside the table give null and a score of 0, so callers may ask without checking the
    // range first.
    for (const int nowhere : {-1, 2}) {
        EXPECT_FALSE(m_table.GetPlayer(nowhere));
        EXPECT_FALSE(m_table.GetUser(nowhere));
        EXPECT_EQ(m_table.GetScore(nowhere), 0);
    }
}

TEST_F(RummyTableTest, DrawsAndThrows)
{
    // The top of the pile is the end of the list, so 6H is taken and 5H stays.
    m_table.discardPile = CardsList("5H6H");
    m_table.RemoveTopCardFromDeck(30);
    m_player->AddCardToHand(Card("KS"), true);
    m_table.RemoveTopCardFromPile();
    // The flag tells the source of the card: true for the deck, false for the discard pile. Adding
    // a card raises the event but does not change the hand.
    m_player->AddCardToHand(Card("6H"), false);
    EXPECT_EQ(m_events, (Events{"deck 30", "hand KS", "pile", "hand 6H"}));
    EXPECT_EQ(m_table.discardPile.ToString(), "5H");
    EXPECT_TRUE(m_player->hand.empty()) << "the views put cards there";
    EXPECT_TRUE(Logged("6H added to hand from discard pile"));

    m_table.discardPile.clear();
    EXPECT_EQ(ErrorText([&] { m_table.RemoveTopCardFromPile(); }),
              "Tried to remove a card from an empty pile");

    // With two equal cards just the first is removed: 2C3C2C becomes 3C2C, and the order of the
    // rest is kept.
    m_player->hand = CardsList("2C3C2C");
    m_player->DiscardCard(Card("2C"));
    EXPECT_EQ(m_player->hand.ToString(), "3C2C");
    EXPECT_EQ(ErrorText([&] { m_player->DiscardCard(Card("9S")); }), "Hand do not contain 9S");
}

TEST_F(RummyTableTest, KeepsTheGameTimers)
{
    using Timers = std::vector<float>;
    // Updates count only while the timers run. None has been started, so the list stays empty.
    m_table.UpdateGlobalTimers({5, 6});
    EXPECT_EQ(m_table.globalTimers, Timers());
    m_table.SetGlobalTimer(300);
    EXPECT_EQ(m_table.globalTimers, (Timers{300, 300}));
    // Two timers are kept, one per player. A third value is ignored, and a list with fewer than
    // two changes nothing, so one player's time is never updated alone.
    m_table.UpdateGlobalTimers({250, 260, 270});
    for (const Timers& malformed : {Timers(), Timers{9}})
        m_table.UpdateGlobalTimers(malformed);
    EXPECT_EQ(m_table.globalTimers, (Timers{250, 260}));
    // A negative time switches the timers off. Later updates are ignored and the last values
    // remain readable.
    m_table.SetGlobalTimer(-1);
    m_table.UpdateGlobalTimers({1, 2});
    EXPECT_EQ(m_table.globalTimers, (Timers{250, 260}));
}

TEST_F(RummyTableTest, KeepsTheKnockLimit)
{
    EXPECT_EQ(m_table.maximumDeadwood, 10);
    // Zero is a valid limit. A negative one throws before anything is stored, so the 0 survives.
    m_table.SetMaximumDeadwood(0);
    EXPECT_EQ(ErrorText([&] { m_table.SetMaximumDeadwood(-1); }), "negative deadwood: -1");
    EXPECT_EQ(m_table.maximumDeadwood, 0);
}

TEST_F(RummyTableTest, GivesMeldsTheServersIds)
{
    m_player->UpdateMelds(3, {Meld(CardsList("5H6H7H"), Meld::RUN), Meld(CardsList("KSKDKC"), Meld::SET)});
    // The lengths are compared before any id is written. Otherwise the first meld would already
    // carry an id when the call fails.
    EXPECT_EQ(ErrorText([&] { m_player->AssignMeldsIDs({"1"}); }), "mismatched length of ids to melds");
    EXPECT_EQ(m_player->playerMelds[0].id, "");
    m_player->AssignMeldsIDs({"1", "2"});
    EXPECT_EQ(m_player->playerMelds[1].id, "2");
}

TEST(PlayerRoundResults, PrintsWhatItKnows)
{
    // A deadwood of -1 stands for unknown and drops the line, while 0 is a real result and is
    // printed.
    EXPECT_EQ((PlayerRoundResults{120, 25, -1}).ToString(), "total points: 120\nround points: 25\n");
    EXPECT_EQ((PlayerRoundResults{120, 25, 0}).ToString(),
              "total points: 120\nround points: 25\ndeadwood: 0\n");
}
