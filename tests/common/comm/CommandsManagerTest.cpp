/*
 * Covers the queues between received messages and their handlers. A message that finds its queue
 * open runs at once and closes it; those behind it wait until a call, a released QueueLock or, in
 * the Game queue, a time limit lets the oldest one go. Messages registered with None pass by the
 * queues. The handlers write the last character of the code and the first field into m_ran, so one
 * string shows what ran and in which order.
 */
#include "common/comm/CommandsManager.h"

#include "engine/WorldTest.h"

namespace common {

namespace {

using enum QueueTypes;

class CommandsManagerTest : public WorldTest {
protected:
    CommandsManagerTest()
    {
        const auto note = [this](const MMessage& message) { Note(message); };
        m_manager.RegisterCommand("C4", Game, note);
        m_manager.RegisterCommand("C5", Game, note);
        m_manager.RegisterCommand("C1", Other, note);
        m_manager.RegisterCommand("XX", None, note);
        // This handler releases its own queue while it is still running. The dot comes after the
        // release, so it shows whether the next message ran inside this handler or after it.
        m_manager.RegisterCommand("C3", Game, [this](const MMessage& message) {
            Note(message);
            m_manager.EnableCommandsQueue(Game, "Execute");
            m_ran += ".";
        });
        m_manager.RegisterCommand("C2", Game, [this](const MMessage& message) {
            Note(message);
            throw engine::Error("no such card");
        });
    }

    void Note(const MMessage& message) { m_ran += message.code.back() + message.GetString(0) + " "; }
    void Receive(const char* code, SimpleParam value) { m_manager.ExecuteCommand(MMessage(code, {value})); }

    CommandsManager m_manager;
    std::string m_ran;
};

TEST_F(CommandsManagerTest, HoldsMessagesBackUntilTheirQueueIsReleased)
{
    for (int i = 1; i <= 3; i++)
        Receive("C4", i);
    Receive("XX", "");
    Receive("C1", 1);
    Receive("C1", 2);
    // The first C4 has closed Game, so 2 and 3 wait. XX has no queue and C1 has another one, so
    // neither is held up by that; the second C1 waits for the first.
    EXPECT_EQ(m_ran, "41 X 11 ");
    EXPECT_EQ(m_manager.GetNumberOfEnqueuedCommandsInQueue(Game), 2);

    m_manager.EnableCommandsQueue(Game, "Test");
    EXPECT_EQ(m_ran, "41 X 11 42 ");
    m_manager.EnableCommandsQueue(Game, "Test");
    m_manager.EnableCommandsQueue(Game, "Test"); // empty now, and open for the next
    Receive("C4", 4);
    EXPECT_EQ(m_ran, "41 X 11 42 43 44 ");

    Receive("??", 1);
    EXPECT_TRUE(Logged("Unknown command for Code: ??"));
}

TEST_F(CommandsManagerTest, ReleasesFromWithinHandlersRunOneAfterTheOther)
{
    m_manager.DisableCommandsQueue(Game);
    constexpr int many = 100'000; // more than the stack would hold
    for (int i = 0; i < many; i++)
        Receive("C3", "");
    Receive("C4", 1);
    Receive("C3", 2);
    m_manager.EnableCommandsQueue(Game, "Test");
    EXPECT_EQ(m_ran.substr(0, 8), "3 .3 .3 ");
    // An entry of C3 has three characters, "3", a blank and the dot, so the C4 entry starts at
    // many * 3. C4 doesn't release the queue, which leaves the last C3 waiting.
    EXPECT_EQ(m_ran.substr(many * 3), "41 ");
    EXPECT_EQ(m_manager.GetNumberOfEnqueuedCommandsInQueue(Game), 1);
}

TEST_F(CommandsManagerTest, AFailedHandlerKeepsNobodyWaiting)
{
    m_manager.DisableCommandsQueue(Game);
    Receive("C2", 1);
    Receive("C2", 2);
    Receive("C4", 3);
    Receive("C4", 4);
    m_manager.EnableCommandsQueue(Game, "Test");
    // Neither C2 releases the queue, but a handler that throws lets the next message go. The C4
    // with 3 succeeds and keeps the queue closed, so 4 stays behind.
    EXPECT_EQ(m_ran, "21 22 43 ");
    EXPECT_TRUE(Logged("no such card"));
}

TEST_F(CommandsManagerTest, ATableThatNobodyReleasesGoesOnWithTheOldest)
{
    m_manager.lockReleaseTime = 5;
    for (int i = 1; i <= 3; i++)
        Receive("C4", i);
    // With a limit of 5 seconds, message 1 holds the queue until second 5, message 2 until 10 and
    // message 3 until 15. The time starts when a message runs, not when the next one arrives.
    m_world.Run(4.5);
    EXPECT_EQ(m_ran, "41 ");
    m_world.Run(1);
    EXPECT_EQ(m_ran, "41 42 ");
    Receive("C4", 4);
    m_world.Run(4);
    EXPECT_EQ(m_ran, "41 42 "); // each has its own time
    m_world.Run(1);
    EXPECT_EQ(m_ran, "41 42 43 ");

    Receive("C1", 1);
    Receive("C1", 2);
    m_world.Run(20);
    EXPECT_EQ(m_ran, "41 42 43 11 44 "); // others wait for as long as it takes
}

TEST_F(CommandsManagerTest, AClearedQueueLeavesLaterLocksAlone)
{
    m_manager.lockReleaseTime = 5;
    Receive("C4", 1); // nobody releases the queue before the player leaves the table
    m_manager.ClearCommandsQueues();
    // If the time limit of message 1 outlived the clearing, it would open the queue at second 5
    // despite this lock, and message 2 would run. The lock itself has no such limit within the 6
    // seconds.
    const QueueLock lock = m_manager.Lock(Game);
    Receive("C4", 2);
    m_world.Run(6);
    EXPECT_EQ(m_ran, "41 ");
}

TEST_F(CommandsManagerTest, ALockHoldsTheNextMessageBack)
{
    QueueLock lock = m_manager.Lock(Game);
    for (int i = 1; i <= 3; i++)
        Receive("C4", i);
    // Copies share one hold on the queue: dropping the first changes nothing while the second
    // exists. An explicit Release runs the next message right away.
    QueueLock copy = lock;
    lock = {};
    m_world.Run(1);
    EXPECT_EQ(m_ran, "");
    copy.Release();
    EXPECT_EQ(m_ran, "41 ");
    copy.Release(); // the message that ran has locked the queue again
    EXPECT_EQ(m_ran, "41 ");

    // A lock is often dropped by a view that is being destroyed, where no message may run.
    lock = m_manager.Lock(Game);
    lock = {};
    EXPECT_EQ(m_ran, "41 ");
    m_world.Run(0.1);
    EXPECT_EQ(m_ran, "41 42 ");

    lock = m_manager.Lock(Game);
    m_manager.ClearCommandsQueues();
    // Message 3 went with the clearing, which also opened the queue, so 4 runs at once and 5 waits
    // for it. The old lock must not let 5 through, whether it is released or dropped.
    Receive("C4", 4);
    Receive("C4", 5);
    lock.Release(); // from before the clearing
    lock = {};
    m_world.Run(1);
    EXPECT_EQ(m_ran, "41 42 44 ");
}

TEST_F(CommandsManagerTest, QueuesAreClearedWholeOrInPart)
{
    for (const char* code : {"C4", "C4", "C5", "C4", "C5"})
        Receive(code, "");
    Receive("C1", 1);
    Receive("C1", 2);
    // Of the waiting C4, C5, C4, C5 only the two C5 remain. Releasing the queues then runs one
    // message from each: a C5 and the second C1.
    m_manager.ClearCommandsInQueueExceptWithCode(Game, "C5");
    m_manager.ReleaseAllQueues();
    EXPECT_EQ(m_ran, "4 11 5 12 ");

    m_manager.LockAllQueues();
    Receive("C1", 3);
    m_manager.ClearCommandsQueues();
    EXPECT_EQ(m_manager.GetNumberOfEnqueuedCommandsInQueue(Game), 0);
    Receive("C1", 4);
    // The clearing has also undone LockAllQueues, or this C1 would be waiting.
    EXPECT_EQ(m_ran, "4 11 5 12 14 ");
}

TEST_F(CommandsManagerTest, HasOneHandlerForACode)
{
    class Better final : public Command {
    public:
        void Execute(const MMessage&) override { Manager().EnableCommandsQueue(Other, "Better"); }
        QueueTypes QueueType() const override { return Other; }
    };
    // Registering refuses a code that is taken; replacing a handler takes OverrideCommand, which
    // logs a code that had none.
    EXPECT_THROW(m_manager.RegisterCommand("C1", std::make_shared<Better>()), engine::ArgumentError);
    m_manager.OverrideCommand("C1", std::make_shared<Better>());
    EXPECT_FALSE(Logged("replaces none"));
    m_manager.OverrideCommand("C9", std::make_shared<Better>());
    EXPECT_TRUE(Logged("C9 replaces none"));
    Receive("C1", 1);
    Receive("C9", 1);
    // The new handler notes nothing, so an empty string means that the old one didn't run. It does
    // release its queue, so C9 isn't left waiting behind C1.
    EXPECT_EQ(m_ran, "");
    EXPECT_EQ(m_manager.GetNumberOfEnqueuedCommandsInQueue(Other), 0);
}

}

}
