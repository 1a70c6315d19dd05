#pragma once

#include "engine/data/Numbers.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine::data {

// A JSON value. Copies are cheap: lists and objects are shared until one of the copies is changed.
//
// Reading never fails, and a missing member is a value like any other:
//     player.coins = reply["plr"]["cBe"].Long();
//     for (const Json& good : reply["gLt"]) ...
// Need throws an Error that names the member if a required one is missing:
//     id = reply.Need<int>("pId");
// Building:
//     Json::Object({ { "plm", 2 }, { "ids", ids } }).Set("uId", userId).Write()
class Json {
public:
    enum class Kind { Missing, Null, Bool, Number, Text, Array, Object };
    struct Member;

    Json(); // missing
    Json(std::nullptr_t);
    Json(std::same_as<bool> auto value) : m_value(value) {}
    Json(float value);
    Json(double value);
    Json(const char* text);
    Json(std::string_view text);
    Json(std::string text);
    template <WholeNumber T>
    Json(T value)
        : Json(std::in_range<int64_t>(value) ? Whole(static_cast<int64_t>(value))
                                             : Json(static_cast<double>(value)))
    {
    }
    template <typename T>
    Json(const std::optional<T>& value) : Json(value ? Json(*value) : Json(nullptr))
    {
    }
    template <typename T>
    Json(const std::vector<T>& items) : Json(Array())
    {
        for (const T& item : items)
            Add(item);
    }
    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(const Json&);
    Json& operator=(Json&&) noexcept;
    ~Json();

    static Json Array();
    static Json Array(std::vector<Json> items);
    static Json Object();
    static Json Object(std::vector<Member> members);

    // Parse throws an Error that gives the position; TryParse returns a missing value.
    static Json Parse(std::string_view text);
    static Json TryParse(std::string_view text);
    std::string Write() const;
    std::string WriteIndented() const;

    Kind GetKind() const { return KindOf(m_value.index()); }
    bool IsMissing() const { return GetKind() == Kind::Missing; }
    bool IsNull() const { return GetKind() == Kind::Null; }
    bool IsText() const { return GetKind() == Kind::Text; }
    bool IsArray() const { return GetKind() == Kind::Array; }
    bool IsObject() const { return GetKind() == Kind::Object; }
    // True unless the value is missing or null.
    explicit operator bool() const { return GetKind() > Kind::Null; }
    // True if the value is missing, null, "", [] or {}.
    bool IsEmpty() const;

    // Converts the value to T if possible. Numbers and booleans may be given as text, fractions are truncated
    // for integer types, and a value that is out of range gives nullopt. T is bool, int, int64_t, float,
    // double or std::string.
    template <typename T>
    std::optional<T> As() const;

    bool Bool(bool otherwise = false) const { return As<bool>().value_or(otherwise); }
    int Int(int otherwise = 0) const { return As<int>().value_or(otherwise); }
    int64_t Long(int64_t otherwise = 0) const { return As<int64_t>().value_or(otherwise); }
    float Float(float otherwise = 0) const { return As<float>().value_or(otherwise); }
    double Double(double otherwise = 0) const { return As<double>().value_or(otherwise); }
    std::string Text(std::string_view otherwise = {}) const;

    // Absent members and items read as missing. If a key occurs twice, the last member wins.
    const Json& operator[](std::string_view key) const&;
    const Json& operator[](size_t index) const&;
    Json operator[](std::string_view key) && { return std::as_const(*this)[key]; }
    Json operator[](size_t index) && { return std::as_const(*this)[index]; }
    bool Has(std::string_view key) const { return !(*this)[key].IsMissing(); }

    // The items of an array; any other value has none.
    const Json* begin() const;
    const Json* end() const;
    // The members of an object, in order; any other value has none.
    const std::vector<Member>& Members() const&;
    const std::vector<Member>& Members() && = delete;
    // Returns the number of items or members.
    size_t Count() const;

    // These read a member, or the value itself, and throw an Error if it is missing or cannot be converted.
    template <typename T>
    T Need(std::string_view key) const
    {
        return (*this)[key].Require<T>(key);
    }
    template <typename T>
    T Need() const
    {
        return Require<T>("a value");
    }
    Json NeedArray(std::string_view key) const;
    Json NeedObject(std::string_view key) const;

    // Turns a missing value into an object. An existing key keeps its position, and setting a missing value
    // removes the member.
    Json& Set(std::string_view key, Json value);
    Json& Remove(std::string_view key);
    // Turns a missing value into an array.
    Json& Add(Json item);

private:
    using ItemList = std::vector<Json>;
    using MemberList = std::vector<Member>;

    static Json Whole(int64_t value);
    static constexpr Kind KindOf(size_t index)
    {
        // Integers have a variant alternative of their own, to keep them exact.
        return static_cast<Kind>(index > 3 ? index - 1 : index);
    }
    template <typename T>
    T Require(std::string_view name) const
    {
        auto value = As<T>();
        if (!value)
            Refuse(name);
        return *std::move(value);
    }
    [[noreturn]] void Refuse(std::string_view name) const;

    std::variant<std::monostate, std::nullptr_t, bool, int64_t, double, std::string,
                 std::shared_ptr<ItemList>, std::shared_ptr<MemberList>>
        m_value;
};

struct Json::Member {
    std::string key;
    Json value;
};

}
