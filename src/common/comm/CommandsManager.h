#pragma once

#include "common/comm/Command.h"
#include "common/comm/QueueLock.h"
#include "engine/core/Event.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Task.h"

#include <array>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace common {

// Decides whether a message still counts when its turn has come. The game implements it.
class MessageGate : public engine::SingleInstance<MessageGate> {
public:
    virtual ~MessageGate() = default;
    virtual bool Admits(const MMessage& message) = 0;
};

// Dispatches each message of the game server to its handler, and holds back those whose queue is locked. This
// paces a match: the next card is played when the previous one has landed.
class CommandsManager : public Owner {
public:
    // Seconds after which a locked game queue unlocks itself.
    int lockReleaseTime = 10000;

    void RegisterCommand(const std::string& code, std::shared_ptr<Command> command); // once for a code
    // The same for a plain function. Its queue stays locked until EnableCommandsQueue is called.
    void RegisterCommand(const std::string& code, QueueTypes queue,
                         std::function<void(const MMessage& message)> execute);
    void OverrideCommand(const std::string& code, std::shared_ptr<Command> command);

    void ExecuteCommand(const MMessage& message, double age = 0); // in seconds, since it arrived
    // Returns the age of the message that is being handled, which may have waited in its queue. The server's
    // clocks have run since then. Without one it is 0.
    double MessageAge() const;
    Event<const MMessage&> HandlerFailed; // Its queue is unlocked already.

    // Locks a queue until the last copy of the result is gone.
    QueueLock Lock(QueueTypes type);

    // Unlocks a queue and runs its oldest message. If a handler calls this, that message runs after it
    // returns.
    void EnableCommandsQueue(QueueTypes type, std::string_view callerName);
    void DisableCommandsQueue(QueueTypes type);
    void LockAllQueues();
    void ReleaseAllQueues();

    // Clearing a queue also unlocks it.
    void ClearCommandsQueues();
    void ClearCommandsQueueOfType(QueueTypes type);
    void ClearCommandsInQueueExceptWithCode(QueueTypes type, std::string_view code);
    int GetNumberOfEnqueuedCommandsInQueue(QueueTypes type) const;

private:
    struct Waiting {
        MMessage message;
        double arrivedAt;
    };
    struct Queue {
        std::deque<Waiting> messages;
        bool isEnabled = true;
        bool isRunning = false; // a handler has yet to return
        int lockNumber = 0;     // of the lock in force; the others have no effect any more
    };

    Queue& QueueOf(QueueTypes type) { return m_queues[size_t(type)]; }
    void Run(QueueTypes type, Command& command, const MMessage& message, double arrivedAt);
    void RunWaiting(QueueTypes type);
    void EndLock(QueueTypes type, int lockNumber, bool atOnce);
    Task<> ReleaseLater();
    void StopLockReleaseTimer();

    std::map<std::string, std::shared_ptr<Command>, std::less<>> m_commands;
    std::array<Queue, 3> m_queues;
    std::optional<Task<>> m_lockRelease;
    std::optional<double> m_handledArrivedAt; // when the message that is being handled arrived, in real time
};

}
