#include "dormant/common/base/MainThreadDispatcher.h"

#include "dormant/common/base/Mono.h"
#include "foundation/DateUtils.h"

namespace common {

Routine MainThreadDispatcher::DelayedCall(double seconds, Action call)
{
    const auto ticker = Mono::Get();
    return ticker ? DateUtils::DelayAction(*ticker, TimeSpan::FromSeconds(seconds), std::move(call))
                  : Routine();
}

}
