#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// The melds on a Rummy 51 table. Each gets a local id as soon as it is laid. The server's id is empty until
// the server confirms the move.
class OnTableMeldsModel {
public:
    static OnTableMeldsModel& Instance();

    // A changed meld is removed and added again under its old id. Without one it gets the next free id.
    std::string AddMeld(Meld meld, std::string meldID = "");
    // Returns the id, or an empty text if there is no such meld.
    std::string AddToExistingMeld(const std::string& meldID, Card card);
    void RemoveMeldById(const std::string& meldId);
    void Clear() { onTableMelds.clear(); }

    Meld* GetMeldById(const std::string& meldId); // valid until melds are added or removed
    int GetMeldIndexById(const std::string& meldId) const;

    void UpdateMeldID(const std::string& rummy51ID, const std::string& meldID);
    std::string GetMeldIDByRummy51Id(const std::string& rummy51ID) const;
    std::string GetRummy51IdByMeldID(const std::string& meldID) const;

    std::vector<Meld> onTableMelds; // in the order in which they were added
};

}
