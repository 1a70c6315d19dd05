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
    // Character classes, which can be combined as flags.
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
    static std::u32string GetHebChars(uint32_t types = All); // grouped by class
};

// Switches text that players typed to right-to-left when it holds at least two Hebrew or Arabic characters.
class TextBidiHelper {
public:
    static void MakeRTL(const Ref<ui::LabelBase>& label);
    static void MakeRTL(const Ref<ui::InputField>& field);
    // Returns the text in visual order, behind a mark that makes labels keep it. Numbers and Latin words keep
    // their order.
    static std::string MakeRTL(std::string_view text);
};

}
