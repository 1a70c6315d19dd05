/*
 * Lays the data's tables out as ranges of buy-ins for the client, finds the table of an offer by
 * the same bounds, and uses the feature's record to carry items that fall short of an award over
 * to later matches.
 */
#include "server/features/MatchItems.h"

#include <algorithm>

namespace server {

Json MatchItems::Describe(int season) const
{
    Json tables = Json::Array();
    int64_t from = 0;
    for (const Json& table : m_data["tables"]) {
        const Json filter = Json::Object({{"iSl", 0},
                                          {"gMe", "G"},
                                          {"min", from},
                                          {"max", table["to"]},
                                          {"gVt", m_data["variants"]},
                                          {"gSVt", Json::Array()},
                                          {"ftr", table["factor"]}});
        const Json event = Json::Object({{"eId", m_event}, {"itms", table["items"]}});
        tables.Add(Json::Object({{"dFr", filter}, {"eGs", Json::Array().Add(event)}}));
        // Each range starts one above the last bound: after 9999, the next one begins at 10000.
        from = table["to"].Long() + 1;
    }
    return Json::Object({{"sts", "S"}, {"pId", season}, {"iGCn", tables}});
}

const Json* MatchItems::FindTable(const TableOffer& offer) const
{
    const auto isSame = [&](const Json& letter) { return letter.Text() == std::string(1, offer.variant); };
    if (offer.isRummy51 || std::ranges::none_of(m_data["variants"], isSame))
        return nullptr;
    // The first bound that is high enough wins, so the tables must be sorted by "to".
    for (const Json& table : m_data["tables"])
        if (offer.buyIn <= table["to"].Long())
            return &table;
    return nullptr;
}

void MatchItems::Enter(Json& record, const SeatedPlayer& who) const
{
    if (!IsIn(record, who))
        record.Set("match", Json::Object({{"id", who.match.id}}));
}

bool MatchItems::IsIn(const Json& record, const SeatedPlayer& who)
{
    return record["match"]["id"].Int() == who.match.id;
}

int MatchItems::EndMatch(Json& record) const
{
    record.Remove("match");
    const int items = record["items"].Int();
    // With 5 items for an award, 13 items leave 3 in the record and give 2 awards.
    record.Set("items", items % ForAward());
    return items / ForAward();
}

}
