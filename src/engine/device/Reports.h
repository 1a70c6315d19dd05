#pragma once

#include "engine/data/Json.h"

#include <string_view>

namespace engine::device {

// The file in the data folder to which the stand-ins write what they would send. Each line is a JSON object
// with the time, the service and the report's own values.
constexpr std::string_view reportFile = "reports.jsonl";

void Report(std::string_view service, const data::Json& values);

}
