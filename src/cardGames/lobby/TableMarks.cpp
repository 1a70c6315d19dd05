/*
 * Picks the features whose marks a given view draws and sorts them by position; features with
 * equal positions keep the order of the registry's keys.
 */
#include "cardGames/lobby/TableMarks.h"

namespace cardGames {

std::vector<std::pair<MetaType, TableMarks::Look>> TableMarks::DrawnWith(std::string_view view)
{
    std::vector<std::pair<MetaType, Look>> features;
    for (const MetaType& feature : s_features.Keys())
        if (const Look& look = s_features.Find(feature)->first; look.view == view)
            features.emplace_back(feature, look);
    std::ranges::stable_sort(features, {}, [](const auto& each) { return each.second.position; });
    return features;
}

}
