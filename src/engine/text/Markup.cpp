/*
 * Converts text with tags into plain letters and a list of spans, each of which gives the look of
 * a run of letters. Reader walks through the text; at a "<" it has ReadTag and TagReader parse a
 * tag, and Obey either carries it out or refuses it, in which case its characters are shown as
 * they are. Open tags are kept in a list, and the current look is recomputed from it after each
 * change. A new span starts only when a letter arrives with a changed look. Plain text takes the
 * same path without a style, which turns tags off.
 */
#include "engine/text/Markup.h"

#include "engine/core/Error.h"
#include "engine/text/Utf16.h"

#include <charconv>

namespace engine::text {

namespace {

// Delimits a literal run. Literal() removes it from the text that it wraps.
constexpr char literalMark = '\x02';

// Limits how far a "<" is searched for its end, so many unclosed ones stay cheap to read.
constexpr size_t longestTag = 128;
constexpr size_t mostOpenTags = 64;
constexpr float longestLength = 1000; // of a size or a spacing, in units

bool IsBlank(char c)
{
    return c == ' ';
}

char Lower(char c)
{
    return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
}

// Parses a number and returns the rest of the text, or nullopt if there is no number.
std::optional<std::string_view> ReadNumber(std::string_view text, float& number)
{
    // The result does not depend on the locale. "50%" gives 50 and leaves "%" as the unit. The
    // parser also accepts "inf" and "nan", hence the check for finite numbers.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || !std::isfinite(number))
        return {};
    return text.substr(size_t(end - text.data()));
}

// <name=value other="value">: the tag's own value is stored under its name.
struct Tag {
    std::string name;
    bool isEnd = false;
    size_t length = 0;
    // The values point into the text that is being read, so a tag must not outlive it.
    std::vector<std::pair<std::string, std::string_view>> values;

    std::optional<std::string_view> Find(std::string_view key) const
    {
        for (const auto& [name, value] : values)
            if (name == key)
                return value;
        return {};
    }
};

// Parses the text between "<" and ">".
class TagReader {
public:
    explicit TagReader(std::string_view text) : m_text(text) {}

    std::optional<Tag> Read()
    {
        Tag tag;
        if (m_text.starts_with('/')) {
            tag.isEnd = true;
            ++m_at;
        }
        if (m_at < m_text.size() && IsBlank(m_text[m_at]))
            return {}; // "a < b" is not a tag
        tag.name = Name();
        std::string key = tag.name;
        // Only the tag's own name may lack a value. "sprite index=3" has no value for "sprite" and
        // "3" for "index", while "b x" is refused because x has none.
        while (!key.empty()) {
            if (Take('='))
                tag.values.emplace_back(key, Value());
            else if (key != tag.name)
                return {};
            key = Name();
        }
        SkipBlanks();
        // Anything left over makes it ordinary text: in "size 5" the digit is no name, so reading
        // stops before the end.
        return tag.name.empty() || m_at != m_text.size() ? std::nullopt : std::optional(std::move(tag));
    }

private:
    void SkipBlanks()
    {
        while (m_at < m_text.size() && IsBlank(m_text[m_at]))
            ++m_at;
    }

    // Skips blanks even if the character is not there. The position advances by one only if it is.
    bool Take(char c)
    {
        SkipBlanks();
        const bool found = m_at < m_text.size() && m_text[m_at] == c;
        m_at += found;
        return found;
    }

    std::string Name()
    {
        SkipBlanks();
        std::string name;
        for (; m_at < m_text.size() && Lower(m_text[m_at]) >= 'a' && Lower(m_text[m_at]) <= 'z'; ++m_at)
            name += Lower(m_text[m_at]);
        return name;
    }

    // A quoted value may contain spaces and ends at the next quote, or at the end of the tag if
    // there is none. Without quotes it ends at the first space.
    std::string_view Value()
    {
        const bool isQuoted = Take('"');
        const size_t begin = m_at;
        while (m_at < m_text.size() && (isQuoted ? m_text[m_at] != '"' : !IsBlank(m_text[m_at])))
            ++m_at;
        const auto value = m_text.substr(begin, m_at - begin);
        m_at += isQuoted && m_at < m_text.size();
        return value;
    }

    std::string_view m_text;
    size_t m_at = 0;
};

std::optional<Tag> ReadTag(std::string_view text)
{
    // Starts after the opening bracket and stops at the first bracket or line break. In "<a <b>"
    // the first "<" is therefore text and the second starts a tag. A ">" ends the tag even inside
    // quotes.
    const size_t end = text.substr(0, longestTag).find_first_of("<>\n", 1);
    if (end == std::string_view::npos || text[end] != '>')
        return {};
    auto tag = TagReader(text.substr(1, end - 1)).Read();
    // Counts both brackets: for "<b>" the end is at 2 and the length is 3.
    if (tag)
        tag->length = end + 1;
    return tag;
}

// Reads one text and then gives it away, so each text needs a new reader. The base style is held
// by reference and must outlive it.
class Reader {
public:
    Reader(const TextStyle& base, const Style* style) : m_base(base), m_style(style)
    {
        // Must precede UpdateLook, which takes the font from the base style.
        if (!base.font)
            throw ArgumentError("A text style has no font");
        UpdateLook();
    }

    StyledText Read(std::string_view text)
    {
        m_text.letters.reserve(text.size());
        bool isLiteral = false;
        for (size_t at = 0; at < text.size();) {
            if (text[at] == literalMark) {
                isLiteral = !isLiteral;
                ++at;
                continue;
            }
            // Obey and the methods it calls use the style without a check, so they may run only
            // when there is one.
            if (text[at] == '<' && !isLiteral && m_style) {
                if (const auto tag = ReadTag(text.substr(at)); tag && Obey(*tag)) {
                    at += tag->length;
                    continue;
                }
            }
            const char32_t letter = NextLetter(text, at);
            // Tabs become spaces, and other control characters are dropped.
            if (letter >= U' ' || letter == U'\n')
                Add(letter);
            else if (letter == U'\t')
                Add(U' ');
        }
        // Even an empty text gets a span, from which the height of its line can be measured.
        if (m_text.spans.empty())
            m_text.spans.push_back(m_look);
        return std::move(m_text);
    }

private:
    void Add(char32_t letter)
    {
        m_text.letters += letter;
        // Waiting for a letter avoids empty spans: "<b></b>x" produces a single one.
        if (m_isNewLook)
            m_text.spans.push_back(m_look);
        m_isNewLook = false;
        m_text.spans.back().end = m_text.letters.size();
    }

    // Returns false if the tag is not recognised.
    bool Obey(const Tag& tag)
    {
        if (tag.name == "sprite")
            return !tag.isEnd && AddSprite(tag);
        if (tag.isEnd) {
            // A known end tag without a matching start is swallowed; an unknown one stays visible.
            if (!IsKnown(tag.name))
                return false;
            // Searches backwards, so the innermost tag of this name is closed and the others stay
            // open.
            const auto last = std::find_if(m_open.rbegin(), m_open.rend(),
                                           [&](const Tag& open) { return open.name == tag.name; });
            // The base of a reverse iterator lies one element behind it, so it must be advanced
            // before conversion.
            if (last != m_open.rend())
                m_open.erase(std::next(last).base());
        } else {
            // Tries the tag on a copy, so a refused one leaves the current look untouched.
            Span tried = m_look;
            if (!Apply(tag, tried))
                return false;
            // Drops the oldest open tag to make room, which limits the work of each rebuild.
            if (m_open.size() == mostOpenTags)
                m_open.erase(m_open.begin());
            m_open.push_back(tag);
        }
        UpdateLook();
        return true;
    }

    // Must list the same names as Apply. A tag that is missing here could be opened, but its end
    // tag would be shown as text.
    static bool IsKnown(std::string_view name)
    {
        return name == "b" || name == "size" || name == "color" || name == "font" || name == "material" ||
               name == "cspace" || name == "s";
    }

    bool AddSprite(const Tag& tag)
    {
        const auto own = tag.Find("sprite");
        const auto index = tag.Find("index");
        // With an index, the tag's own value names the sheet; without one, it is the sprite
        // itself. So "sprite=3" takes sprite 3 of the base sheet, as does "sprite index=3".
        const std::string_view wanted = index ? *index : own.value_or("");
        const SpriteSheet* sheet = own && index ? m_style->FindSheet(*own) : m_base.sheet;
        float number = 0;
        // Names are looked up before numbers, so a sprite named "3" wins over the one at index 3.
        if (sheet && sheet->names.contains(wanted)) {
            number = float(sheet->names.find(wanted)->second);
        } else {
            const auto rest = ReadNumber(wanted, number);
            if (!rest || !rest->empty())
                return false;
        }
        // A number without a sprite adds nothing, but the tag still counts as recognised and is
        // not shown.
        if (sheet && number >= 0 && number < float(sheet->sprites.size()) && sheet->sprites[size_t(number)]) {
            m_look.sprite = sheet->sprites[size_t(number)];
            // Set before and after, so the sprite gets a span of its own and the next letter
            // starts another.
            m_isNewLook = true;
            Add(spriteLetter);
            m_look.sprite = nullptr;
            m_isNewLook = true;
        }
        return true;
    }

    // Names that the style lacks are ignored.
    bool Apply(const Tag& tag, Span& look) const
    {
        const std::string_view value = tag.Find(tag.name).value_or("");
        float number = 0;
        // Bold changes nothing here, because a later tag may still replace the font; UpdateLook
        // applies it at the end.
        if (tag.name == "b")
            return tag.values.empty();
        if (tag.name == "s") {
            const auto colour = tag.Find("color");
            look.isStruck = true;
            look.strikeColour = colour ? m_style->FindColour(*colour) : std::nullopt;
            // Only the colour is allowed as a value: "s" has none and "s color=red" has one, while
            // "s=1" is refused.
            return tag.values.size() == size_t(colour.has_value());
        }
        if (tag.name == "size") {
            const auto unit = ReadNumber(value, number);
            // A percentage refers to the base size, not the current one: with base 40, "50%" gives
            // 20 even inside another size tag.
            look.size = std::clamp(unit == "%" ? m_base.size * number / 100 : number, 0.0F, longestLength);
            return unit == "%" || unit == "";
        }
        if (tag.name == "cspace") {
            const auto unit = ReadNumber(value, number);
            // An em is the size at this point, so a size tag counts only if it was opened earlier.
            // At size 30, "0.1em" gives 3.
            look.spacing =
                std::clamp(unit == "em" ? number * look.size : number, -longestLength, longestLength);
            return unit == "em" || unit == "";
        }
        if (tag.name == "color") {
            if (const auto colour = m_style->FindColour(value))
                look.colour = colour;
            return !value.empty();
        }
        if (tag.name == "font" || tag.name == "material") {
            // One tag can set both, as in "font=a material=b".
            if (const auto font = tag.Find("font"))
                if (const auto found = m_style->FindFont(*font))
                    look.font = found.get();
            if (const auto material = tag.Find("material"))
                if (const auto* found = m_style->FindMaterial(*material))
                    look.material = found;
            return !value.empty();
        }
        return false;
    }

    // Tags may be closed in any order, so the current style is rebuilt from the open ones.
    void UpdateLook()
    {
        m_look = {};
        m_look.font = m_base.font.get();
        m_look.material = m_base.material;
        m_look.size = m_base.size;
        bool isBold = false;
        // From the oldest to the newest, so inner tags override outer ones.
        for (const Tag& tag : m_open) {
            Apply(tag, m_look);
            isBold |= tag.name == "b";
        }
        // Has to follow the loop, so that bold applies to the final font whichever tag came first.
        if (isBold)
            m_look.font = &m_look.font->Bold();
        // The base line height is a factor: 1.2 at size 20 gives 24.
        m_look.lineHeight = m_base.lineHeight * m_look.size;
        m_isNewLook = true;
    }

    const TextStyle& m_base;
    const Style* m_style;
    StyledText m_text;
    Span m_look;
    bool m_isNewLook = true;
    std::vector<Tag> m_open;
};

}

std::string Literal(std::string_view text)
{
    std::string literal(1, literalMark);
    // Marks inside the text are removed, because one of them would end the run early and let the
    // tags after it take effect.
    std::copy_if(text.begin(), text.end(), std::back_inserter(literal),
                 [](char c) { return c != literalMark; });
    return literal + literalMark;
}

StyledText ReadMarkup(std::string_view text, const TextStyle& base, const Style& style)
{
    return Reader(base, &style).Read(text);
}

StyledText ReadPlain(std::string_view text, const TextStyle& base)
{
    // Without a style, tags appear as written, but literal marks are still removed.
    return Reader(base, nullptr).Read(text);
}

}
