#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// A message of the game socket: a code and a tree of texts, such as C4{77,{3,AS},{}}.
struct Message {
    struct Field;
    using List = std::vector<Field>;

    struct Field {
        std::string text;
        List list;
        bool isList = false;

        Field(std::string value) : text(std::move(value)) {}
        Field(const char* value) : text(value) {}
        Field(std::integral auto value) : text(std::to_string(value)) {}
        Field(List items) : list(std::move(items)), isList(true) {}

        std::optional<int> Number() const;
        // An item that is not there reads as an empty text.
        const Field& operator[](size_t index) const { return At(list, index); }
    };

    std::string code;
    List fields{};

    const Field& operator[](size_t index) const { return At(fields, index); }

    // Returns nullopt unless the text is exactly one well-formed message.
    static std::optional<Message> Read(std::string_view text);
    std::string Write() const;

    // Builds a list. Braces would do, except that they copy a single item that is a list itself.
    static List Of(auto&&... items)
    {
        List list;
        (list.emplace_back(std::forward<decltype(items)>(items)), ...);
        return list;
    }

private:
    static const Field& At(const List& list, size_t index);
};

}
