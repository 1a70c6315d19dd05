/*
 * Builds report lines and hands file work to WriteLater, for reports and deletions alike.
 */
#include "engine/device/Reports.h"

#include "engine/core/Clock.h"
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/LateWrites.h"

namespace engine::device {

// In bytes: 4 * 1,048,576 = 4,194,304.
constexpr uintmax_t sizeLimit = 4 << 20;

void Report(std::string_view service, const data::Json& values)
{
    auto line = data::Json::Object();
    line.Set("time", ToText(data::DateTime(Clock::Ticks()), "yyyy-MM-dd HH:mm:ss.fff"));
    line.Set("service", service);
    for (const auto& [key, value] : values.Members())
        line.Set(key, value);
    // The text is finished here and owned by the lambda, so the caller's values may be gone when
    // it is written.
    data::WriteLater([text = line.Write() + "\n"] { data::AppendToFile(reportFile, text, sizeLimit); });
}

void DeleteReports()
{
    for (const std::string_view file : {reportFile, previousReportFile, logFile, previousLogFile})
        data::WriteLater([file] { data::DeleteFile(file); });
}

}
