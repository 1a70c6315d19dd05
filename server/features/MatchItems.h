#pragma once

#include "server/match/SeatedPlayer.h"

namespace server {

// The items that a feature gives at some of the gin tables, and what they become after the match. The
// feature's data describes them:
//
//     {"variants": ["O"], "itemsForAward": 5, "movesPerAward": 1,
//      "tables": [{"to": 9999, "factor": 1, "items": 2}, {"to": 100000000, "factor": 2, "items": 4}]}
//
// The feature's record holds the "items" towards the next award, and during a match its id ("match"). All
// items count at the end of a match, also for a player who gives up: the table has shown them as won.
class MatchItems {
public:
    // The event is the client's number for what brings the items.
    MatchItems(const Json& data, int event) : m_data(data), m_event(event) {}

    Json Describe(int season) const;                // the reply to "getInGameConfigurations"
    const Json* FindTable(const TableOffer&) const; // null for a table that brings no items
    int ForAward() const { return m_data["itemsForAward"].Int(); }

    // Notes the match, unless it has been noted before.
    void Enter(Json& record, const SeatedPlayer& who) const;
    static bool IsIn(const Json& record, const SeatedPlayer& who);
    int EndMatch(Json& record) const; // turns the items into awards and returns how many

private:
    Json m_data;
    int m_event;
};

}
