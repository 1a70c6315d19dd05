#pragma once

#include "engine/core/Ref.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine::ui {
class InputField;
class LabelBase;
}

namespace common {

class HebrewCharsExtensions {
public:
    // Kinds of characters, which can be combined.
    enum HebrewCharTypes : uint32_t {
        None = 0,
        Letter = 1,
        Vowel = 2,
        Biblical = 4,
        Yiddish = 8,
        Special = 16,
        All = 31
    };

    static bool IsHebrew(char32_t letter, uint32_t types = All) { return GetHebrewCharType(letter) & types; }
    static HebrewCharTypes GetHebrewCharType(char32_t letter);
    static std::u32string GetHebChars(uint32_t types = All); // kind by kind
};

// Turns what players wrote to run from right to left when it holds at least two Hebrew characters.
class TextBidiHelper {
public:
    static void MakeRTL(const Ref<ui::LabelBase>& label);
    static void MakeRTL(const Ref<ui::InputField>& field);
    // For labels that run to the right: the text as it has to stand there. Numbers and Latin words keep
    // their order.
    static std::string MakeRTL(std::string_view text);
};

}
