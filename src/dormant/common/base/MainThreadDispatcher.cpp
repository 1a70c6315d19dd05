/*
 * Hands the call to the ticker as a delayed action. Without a ticker the call is dropped and an
 * empty routine returned.
 */
#include "dormant/common/base/MainThreadDispatcher.h"

#include "dormant/common/base/Mono.h"
#include "dormant/foundation/DateTools.h"

namespace common {

Routine MainThreadDispatcher::DelayedCall(double seconds, Action call)
{
    const auto ticker = Mono::Get();
    return ticker ? DateTools::DelayAction(*ticker, TimeSpan::FromSeconds(seconds), std::move(call))
                  : Routine();
}

}
