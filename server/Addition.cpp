/*
 * Keeps a list of every Addition by its address and uses it to tell their names and to strip their
 * parts from messages at any depth; nothing leaves the list, so each must outlive its use.
 */
#include "server/Addition.h"

#include <algorithm>
#include <utility>

namespace server {

Addition::Addition(std::string name, std::vector<std::string> parts)
    : m_name(std::move(name)), m_parts(std::move(parts))
{
    All().push_back(this);
}

std::vector<const Addition*>& Addition::All()
{
    // Made at the first call, so an Addition that is a global of another file can enter itself
    // before main.
    static std::vector<const Addition*> all;
    return all;
}

Json Addition::Names()
{
    Json names = Json::Array();
    for (const Addition* addition : All())
        names.Add(addition->m_name);
    return names;
}

bool Addition::Includes(const std::string& part)
{
    return std::ranges::any_of(
        All(), [&](const Addition* addition) { return std::ranges::count(addition->m_parts, part) > 0; });
}

Json Addition::RemovedFrom(const Json& message)
{
    // A copy, so that removing keys does not disturb the loop over message.
    Json rest = message.IsArray() ? Json::Array() : message;
    if (message.IsArray())
        for (const Json& item : message)
            rest.Add(RemovedFrom(item));
    for (const auto& [key, value] : message.Members()) {
        if (Includes(key))
            rest.Remove(key);
        else if (value.IsArray() || value.IsObject())
            rest.Set(key, RemovedFrom(value));
    }
    return rest;
}

}
