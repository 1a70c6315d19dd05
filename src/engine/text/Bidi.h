#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine::text {

// Says whether a text has letters that run to the left, such as Hebrew or Arabic ones.
bool HasLeftwardLetters(const std::u32string& letters);
// Gives Arabic letters the forms in which they join their neighbours. The text keeps its length.
void JoinLetters(std::u32string& letters);

// Bidirectional ordering of a text: Hebrew and Arabic run to the left, and numbers and Latin words run to the
// right. The text as a whole runs to the left or to the right.
class Bidi {
public:
    // Mirrors the brackets in right-to-left runs.
    explicit Bidi(std::u32string& letters, bool rightToLeft = true);

    bool RunsLeft(size_t letter) const { return m_levels[letter] % 2 == 1; }
    // Returns the indices of a line's letters in visual order, from left to right.
    std::vector<size_t> Order(size_t begin, size_t end) const;

private:
    const uint32_t m_direction;
    std::vector<uint32_t> m_types;
    mutable std::vector<int8_t> m_levels; // the library resets the levels of trailing spaces
};

}
