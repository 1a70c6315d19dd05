/*
 * Gives the hook a default that logs a warning, because calling an empty std::function throws.
 */
#include "common/services/SupportPage.h"

#include "common/base/Log.h"

namespace common {

std::function<void(int, const std::string&)> OpenSupportPage = [](int, const std::string&) {
    LogWarning("nobody can open the support page yet");
};

}
