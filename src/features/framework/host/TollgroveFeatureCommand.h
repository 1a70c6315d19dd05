#pragma once

#include "features/framework/host/GameAdapters.h"

namespace features::framework {

// Holds back the game server's messages of one queue for as long as it exists.
class CommandQueueLock {
public:
    explicit CommandQueueLock(const Ref<ICommsGameAdapter>& comms, QueueTypes queueType = QueueTypes::None);
    ~CommandQueueLock();
    CommandQueueLock(const CommandQueueLock&) = delete;

private:
    Ref<ICommsGameAdapter> m_comms;
    QueueTypes m_queueType;
};

// The text for the status of a feature's message.
std::string GetStatusString(int status);

// The text for the number with which a feature's own service refuses something.
std::string GetErrorMessage(std::string_view feature, int number);
// Whether such a text tells that the feature has no plan at the moment.
bool SaysThatNoPlanRuns(std::string_view error);

// Handles a feature's message whose first parameter is a status, 0 for success. Other messages wait until it
// has been handled.
template <class Result>
class TollgroveFeatureCommand : public Command {
public:
    static constexpr int statusParam = 0;

    explicit TollgroveFeatureCommand(const Ref<ICommsGameAdapter>& comms) : m_comms(comms) {}

    void Execute(const MMessage& message) override
    {
        const CommandQueueLock lock(m_comms);
        if (const int status = StatusOf(message))
            OnErrorReceived(StatusText(status));
        else
            OnDataReceived(ParseData(message));
    }
    QueueTypes QueueType() const override { return QueueTypes::None; }

protected:
    virtual Result ParseData(const MMessage& message) const = 0;
    virtual void OnDataReceived(const Result&) {}
    virtual void OnErrorReceived(const std::string&) {}
    virtual int StatusOf(const MMessage& message) const { return message.GetInt(statusParam); }
    virtual std::string StatusText(int status) const { return GetStatusString(status); }

private:
    Ref<ICommsGameAdapter> m_comms;
};

}
