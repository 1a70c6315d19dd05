/*
 * Two independent text conversions, each building a new string in a single pass over the
 * characters.
 */
#include "dormant/features/framework/util/TextTools.h"

namespace features::framework {

std::string TextTools::ToTermFormat(std::string_view constant)
{
    std::string term;
    bool isWordStart = true;
    // Unsigned, because std::toupper and std::tolower are undefined for negative char values.
    for (const unsigned char letter : constant) {
        if (letter != '_')
            term += char(isWordStart ? std::toupper(letter) : std::tolower(letter));
        // An underscore adds nothing and makes the next letter a capital, so "MY__FEATURE" also
        // gives "MyFeature".
        isWordStart = letter == '_';
    }
    return term;
}

std::string TextTools::EncodeAmp(std::string_view xml)
{
    // A missing '<' gives the size instead of npos, which marks below that nothing is cut in
    // front.
    const size_t first = std::min(xml.find('<'), xml.size());
    const size_t last = xml.rfind('>');
    xml = xml.substr(first == xml.size() ? 0 : first, last == xml.npos ? xml.npos : last + 1 - first);
    std::string encoded;
    for (size_t i = 0; i < xml.size(); ++i) {
        encoded += xml[i];
        const auto isEntity = [rest = xml.substr(i + 1)](std::string_view entity) {
            return rest.starts_with(entity);
        };
        // The names lack their ampersand because they are compared with the text after it: "a & b"
        // becomes "a &amp; b", while "&lt;" stays as it is.
        constexpr std::string_view entities[] = {"amp;", "apos;", "quot;", "lt;", "gt;"};
        if (xml[i] == '&' && std::ranges::none_of(entities, isEntity))
            encoded += "amp;";
    }
    return encoded;
}

}
