/*
 * Reads the fields of server messages and writes them to logs. Get finds a field by its index,
 * GetSimple and GetComp insist on a text or a list, and the conversions then parse the text, so a
 * wrong message fails with an Error at the field that is read. The list and matrix forms repeat
 * these steps for each entry, and ToText walks the same tree for the logs.
 */
#include "features/framework/comm/MMessage.h"

#include "engine/core/Error.h"
#include "engine/data/Collections.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace features::framework {

using engine::Error;
using engine::data::Format;
using engine::data::Join;

namespace {

template <class T>
T Parse(const std::string& value)
{
    if (const auto number = engine::data::ParseNumber<T>(value))
        return *number;
    // The Error doesn't quote the text, which may be a secret one.
    throw Error("a message holds no number where one belongs");
}

template <class T>
std::vector<T> ToList(const CompositeParam& list, T (SimpleParam::*convert)() const)
{
    std::vector<T> values;
    // Skipped values close the gap, so indexes may shift: "1", "", "3" becomes 1, 3. A nested list
    // throws in GetSimple.
    for (int x = 0; x < int(list.params.size()); ++x)
        if (const SimpleParam& value = list.GetSimple(x); !value.IsEmpty())
            values.push_back((value.*convert)());
    return values;
}

template <class T>
std::vector<std::vector<T>> ToMatrix(const CompositeParam& list,
                                     std::vector<T> (CompositeParam::*convert)() const, bool withEmpty)
{
    std::vector<std::vector<T>> rows;
    // Without withEmpty, the rows {1,2}, {""}, {3} become two, and with it they stay three. A text
    // in place of a row throws in either case.
    for (int x = 0; x < int(list.params.size()); ++x)
        if (const CompositeParam& row = list.GetComp(x); withEmpty || !row.IsEmptyComp())
            rows.push_back((row.*convert)());
    return rows;
}

}

SimpleParam SimpleParam::Secret(std::string value)
{
    SimpleParam param(std::move(value));
    // The mark only changes what Logged returns; Value still gives the real text for sending.
    param.m_isSecret = true;
    return param;
}

int SimpleParam::ToInt() const
{
    return Parse<int>(m_value);
}

int64_t SimpleParam::ToLong() const
{
    return Parse<int64_t>(m_value);
}

float SimpleParam::ToFloat() const
{
    return Parse<float>(m_value);
}

// Defined here because Param is still incomplete where the header declares this class.
CompositeParam::CompositeParam(std::vector<Param> params) : params(std::move(params)) {}

void CompositeParam::AddParam(Param param)
{
    params.push_back(std::move(param));
}

bool CompositeParam::Has(int x) const
{
    // A negative index counts as missing.
    return x >= 0 && x < int(params.size());
}

// The reference points into this list, so it must not outlive the message or a change of params.
const Param& CompositeParam::Get(int x) const
{
    if (!Has(x))
        throw Error(Format("a message has no field {0}", x));
    return params[size_t(x)];
}

const SimpleParam& CompositeParam::GetSimple(int x) const
{
    if (const SimpleParam* value = Get(x).AsSimple())
        return *value;
    throw Error(Format("field {0} of a message is a list", x));
}

const CompositeParam& CompositeParam::GetComp(int x) const
{
    if (const CompositeParam* list = Get(x).AsComp())
        return *list;
    throw Error(Format("field {0} of a message is no list", x));
}

bool CompositeParam::IsEmpty(int x) const
{
    // Has comes first, as Get would throw for a missing field.
    return !Has(x) || Get(x).IsEmpty();
}

bool CompositeParam::IsEmptyComp() const
{
    // A list without entries is empty too. Param::IsEmpty calls back here for nested lists, so
    // {"",{"",""}} is empty at any depth.
    return std::ranges::all_of(params, &Param::IsEmpty);
}

bool CompositeParam::IsComp(int x) const
{
    return Get(x).AsComp();
}

std::vector<const CompositeParam*> CompositeParam::Rows() const
{
    std::vector<const CompositeParam*> rows;
    // Texts are passed over without an Error, unlike in the matrix forms. The pointers lead into
    // params and are valid only as long as it is unchanged.
    for (const Param& param : params)
        if (!param.IsEmpty() && param.AsComp())
            rows.push_back(param.AsComp());
    return rows;
}

std::vector<int> CompositeParam::ToIntList() const
{
    return ToList(*this, &SimpleParam::ToInt);
}

std::vector<int64_t> CompositeParam::ToLongList() const
{
    return ToList(*this, &SimpleParam::ToLong);
}

std::vector<bool> CompositeParam::ToBoolList() const
{
    return ToList(*this, &SimpleParam::ToBool);
}

std::vector<float> CompositeParam::ToFloatList() const
{
    return ToList(*this, &SimpleParam::ToFloat);
}

std::vector<std::string> CompositeParam::ToStringList() const
{
    std::vector<std::string> values;
    // Every entry keeps its place, and a nested list yields an empty text instead of an Error.
    std::ranges::transform(params, std::back_inserter(values), &Param::Value);
    return values;
}

std::vector<std::vector<int>> CompositeParam::ToIntMatrix() const
{
    return ToMatrix(*this, &CompositeParam::ToIntList, false);
}

std::vector<std::vector<float>> CompositeParam::ToFloatMatrix() const
{
    return ToMatrix(*this, &CompositeParam::ToFloatList, false);
}

std::vector<std::vector<std::string>> CompositeParam::ToStringMatrix() const
{
    return ToMatrix(*this, &CompositeParam::ToStringList, true);
}

const std::string& Param::Value() const
{
    // Static, because the caller gets a reference that has to outlive the call.
    static const std::string none;
    return AsSimple() ? AsSimple()->Value() : none;
}

bool Param::IsEmpty() const
{
    // A Param holds either a text or a list, so AsComp isn't null once AsSimple is.
    return AsSimple() ? AsSimple()->IsEmpty() : AsComp()->IsEmptyComp();
}

MMessage::MMessage(std::string code, std::vector<Param> params)
    : CompositeParam(std::move(params)), code(std::move(code))
{
}

std::string ToText(const Param& param, std::string_view)
{
    // Lists and their entries call each other's ToText, and secrets are masked at any depth, as in
    // {5,{7,***}}.
    return param.AsSimple() ? param.AsSimple()->Logged() : ToText(*param.AsComp());
}

std::string ToText(const CompositeParam& list, std::string_view)
{
    return "{" + Join(list.params, ",") + "}";
}

std::string ToText(const MMessage& message, std::string_view)
{
    return Format("[Message: code={0}, params={1}]", message.code, Join(message.params, ","));
}

}
