/*
 * Tests the socket requests of the mini game against a server played by the test. What a request
 * sends lands as text in a list. The test then hands in an answer, which goes to the command
 * registered under the same code, and the waiting coroutine gets its result or its error once the
 * world runs on. Answering takes a lock on the command queue, and the count of locks has to return
 * to 0 afterwards. The last test puts a whole controller on the same server and follows its model
 * instead of single results.
 */
#include "features/miniGame/MiniGameSocketImpl.h"

#include "engine/WorldTest.h"
#include "features/framework/TestHost.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/miniGame/MiniGamesController.h"

namespace features::miniGame {

namespace {

CompositeParam List(std::vector<Param> items)
{
    return CompositeParam(std::move(items));
}

// A host with a connection to a game server, for which the tests answer.
class GameServer final : public Component, public ICommsGameAdapter {
    COMPONENT(GameServer)

public:
    void RegisterCommand(const std::shared_ptr<Command>& command) override
    {
        EXPECT_EQ(command->QueueType(), QueueTypes::Other);
        // A later command with the same code replaces the earlier one, so an answer reaches only
        // the latest.
        m_commands[command->Code()] = command;
    }
    void SendMessage(const MMessage& message) override
    {
        // Code and parameters are joined with blanks, so a call for plan 2 and action 0 reads "NC
        // 2 0".
        std::string text = message.code;
        for (const Param& param : message.params)
            text += " " + param.Value();
        sent.push_back(text);
    }
    // Counts instead of setting a flag, so that a second lock or a missing unlock shows up as a
    // number other than 0.
    void LockCommandQueue(QueueTypes) override { ++locks; }
    void UnlockCommandQueue(QueueTypes) override { --locks; }
    void OnCommsError(const std::string& error) override { errors.push_back(error); }

    // Runs the command at once, within this call. A code for which nothing was registered throws
    // from at().
    void Answer(const MMessage& message) { m_commands.at(message.code)->Execute(message); }

    std::vector<std::string> sent;
    std::vector<std::string> errors;
    int locks = 0;

private:
    std::map<std::string, std::shared_ptr<Command>> m_commands;
};
REGISTER_COMPONENT(GameServer)

class MiniGameSocketImplTest : public WorldTest {
protected:
    template <class Result>
    Task<> Note(Task<Result> request, Result& result, std::string& error)
    {
        // The error ends here as text, since nobody awaits this coroutine. Result and error are
        // references, so the caller's variables have to outlive the request.
        try {
            result = co_await request;
        } catch (const Error& failure) {
            error = failure.what();
        }
    }
    // Returns the error, if there was one.
    template <class Result>
    std::string Ask(Task<Result> request, const MMessage& answer, Result& result)
    {
        std::string error;
        Note(std::move(request), result, error);
        // The request has to be under way before the answer comes. The lock is still held right
        // after it, and only the run of the world lets the coroutine go on and release it.
        m_server->Answer(answer);
        EXPECT_EQ(m_server->locks, 1) << "other messages wait";
        m_world.Run(0.1);
        EXPECT_EQ(m_server->locks, 0);
        return error;
    }

    // Stands before the socket because members are built in this order and the socket is built
    // from the server.
    Ref<GameServer> m_server = SceneObject::Make("Server")->Add<GameServer>();
    MiniGameSocketImpl m_socket{m_server};
};

// Goods come as a list of lists, each with a type code first and its amount next.
const Param won = List({List({"C", 500})});
const Param skull = List({List({"BF", 1, 40})});
const Param sentences = List({List({16, "1", "1"}), List({17, "4", "0"})});

TEST_F(MiniGameSocketImplTest, ReadsThePlanTheProgressAndTheActions)
{
    MiniGamePlan plan;
    const Param files = List({"narrator.json", List({"skin"}), List({"icon.png"})});
    // The leading 0 means success. In the list after it, 2 is read as the Ticket plan, 7 as its
    // id, 200 as the end date and the last 10 as the capacity.
    EXPECT_EQ(Ask(m_socket.GetActivePlans(), MMessage("NA", {0, List({2, 7, 100, 200, files, 10})}), plan),
              "");
    EXPECT_EQ(plan.plan, PlanType::Ticket);
    EXPECT_EQ(Format("{0} {1} {2} {3} {4} {5}", *plan.activePlan, plan.endDate, plan.assistantTextPath,
                     plan.assetBundlePath, plan.lobbyIconPath, plan.mainCurrencyMaxCapacity),
              "7 200 narrator.json skin icon.png 10");

    MiniGameProgress progress;
    const MMessage climb("NB",
                         {0, 7, 1, "I", 12, 0, 4, List({4, 8}), 300, List({"T", 3, 1}),
                          List({"G", 3'000'000'000, 15}), List({10, 20}), List({skull, List({won, won})}), "",
                          List({List({"G", 40})}), sentences, 7, 3});
    EXPECT_EQ(Ask(m_socket.GetUserPlanProgress(PlanType::Lobby), climb, progress), "");
    EXPECT_EQ(Format("{0} {1} {2} {3}", progress.state, progress.stagesAmount, progress.maxStageReached,
                     progress.currentStage),
              "I 12 0 3");
    EXPECT_EQ(progress.safeStages, (std::vector{4, 8}));
    // The amount is beyond 32 bits, so it must not pass through an int on its way.
    EXPECT_EQ(progress.secondaryItemCurrency.balance, 3'000'000'000);
    EXPECT_EQ(progress.secondaryItemCurrency.entryFeeThreshold, 15);
    EXPECT_EQ(progress.revivesLeft, 2);
    EXPECT_TRUE(MiniGameGoodsUtilities::IsFakeFailItem(progress.nextStageWonGoods));
    EXPECT_EQ(progress.nextStageOtherGoods.size(), 2U);
    // An empty text in the place of a list reads as no goods, not as an error.
    EXPECT_TRUE(progress.tierGoods.IsEmpty());
    EXPECT_TRUE(progress.assistant[0].waitsForTap);
    EXPECT_TRUE(progress.assistant[1].isOnEndPanel);

    MiniGameActionModel action;
    const MMessage fee("NC", {0, 7, 2, 0, "I", 3, 2, 85, won, List({won, List({skull})}), sentences, 7});
    EXPECT_EQ(Ask(m_socket.UserPlay(PlanType::Ticket, UserAction::PayWithTickets), fee, action), "");
    EXPECT_EQ(action.actionType, UserAction::PayWithTickets);
    EXPECT_EQ(action.mainCurrency, 2);
    // value() throws if the goods were left out, so this also proves that they were there.
    EXPECT_EQ(action.tierGoods.value().GetGood<GoodCoins>()->quantity, 500);
    EXPECT_EQ(action.boxes.value().nextStageOtherGoods.size(), 1U);

    bool isDone = false;
    Ask(m_socket.Cheat(MiniGameCheat::SkipStage, PlanType::Lobby, 7), MMessage("X4", {0}), isDone);
    Ask(m_socket.Cheat(MiniGameCheat::PurgeUserPlan, PlanType::Lobby, 0), MMessage("X4", {0}), isDone);
    // The cheat with stage 7 sends it as a third parameter, while the one with 0 sends only the
    // cheat and the plan.
    EXPECT_EQ(m_server->sent, (std::vector<std::string>{"NA", "NB 1", "NC 2 0", "X4 4 1 7", "X4 0 1"}));
}

TEST_F(MiniGameSocketImplTest, LetsNoFailureBlockTheNextRequest)
{
    MiniGameActionModel action;
    const auto play = [&] { return m_socket.UserPlay(PlanType::Ticket, UserAction::PlayNextStage); };
    // A first field other than 0 is a refusal, and its number picks the text: 3 gives this one.
    EXPECT_EQ(Ask(play(), MMessage("NC", {3}), action),
              "Tollgrove MiniGame Server returned 'Insufficient Entry Fee' error");
    // The 0 promises success, but the fields after it are missing. That has to end as an error
    // too, with the lock released.
    EXPECT_NE(Ask(play(), MMessage("NC", {0, 7}), action), "") << "unreadable";

    std::string first, second;
    Note(play(), action, first);
    // The first request still waits, so this one fails by itself and is never sent. The count of 3
    // below is made of the two requests above and the first of this pair.
    Note(play(), action, second);
    m_world.Run(4.9);
    EXPECT_NE(second.find("again before the answer"), second.npos);
    EXPECT_EQ(first, "");
    // This makes 5 seconds in all. The first request was still waiting after 4.9 and has given up
    // by 5.1.
    m_world.Run(0.2);
    EXPECT_NE(first, "");
    EXPECT_EQ(m_server->sent.size(), 3U);
    // Nobody waits for this answer any more, so a lock taken for it would never be released.
    m_server->Answer(MMessage("NC", {0})); // too late
    EXPECT_EQ(m_server->locks, 0);

    const MMessage box("NC", {0, 7, 2, 2, "D", 3, 2, 85, "", "", "", 7});
    EXPECT_EQ(Ask(play(), box, action), "");
    EXPECT_EQ(action.state, "D");
    EXPECT_FALSE(action.boxes || action.tierGoods) << "what is left out stays as it is";
}

TEST_F(MiniGameSocketImplTest, CarriesTheWholeGameIfTheHostWantsIt)
{
    GameAdapters host = SceneObject::Make("Host")->Add<TestHost>()->All();
    // The server has to be in place before the controller is built from these adapters.
    host.comms = m_server;
    MiniGamesController controller(host, "", true);
    const auto model = controller.Model();
    // The model is filled by hand, as no plan was asked for. The Ticket plan is the 2 in the
    // messages below.
    model->plan = PlanType::Ticket;
    model->mainCurrency = {.balance = 3, .entryFeeThreshold = 1};

    controller.SendStartPayment();
    m_server->Answer(
        MMessage("NC", {0, 7, 2, 0, "I", 3, 2, 85, "", List({won, List({skull})}), sentences, 7}));
    m_world.Run(0.1);
    EXPECT_EQ(m_server->sent.back(), "NC 2 0");
    EXPECT_EQ(Format("{0} {1}", model->state, model->mainCurrency.balance), "I 2");

    // The narrator speaks without an action.
    controller.SendUserAction(UserAction::QUIT);
    // With -1 as the action, the state "P" and the zeros are not taken over. The model stays at
    // "I" and 2, and only the sentences are new.
    m_server->Answer(MMessage("NC", {0, 7, 2, -1, "P", 0, 0, 0, "", "", List({List({30, "1", "0"})}), 7}));
    m_world.Run(0.1);
    EXPECT_EQ(Format("{0} {1}", model->state, model->mainCurrency.balance), "I 2");
    EXPECT_EQ(model->assistant.front().sentenceId, "30");

    // After a refusal it asks for the progress.
    controller.SendUserAction(UserAction::QUIT);
    // The refusal goes to the host as an error, and the request for the progress follows without a
    // further call.
    m_server->Answer(MMessage("NC", {4}));
    m_world.Run(0.1);
    EXPECT_NE(m_server->errors.back().find("'Invalid Game Flow'"), std::string::npos);
    EXPECT_EQ(m_server->sent.back(), "NB 2");
}

}

}
