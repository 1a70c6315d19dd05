/*
 * Reads the sides of a box from numbers separated by spaces: one number is used for all four
 * sides, four are taken in order, and any other count throws an Error.
 */
#include "engine/ui/Alignment.h"

#include "engine/data/Text.h"

namespace engine {

render::Sides FieldKind<render::Sides>::Read(const FieldSource& source)
{
    std::vector<float> numbers;
    for (const std::string& word : data::SplitList(source.text, ' '))
        numbers.push_back(FieldKind<float>::Read({word}));
    if (numbers.size() == 1)
        return {numbers[0], numbers[0], numbers[0], numbers[0]};
    if (numbers.size() == 4)
        return {numbers[0], numbers[1], numbers[2], numbers[3]};
    throw Error("\"" + source.text + "\" is neither one number nor four");
}

}
