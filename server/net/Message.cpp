/*
 * Converts messages to text and back. Writing follows the tree by recursion; reading makes one
 * pass with a stack of the open lists and gives up at the first character that does not fit.
 */
#include "server/net/Message.h"

#include "engine/data/Numbers.h"

namespace server {

namespace {

constexpr size_t deepest = 16;

// The protocol has no escapes, so delimiters in a name are replaced by characters that look alike.
void WriteText(std::string_view value, std::string& text)
{
    for (const char letter : value) {
        if (letter == ',')
            text += "\u201A";
        else
            text += letter == '{' ? '(' : letter == '}' ? ')' : letter;
    }
}

void WriteList(const Message::List& list, std::string& text)
{
    text += '{';
    for (const auto& field : list) {
        if (&field != list.data())
            text += ',';
        if (field.isList)
            WriteList(field.list, text);
        else
            WriteText(field.text, text);
    }
    text += '}';
}

}

std::optional<Message> Message::Read(std::string_view text)
{
    Message message{std::string(text.substr(0, text.find('{')))};
    if (message.code.size() < 2 || message.code.size() > 4 || message.code.find_first_of(",}") != text.npos)
        return std::nullopt;
    if (message.code == text)
        return message;

    // The pointers stay valid, because only the innermost open list grows, and none of them leads
    // into its items.
    std::vector<List*> open{&message.fields};
    bool isBehindList = false;
    size_t begin = message.code.size() + 1;
    for (size_t at = begin; at < text.size(); ++at) {
        const char letter = text[at];
        if (letter == '{') {
            // A list must begin where an item begins, so C4{x{ and C4{{}{ are refused. The
            // outermost list counts towards the depth.
            if (at != begin || isBehindList || open.size() == deepest)
                return std::nullopt;
            open.push_back(&open.back()->emplace_back(List()).list);
            begin = at + 1;
        } else if (letter == ',' || letter == '}') {
            // Empty text counts as an item, so C4{} has one empty field. A list was added when it
            // opened and needs nothing here.
            if (!isBehindList)
                open.back()->emplace_back(std::string(text.substr(begin, at - begin)));
            begin = at + 1;
            isBehindList = letter == '}';
            if (isBehindList)
                open.pop_back();
            // The outermost list has closed, so the text must end here.
            if (open.empty())
                return begin == text.size() ? std::optional(std::move(message)) : std::nullopt;
        } else if (isBehindList) {
            return std::nullopt;
        }
    }
    return std::nullopt;
}

std::string Message::Write() const
{
    std::string text = code;
    // A code without fields gets no braces, since {} would be read back as one empty field.
    if (!fields.empty())
        WriteList(fields, text);
    return text;
}

const Message::Field& Message::At(const List& list, size_t index)
{
    // It has no items itself, so indexing further into a missing item is fine, too.
    static const Field missing("");
    return index < list.size() ? list[index] : missing;
}

std::optional<int> Message::Field::Number() const
{
    return isList ? std::nullopt : engine::data::ParseNumber<int>(text);
}

}
