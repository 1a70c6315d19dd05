/*
 * Keeps a command queue locked for the lifetime of an object and turns error numbers into texts.
 * Statuses of messages and refusals of a feature's own service are numbered separately, so each
 * has its own function.
 */
#include "features/framework/host/TollgroveFeatureCommand.h"

namespace features::framework {

CommandQueueLock::CommandQueueLock(const Ref<ICommsGameAdapter>& comms, QueueTypes queueType)
    : m_comms(comms), m_queueType(queueType)
{
    if (m_comms)
        m_comms->LockCommandQueue(m_queueType);
}

// Runs also when a handler throws and the exception unwinds Execute, so the queue does not stay
// locked.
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

// Looks for the quoted words that GetErrorMessage writes for number 1, so both have to change
// together. The "no active plan" of GetStatusString does not match.
bool SaysThatNoPlanRuns(std::string_view error)
{
    return error.find("'Plan Does Not Exist'") != error.npos;
}

std::string GetErrorMessage(std::string_view feature, int number)
{
    constexpr const char* errors[] = {"'Plan Does Not Exist' error", "'Unknown Action' error",
                                      "'Insufficient Entry Fee' error", "'Invalid Game Flow' error",
                                      "'Internal Error'"};
    // Numbers start at 1: 5 gives the last entry, while 0 and 6 get the general text.
    if (number >= 1 && number <= int(std::size(errors)))
        return Format("Tollgrove {0} Server returned {1}", feature, errors[number - 1]);
    return Format("Tollgrove {0} Server returned error status {1} which is unfamiliar to the client.",
                  feature, number);
}

}
