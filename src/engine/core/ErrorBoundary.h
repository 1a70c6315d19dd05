#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

// "common.controllers.LocalDataController" for common::controllers::LocalDataController.
std::string FullName(const std::type_info& type);
std::string_view ShortName(std::string_view fullName);

void ReportFailure(const std::type_info* type, std::string_view operation, std::string_view what);

// Every call from the engine into game code is a border: an error is logged there, with the class
// and the operation, and the next call follows.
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
