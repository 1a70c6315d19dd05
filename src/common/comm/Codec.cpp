/*
 * Turns messages into the game server's text and back. Encoding writes the code and, if there are
 * parameters, a braced list that nests for composite ones. Decoding repairs the bytes, splits off
 * the code and reads the list recursively into the message, which itself serves as the outermost
 * list.
 */
#include "common/comm/Codec.h"

#include "engine/core/Error.h"
#include "engine/text/Utf16.h"

#include <algorithm>

namespace common {

namespace {

// Counted in UTF-16 units, not in bytes.
constexpr size_t codeLength = 2;

// The replacement is one-way: {a} arrives as (a), and Decode does not turn it back.
void WriteValue(const std::string& value, std::string& text)
{
    for (char character : value) {
        if (character == '{')
            text += '(';
        else if (character == '}')
            text += ')';
        else if (character == ',')
            text += "\u201A";
        else
            text += character;
    }
}

void WriteList(const std::vector<Param>& params, std::string& text)
{
    text += '{';
    for (const Param& param : params) {
        if (&param != params.data())
            text += ',';
        if (const CompositeParam* list = param.AsComp())
            WriteList(list->params, text);
        else
            WriteValue(param.Value(), text);
    }
    text += '}';
}

// Reads from just after the opening brace to just after the closing one.
void ReadList(std::string_view text, size_t& at, CompositeParam& list, int depth)
{
    // The outermost list has depth 1, so 32 nested lists pass and the next one throws.
    if (depth > Decoder::deepestList)
        throw Error("a message holds lists too deep");
    // In {3,{4},5} the comma after {4} ends an empty piece of text, which this flag keeps from
    // becoming a parameter.
    bool isListBefore = false; // a comma after a list does not end a value
    while (at < text.size()) {
        const size_t end = text.find_first_of("{},", at);
        // The text was cut off. The rest may be half a value and is dropped, and the end position
        // stops the outer lists as well: {77,{3,AS yields 77 and {3}.
        if (end == text.npos) {
            at = end;
            return;
        }
        const std::string_view value = text.substr(at, end - at);
        at = end + 1;
        if (text[end] == '{') {
            CompositeParam inner;
            ReadList(text, at, inner, depth + 1);
            list.AddParam(std::move(inner));
            isListBefore = true;
            continue;
        }
        if (!isListBefore)
            list.AddParam(value);
        isListBefore = false;
        if (text[end] == '}')
            return;
    }
}

// Replaces invalid UTF-8, so that it does not spread into other texts.
std::string Repair(std::string_view text)
{
    std::string repaired;
    for (size_t at = 0; at < text.size();) {
        const size_t begin = at;
        const bool isDamaged = engine::text::NextLetter(text, at) == 0xFFFD;
        repaired += isDamaged ? std::string_view("\uFFFD") : text.substr(begin, at - begin);
    }
    return repaired;
}

}

std::string Encoder::Encode(const MMessage& message)
{
    std::string text = message.code;
    if (!message.params.empty())
        WriteList(message.params, text);
    return text;
}

MMessage Decoder::Decode(std::string_view payload)
{
    std::string repaired;
    // Plain ASCII needs no repair and is not copied. Otherwise payload points into repaired from
    // here on, so repaired must live as long as the function.
    if (std::ranges::any_of(payload, [](char byte) { return byte & 0x80; }))
        payload = repaired = Repair(payload);
    const std::string_view code = engine::text::CutToUtf16(payload, codeLength);
    if (engine::text::Utf16Length(code) < codeLength)
        throw Error("a message without a code");
    MMessage message{std::string(code)};
    payload.remove_prefix(code.size());
    // A code alone is complete, since Encode writes no braces without parameters.
    if (payload.empty())
        return message;

    size_t at = payload.find_first_of("{},");
    if (at == payload.npos || payload[at++] != '{')
        throw Error("a message whose parameters are no list");
    ReadList(payload, at, message, 1);
    return message;
}

}
