#pragma once

#include "engine/data/Json.h"

#include <string_view>

namespace engine::device {

// Where the stand-ins of reporting services write instead of sending: one file in the data folder, an
// object a line, with the time and the service before its own values.
constexpr std::string_view ReportFile = "reports.jsonl";

void Report(std::string_view service, const data::Json& values);

}
