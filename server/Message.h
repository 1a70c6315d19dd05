#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// One value of a message: a text or a list of further values.
struct MessageField {
    using List = std::vector<MessageField>;

    std::string text{};
    List list;
    bool isList = false;

    MessageField(std::string value) : text(std::move(value)) {}
    MessageField(const char* value) : text(value) {}
    MessageField(std::integral auto value) : text(std::to_string(value)) {}
    MessageField(List items) : list(std::move(items)), isList(true) {}

    std::optional<int> Number() const;
};

// A message of the game socket: a code and a tree of texts, C4{77,{3,AS},{}}.
struct Message {
    using Field = MessageField;
    using List = std::vector<Field>;

    std::string code;
    List fields{};

    // Strict: a client that writes anything else has a fault.
    static std::optional<Message> Read(std::string_view text);
    std::string Write() const;
};

}
