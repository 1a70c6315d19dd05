/*
 * Shortens the server's messages before they reach the client, as fault policies that look at the
 * place of a message and return a change, or nothing to let it pass.
 */
#include "support/LeaveOut.h"

#include "server/net/Message.h"

#include <set>

namespace {

using engine::data::Json;

// If one of these is missing, that means something else, or the answer can't be read.
const std::set<std::string_view> neverLeftOut{
    "id",  "fCd",  "mNBs", "tTs", "dTs", "bTs",  "sTs", "mTs", "bmTs", "cTs", "dBs", "bAs", "iAs", "bSe",
    "mJs", "mJDa", "iGCn", "sSs", "rCs", "rmGs", "gLt", "jts", "ses",  "fUe", "oGg", "cOd", "pzId"};

bool IsDefault(const Json& value)
{
    // Texts are judged by emptiness alone, so a text such as "0" or "false" is kept.
    return value.IsEmpty() || (!value.IsText() && value.As<bool>() == false);
}

Json WithoutDefaults(const Json& value)
{
    if (value.IsArray()) {
        Json items = Json::Array();
        // Items are shortened but not dropped, because the array must keep its length and order.
        for (const Json& item : value)
            items.Add(WithoutDefaults(item));
        return items;
    }
    Json rest = value;
    // With "id": 0 the member stays, as its key is listed above.
    for (const auto& [key, member] : value.Members())
        rest.Set(key, IsDefault(member) && !neverLeftOut.contains(key) ? Json() : WithoutDefaults(member));
    return rest;
}

std::string Shortened(const std::string& answer)
{
    const Json json = Json::TryParse(answer);
    return json.IsObject() ? WithoutDefaults(json).Write() : answer;
}

}

std::optional<server::Fault> LeaveOutDefaults(std::string_view where, std::string_view)
{
    if (!where.starts_with("/api/") && !where.starts_with("/services/"))
        return std::nullopt;
    return server::Fault{.change = Shortened};
}

std::optional<server::Fault> LeaveOutTopOfStock(std::string_view where, std::string_view)
{
    if (where != ">C3" && where != ">C4")
        return std::nullopt;
    // C3 carries the card in its last field, C4 in its ninth, if it has that many. "NC" takes its
    // place, so the number of fields stays the same.
    return server::Fault{.change = [](const std::string& text) {
        constexpr size_t placeInMove = 8;
        auto message = server::Message::Read(text).value();
        if (message.code == "C3")
            message.fields.back() = "NC";
        else if (message.fields.size() > placeInMove)
            message.fields[placeInMove] = "NC";
        return message.Write();
    }};
}
