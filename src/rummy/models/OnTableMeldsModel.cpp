/*
 * Keeps the melds of a Rummy 51 table in one shared list and finds them by either of two ids.
 * AddMeld gives a meld its local id at once, UpdateMeldID adds the server's id later, and two
 * getters translate between them. Lookups walk the list from the front, so the first match wins.
 */
#include "rummy/models/OnTableMeldsModel.h"

#include "engine/scene/PerRun.h"

#include <algorithm>
#include <charconv>

namespace rummy {

OnTableMeldsModel& OnTableMeldsModel::Instance()
{
    static engine::PerRun<OnTableMeldsModel> instance;
    return *instance;
}

std::string OnTableMeldsModel::AddMeld(Meld meld, std::string meldID)
{
    if (meldID.empty()) {
        int highest = 0;
        for (const auto& other : onTableMelds) {
            int id = 0;
            std::from_chars(other.rummy51ID.data(), other.rummy51ID.data() + other.rummy51ID.size(), id);
            // One more than the highest id is free: with "1" and "3" on the table, the new meld
            // gets "4". An id that does not begin with a number leaves 0 here and has no
            // influence.
            highest = std::max(highest, id);
        }
        meldID = std::to_string(highest + 1);
    }
    meld.rummy51ID = std::move(meldID);
    // The text in meldID has been moved away, so the id is returned from the stored meld.
    return onTableMelds.emplace_back(std::move(meld)).rummy51ID;
}

std::string OnTableMeldsModel::AddToExistingMeld(const std::string& meldID, Card card)
{
    Meld* meld = GetMeldById(meldID);
    if (!meld)
        return {};
    meld->push_back(card);
    return meld->rummy51ID;
}

void OnTableMeldsModel::RemoveMeldById(const std::string& meldId)
{
    if (const int index = GetMeldIndexById(meldId); index >= 0)
        onTableMelds.erase(onTableMelds.begin() + index);
}

Meld* OnTableMeldsModel::GetMeldById(const std::string& meldId)
{
    const int index = GetMeldIndexById(meldId);
    return index < 0 ? nullptr : &onTableMelds[index];
}

int OnTableMeldsModel::GetMeldIndexById(const std::string& meldId) const
{
    const auto meld = std::find_if(onTableMelds.begin(), onTableMelds.end(),
                                   [&](const Meld& other) { return other.rummy51ID == meldId; });
    return meld == onTableMelds.end() ? -1 : int(meld - onTableMelds.begin());
}

void OnTableMeldsModel::UpdateMeldID(const std::string& rummy51ID, const std::string& meldID)
{
    if (Meld* meld = GetMeldById(rummy51ID))
        meld->id = meldID;
}

std::string OnTableMeldsModel::GetMeldIDByRummy51Id(const std::string& rummy51ID) const
{
    const int index = GetMeldIndexById(rummy51ID);
    return index < 0 ? std::string() : onTableMelds[index].id;
}

std::string OnTableMeldsModel::GetRummy51IdByMeldID(const std::string& meldID) const
{
    // An empty meldID finds the first meld that still has no id from the server.
    for (const auto& meld : onTableMelds) {
        if (meld.id == meldID)
            return meld.rummy51ID;
    }
    return {};
}

}
