/*
 * Parses XML with pugixml and copies the elements into nodes that own their strings, so nothing
 * depends on the library's document afterwards. The copy goes depth first, in the order of the
 * file, and moves a line counter along with it. Limits are checked on the way, and a refusal
 * throws an Error with the file and the line reached so far.
 */
#include "engine/data/Xml.h"

#include "engine/core/Error.h"

#include <algorithm>

#include <pugixml.hpp>

namespace engine::data {

namespace {

constexpr size_t maximumSize = 4 << 20;
// Copy calls itself for each level, so this also bounds its use of the stack.
constexpr int maximumDepth = 100;
constexpr int maximumElements = 50'000;
constexpr size_t maximumAttributes = 100; // of one element

// Copies the library's tree into our own, counting lines on the way.
class Reader {
public:
    // All nodes share one string with the file's name. The text is only viewed, and must live
    // until Read returns.
    Reader(std::string_view text, std::string file)
        : m_text(text), m_file(std::make_shared<const std::string>(std::move(file)))
    {
    }

    XmlNode Read()
    {
        if (m_text.size() > maximumSize)
            Refuse("the file is too large");
        pugi::xml_document document;
        // With the encoding fixed as UTF-8, the library converts nothing, and its offsets are
        // valid in m_text too.
        auto result =
            document.load_buffer(m_text.data(), m_text.size(), pugi::parse_default, pugi::encoding_utf8);
        if (!result) {
            GoTo(result.offset);
            Refuse(result.description());
        }
        XmlNode root;
        // A root element exists here, since the library reports a document without one as an
        // error.
        Copy(document.document_element(), root, 1);
        return root;
    }

private:
    void Copy(const pugi::xml_node& from, XmlNode& to, int depth)
    {
        // This comes before the checks, so that a refusal names the line of this element.
        GoTo(from.offset_debug());
        if (depth > maximumDepth)
            Refuse("elements are nested too deeply");
        if (++m_elements > maximumElements)
            Refuse("there are too many elements");
        to.name = from.name();
        to.line = m_line;
        to.file = m_file;
        for (const auto& attribute : from.attributes()) {
            if (to.attributes.size() == maximumAttributes)
                Refuse("there are too many attributes");
            to.attributes.push_back({attribute.name(), attribute.value()});
        }
        // By default the library drops comments, so what is not an element is text or CDATA. The
        // pieces are joined: "a<b/>c" gives "ac".
        for (const auto& child : from.children()) {
            if (child.type() == pugi::node_element)
                Copy(child, to.children.emplace_back(), depth + 1);
            else
                to.text += child.value();
        }
    }

    // Elements come in the order of the file, so each line break is counted once.
    void GoTo(ptrdiff_t offset)
    {
        auto begin = m_text.begin();
        m_line += std::count(begin + m_offset, begin + offset, '\n');
        m_offset = offset;
    }

    [[noreturn]] void Refuse(std::string_view reason) const
    {
        throw Error(*m_file + ':' + std::to_string(m_line) + ": " + std::string(reason));
    }

    std::string_view m_text;
    std::shared_ptr<const std::string> m_file;
    ptrdiff_t m_offset = 0;
    int m_line = 1;
    int m_elements = 0;
};

}

const std::string* XmlNode::Find(std::string_view attribute) const
{
    auto found =
        std::find_if(attributes.begin(), attributes.end(), [&](auto& one) { return one.name == attribute; });
    return found == attributes.end() ? nullptr : &found->value;
}

XmlNode ParseXml(std::string_view text, std::string file)
{
    return Reader(text, std::move(file)).Read();
}

}
