/*
 * Answers how many panels a game state may show and in which order, from settings that the
 * constructor reads once. Both questions first ask IsConfigured, which chooses between the
 * settings and the built-in behaviour.
 */
#include "cardGames/services/MetaFeatureService.h"

#include "common/services/LocalDataController.h"

#include <map>

namespace cardGames {

namespace {

constexpr int panelsAtTable = 4;
constexpr int panelsInResults = 5;

}

MetaFeatureService::MetaFeatureService()
{
    if (const auto settings = LocalDataController::Instance())
        m_config = settings->GetSerializedObject("MetaFeaturesViewConfig")["meta_panel_config"];
}

const Json& MetaFeatureService::ConfigOf(PlayerGameState state) const
{
    // Static, because the method returns a reference that must stay valid after the call.
    static const Json none;
    for (const Json& config : m_config)
        if (config["game_state"].Int() == int(state))
            return config;
    return none;
}

bool MetaFeatureService::IsConfigured(PlayerGameState state) const
{
    // Only the results need an entry of their own. A lobby without one still counts as configured
    // as soon as the settings are a list.
    return m_config.IsArray() && (state != PlayerGameState::EndGame || ConfigOf(state));
}

int32_t MetaFeatureService::GetAllowedPanelsByState(PlayerGameState state) const
{
    if (IsConfigured(state))
        return ConfigOf(state)["allowed_panels"].Int();
    // The lobby gets the number of the results here, 5.
    return state == PlayerGameState::InGame ? panelsAtTable : panelsInResults;
}

std::optional<std::vector<int>> MetaFeatureService::GetGameStatePanelPriorities(PlayerGameState state) const
{
    if (!IsConfigured(state))
        return std::nullopt;
    // Lower priorities come first. Panels 7, 8 and 9 with priorities 2, 1 and 2 give 8, 7, 9.
    std::multimap<int, int> order; // equal ones keep their listed order
    for (const Json& entry : ConfigOf(state)["meta_priorities"])
        order.emplace(entry["priority"].Int(), entry["meta"].Int(-1));
    std::vector<int> numbers;
    for (const auto& [priority, number] : order)
        numbers.push_back(number);
    return numbers;
}

}
