// What the features would exchange with a game server that carries their traffic.
#include "dormant/GameServer.h"
#include "dormant/features/bingo/BingoMessages.h"
#include "dormant/features/framework/host/TollgroveBgFeatureCommander.h"
#include "dormant/features/monopoly/MonopolyMessages.h"
#include "dormant/features/picker/PickerMessages.h"
#include "dormant/features/race/RaceMessages.h"
#include "engine/WorldTest.h"

namespace features {

REGISTER_COMPONENT(GameServer)

namespace featureSocketCommsTest {

CompositeParam List(std::vector<Param> items)
{
    return CompositeParam(std::move(items));
}

// Goods as they travel in a message: a list of entries, here a single one of kind "C" with its
// amount, so coins(25) is read back as 25 coins.
const auto coins = [](int amount) { return List({List({"C", amount})}); };
const auto tables = List({List({100, 500, "", "1.5", List({List({13, "", 2})}), "0"})});

// A test builds a comms object, which registers its handlers with the server; Note and NoteErrors
// then subscribe to its events, and Deliver runs a handler and returns what the subscriptions
// wrote to seen.
class FeatureSocketCommsTest : public WorldTest {
protected:
    void NoteErrors(FeatureSocketComms& comms)
    {
        comms.OnErrorReceived.Add(m_server.Get(), [this](const std::string& code, const std::string& reason) {
            m_server->seen += Format("{0}: {1};", code, reason);
        });
    }
    // Notes a value of what the event carries.
    template <class Argument>
    void Note(Event<Argument>& event, auto value)
    {
        // std::invoke lets a member pointer, a lambda or std::identity serve as value. It is
        // copied because the handler is called after Note has returned.
        event.Add(m_server.Get(), [this, value](const std::remove_cvref_t<Argument>& data) {
            // Exactly one lock has to be held while the event is raised; Deliver checks that the
            // count is back at zero afterwards.
            EXPECT_EQ(m_server->locks, 1) << "other messages wait";
            m_server->seen += Format("{0};", std::invoke(value, data));
        });
    }

    // Must stay above m_feature, whose initializer already calls Adapters() on it.
    Ref<GameServer> m_server = SceneObject::Make("Server")->Add<GameServer>();
    TollgroveBaseFeature m_feature{m_server->Adapters()};
};

TEST_F(FeatureSocketCommsTest, AMessageBringsAResultOrAnError)
{
    auto bingo = std::make_unique<bingo::BingoSocketComms>(m_server);
    NoteErrors(*bingo);
    Note(bingo->OnUseBlockBreakerBoosterMessageReceived, &bingo::BingoUseBlockBreakerBoosterModel::tileIndex);
    Note(bingo->OnFtueCompletedMessageReceived, std::identity());

    EXPECT_EQ(m_server->Deliver(MMessage("H6", {0, 2, 17, 1})), "17;");
    // The first parameter is a status: with 2 in place of 0 the same values raise an error and no
    // result.
    EXPECT_EQ(m_server->Deliver(MMessage("H6", {2, 2, 17, 1})), "H6: internal server error;");
    EXPECT_NE(m_server->Deliver(MMessage("H6", {0, 2})), "") << "an unreadable message";
    EXPECT_EQ(m_server->Deliver(MMessage("H9", {0})), "True;");
    bingo.reset();
    // The server's map still owns the H6 command after the reset, so Execute runs without its
    // comms object and must not raise an event.
    EXPECT_EQ(m_server->Deliver(MMessage("H6", {0, 2, 17, 1})), "") << "the host keeps the handler";
}

TEST_F(FeatureSocketCommsTest, TheBoardGameReadsNoticesAndPrizes)
{
    monopoly::MonopolySocketComms board(m_server);
    NoteErrors(board);
    Note(board.OnAwardDataReceived, &AwardDataModel::awardedItemsAmount);
    Note(board.OnConfigDataReceived, [](const auto& model) { return model.configs.size(); });
    Note(board.OnCollectionMessageReceived, [](const auto& model) {
        return engine::NameOf(model.collectionType) + ToText(GetGoodsCoinsValue(model.goods));
    });
    Note(board.OnPayPrisonGemsMessageReceived, std::identity());
    Note(board.OnFtueMessageReceived, std::identity());
    Note(board.OnAwardedMonopolyRollsMessageReceived, std::identity());

    // Q8 carries 3,000,000,000, more than a signed 32-bit number holds, so it must not pass
    // through an int on the way. Q6 takes action id 1 as Plan and reports 2 as an error, though
    // the status is 0.
    const std::pair<MMessage, const char*> cases[] = {
        {MMessage("Q2", {1, 2, 13, 4, 5, 6, 7, "g", 8}), "4;"},
        {MMessage("Q3", {0, 7, tables}), "1;"},
        {MMessage("Q3", {2}), ""}, // The feature goes on without them.
        {MMessage("Q6", {0, 1, 9000, coins(25)}), "Plan25;"},
        {MMessage("Q6", {0, 2, 9000, coins(25)}), "Q6: invalid number in action id;"},
        {MMessage("Q8", {0, 3'000'000'000}), "3000000000;"},
        {MMessage("Q9", {0}), "0;"},
        {MMessage("QB", {3}), "3;"},
    };
    for (const auto& [message, expected] : cases)
        EXPECT_EQ(m_server->Deliver(message), expected) << ToText(message);
    EXPECT_NE(m_server->Deliver(MMessage("Q2", {1, 2})), "") << "an unreadable message";
}

TEST_F(FeatureSocketCommsTest, ThePickerSendsNothingWithoutAPlan)
{
    picker::PickerModel model;
    picker::PickerSocketComms picker(&m_feature, &model);
    NoteErrors(picker);
    Note(picker.OnBoxOpened, &picker::PickerActionModel::totalPickers);
    Note(picker.OnPrizeCollected, [](const auto& prize) { return int(prize.type); });
    Note(picker.OnNotifyAwardedPickersCommand, &picker::AwardedPickers::sessionId);
    Note(picker.OnLoungeClosedMessageReceived, std::identity());

    // For P6, status 4 has a text of its own, while -9 has none and ends as UNKNOWN ERROR. The 1
    // in the P7 message is the prize type.
    const std::pair<MMessage, const char*> cases[] = {
        {MMessage("P5", {3, "visit"}), "visit;"},
        {MMessage("P6", {0, "", 13, List({}), List({}), List({0, 0}), coins(500)}), "13;"},
        {MMessage("P6", {4}), "P6: BOX ALREADY OPEN;"},
        {MMessage("P6", {-9}), "P6: UNKNOWN ERROR;"},
        {MMessage("P7", {0, 1, "", coins(8)}), "1;"},
        {MMessage("P7", {0, 2, "", coins(8)}), "P7: ok status;"},
        {MMessage("P8", {0, "visit"}), "visit;"},
    };
    for (const auto& [message, expected] : cases)
        EXPECT_EQ(m_server->Deliver(message), expected) << ToText(message);

    // Sending doesn't pass through Deliver, so the notes of the cases above have to be cleared
    // here.
    const auto send = [&] {
        m_server->seen.clear();
        picker.SendOpenBoxCommand(4, 3);
        picker.SendCollectPlanCommand();
        return m_server->seen;
    };
    EXPECT_EQ(send(), "PickerController: SendOpenBoxCommand: model is null;"
                      "PickerController: SendCollectPlanCommand: model is null;");
    // The same comms object sends from now on, so it has to look at the model when it sends, not
    // when it is built.
    model.activePlan.emplace();
    EXPECT_EQ(send(), ToText(MMessage("P6", {4, 3})) + ";" + ToText(MMessage("P7", {1})) + ";");
}

TEST_F(FeatureSocketCommsTest, TestersChangeThePlayersState)
{
    using Bingo = bingo::BingoDebugCommand;
    using Board = monopoly::MonopolyDebugCommand;
    // Values are brought into range before they are sent: 140 percent becomes 100 and a dice value
    // of 9 becomes 6. SetBossHp sends the difference to the maximum, so 30 of 100 gives 70, and
    // -20 counts as 0 and gives 100.
    const std::pair<MMessage, const char*> cases[] = {
        {Bingo::SetBingoBoosters(107, 2), "code=XH, params=1,{BB,107,2}"},
        {Bingo::DrawBalls({5, 70}), "code=XH, params=2,{5,70}"},
        {Board::SetBossHp(30, 100), "code=X8, params=1,70"},
        {Board::SetBossHp(-20, 100), "code=X8, params=1,100"},
        {Board::SetNextDiceValue(9), "code=X8, params=3,6"},
        {Board::SetGoBarFillPercentage(140), "code=X8, params=5,100"},
        {picker::PickerDebugCommand::SetMiniJackpotItem(7, 32, 4), "code=X5, params=1,7,{32,4}"},
        {race::RaceDebugCommand::SetOpponentsItemsBalance({5, 0, 12}), "code=RX, params=4,{5,0,12}"},
    };
    for (const auto& [message, expected] : cases)
        EXPECT_EQ(ToText(message), Format("[Message: {0}]", expected));
}

TEST_F(FeatureSocketCommsTest, TheRaceTellsItsMessagesApart)
{
    // Both messages carry the same parameters, so the code alone decides which event is raised.
    race::RaceSocketComms race(m_server);
    Note(race.OnPlanProgressMessageReceived, [](const auto&) { return "progress"; });
    Note(race.OnAssignToRaceMessageReceived, [](const auto&) { return "joined"; });
    EXPECT_EQ(m_server->Deliver(MMessage("R4", {0, "I", 7, 300, List({}), 5})), "progress;");
    EXPECT_EQ(m_server->Deliver(MMessage("R5", {0, "I", 7, 300, List({}), 5})), "joined;");
}

TEST_F(FeatureSocketCommsTest, TheFirstFeatureConnectsAll)
{
    // Holds only if nothing earlier in the process has left an instance behind.
    EXPECT_EQ(TollgroveBgFeatureCommander::Instance(), nullptr);
    TollgroveBgFeatureCommander::Initialize(m_server);
    // The second call logs and changes nothing: the lock below still reaches m_server, not the
    // null host.
    TollgroveBgFeatureCommander::Initialize(nullptr);
    EXPECT_TRUE(Logged("already exists"));
    TollgroveBgFeatureCommander::Instance()->LockQueue(QueueTypes::Game);
    EXPECT_EQ(m_server->locks, 1);
}

}

}
