/*
 * Measures and cuts UTF-8 text in UTF-16 units and decodes it letter by letter, damaged bytes
 * included.
 */
#include "engine/text/Utf16.h"

namespace engine::text {

TEST(Utf16, CountsAndCutsWholeLetters)
{
    const std::string name = "Aé€🂡b";
    EXPECT_EQ(Utf16Length(name), 6);
    // The index is the number of units allowed. 🂡 takes two, so 4 still gives "Aé€" and 5 adds it;
    // 7 is more than the whole.
    const char* beginnings[] = {"", "A", "Aé", "Aé€", "Aé€", "Aé€🂡", "Aé€🂡b", "Aé€🂡b"};
    for (size_t units = 0; units < std::size(beginnings); units++)
        EXPECT_EQ(CutToUtf16(name, units), beginnings[units]) << units;
}

TEST(Utf16, ReadsDamagedTextToItsEnd)
{
    auto letters = [](std::string_view text) {
        std::u32string result;
        // Ends because NextLetter moves at forward, even on bytes it cannot read.
        for (size_t at = 0; at < text.size();)
            result += NextLetter(text, at);
        return result;
    };
    EXPECT_EQ(letters("é€🂡"), U"é€🂡");
    EXPECT_EQ(letters("\xE2\x82"), U"\uFFFD") << "cut off";
    EXPECT_EQ(letters("\xE2\x82z"), U"\uFFFDz") << "the next letter is kept";
    EXPECT_EQ(letters("\x80\xFFz"), U"\uFFFD\uFFFDz") << "no beginning";
    EXPECT_EQ(letters("\xC0\xAF"), U"\uFFFD") << "a longer form of /";
    EXPECT_EQ(letters("\xED\xA0\x80"), U"\uFFFD") << "half of a pair";
    EXPECT_EQ(letters("\xF4\x90\x80\x80"), U"\uFFFD") << "beyond the last letter";
}

}
