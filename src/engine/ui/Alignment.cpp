#include "engine/ui/Alignment.h"

#include "engine/core/Error.h"

namespace engine {

render::Sides FieldKind<render::Sides>::Read(const FieldSource& source)
{
    std::vector<float> numbers;
    std::string_view rest = source.text;
    while (!rest.empty()) {
        const size_t end = std::min(rest.find(' '), rest.size());
        double number = 0;
        if (end > 0 && !ReadValue(rest.substr(0, end), number))
            break;
        if (end > 0)
            numbers.push_back(float(number));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    if (rest.empty() && numbers.size() == 1)
        return {numbers[0], numbers[0], numbers[0], numbers[0]};
    if (rest.empty() && numbers.size() == 4)
        return {numbers[0], numbers[1], numbers[2], numbers[3]};
    throw Error("\"" + source.text + "\" is neither one number nor four");
}

}
