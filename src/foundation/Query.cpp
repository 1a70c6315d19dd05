/*
 * Turns a response without a result into a Failure, and a Failure into the text for the player.
 */
#include "foundation/Query.h"

namespace foundation {

Failure Failure::Of(const RequestSignature& request, const Response& response)
{
    // Success without a result means an unreadable reply, and a command that does more than read
    // may have taken effect.
    const bool isUnreadable = response.Succeeded() && !request.OnlyReads();
    return {response.Reason(), response.isReported, response.mayBeDone || isUnreadable};
}

std::string Failure::Text(const std::string& refusal) const
{
    // Tested first, so this doubt outranks whatever error number came with it.
    if (mayBeDone)
        return "The server's answer was lost, so it may have worked.\nPlease look before you try again.";
    if (WasDoneBefore())
        return "This has been done already.";
    if (reason == serverError::maintenance)
        return "We are tidying up the inn.\nPlease try again in a few minutes.";
    if (IsServerAway())
        return cannotSave;
    return IsRefused() ? refusal : "The server did not answer. Please try again.";
}

}
