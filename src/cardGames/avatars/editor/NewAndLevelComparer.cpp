/*
 * Sorts items by a key built for each comparison, using the ids that were marked as new at
 * construction.
 */
#include "cardGames/avatars/editor/NewAndLevelComparer.h"

#include "cardGames/services/CardGamesStateController.h"

namespace cardGames {

namespace {

// As in a dictionary, case does not count and the underscore comes before digits and letters.
std::string CollationKey(std::string id)
{
    // A space sorts before digits, which an underscore does not: "Hat_2" becomes "hat 2" and
    // precedes "hat12".
    for (char& letter : id)
        letter = letter == '_' ? ' ' : char(std::tolower(static_cast<unsigned char>(letter)));
    return id;
}

}

NewAndLevelComparer::NewAndLevelComparer()
{
    for (const std::string& mark : CardGamesStateController::Instance()->GetNewAvatarItemIdsWithPrefix())
        if (!mark.empty())
            m_newIds.insert(mark.substr(1));
}

int NewAndLevelComparer::Compare(const MavatarItem& first, const MavatarItem& second) const
{
    const auto key = [this](const MavatarItem& item) {
        // False sorts before true, which puts new items last.
        return std::tuple(IsNew(item), item.minLevel, item.storeOrder, CollationKey(item.id));
    };
    const auto order = key(first) <=> key(second);
    return order < 0 ? -1 : order > 0;
}

void NewAndLevelComparer::Sort(std::vector<MavatarItem>& items) const
{
    std::ranges::stable_sort(
        items, [this](const auto& first, const auto& second) { return Compare(first, second) < 0; });
}

}
