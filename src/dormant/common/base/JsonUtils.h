#pragma once

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace common {

// Reads and writes JSON files in the data folder. A path that leaves the folder throws an Error.
class JsonUtils {
public:
    static void SaveJsonFile(const Json& node, std::string_view path)
    {
        engine::data::WriteFile(path, node.Write());
    }
    // Returns a missing value if there is no such file, or if it is not JSON.
    static Json LoadJsonFile(std::string_view path)
    {
        return Json::TryParse(engine::data::ReadFile(path).value_or(""));
    }
};

}
