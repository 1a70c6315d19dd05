/*
 * Locks a command queue for as long as an object lives, so that it is released on every way out of
 * a scope, and puts status codes into words. Without comms, locking and unlocking are both
 * skipped.
 */
#include "features/framework/comm/TollgroveFeatureCommand.h"

namespace features::framework {

CommandQueueLock::CommandQueueLock(const Ref<ICommsGameAdapter>& comms, QueueTypes queueType)
    : m_comms(comms), m_queueType(queueType)
{
    if (m_comms)
        m_comms->LockCommandQueue(m_queueType);
}

CommandQueueLock::~CommandQueueLock()
{
    if (m_comms)
        m_comms->UnlockCommandQueue(m_queueType);
}

std::string GetStatusString(int status)
{
    switch (status) {
    case 0:
        return "ok status";
    case 1:
        return "no active plan";
    case 2:
        return "internal server error";
    default:
        return "unknown error";
    }
}

}
