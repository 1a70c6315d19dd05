#pragma once

#include "engine/data/Json.h"

#include <string_view>

namespace engine::device {

// The file in the data folder to which the stand-ins write what they would send. Each line is a JSON object
// with the time, the service and the report's own values.
constexpr std::string_view reportFile = "reports.jsonl";
constexpr std::string_view previousReportFile = "reports.old.jsonl"; // once the other was full

// The program's log of this run and of the one before, also in the data folder.
constexpr std::string_view logFile = "log.txt";
constexpr std::string_view previousLogFile = "log.old.txt";

void Report(std::string_view service, const data::Json& values);

// Deletes all of these files, because they name the player. The log of this run ends with that.
void DeleteReports();

}
