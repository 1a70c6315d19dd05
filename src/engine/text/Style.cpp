/*
 * Fills the named maps of a Style from an XML tree and looks names up in them. The constructor
 * lends the new Style to a StyleReader, which takes the sections in a fixed order: materials look
 * up colours and gradients, and texts look up fonts, colours, materials and sheets, so those must
 * be there already. A needed attribute that is missing, or a reference to an unknown name, ends
 * the reading with an Error. Text styles keep plain pointers to materials and sheets, which works
 * because a std::map does not move its values when others are added.
 */
#include "engine/text/Style.h"

#include "engine/core/Error.h"
#include "engine/data/Numbers.h"
#include "engine/data/Xml.h"

#include <charconv>

namespace engine::text {

namespace {

// Changes only A to Z. Letters outside ASCII pass unchanged, so their case still counts in names.
char LowerCase(char c)
{
    return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
}

// The result points to the value inside the map, so it holds only as long as that entry does.
template <typename T>
const T* Find(const Style::Named<T>& things, std::string_view name)
{
    const auto found = things.find(name);
    return found == things.end() ? nullptr : &found->second;
}

// Red, green, blue and alpha, a byte each.
Colour FromNumber(uint32_t number)
{
    // The shift binds tighter than the mask: 0xFF8000FF with a shift of 16 gives 0x80, and 128 /
    // 255 is about 0.5.
    const auto part = [number](int shift) { return float(number >> shift & 0xFF) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

std::optional<Colour> ReadColour(std::string_view digits)
{
    uint32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    // from_chars stops at the first character that is no hex digit, so "12g456" is caught only by
    // comparing the end. Empty input sets the error.
    if (error != std::errc() || end != digits.data() + digits.size())
        return {};
    switch (digits.size()) {
    case 3: // each digit stands for two
        // "f80" is first spread to 0xF0800, and the factor 0x11 then repeats each digit: 0xFF8800.
        number = ((number & 0xF00) << 8 | (number & 0x0F0) << 4 | (number & 0x00F)) * 0x11;
        [[fallthrough]];
    case 6:
        return FromNumber(number << 8 | 0xFF);
    case 8:
        return FromNumber(number);
    default:
        return {};
    }
}

// Fills a style from the sections of a file.
class StyleReader {
public:
    StyleReader(Style& style, const data::XmlNode& file) : m_style(style), m_file(file) {}

    void Read(const std::filesystem::path& fontFolder, const Style::SpriteFinder& findSprite)
    {
        // The right side is evaluated before the entry is made, so a colour may name one that is
        // listed before it.
        Each("colours",
             [&](const XmlNode& node) { m_style.colours[Name(node)] = ReadColour(node, "value"); });
        Each("lengths",
             [&](const XmlNode& node) { m_style.lengths[Name(node)] = ReadNumber(node, "value"); });
        Each("gradients", [&](const XmlNode& node) {
            Gradient& gradient = m_style.gradients[Name(node)];
            for (const XmlNode& stop : node.children)
                gradient.push_back({ReadNumber(stop, "at"), ReadColour(stop, "colour")});
        });
        ReadFonts(fontFolder);
        Each("materials", [&](const XmlNode& node) { m_style.materials[Name(node)] = ReadMaterial(node); });
        Each("sheets",
             [&](const XmlNode& node) { m_style.sheets[Name(node)] = ReadSheet(node, findSprite); });
        Each("texts", [&](const XmlNode& node) { m_style.texts[Name(node)] = ReadText(node); });
    }

private:
    using XmlNode = data::XmlNode;

    // Visits every top-level node of that name, so a section may be split or stand anywhere in the
    // file, and a missing one reads nothing.
    template <typename F>
    void Each(std::string_view section, F read)
    {
        for (const XmlNode& node : m_file.children)
            if (node.name == section)
                std::for_each(node.children.begin(), node.children.end(), read);
    }

    // Being noreturn, it lets callers dereference a pointer or an optional right after their
    // check.
    [[noreturn]] static void Refuse(const XmlNode& node, const std::string& reason)
    {
        throw Error(node.Where() + ": " + reason);
    }

    static const std::string& Need(const XmlNode& node, const std::string& attribute)
    {
        const std::string* value = node.Find(attribute);
        if (!value || value->empty())
            Refuse(node, '"' + attribute + "\" is missing");
        return *value;
    }

    static const std::string& Name(const XmlNode& node) { return Need(node, "name"); }

    static float ReadNumber(const XmlNode& node, const std::string& attribute)
    {
        const auto number = data::ParseNumber<float>(Need(node, attribute));
        if (!number)
            Refuse(node, '"' + attribute + "\" is no number");
        return *number;
    }

    // Only an absent attribute gives the default. One that is present but empty or malformed is
    // still refused.
    static float ReadNumber(const XmlNode& node, const std::string& attribute, float otherwise)
    {
        return node.Find(attribute) ? ReadNumber(node, attribute) : otherwise;
    }

    Colour ReadColour(const XmlNode& node, const std::string& attribute) const
    {
        const std::string& name = Need(node, attribute);
        const auto colour = m_style.FindColour(name);
        if (!colour)
            Refuse(node, "there is no colour \"" + name + '"');
        return *colour;
    }

    // Returns the item that an attribute names, or null if the attribute is absent.
    template <typename T>
    static const T* FindNamed(const XmlNode& node, const std::string& attribute,
                              const Style::Named<T>& things)
    {
        const std::string* name = node.Find(attribute);
        const T* found = name ? Find(things, *name) : nullptr;
        if (name && !found)
            Refuse(node, "there is no " + attribute + " \"" + *name + '"');
        return found;
    }

    // Reads the fallback font first, then plain fonts, then those that refer to a bold font.
    void ReadFonts(const std::filesystem::path& folder)
    {
        // The key pairs the file with the bold font because a Font is built from both: the same
        // file with another bold font becomes a second Font.
        std::map<std::pair<std::string, FontPointer>, FontPointer> opened; // shared between names
        // The lambda below sees this by reference. It is null while the fallback itself is built,
        // and is set before the other fonts are read.
        FontPointer standIn;
        const auto read = [&](const XmlNode& node) {
            const FontPointer* bold = FindNamed(node, "bold", m_style.fonts);
            FontPointer& font = opened[{Need(node, "file"), bold ? *bold : nullptr}];
            if (!font)
                font = std::make_shared<Font>(FindFontFile(Need(node, "file"), folder),
                                              bold ? *bold : nullptr, standIn);
            m_style.fonts[Name(node)] = font;
        };
        const auto isStandIn = [](const XmlNode& node) { return Name(node) == "fallback"; };
        Each("fonts", [&](const XmlNode& node) {
            if (isStandIn(node))
                read(node);
        });
        standIn = m_style.FindFont("fallback");
        // Two passes let a font stand before its bold font in the file. A bold font that has a
        // bold font of its own is read in the second pass too, so it must be listed before the
        // fonts that name it.
        for (const bool hasBold : {false, true})
            Each("fonts", [&](const XmlNode& node) {
                if (!isStandIn(node) && (node.Find("bold") != nullptr) == hasBold)
                    read(node);
            });
    }

    Material ReadMaterial(const XmlNode& node) const
    {
        Material material;
        const auto readLayer = [&](const std::string& name, float& length, Colour& colour) {
            length = ReadNumber(node, name, 0);
            // A layer without a length needs no colour, but shadow="2" makes "shadowColour"
            // compulsory.
            if (length != 0)
                colour = ReadColour(node, name + "Colour");
        };
        readLayer("glow", material.glow, material.glowColour);
        readLayer("shadow", material.shadow, material.shadowColour);
        readLayer("outline", material.outline, material.outlineColour);
        if (const Gradient* gradient = FindNamed(node, "gradient", m_style.gradients))
            material.gradient = *gradient;
        return material;
    }

    static SpriteSheet ReadSheet(const XmlNode& node, const Style::SpriteFinder& findSprite)
    {
        constexpr float most = 1000;
        SpriteSheet sheet;
        for (const XmlNode& image : node.children) {
            const float index = ReadNumber(image, "index");
            // Written as a negation so that NaN, for which both comparisons are false, is refused
            // too. A fraction is dropped below: 2.7 becomes 2.
            if (!(index >= 0 && index < most))
                Refuse(image, "\"index\" must be from 0 to 999");
            // The list only grows: the indexes 0 and 5 give six places, of which 1 to 4 stay null.
            sheet.sprites.resize(std::max(sheet.sprites.size(), size_t(index) + 1));
            sheet.sprites[size_t(index)] = findSprite(Need(image, "sprite"));
            // The name is optional. Unlike the names in a Style, those in a sheet are compared
            // with their case.
            if (const std::string* name = image.Find("name"))
                sheet.names[*name] = size_t(index);
        }
        return sheet;
    }

    TextStyle ReadText(const XmlNode& node) const
    {
        TextStyle text;
        // FindNamed returns null for an absent attribute, so this check must come before the
        // dereference below.
        Need(node, "font");
        text.font = *FindNamed(node, "font", m_style.fonts);
        text.size = ReadNumber(node, "size");
        text.lineHeight = ReadNumber(node, "lineHeight", text.lineHeight);
        text.colour = ReadColour(node, "colour");
        text.material = FindNamed(node, "material", m_style.materials);
        // Only an absent attribute falls back to the default sheet, which may be null. An unknown
        // name is refused.
        text.sheet =
            node.Find("sheet") ? FindNamed(node, "sheet", m_style.sheets) : m_style.FindSheet("default");
        return text;
    }

    Style& m_style;
    const XmlNode& m_file;
};

}

Style::Style(const data::XmlNode& file, const std::filesystem::path& fontFolder,
             const SpriteFinder& findSprite)
{
    StyleReader(*this, file).Read(fontFolder, findSprite);
}

// Orders the keys of all the named maps. "Title" and "title" compare as equal and so share one
// entry, and "title" comes before "Titles" because it is a prefix.
bool Style::IgnoreCase::operator()(std::string_view first, std::string_view second) const
{
    return std::lexicographical_compare(first.begin(), first.end(), second.begin(), second.end(),
                                        [](char p, char q) { return LowerCase(p) < LowerCase(q); });
}

FontPointer Style::FindFont(std::string_view name) const
{
    const FontPointer* font = Find(fonts, name);
    return font ? *font : nullptr;
}

const Material* Style::FindMaterial(std::string_view name) const
{
    return Find(materials, name);
}
const SpriteSheet* Style::FindSheet(std::string_view name) const
{
    return Find(sheets, name);
}
const TextStyle* Style::FindText(std::string_view name) const
{
    return Find(texts, name);
}

std::optional<Colour> Style::FindColour(std::string_view name) const
{
    if (name.starts_with('#'))
        return ReadColour(name.substr(1));
    // The style's own colours come first, so a file can redefine a common name such as "red".
    if (const Colour* colour = Find(colours, name))
        return *colour;
    // Texts from servers use these colour names, whatever the style defines.
    static const Named<uint32_t> common{{"black", 0x000000FF},  {"white", 0xFFFFFFFF}, {"red", 0xFF0000FF},
                                        {"green", 0x00FF00FF},  {"blue", 0x0000FFFF},  {"yellow", 0xFFEB04FF},
                                        {"orange", 0xFF8000FF}, {"purple", 0xA020F0FF}};
    const uint32_t* colour = Find(common, name);
    return colour ? std::optional(FromNumber(*colour)) : std::nullopt;
}

}
