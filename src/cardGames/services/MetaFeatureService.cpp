#include "cardGames/services/MetaFeatureService.h"

#include "common/services/LocalDataController.h"

#include <map>

namespace cardGames {

namespace {

constexpr std::string_view DefaultData = R"([{"game_state": 2, "allowed_panels": 4, "meta_priorities": [
    {"meta": 0, "priority": 1}, {"meta": 1, "priority": 1}, {"meta": 2, "priority": 2},
    {"meta": 3, "priority": 5}, {"meta": 4, "priority": 3}, {"meta": 5, "priority": 4},
    {"meta": 6, "priority": 6}]}])";

}

MetaFeatureService::MetaFeatureService()
{
    if (const auto settings = LocalDataController::Instance())
        m_config = settings->GetSerializedObject("MetaFeaturesViewConfig")["meta_panel_config"];
    if (!m_config.IsArray())
        m_config = Json::Parse(DefaultData);
}

const Json& MetaFeatureService::ConfigOf(PlayerGameState state) const
{
    static const Json none;
    for (const Json& config : m_config)
        if (config["game_state"].Int() == int(state))
            return config;
    return none;
}

int32_t MetaFeatureService::GetAllowedPanelsByState(PlayerGameState state) const
{
    return ConfigOf(state)["allowed_panels"].Int();
}

std::vector<MetaFeatures> MetaFeatureService::GetGameStatePanelPriorities(PlayerGameState state) const
{
    std::multimap<int, MetaFeatures> order; // equal ones keep their listed order
    for (const Json& entry : ConfigOf(state)["meta_priorities"])
        if (const int feature = entry["meta"].Int(-1);
            feature >= 0 && feature <= int(MetaFeatures::BattlePass))
            order.emplace(entry["priority"].Int(), MetaFeatures(feature));
    std::vector<MetaFeatures> features;
    for (const auto& [priority, feature] : order)
        features.push_back(feature);
    return features;
}

}
