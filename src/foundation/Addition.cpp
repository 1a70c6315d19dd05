/*
 * Keeps a list of all declared additions and the set of names that the present server has
 * announced. An addition enters the list when it is constructed, each login replaces the set, and
 * the questions about messages and commands are answered from both.
 */
#include "foundation/Addition.h"

#include "engine/scene/PerRun.h"

#include <algorithm>
#include <set>
#include <utility>

namespace foundation {

namespace {

engine::PerRun<std::set<std::string>> announced;

// A static inside a function exists as soon as the first addition needs it, whatever the order in
// which files are initialised.
std::vector<const Addition*>& Declared()
{
    static std::vector<const Addition*> declared;
    return declared;
}

}

Addition::Addition(std::string name, std::vector<std::string> parts, std::string purpose)
    : name(std::move(name)), parts(std::move(parts)), purpose(std::move(purpose))
{
    // The list keeps the bare address, so an addition has to live as long as the program.
    Declared().push_back(this);
}

bool Addition::IsAnnounced() const
{
    return announced->contains(name);
}

const Json& Addition::In(const Json& message) const
{
    // Static, because a reference to it is returned.
    static const Json none;
    return IsAnnounced() ? message : none;
}

void Addition::Announce(const Json& names)
{
    announced->clear();
    for (const Json& each : names)
        announced->insert(each.Text());
}

bool Addition::Allows(const std::string& command)
{
    // A command that is part of no addition passes. One that several share needs them all
    // announced.
    return std::ranges::none_of(All(), [&](const Addition* addition) {
        return !addition->IsAnnounced() && std::ranges::count(addition->parts, command) > 0;
    });
}

const std::vector<const Addition*>& Addition::All()
{
    return Declared();
}

}
