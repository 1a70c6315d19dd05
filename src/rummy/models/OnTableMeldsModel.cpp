#include "rummy/models/OnTableMeldsModel.h"

#include "engine/core/PerRun.h"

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
        for (const auto& other : OnTableMelds) {
            int id = 0;
            std::from_chars(other.Rummy51ID.data(), other.Rummy51ID.data() + other.Rummy51ID.size(), id);
            highest = std::max(highest, id);
        }
        meldID = std::to_string(highest + 1);
    }
    meld.Rummy51ID = std::move(meldID);
    return OnTableMelds.emplace_back(std::move(meld)).Rummy51ID;
}

std::string OnTableMeldsModel::AddToExistingMeld(const std::string& meldID, Card card)
{
    Meld* meld = GetMeldById(meldID);
    if (!meld)
        return {};
    meld->push_back(card);
    return meld->Rummy51ID;
}

void OnTableMeldsModel::RemoveMeldById(const std::string& meldId)
{
    if (const int index = GetMeldIndexById(meldId); index >= 0)
        OnTableMelds.erase(OnTableMelds.begin() + index);
}

Meld* OnTableMeldsModel::GetMeldById(const std::string& meldId)
{
    const int index = GetMeldIndexById(meldId);
    return index < 0 ? nullptr : &OnTableMelds[index];
}

int OnTableMeldsModel::GetMeldIndexById(const std::string& meldId) const
{
    const auto meld = std::find_if(OnTableMelds.begin(), OnTableMelds.end(),
                                   [&](const Meld& other) { return other.Rummy51ID == meldId; });
    return meld == OnTableMelds.end() ? -1 : int(meld - OnTableMelds.begin());
}

void OnTableMeldsModel::UpdateMeldID(const std::string& rummy51ID, const std::string& meldID)
{
    if (Meld* meld = GetMeldById(rummy51ID))
        meld->ID = meldID;
}

std::string OnTableMeldsModel::GetMeldIDByRummmy51Id(const std::string& rummy51ID) const
{
    const int index = GetMeldIndexById(rummy51ID);
    return index < 0 ? std::string() : OnTableMelds[index].ID;
}

std::string OnTableMeldsModel::GetRummmy51IdByMeldID(const std::string& meldID) const
{
    for (const auto& meld : OnTableMelds) {
        if (meld.ID == meldID)
            return meld.Rummy51ID;
    }
    return {};
}

}
