#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// A message of the game socket: a code and a tree of texts, C4{77,{3,AS},{}}.
struct Message {
    struct Field;
    using List = std::vector<Field>;

    std::string code;
    List fields{};

    // Strict: a client that writes anything else has a fault.
    static std::optional<Message> Read(std::string_view text);
    std::string Write() const;
};

struct Message::Field {
    std::string text{};
    List list{};
    bool isList = false;

    Field(std::string value) : text(std::move(value)) {}
    Field(const char* value) : text(value) {}
    Field(std::integral auto value) : text(std::to_string(value)) {}
    Field(List items) : list(std::move(items)), isList(true) {}

    std::optional<int> Number() const;
};

}
