/*
 * Until a loader replaces these functions, each query returns the default that its caller passes
 * in.
 */
#include "common/comm/Settings.h"

namespace common::comm {

ServerSettings Settings = {
    [](const std::string&, const std::string& otherwise) { return otherwise; },
    [](const std::string&, int otherwise) { return otherwise; },
    [](const std::string&, bool otherwise) { return otherwise; },
    {},
};

}
