/*
 * Runs the server's messages through their handlers and paces them by queue. ExecuteCommand either
 * stores a message or passes it to Run, which locks the queue before the handler starts. A
 * release, the end of a QueueLock or the release timer opens it again, and RunWaiting takes the
 * next message. In each queue isEnabled tells whether a message may start, isRunning whether a
 * handler is still on the stack, and lockNumber which lock still counts.
 */
#include "common/comm/CommandsManager.h"

#include "common/base/Log.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/core/Jobs.h"
#include "engine/data/Format.h"

namespace common {

namespace {

// Releasing and clearing all queues go through this list, so a new queue must be added here and to
// the size of m_queues.
constexpr QueueTypes allQueues[] = {QueueTypes::None, QueueTypes::Game, QueueTypes::Other};

// Lets a plain function serve as a Command.
class FunctionCommand final : public Command {
public:
    FunctionCommand(QueueTypes queue, std::function<void(const MMessage&)> execute)
        : m_queue(queue), m_execute(std::move(execute))
    {
    }
    void Execute(const MMessage& message) override { m_execute(message); }
    QueueTypes QueueType() const override { return m_queue; }

private:
    QueueTypes m_queue;
    std::function<void(const MMessage&)> m_execute;
};

}

void CommandsManager::RegisterCommand(const std::string& code, std::shared_ptr<Command> command)
{
    // Must come before the command is moved into the map, which leaves this pointer empty.
    command->m_commandsManager = this;
    if (!m_commands.emplace(code, std::move(command)).second)
        throw ArgumentError("two handlers for messages " + code);
}

void CommandsManager::RegisterCommand(const std::string& code, QueueTypes queue,
                                      std::function<void(const MMessage& message)> execute)
{
    RegisterCommand(code, std::make_shared<FunctionCommand>(queue, std::move(execute)));
}

void CommandsManager::OverrideCommand(const std::string& code, std::shared_ptr<Command> command)
{
    // Erased first, because RegisterCommand refuses a code that is taken.
    if (!m_commands.erase(code))
        LogWarning("The command " + code + " replaces none");
    RegisterCommand(code, std::move(command));
}

void CommandsManager::ExecuteCommand(const MMessage& message, double age)
{
    const auto found = m_commands.find(message.code);
    if (found == m_commands.end())
        return LogError("Unknown command for Code: " + message.code);
    const auto command = found->second; // it may be replaced while it runs
    const QueueTypes type = command->QueueType();
    if (type != QueueTypes::None && !QueueOf(type).isEnabled) {
        Log("Command " + message.code + " waits for its queue");
        // Stores the arrival time, because the age grows while the message waits. One that is 2
        // seconds old at 100 gets 98, and if it runs at 105, MessageAge returns 7.
        QueueOf(type).messages.push_back({message, Clock::RealNow() - age});
        return;
    }
    Run(type, *command, message, Clock::RealNow() - age);
    // A release during the handler could not start the next message, so this catches up on it.
    RunWaiting(type);
}

double CommandsManager::MessageAge() const
{
    return m_handledArrivedAt ? Clock::RealNow() - *m_handledArrivedAt : 0;
}

void CommandsManager::Run(QueueTypes type, Command& command, const MMessage& message, double arrivedAt)
{
    Queue& queue = QueueOf(type);
    // Locked before the handler runs, so that a release inside the handler is not undone
    // afterwards.
    if (type != QueueTypes::None)
        queue.isEnabled = false;
    if (type == QueueTypes::Game) {
        Log("Game queue locked by " + message.code);
        // Each message of the game queue restarts the timer, so time spent on earlier ones doesn't
        // count.
        StopLockReleaseTimer();
        m_lockRelease = ReleaseLater();
    }

    // A handler may execute another message itself. The old values are kept and put back, so that
    // the inner one doesn't mark the outer one as finished or change its age.
    const bool wasRunning = std::exchange(queue.isRunning, true);
    const auto outer = std::exchange(m_handledArrivedAt, arrivedAt);
    try {
        // Without a gate every message is admitted. A refused one has no handler to release the
        // queue, so that happens here.
        const auto gate = MessageGate::Instance();
        if (!gate || gate->Admits(message))
            command.Execute(message);
        else
            EnableCommandsQueue(type, "a message that doesn't count");
    } catch (const std::exception& error) {
        LogError(Format("{0} failed: {1}", message.code, error.what()));
        // No view will animate the result, so nothing else would release the queue.
        if (!queue.isEnabled)
            EnableCommandsQueue(type, "a handler that failed");
        // isRunning is still set, so waiting messages of this queue start only after the listeners
        // have returned.
        HandlerFailed.Raise(message);
    }
    queue.isRunning = wasRunning;
    m_handledArrivedAt = outer;
}

// Uses a loop instead of recursion, because a server could send enough messages to overflow the stack.
void CommandsManager::RunWaiting(QueueTypes type)
{
    Queue& queue = QueueOf(type);
    // Run locks the queue again, so the loop goes on only if it was released before Run returned.
    // While a handler is running, a nested call does nothing and leaves the messages to the outer
    // one.
    while (queue.isEnabled && !queue.isRunning && !queue.messages.empty()) {
        // Taken out before it runs, because the handler may clear the queue or add to it.
        const auto [message, arrivedAt] = std::move(queue.messages.front());
        queue.messages.pop_front();
        // Looked up again, as the handler may have been replaced while the message waited.
        if (const auto found = m_commands.find(message.code); found != m_commands.end()) {
            const auto command = found->second;
            Run(type, *command, message, arrivedAt);
        }
        if (!queue.messages.empty())
            Log(Format("Commands waiting: {0}", queue.messages.size()));
    }
}

QueueLock CommandsManager::Lock(QueueTypes type)
{
    QueueOf(type).isEnabled = false;
    // A new lock replaces the older ones: once 6 is taken, the end of 5 does nothing.
    const int lockNumber = ++QueueOf(type).lockNumber;
    return QueueLock(
        WhileAlive(this, [this, type, lockNumber](bool atOnce) { EndLock(type, lockNumber, atOnce); }));
}

// Outside a handler the release is posted, and the number is checked once more when it runs. If
// the queue was locked with a new number or cleared in between, the posted call has no effect.
void CommandsManager::EndLock(QueueTypes type, int lockNumber, bool atOnce)
{
    if (QueueOf(type).lockNumber != lockNumber)
        return;
    if (atOnce || QueueOf(type).isRunning) // then the next message waits for the handler's return
        EnableCommandsQueue(type, "its lock");
    else
        Post(WhileAlive(this, [this, type, lockNumber] { EndLock(type, lockNumber, true); }));
}

void CommandsManager::EnableCommandsQueue(QueueTypes type, std::string_view callerName)
{
    Log(Format("{0} queue released by {1}", type, callerName));
    if (type == QueueTypes::Game)
        StopLockReleaseTimer();
    QueueOf(type).isEnabled = true;
    // Voids the locks handed out so far, which could otherwise open the queue during a later
    // message. This must precede RunWaiting, where handlers may take new locks.
    ++QueueOf(type).lockNumber;
    RunWaiting(type);
}

void CommandsManager::DisableCommandsQueue(QueueTypes type)
{
    Log(Format("{0} queue locked", type));
    // Keeps lockNumber, so a QueueLock still in force opens the queue when it ends.
    QueueOf(type).isEnabled = false;
}

void CommandsManager::LockAllQueues()
{
    Log("Locking all queues");
    for (Queue& queue : m_queues)
        queue.isEnabled = false;
}

void CommandsManager::ReleaseAllQueues()
{
    Log("Releasing all queues");
    // Messages waiting in one queue may run before the next queue is opened.
    for (QueueTypes type : allQueues)
        EnableCommandsQueue(type, "ReleaseAllQueues");
}

void CommandsManager::ClearCommandsQueues()
{
    for (QueueTypes type : allQueues)
        ClearCommandsQueueOfType(type);
}

void CommandsManager::ClearCommandsQueueOfType(QueueTypes type)
{
    if (type == QueueTypes::Game)
        StopLockReleaseTimer(); // it would end the lock of a later match
    QueueOf(type).messages.clear();
    // Nothing is left to run, so RunWaiting isn't needed. isRunning stays as it is, since a
    // handler may be the one that clears.
    QueueOf(type).isEnabled = true;
    ++QueueOf(type).lockNumber;
}

// Unlike a full clear, this keeps the order of the remaining messages and leaves the lock alone.
void CommandsManager::ClearCommandsInQueueExceptWithCode(QueueTypes type, std::string_view code)
{
    std::erase_if(QueueOf(type).messages,
                  [&](const Waiting& waiting) { return waiting.message.code != code; });
}

int CommandsManager::GetNumberOfEnqueuedCommandsInQueue(QueueTypes type) const
{
    return int(m_queues[size_t(type)].messages.size());
}

// Started by Run for messages of the game queue; releasing or clearing that queue stops it.
Task<> CommandsManager::ReleaseLater()
{
    co_await Seconds(lockReleaseTime);
    LogWarning(Format("The table was locked for {0} seconds, and is released", lockReleaseTime));
    EnableCommandsQueue(QueueTypes::Game, "the release timer");
}

void CommandsManager::StopLockReleaseTimer()
{
    if (m_lockRelease)
        m_lockRelease->Stop();
}

}
