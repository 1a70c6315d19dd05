#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine::text {

// Bidirectional ordering of a right-to-left text: Hebrew runs to the left, and numbers and Latin words in it
// run to the right.
class Bidi {
public:
    // Mirrors the brackets in right-to-left runs.
    explicit Bidi(std::u32string& letters);

    bool RunsLeft(size_t letter) const { return m_levels[letter] % 2 == 1; }
    // Returns the indices of a line's letters in visual order, from left to right.
    std::vector<size_t> Order(size_t begin, size_t end) const;

private:
    std::vector<uint32_t> m_types;
    mutable std::vector<int8_t> m_levels; // the library resets the levels of trailing spaces
};

}
