/*
 * Passes each call straight to Report under the service name "crashes". Nothing is kept between
 * calls, so an error's line carries only its message and stack trace.
 */
#include "engine/device/CrashReports.h"

#include "engine/device/Reports.h"

namespace engine::device {

void LocalCrashReports::SetPlayerId(const std::string& id)
{
    Report("crashes", data::Json::Object({{"player", id}}));
}

void LocalCrashReports::SetValue(const std::string& key, const std::string& value)
{
    Report("crashes", data::Json::Object({{"key", key}, {"value", value}}));
}

void LocalCrashReports::ReportError(const std::string& message, const std::string& stackTrace)
{
    Report("crashes", data::Json::Object({{"error", message}, {"stackTrace", stackTrace}}));
}

}
