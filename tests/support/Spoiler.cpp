/*
 * Corrupts a sample in one of three ways: on the parsed JSON, on the numbers of markup, or on the
 * raw text. Next draws the way, and raw damage is what remains for any sample that the others pass
 * over. All draws come from one seeded generator, so the same sample and seed repeat the same
 * sequence.
 */
#include "support/Spoiler.h"

using engine::data::Json;

namespace {

const std::vector<Json>& StrangeValues()
{
    static const std::vector<Json> values = {
        {},
        nullptr,
        true,
        -1,
        0,
        1,
        INT32_MAX,
        INT64_MIN,
        1e300,
        0.5,
        "",
        "x",
        "-7",
        "1e99",
        "nan",
        "\xff",
        std::string(5000, '9'),
        Json::Array(),
        Json::Object(),
        Json::Array({5, "x", nullptr}),
        Json::Parse(std::string(150, '[') + std::string(150, ']')),
        Json::Object({{"gTe", "V"}, {"quy", 1e9}}),
    };
    return values;
}

}

Spoiler::Spoiler(std::string sample, uint64_t seed)
    : m_text(std::move(sample)), m_reply(Json::TryParse(m_text)), m_random(seed)
{
}

std::string Spoiler::Next()
{
    // Longer samples can get a lower rate of damage: 800 characters raise the upper bound to 5 +
    // 100 = 105. Otherwise large replies would nearly always be riddled with changes.
    if (m_reply && m_random.Next(8) > 0)
        return Spoil(m_reply, m_random.Next(2, 5 + int(m_text.size()) / 8)).Write();
    if (m_text.starts_with('<') && m_random.Next(4) > 0)
        return SwapNumbers();
    return Damage();
}

std::string Spoiler::SwapNumbers()
{
    constexpr std::array strange{"0",     "-1",     "0.001",      "1e-30", "2000",
                                 "-2000", "999999", "2147483647", "3e38",  ""};
    std::string text;
    for (size_t at = 0; at < m_text.size();) {
        // A run of digits and dots forms one piece, and any other character is a piece by itself:
        // "x=12.5" splits into "x", "=" and "12.5". The minimum length of 1 keeps the loop moving.
        const size_t end = std::min(m_text.find_first_not_of("0123456789.", at), m_text.size());
        const std::string piece = m_text.substr(at, std::max<size_t>(end - at, 1));
        const bool isSwapped = std::isdigit(uint8_t(piece[0])) && m_random.Next(8) == 0;
        text += isSwapped ? strange[m_random.Next(int(strange.size()))] : piece;
        at += piece.size();
    }
    return text;
}

Json Spoiler::Spoil(const Json& value, int oneIn)
{
    const auto isSpoilt = [&] { return m_random.Next(oneIn) == 0; };
    // Replaces the value with everything below it; for the outermost call that is the whole reply.
    if (isSpoilt())
        return StrangeValues()[m_random.Next(int(StrangeValues().size()))];
    if (value.IsArray()) {
        Json array = Json::Array();
        for (const Json& item : value) {
            // An item is added at least once, and repeats are spoilt anew, so duplicates may
            // differ.
            do
                array.Add(Spoil(item, oneIn));
            while (isSpoilt());
        }
        return array;
    }
    Json copy = value;
    for (const auto& [key, member] : value.Members())
        copy.Set(key, Spoil(member, oneIn));
    return copy;
}

std::string Spoiler::Damage()
{
    // The length is explicit because the text contains a zero byte, at which it would otherwise
    // end.
    constexpr std::string_view letters("{}[],,:\"\\-09e. n\0\xFF\xC3", 19);
    std::string text = m_text;
    for (int times = m_random.Next(1, 8); times > 0; --times) {
        // One more than the size, so that the end is a possible place, even in an emptied text.
        const size_t place = m_random.Next(int(text.size()) + 1);
        // Powers of two from 1 to 2048. Erasing and copying stop at the end of the text if the
        // length reaches beyond it.
        const size_t length = size_t(1) << m_random.Next(12);
        switch (m_random.Next(3)) {
        case 0:
            text.erase(place, length);
            break;
        case 1:
            text.insert(place, m_text, m_random.Next(int(m_text.size())), length);
            break;
        default:
            text.insert(place, length, letters[m_random.Next(int(letters.size()))]);
        }
    }
    return text;
}
