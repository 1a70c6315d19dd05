/*
 * Falsifies what the server sends, driven by a random source that the caller supplies. The policy
 * in Lies picks some of the replies and messages and has them repeated, overtaken or changed. A
 * change goes through WithOneLie, which walks down JSON or a message to one random place, while
 * WithLiesIn spoils the places that a predicate chooses. What was done is noted in told, so that a
 * failure can be traced to its lie.
 */
#include "scenarios/faults/Lies.h"

#include "server/match/MatchMessages.h"
#include "server/net/Message.h"

#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"

using engine::data::Json;
using engine::data::Random;
using server::Message;

namespace {

// Values that no honest server sends, and plain ones in the wrong place.
constexpr const char* oddTexts[] = {"",     "0",          "1",           "2",
                                    "-1",   "100000",     "2147483647",  "-2147483648",
                                    "1e30", "4294967296", "99999999999", "9223372036854775807",
                                    "nan",  "ZZ",         "NC",          "W",
                                    "N",    "2S3S4S",     "{0}",         "<size=9999>x"};

// The list must not be empty. The result refers into the list, which is how Change alters a field
// in place.
template <class List>
auto& Pick(List&& list, Random& random)
{
    return list[size_t(random.Next(int(std::size(list))))];
}

Json OddValue(Random& random)
{
    switch (random.Next(6)) {
    case 0:
        return {};
    case 1:
        return nullptr;
    case 2:
        return Json::Array();
    case 3:
        return Json::Object();
    default:
        const char* text = Pick(oddTexts, random);
        // A text that parses, such as "100000", is sent as a number in two of three cases and else
        // as a string; "ZZ" is always a string.
        const Json number = Json::TryParse(text);
        return number && random.Next(3) > 0 ? number : Json(text);
    }
}

// Lies about a large part now and then, and else about one deep inside.
bool IsPlace(size_t parts, Random& random)
{
    // With one chance in six at each level, the walk gets past two levels in 25 of 36 cases. A
    // value without parts ends it, so Pick never meets an empty list.
    return parts == 0 || random.Next(6) == 0;
}

Json Change(const Json& json, Random& random)
{
    if (IsPlace(json.Count(), random))
        return OddValue(random);
    Json changed = json;
    if (json.IsObject()) {
        const auto& [key, value] = Pick(json.Members(), random);
        return changed.Set(key, Change(value, random));
    }
    const size_t place = size_t(random.Next(int(json.Count())));
    changed = Json::Array();
    // An item that has become missing is left out, so [1,2,3] can turn into [1,3].
    for (size_t index = 0; index < json.Count(); ++index)
        if (const Json item = index == place ? Change(json[index], random) : json[index]; !item.IsMissing())
            changed.Add(item);
    return changed;
}

Json ChangeIn(const std::string& place, const Json& json,
              const std::function<bool(const std::string& place)>& isChosen, Random& random)
{
    if (isChosen(place))
        return OddValue(random);
    Json changed = json;
    for (const auto& [key, value] : json.Members())
        changed.Set(key, ChangeIn(place + "/" + key, value, isChosen, random));
    if (!json.IsArray())
        return changed;
    changed = Json::Array();
    for (const Json& item : json)
        if (const Json present = ChangeIn(place + "/*", item, isChosen, random); !present.IsMissing())
            changed.Add(present);
    return changed;
}

void Change(Message::List& fields, Random& random)
{
    if (fields.empty())
        return void(fields.emplace_back(Pick(oddTexts, random)));
    Message::Field& field = Pick(fields, random);
    const Json plain = server::messages::Unescaped(field.text);
    // Goes on into a list, packed JSON or escaped JSON in most cases. Else it draws from 12: 0
    // cuts off this field and all after it (the third of five leaves two), 1 makes it an empty
    // list, and the other ten put in an odd text.
    if (field.isList && !IsPlace(field.list.size(), random))
        Change(field.list, random);
    else if (field.text.starts_with("H4sI") && random.Next(4) > 0)
        field.text = server::messages::Packed(
            Change(Json::Parse(engine::data::Gunzip(engine::data::FromBase64(field.text).value())), random));
    else if (plain.IsObject() && random.Next(4) > 0)
        field.text = server::messages::Escaped(Change(plain, random));
    else if (const int choice = random.Next(12); choice == 0)
        fields.resize(size_t(&field - fields.data()), "");
    else if (choice == 1)
        field = Message::List();
    else
        field = Pick(oddTexts, random);
}

}

std::string WithOneLie(const std::string& text, Random& random)
{
    if (const Json json = Json::TryParse(text); json.IsObject() || json.IsArray())
        return Change(json, random).Write();
    if (auto message = Message::Read(text)) {
        Change(message->fields, random);
        return message->Write();
    }
    // The + 1 keeps Next from getting 0 for an empty text, and it also lets the whole text through
    // at times.
    return text.substr(0, size_t(random.Next(int(text.size()) + 1))); // an image or a bundle
}

std::string WithLiesIn(const std::string& reply,
                       const std::function<bool(const std::string& place)>& isChosen, Random& random)
{
    const Json json = Json::TryParse(reply);
    return json.IsObject() ? ChangeIn("", json, isChosen, random).Write() : reply;
}

std::optional<server::Fault> Lies::operator()(std::string_view where, std::string_view text)
{
    // The keep-alives have no content, and a client's message is no statement of the server.
    const bool isMessage = where.starts_with('>');
    if (where.ends_with("XX") || !(isMessage || where.starts_with('/')) || m_random.Next(oneIn) > 0)
        return std::nullopt;
    // A reply under a path is changed once it is picked. For a message, 0 repeats it, 1 lets it be
    // overtaken, and 2 to 7 change it.
    const int kind = isMessage ? m_random.Next(8) : 2;
    if (kind < 2) {
        constexpr const char* names[] = {"repeated", "overtaken"};
        told.push_back(std::string(where) + " " + names[kind] + " " + std::string(text));
        return server::Fault{.copies = kind == 0 ? 2 : 1, .isOvertaken = kind == 1};
    }
    // The change runs later, so where is copied, and this object has to live until then. The entry
    // in told is made with the lie itself, not when the message is picked.
    return server::Fault{.change = [this, where = std::string(where)](std::string honest) {
        const std::string lie = WithOneLie(honest, m_random);
        told.push_back(where + " " + (lie.size() < 2000 ? lie : lie.substr(0, 2000) + "..."));
        return lie;
    }};
}
