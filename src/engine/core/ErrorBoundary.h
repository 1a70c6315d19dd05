#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

// Returns the qualified name with dots: "common.LocalDataController" for common::LocalDataController.
std::string FullName(const std::type_info& type);
std::string_view ShortName(std::string_view fullName);

void ReportFailure(const std::type_info* type, std::string_view operation, std::string_view what);

// Every call from the engine into game code is an error boundary: an exception is logged with the class and
// the operation, and the engine carries on. Returns false if the call threw.
template <class Call>
bool Guarded(const std::type_info* type, std::string_view operation, Call&& call)
{
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        ReportFailure(type, operation, error.what());
    } catch (...) {
        ReportFailure(type, operation, "unknown error");
    }
    return false;
}

}
