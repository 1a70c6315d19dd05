#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::data {

// An element of an XML file, with all that is in it.
struct XmlNode {
    struct Attribute {
        std::string name;
        std::string value;
    };

    std::string name;
    std::string text; // what stands directly in the element, outside its children
    std::vector<Attribute> attributes;
    std::vector<XmlNode> children;
    int line = 0;
    std::shared_ptr<const std::string> file;

    // Null if the attribute is not given.
    const std::string* Find(std::string_view attribute) const;
    // "views/lobby/Lobby.xml:12"
    std::string Where() const { return *file + ':' + std::to_string(line); }
};

// The root element. An Error tells of the file and the line, also where a file is larger or deeper than any
// honest one: 4 MB, 100 levels, 50,000 elements. Only the five built-in entities are known.
XmlNode ParseXml(std::string_view text, std::string file);

}
