/*
 * Keeps an id in a file, so that later starts get the same one back.
 */
#include "engine/device/StandIn.h"

#include "engine/core/Console.h"
#include "engine/core/Error.h"
#include "engine/data/Files.h"
#include "engine/data/Random.h"

namespace engine::device {

std::string StandInId(const std::string& file)
{
    const std::string text = data::ReadFile(file).value_or("");
    std::string id = text.substr(0, text.find_first_of("\r\n"));
    // A file whose first line is blank counts as having no id and is overwritten.
    if (!id.empty())
        return id;
    id = data::NewUuid();
    try {
        data::WriteFile(file, id);
    } catch (const Error& error) {
        console::Warn(error.what());
        return "";
    }
    return id;
}

}
