#pragma once

#include "features/framework/comm/MMessage.h"

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>

namespace features::framework {

// One kind of reward, prize or price of a feature, with its quantity.
class TollgroveGood {
public:
    // The fields of a good in a message.
    static constexpr int paramType = 0;
    static constexpr int paramQuantity = 1;
    static constexpr int paramId = 2;

    int64_t quantity = 0;
    int id = 0; // names an item or a sub-kind; its meaning depends on the kind

    TollgroveGood() = default;
    TollgroveGood(int64_t quantity, int id) : quantity(quantity), id(id) {}
    virtual ~TollgroveGood() = default;

    virtual std::string_view TypeCode() const = 0; // the kind on the wire
    virtual std::string GoodName() const = 0;      // under which views keep its image
    std::string ToString() const;

    // Returns whether two goods can be merged by adding their quantities.
    virtual bool Equals(const TollgroveGood& other) const;

    // What a parser does with a good that it has read.
    enum class Entry {
        Appended,
        Stacked,  // added to the quantity of an equal good
        KeptOnce, // dropped if the list has an equal good
    };
    virtual Entry EntryIntoList() const { return Entry::Appended; }

    // These fill a new good, and throw an Error if a required value is missing or invalid.
    virtual void ParseFromJson(const Json& good);
    virtual void ParseFromParam(const CompositeParam& good);
};

using GoodPointer = std::shared_ptr<TollgroveGood>;

// A text that can be a template argument.
template <size_t size>
struct Literal {
    consteval Literal(const char (&text)[size]) { std::copy_n(text, size, characters); }
    constexpr operator std::string_view() const { return {characters, size - 1}; }

    char characters[size];
};

// A kind of good with its code and name. A kind with nothing else to it is only an alias of this.
template <Literal code, Literal name, class Base = TollgroveGood>
class GoodKind : public Base {
public:
    static constexpr std::string_view goodsCode = code;
    static constexpr std::string_view goodsName = name;

    using Base::Base;
    std::string_view TypeCode() const override { return goodsCode; }
    std::string GoodName() const override { return std::string(goodsName); }
};

}
