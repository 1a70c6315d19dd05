#pragma once

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace common {

// JSON in files of the data folder. An Error tells of a path that leads out of it.
class JsonUtils {
public:
    static void SaveJsonFile(const Json& node, std::string_view path)
    {
        engine::data::WriteFile(path, node.Write());
    }
    // Missing when there is no such file, or one that is no JSON.
    static Json LoadJsonFile(std::string_view path)
    {
        return Json::TryParse(engine::data::ReadFile(path).value_or(""));
    }
};

}
