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
        table.OnStateExit.Add(&listener, [this](RummyGameState state) { Note("exit ", state); });
        table.OnStateEnter.Add(&listener, [this](RummyGameState state) { Note("enter ", state); });
        table.OnCardDrawnFromDeck.Add(&listener, [this](int left) { Note("deck ", left); });
        table.OnDiscardPileChanged.Add(&listener, [this] { events.push_back("pile"); });
        player->OnCardAddedToHand.Add(&listener, [this](Card card, bool) { Note("hand ", card.ToString()); });
        table.SetPlayer(0, player);
        table.SetPlayer(1, opponent);
    }
    template <class Value>
    void Note(std::string_view event, const Value& value)
    {
        events.push_back(engine::data::Format("{0}{1}", event, value));
    }
    // Returns the events that these state changes raise.
    std::vector<std::string> Go(std::initializer_list<RummyGameState> states)
    {
        events.clear();
        for (const auto state : states)
            table.SetState(state);
        return events;
    }

    using Events = std::vector<std::string>;
    engine::Owner listener;
    Events events;
    RummyTable table;
    std::shared_ptr<RummyPlayer> player =
        std::make_shared<RummyPlayer>(table, 0, PlayerState::Connected, std::make_shared<RummyUser>());
    std::shared_ptr<RummyPlayer> opponent =
        std::make_shared<RummyPlayer>(table, 1, PlayerState::Bot, nullptr);
};

TEST_F(RummyTableTest, GoesThroughAMatch)
{
    EXPECT_EQ(table.State(), Initial);
    EXPECT_EQ(Go({Deal}), (Events{"exit Initial", "enter Deal"}));
    EXPECT_EQ(Go({Deal}), Events());
    EXPECT_EQ(table.PrevState(), Deal);
    EXPECT_EQ(Go({PlayerPass, WaitingForAck, OppoPass}),
              (Events{"exit Deal", "enter PlayerPass", "exit PlayerPass", "enter OppoPass"}));
    EXPECT_TRUE(table.IsOpponentTurn());
    EXPECT_EQ(
        Go({PlayerTurnDraw, PlayerTurnDiscard}),
        (Events{"exit OppoPass", "enter PlayerTurnDraw", "exit PlayerTurnDraw", "enter PlayerTurnDiscard"}));
    EXPECT_TRUE(table.IsPlayerTurn());
    EXPECT_EQ(Go({WaitingForAck, PlayerTurnDiscard}), Events()) << "the server refused the move";
    EXPECT_EQ(Go({WaitingForAck, WaitingForAck, EndRound}),
              (Events{"exit PlayerTurnDiscard", "enter EndRound"}));
    EXPECT_EQ(Go({EndGame}), (Events{"exit EndRound", "enter EndGame"}));
    EXPECT_FALSE(table.IsPlayerTurn() || table.IsOpponentTurn());
    EXPECT_TRUE(Logged("rummy table state changed from PlayerTurnDiscard to WaitingForAck"));
}

TEST_F(RummyTableTest, MapsSeats)
{
    const int cases[][3] = {{0, 0, 0}, {0, 1, 1}, {1, 0, 1}, {1, 1, 0}, {0, 3, 1}, {3, 0, 1}};
    for (const auto& [ours, server, local] : cases) {
        table.m_server_to_local_pos = ours;
        EXPECT_EQ(table.ServerToLocalPos(server), local) << ours << " " << server;
        EXPECT_EQ(table.LocalToServerPos(local), server % 2) << ours << " " << server;
    }
    EXPECT_EQ(player->ServerPos(), 1);
    for (const int nowhere : {-1, 2}) {
        EXPECT_FALSE(table.GetPlayer(nowhere));
        EXPECT_FALSE(table.GetUser(nowhere));
        EXPECT_EQ(table.GetScore(nowhere), 0);
    }
}

TEST_F(RummyTableTest, DrawsAndThrows)
{
    table.DiscardPile = CardsList("5H6H");
    table.RemoveTopCardFromDeck(30);
    player->AddCardToHand(Card("KS"), true);
    table.RemoveTopCardFromPile();
    player->AddCardToHand(Card("6H"), false);
    EXPECT_EQ(events, (Events{"deck 30", "hand KS", "pile", "hand 6H"}));
    EXPECT_EQ(table.DiscardPile.ToString(), "5H");
    EXPECT_TRUE(player->Hand.empty()) << "the views put cards there";
    EXPECT_TRUE(Logged("6H added to hand from discard pile"));

    table.DiscardPile.clear();
    EXPECT_EQ(ErrorText([&] { table.RemoveTopCardFromPile(); }), "Tried to remove a card from an empty pile");

    player->Hand = CardsList("2C3C2C");
    player->DiscardCard(Card("2C"));
    EXPECT_EQ(player->Hand.ToString(), "3C2C");
    EXPECT_EQ(ErrorText([&] { player->DiscardCard(Card("9S")); }), "Hand do not contain 9S");
}

TEST_F(RummyTableTest, KeepsTheGameTimers)
{
    using Timers = std::vector<float>;
    table.UpdateGlobalTimers({5, 6});
    EXPECT_EQ(table.GlobalTimers, Timers());
    table.SetGlobalTimer(300);
    EXPECT_EQ(table.GlobalTimers, (Timers{300, 300}));
    table.UpdateGlobalTimers({250, 260, 270});
    for (const Timers& malformed : {Timers(), Timers{9}})
        table.UpdateGlobalTimers(malformed);
    EXPECT_EQ(table.GlobalTimers, (Timers{250, 260}));
    table.SetGlobalTimer(-1);
    table.UpdateGlobalTimers({1, 2});
    EXPECT_EQ(table.GlobalTimers, (Timers{250, 260}));
}

TEST_F(RummyTableTest, KeepsTheKnockLimit)
{
    EXPECT_EQ(table.MaximumDeadwood, 10);
    table.SetMaximumDeadwood(0);
    EXPECT_EQ(ErrorText([&] { table.SetMaximumDeadwood(-1); }), "negative deadwood: -1");
    EXPECT_EQ(table.MaximumDeadwood, 0);
}

TEST_F(RummyTableTest, GivesMeldsTheServersIds)
{
    player->UpdateMelds(3, {Meld(CardsList("5H6H7H"), Meld::RUN), Meld(CardsList("KSKDKC"), Meld::SET)});
    EXPECT_EQ(ErrorText([&] { player->AssignMeldsIDs({"1"}); }), "mismatched length of ids to melds");
    EXPECT_EQ(player->PlayerMelds[0].ID, "");
    player->AssignMeldsIDs({"1", "2"});
    EXPECT_EQ(player->PlayerMelds[1].ID, "2");
}

TEST(PlayerRoundResults, PrintsWhatItKnows)
{
    EXPECT_EQ((PlayerRoundResults{120, 25, -1}).ToString(), "total points: 120\nround points: 25\n");
    EXPECT_EQ((PlayerRoundResults{120, 25, 0}).ToString(),
              "total points: 120\nround points: 25\ndeadwood: 0\n");
}
