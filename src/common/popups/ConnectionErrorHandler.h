#pragma once

#include "foundation/Callback.h"

namespace common {

// The network-error message of services that refresh in the background. It leaves other popups in place.
class ConnectionErrorHandler {
public:
    // While the message is open, further calls are dropped together with their callbacks.
    static void ShowInternetConnectionErrorMessage(Callback<> closed);
};

}
