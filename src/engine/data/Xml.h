#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::data {

// An element of an XML file, with its contents.
struct XmlNode {
    struct Attribute {
        std::string name;
        std::string value;
    };

    std::string name;
    std::string text; // the element's own text, without that of its children
    std::vector<Attribute> attributes;
    std::vector<XmlNode> children;
    int line = 0;
    std::shared_ptr<const std::string> file;

    // Returns null if the attribute is absent.
    const std::string* Find(std::string_view attribute) const;
    // "views/lobby/Lobby.xml:12"
    std::string Where() const { return *file + ':' + std::to_string(line); }
};

// Returns the root element. Throws an Error that names the file and the line if the text is malformed or
// exceeds a limit: 4 MB, 100 levels, 50,000 elements. Only the five built-in entities are supported.
XmlNode ParseXml(std::string_view text, std::string file);

}
