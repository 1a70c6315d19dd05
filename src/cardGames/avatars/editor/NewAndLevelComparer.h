#pragma once

#include "common/avatars/MAvatarModel.h"

#include <set>
#include <string>

namespace cardGames {

// Orders the items of the editor's lists: new ones last, then by level, store order and id. It reads the
// stored marks once, when it is made.
class NewAndLevelComparer {
public:
    NewAndLevelComparer();

    bool IsNew(const MavatarItem& item) const { return m_newIds.contains(item.id); }
    int Compare(const MavatarItem& first, const MavatarItem& second) const; // -1, 0 or 1
    void Sort(std::vector<MavatarItem>& items) const;

private:
    std::set<std::string> m_newIds;
};

}
