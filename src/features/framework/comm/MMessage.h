#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Numbers.h"

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// Messages of the game server: a code of two characters and an ordered tree of texts. The game and its
// features share them.
//
//     MMessage("C1", { userId, SimpleParam::Secret(token), tableId, useVoucher, bots });
//     if (!message.IsEmpty(3)) player.level = message.GetInt(3);
//     for (const CompositeParam* seat : message.GetComp(2).Rows()) ...
//
// Reading a field that is missing, or of another type, throws an Error.
namespace features::framework {

// A single text value. Numbers are sent in decimal, and booleans as 1 and 0.
class SimpleParam {
public:
    SimpleParam() = default;
    SimpleParam(std::string value) : m_value(std::move(value)) {}
    SimpleParam(std::string_view value) : m_value(value) {}
    SimpleParam(const char* value) : m_value(value) {}
    SimpleParam(std::same_as<bool> auto value) : m_value(value ? "1" : "0") {}
    template <engine::data::WholeNumber T>
    SimpleParam(T value) : m_value(std::to_string(value))
    {
    }
    // Logs show a mask in its place.
    static SimpleParam Secret(std::string value);

    const std::string& Value() const { return m_value; }
    bool IsEmpty() const { return m_value.empty(); }
    int ToInt() const;
    int64_t ToLong() const;
    float ToFloat() const;
    bool ToBool() const { return ToInt() != 0; }

    std::string Logged() const { return m_isSecret ? "***" : m_value; }

private:
    std::string m_value;
    bool m_isSecret = false;
};

class Param;

// An ordered list of parameters. Fields are read by their index, (x), or by their index y in the nested list
// at index x, (x, y).
class CompositeParam {
public:
    std::vector<Param> params;

    CompositeParam() = default;
    explicit CompositeParam(std::vector<Param> params);
    void AddParam(Param param);

    const Param& Get(int x) const;
    const SimpleParam& GetSimple(int x) const;
    const CompositeParam& GetComp(int x) const;
    const SimpleParam& GetSimple(int x, int y) const { return GetComp(x).GetSimple(y); }
    const CompositeParam& GetComp(int x, int y) const { return GetComp(x).GetComp(y); }

    const std::string& GetString(int x, auto... y) const { return GetSimple(x, y...).Value(); }
    int GetInt(int x, auto... y) const { return GetSimple(x, y...).ToInt(); }
    int64_t GetLong(int x, auto... y) const { return GetSimple(x, y...).ToLong(); }
    float GetFloat(int x, auto... y) const { return GetSimple(x, y...).ToFloat(); }
    bool GetBool(int x, auto... y) const { return GetSimple(x, y...).ToBool(); }

    // These return the default if the field is missing. TryGetInt also does so if it is empty.
    int TryGetInt(int x, int defaultValue = 0) const { return IsEmpty(x) ? defaultValue : GetInt(x); }
    int64_t TryGetLong(int x, int64_t defaultValue = 0) const { return Has(x) ? GetLong(x) : defaultValue; }
    bool TryGetBool(int x, bool defaultValue = false) const { return Has(x) ? GetBool(x) : defaultValue; }
    std::string TryGetString(int x, const std::string& defaultValue = {}) const
    {
        return Has(x) ? GetString(x) : defaultValue;
    }

    // True if the field is missing, is an empty text, or is a list of only such fields.
    bool IsEmpty(int x) const;
    bool IsEmpty(int x, int y) const { return !Has(x) || GetComp(x).IsEmpty(y); }
    bool IsEmptyComp() const;
    bool IsEmptyComp(int x) const { return !Has(x) || GetComp(x).IsEmptyComp(); }
    bool IsEmptyComp(int x, int y) const { return !Has(x) || GetComp(x).IsEmptyComp(y); }
    // IsComp throws if the field is missing.
    bool IsComp(int x) const;
    bool IsComp(int x, int y) const { return IsComp(x) && GetComp(x).ContainsComp(y); }
    bool ContainsComp(int x) const { return Has(x) && IsComp(x); }
    bool ContainsComp(int x, int y) const { return ContainsComp(x) && GetComp(x).ContainsComp(y); }
    bool IsFullComp(int x) const { return ContainsComp(x) && !GetComp(x).IsEmptyComp(); }

    // Returns the nested lists. An empty list arrives as one empty value, which is left out like empty rows.
    std::vector<const CompositeParam*> Rows() const;
    // The numeric forms skip empty values and empty rows; the text forms keep them.
    std::vector<int> ToIntList() const;
    std::vector<int64_t> ToLongList() const;
    std::vector<float> ToFloatList() const;
    std::vector<bool> ToBoolList() const;
    std::vector<std::string> ToStringList() const;
    std::vector<std::vector<int>> ToIntMatrix() const;
    std::vector<std::vector<float>> ToFloatMatrix() const;
    std::vector<std::vector<std::string>> ToStringMatrix() const;

private:
    bool Has(int x) const;
};

// A text or a list.
class Param {
public:
    template <class T>
        requires std::convertible_to<T, SimpleParam>
    Param(T&& value) : m_value(SimpleParam(std::forward<T>(value)))
    {
    }
    Param(CompositeParam list) : m_value(std::move(list)) {}

    const SimpleParam* AsSimple() const { return std::get_if<SimpleParam>(&m_value); }
    const CompositeParam* AsComp() const { return std::get_if<CompositeParam>(&m_value); }
    const std::string& Value() const; // a list has none
    bool IsEmpty() const;

private:
    std::variant<SimpleParam, CompositeParam> m_value;
};

class MMessage : public CompositeParam {
public:
    std::string code;

    MMessage() = default;
    explicit MMessage(std::string code, std::vector<Param> params = {});
};

// A message runs only while its queue is unlocked, and locks it: the next one waits until this one's result
// has been shown. Messages without a queue run at once.
enum class QueueTypes : int32_t { None, Game, Other };
ENUM_NAMES(QueueTypes, None, Game, Other)

// For logs.
std::string ToText(const Param& param, std::string_view = {});
std::string ToText(const CompositeParam& list, std::string_view = {});
std::string ToText(const MMessage& message, std::string_view = {});

}
