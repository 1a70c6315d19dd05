/*
 * Until another function is assigned, a call only logs a warning.
 */
#include "common/SupportPage.h"

#include "common/Log.h"

namespace common {

std::function<void(int, const std::string&)> OpenSupportPage = [](int, const std::string&) {
    LogWarning("nobody can open the support page yet");
};

}
