/*
 * Turns type information into dotted names, and writes what Guarded catches to the console as one
 * line.
 */
#include "engine/core/ErrorBoundary.h"

#include "engine/core/Console.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace engine {

std::string FullName(const std::type_info& type)
{
    int status = 0;
    // The demangler allocates with malloc, hence free. It returns null on failure, and the raw
    // name then serves.
    std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                 std::free);
    std::string name = plain ? plain.get() : type.name();
    for (size_t at = name.find("::"); at != std::string::npos; at = name.find("::", at))
        name.replace(at, 2, 1, '.');
    return name;
}

std::string_view ShortName(std::string_view fullName)
{
    // Without a dot, npos + 1 wraps to 0 and the whole name is returned.
    return fullName.substr(fullName.rfind('.') + 1);
}

void ReportFailure(const std::type_info* type, std::string_view operation, std::string_view what)
{
    std::string line = type ? FullName(*type) + "." : std::string();
    line.append(operation).append(": ").append(what);
    console::Error(line);
}

}
