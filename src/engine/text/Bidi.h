#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine::text {

// The directions of a text that begins at the right: Hebrew runs to the left, numbers and Latin words
// in it to the right.
class Bidi {
public:
    // Brackets in runs to the left are turned round.
    explicit Bidi(std::u32string& letters);

    bool RunsLeft(size_t letter) const { return m_levels[letter] % 2 == 1; }
    // The letters of a line as they stand from left to right.
    std::vector<size_t> Order(size_t begin, size_t end) const;

private:
    std::vector<uint32_t> m_types;
    mutable std::vector<int8_t> m_levels; // the library resets blanks at the end of a line
};

}
