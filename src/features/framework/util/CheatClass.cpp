/*
 * Collects each CheatClass as it is constructed, for All to list, and parses comma-separated
 * numbers.
 */
#include "features/framework/util/CheatClass.h"

#include "engine/data/Text.h"

namespace features::framework {

namespace {

std::vector<const CheatClass*>& Registered()
{
    // Built on first use, so global CheatClass objects can register whatever the order of static
    // initialization.
    static std::vector<const CheatClass*> classes;
    return classes;
}

}

std::vector<int> ReadNumbers(std::string_view text)
{
    std::vector<int> numbers;
    for (const std::string& part : engine::data::Split(text, ",")) {
        const auto number = engine::data::ParseNumber<int>(part);
        if (!number)
            return {};
        numbers.push_back(*number);
    }
    return numbers;
}

CheatClass::CheatClass(std::string folderName, std::vector<CheatMethod> methods)
    : folderName(std::move(folderName)), methods(std::move(methods))
{
    // Nothing removes this pointer, so the object must outlive every use of the list.
    Registered().push_back(this);
}

const std::vector<const CheatClass*>& CheatClass::All()
{
    return Registered();
}

}
