#include "engine/device/Reports.h"

#include "engine/core/Clock.h"
#include "engine/core/Console.h"
#include "engine/core/Error.h"
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"

namespace engine::device {

void Report(std::string_view service, const data::Json& values)
{
    auto line = data::Json::Object();
    line.Set("time", ToText(data::DateTime(Clock::Ticks()), "yyyy-MM-dd HH:mm:ss.fff"));
    line.Set("service", service);
    for (const auto& [key, value] : values.Members())
        line.Set(key, value);
    try {
        data::AppendToFile(reportFile, line.Write() + "\n");
    } catch (const Error& error) {
        console::Warn(error.what()); // the caller could not handle the failure
    }
}

}
