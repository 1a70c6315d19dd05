/*
 * Parses JSON text into values, converts and edits them, and writes them back as text. Parse runs
 * the rapidjson reader, whose callbacks fill a stack of open containers in Builder, and takes the
 * finished root from it. Arrays and objects sit behind shared pointers, so Set, Remove and Add go
 * through Own before they change a list that a copy may still use. Lookups answer with a missing
 * value instead of failing, and the conversions in As answer with nullopt, which Refuse turns into
 * an Error for required values.
 */
#include "engine/data/Json.h"

#include "engine/core/Error.h"
#include "engine/data/Numbers.h"

#include <charconv>
#include <cmath>

#include <algorithm>
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace engine::data {

namespace {

// This is deeper than any real reply, and shallow enough for code that walks a value recursively.
constexpr size_t maximumDepth = 200;

// Builds a value from the parser's callbacks.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    // Moves the root out, so it is called once, after the reader has succeeded.
    Json Take() { return std::move(m_root); }

    bool Null() { return Put(nullptr); }
    bool Bool(bool value) { return Put(value); }
    // Receives the digits as written, because Parse asks for numbers as text. Trying int64_t first
    // keeps 9007199254740993 exact, which a double would round to 9007199254740992. A number that
    // neither type can take becomes null, through the constructor for optional values.
    bool RawNumber(const char* text, rapidjson::SizeType length, bool)
    {
        const std::string_view number(text, length);
        if (const auto whole = ParseNumber<int64_t>(number))
            return Put(*whole);
        return Put(ParseNumber<double>(number));
    }
    bool String(const char* text, rapidjson::SizeType length, bool)
    {
        return Put(std::string_view(text, length));
    }
    bool Key(const char* text, rapidjson::SizeType length, bool)
    {
        // The key waits in its own container until the value is complete. In {"a":{"b":1}}, "a"
        // stays in the outer container while the inner one reads "b".
        m_open.back().key.assign(text, length);
        return true;
    }
    bool StartObject() { return Open(true); }
    bool EndObject(rapidjson::SizeType) { return Close(); }
    bool StartArray() { return Open(false); }
    bool EndArray(rapidjson::SizeType) { return Close(); }

private:
    // An array or object whose end has not been read yet. Only one of the two lists is filled,
    // depending on isObject.
    struct Container {
        bool isObject;
        std::string key; // of the member that is being read
        std::vector<Json> items;
        std::vector<Json::Member> members;
    };

    bool Open(bool isObject)
    {
        m_open.push_back({isObject, {}, {}, {}});
        // Returning false makes the reader stop with kParseErrorTermination, which Parse reports
        // as too deep nesting. 200 open containers are accepted, the 201st is not.
        return m_open.size() <= maximumDepth;
    }
    bool Close()
    {
        // The container must leave the stack before Put runs, so that Put adds the finished value
        // to its parent, or makes it the root if there is none.
        Container done = std::move(m_open.back());
        m_open.pop_back();
        return Put(done.isObject ? Json::Object(std::move(done.members))
                                 : Json::Array(std::move(done.items)));
    }
    bool Put(Json value)
    {
        if (m_open.empty())
            m_root = std::move(value);
        else if (Container& container = m_open.back(); container.isObject)
            container.members.push_back({std::move(container.key), std::move(value)});
        else
            container.items.push_back(std::move(value));
        return true;
    }

    // The innermost container is last. The stack is empty before the root opens and after it
    // closes.
    std::vector<Container> m_open;
    Json m_root;
};

// Returns the shortest text that parses back to the same number. Integers have no point or exponent.
std::string NumberText(double value)
{
    // The longest fixed form, that of the largest double, has 309 digits and perhaps a sign, so it
    // fits.
    char text[400];
    auto format = value == std::trunc(value) ? std::chars_format::fixed : std::chars_format::general;
    return {text, std::to_chars(text, std::end(text), value, format).ptr};
}

// Walks the value recursively. Writer is the compact or the indented rapidjson writer.
template <typename Writer>
void WriteValue(Writer& writer, const Json& value)
{
    switch (value.GetKind()) {
    // An array can hold a missing item. It is written as null, so that the items after it keep
    // their index.
    case Json::Kind::Missing:
    case Json::Kind::Null:
        writer.Null();
        break;
    case Json::Kind::Bool:
        writer.Bool(value.Bool());
        break;
    case Json::Kind::Number: {
        // The number is written as the text that As makes, so both show the same digits and the
        // library does not format doubles its own way.
        std::string text = value.Text();
        writer.RawValue(text.data(), text.size(), rapidjson::kNumberType);
        break;
    }
    case Json::Kind::Text: {
        std::string text = value.Text();
        writer.String(text.data(), text.size());
        break;
    }
    case Json::Kind::Array:
        writer.StartArray();
        for (const Json& item : value)
            WriteValue(writer, item);
        writer.EndArray();
        break;
    case Json::Kind::Object:
        writer.StartObject();
        for (const auto& [key, member] : value.Members()) {
            writer.Key(key.data(), key.size());
            WriteValue(writer, member);
        }
        writer.EndObject();
        break;
    }
}

// Copy on write: returns a list that no other copy of the value shares.
template <typename List>
List& Own(std::shared_ptr<List>& shared)
{
    // Only this one list is copied. Nested lists stay shared until they are changed themselves.
    if (shared.use_count() > 1)
        shared = std::make_shared<List>(*shared);
    return *shared;
}

// Replaces each escaped unpaired UTF-16 surrogate with U+FFFD. A truncated player name may end in one, which
// must not make the whole reply unreadable.
std::string WithoutHalfLetters(std::string text)
{
    auto unitAt = [&](size_t at) {
        unsigned unit = 0;
        if (text.compare(at, 2, "\\u") == 0 && at + 6 <= text.size())
            std::from_chars(&text[at + 2], &text[at + 6], unit, 16);
        return unit;
    };
    for (size_t at = 0; (at = text.find('\\', at)) != text.npos; at += 2) {
        const unsigned unit = unitAt(at);
        if ((unit & 0xF800) != 0xD800)
            continue;
        if (unit < 0xDC00 && (unitAt(at + 6) & 0xFC00) == 0xDC00)
            at += 6;
        else
            text.replace(at + 2, 4, "fffd");
    }
    return text;
}

std::string Place(std::string_view text, size_t offset)
{
    std::string_view before = text.substr(0, offset);
    size_t line = 1 + std::count(before.begin(), before.end(), '\n');
    size_t column = before.size() - (before.rfind('\n') + 1) + 1;
    return "line " + std::to_string(line) + ", column " + std::to_string(column);
}

}

Json::Json() = default;
Json::Json(std::nullptr_t) : m_value(nullptr) {}
Json::Json(const char* text) : m_value(std::string(text)) {}
Json::Json(std::string_view text) : m_value(std::string(text)) {}
Json::Json(std::string text) : m_value(std::move(text)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

Json::Json(double value) : m_value(value)
{
    // Each value has one representation: 2.0 is stored as 2. JSON cannot express infinity or NaN.
    constexpr double limit = 9223372036854775808.0;
    // The upper limit, 2 to the power of 63, is excluded because int64_t cannot hold it, while its
    // negative can be held. Larger whole numbers stay double.
    if (!std::isfinite(value))
        m_value = nullptr;
    else if (value == std::trunc(value) && value >= -limit && value < limit)
        m_value = static_cast<int64_t>(value);
}

Json::Json(float value) : Json(static_cast<double>(value))
{
    // 0.1f is meant as 0.1, not as 0.10000000149011612.
    if (auto* number = std::get_if<double>(&m_value)) {
        // The shortest text of the float is read back as a double. Floats that the other
        // constructor stored as integers or null skip this.
        char text[64];
        auto end = std::to_chars(text, std::end(text), value).ptr;
        std::from_chars(text, end, *number);
    }
}

// Sets the variant directly, because the constructor for whole numbers calls this function and
// would otherwise recurse.
Json Json::Whole(int64_t value)
{
    Json json;
    json.m_value = value;
    return json;
}

Json Json::Array()
{
    return Array(std::vector<Json>());
}

Json Json::Array(std::vector<Json> items)
{
    Json array;
    array.m_value = std::make_shared<ItemList>(std::move(items));
    return array;
}

Json Json::Object()
{
    return Object(std::vector<Member>());
}

Json Json::Object(std::vector<Member> members)
{
    // Dropping missing values lets callers list optional members unconditionally. Duplicate keys
    // are kept; lookups take the last one.
    std::erase_if(members, [](const Member& member) { return member.value.IsMissing(); });
    Json object;
    object.m_value = std::make_shared<MemberList>(std::move(members));
    return object;
}

Json Json::Parse(std::string_view text)
{
    // A UTF-8 byte order mark is not part of JSON. Error positions are counted after it.
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);

    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    Builder builder;
    // The library's full-precision number parser reads outside its tables for very small numbers.
    constexpr unsigned flags = rapidjson::kParseIterativeFlag | rapidjson::kParseNumbersAsStringsFlag;
    auto result = reader.Parse<flags>(stream, builder);
    // The library rejects unpaired surrogates, so the repaired text is parsed again. Repairing
    // only after this error spares ordinary text the copy.
    if (result.Code() == rapidjson::kParseErrorStringUnicodeSurrogateInvalid)
        return Parse(WithoutHalfLetters(std::string(text)));
    if (result.IsError()) {
        const char* reason = result.Code() == rapidjson::kParseErrorTermination
                                 ? "Nested too deeply."
                                 : rapidjson::GetParseError_En(result.Code());
        throw Error("JSON, " + Place(text, result.Offset()) + ": " + reason);
    }
    // The library treats a zero byte as the end of the text.
    if (stream.Tell() < text.size())
        throw Error("JSON, " + Place(text, stream.Tell()) + ": A zero byte follows the value.");
    return builder.Take();
}

Json Json::TryParse(std::string_view text)
{
    // Only an Error counts as unreadable text; other exceptions, such as running out of memory,
    // pass through.
    try {
        return Parse(text);
    } catch (const Error&) {
        return {};
    }
}

std::string Json::Write() const
{
    // At the top level a missing value gives empty text, not null as it does inside an array.
    if (IsMissing())
        return {};
    rapidjson::StringBuffer buffer;
    rapidjson::Writer writer(buffer);
    WriteValue(writer, *this);
    return {buffer.GetString(), buffer.GetSize()};
}

std::string Json::WriteIndented() const
{
    if (IsMissing())
        return {};
    rapidjson::StringBuffer buffer;
    rapidjson::PrettyWriter writer(buffer);
    writer.SetIndent(' ', 2);
    WriteValue(writer, *this);
    return {buffer.GetString(), buffer.GetSize()};
}

bool Json::IsEmpty() const
{
    if (auto* text = std::get_if<std::string>(&m_value))
        return text->empty();
    // False and 0 are not empty. Their Count is 0 as well, hence the check for an array or object.
    return !*this || ((IsArray() || IsObject()) && Count() == 0);
}

// Amounts and dates are read as int64_t. The sum of thousands of them must not overflow.
constexpr int64_t largestAmount = 1'000'000'000'000'000;

template <typename T>
static std::optional<T> InRange(int64_t value)
{
    // For int64_t, 5,000,000,000,000,000 becomes the largest amount. For int, the limit itself is
    // out of range, so clamping cannot make a value fit: 3,000,000,000 still gives nullopt.
    const int64_t limited = std::clamp(value, -largestAmount, largestAmount);
    return std::in_range<T>(limited) ? std::optional(static_cast<T>(limited)) : std::nullopt;
}

// Each stored kind is converted directly or turned into a simpler Json and converted again. The
// text "3.9" becomes the number 3.9, which for int is truncated to the whole number 3 and then
// checked by InRange.
template <typename T>
std::optional<T> Json::As() const
{
    if constexpr (std::is_same_v<T, std::string>) {
        if (auto* text = std::get_if<std::string>(&m_value))
            return *text;
        if (auto* whole = std::get_if<int64_t>(&m_value))
            return std::to_string(*whole);
        if (auto* number = std::get_if<double>(&m_value))
            return NumberText(*number);
        if (auto* flag = std::get_if<bool>(&m_value))
            return *flag ? "true" : "false";
        return std::nullopt;
    } else if constexpr (std::is_same_v<T, bool>) {
        if (auto* flag = std::get_if<bool>(&m_value))
            return *flag;
        if (auto* text = std::get_if<std::string>(&m_value); text && (*text == "true" || *text == "false"))
            return *text == "true";
        // Any other text counts as a number, so "0" is false and "1" is true. Null, arrays and
        // objects give nullopt.
        auto number = As<double>();
        return number ? std::optional(*number != 0) : std::nullopt;
    } else {
        if (auto* text = std::get_if<std::string>(&m_value)) {
            const auto whole = ParseNumber<int64_t>(*text);
            const auto number = ParseNumber<double>(*text);
            return whole ? Json(*whole).As<T>() : number ? Json(*number).As<T>() : std::nullopt;
        }
        auto* whole = std::get_if<int64_t>(&m_value);
        auto* number = std::get_if<double>(&m_value);
        if constexpr (std::is_floating_point_v<T>) {
            if (whole)
                return static_cast<T>(*whole);
            return number ? std::optional(static_cast<T>(*number)) : std::nullopt;
        } else {
            // Whole numbers in the range of 64 bits are never kept as double.
            if (number && std::abs(*number) < 9223372036854775808.0)
                return Json(std::trunc(*number)).As<T>();
            // A double that is too large for 64 bits arrives here without a whole number and gives
            // nullopt.
            return whole ? InRange<T>(*whole) : std::nullopt;
        }
    }
}

// As is defined in this source file, so a further type needs an instantiation here before other
// files can link to it.
template std::optional<bool> Json::As() const;
template std::optional<int> Json::As() const;
template std::optional<int64_t> Json::As() const;
template std::optional<float> Json::As() const;
template std::optional<double> Json::As() const;
template std::optional<std::string> Json::As() const;

std::string Json::Text(std::string_view otherwise) const
{
    auto text = As<std::string>();
    return text ? *std::move(text) : std::string(otherwise);
}

const Json& Json::operator[](std::string_view key) const&
{
    // The result may refer to this shared value or into the member list, so it costs no copy, but
    // a reference into the list must not be used after the object changes.
    static const Json missing;
    const auto& members = Members();
    // Searching from the end makes the last of several equal keys win.
    auto found =
        std::find_if(members.rbegin(), members.rend(), [&](auto& member) { return member.key == key; });
    return found == members.rend() ? missing : found->value;
}

const Json& Json::operator[](size_t index) const&
{
    static const Json missing;
    // For anything but an array both pointers are null, their difference is 0, and every index
    // reads as missing.
    return index < static_cast<size_t>(end() - begin()) ? begin()[index] : missing;
}

const Json* Json::begin() const
{
    auto* items = std::get_if<std::shared_ptr<ItemList>>(&m_value);
    return items ? (*items)->data() : nullptr;
}

const Json* Json::end() const
{
    auto* items = std::get_if<std::shared_ptr<ItemList>>(&m_value);
    return items ? (*items)->data() + (*items)->size() : nullptr;
}

const std::vector<Json::Member>& Json::Members() const&
{
    static const MemberList none;
    auto* members = std::get_if<std::shared_ptr<MemberList>>(&m_value);
    return members ? **members : none;
}

size_t Json::Count() const
{
    // Text, numbers and flags have no items, so they count as 0.
    return IsObject() ? Members().size() : end() - begin();
}

Json Json::NeedArray(std::string_view key) const
{
    const Json& member = (*this)[key];
    if (!member.IsArray())
        member.Refuse(key);
    // The returned copy shares the list, so it stays valid even if this value is changed or
    // destroyed.
    return member;
}

Json Json::NeedObject(std::string_view key) const
{
    const Json& member = (*this)[key];
    if (!member.IsObject())
        member.Refuse(key);
    return member;
}

void Json::Refuse(std::string_view name) const
{
    // The order must match Kind, whose number is the index. A number under "ids" gives "JSON: ids
    // is a number, which does not fit here".
    static constexpr const char* kinds[] = {"missing", "null",     "a flag",   "a number",
                                            "text",    "an array", "an object"};
    std::string message = "JSON: " + std::string(name) + " is " + kinds[static_cast<int>(GetKind())];
    throw Error(IsMissing() ? message : message + ", which does not fit here");
}

Json& Json::Set(std::string_view key, Json value)
{
    if (value.IsMissing())
        return Remove(key);
    // Only a missing value becomes an object. Null, like any other kind, is refused below.
    if (IsMissing())
        *this = Object();
    auto* shared = std::get_if<std::shared_ptr<MemberList>>(&m_value);
    if (!shared)
        throw ArgumentError("Only a JSON object takes members.");
    // The value was passed as a copy, so adding an object to itself finds the list shared and
    // clones it, and no cycle arises.
    auto& members = Own(*shared);
    // With duplicate keys this changes the last one, which is the one that lookups read.
    auto found =
        std::find_if(members.rbegin(), members.rend(), [&](auto& member) { return member.key == key; });
    if (found == members.rend())
        members.push_back({std::string(key), std::move(value)});
    else
        found->value = std::move(value);
    return *this;
}

Json& Json::Remove(std::string_view key)
{
    // A key can only be found in an object, so std::get cannot throw here. If nothing is to be
    // removed, a shared list is not copied. All duplicates of the key go, or an earlier one would
    // reappear.
    if (Has(key))
        std::erase_if(Own(std::get<std::shared_ptr<MemberList>>(m_value)),
                      [&](const Member& member) { return member.key == key; });
    return *this;
}

Json& Json::Add(Json item)
{
    if (IsMissing())
        *this = Array();
    auto* shared = std::get_if<std::shared_ptr<ItemList>>(&m_value);
    if (!shared)
        throw ArgumentError("Only a JSON array takes items.");
    // As in Set, copies that share the list keep their old items.
    Own(*shared).push_back(std::move(item));
    return *this;
}

}
