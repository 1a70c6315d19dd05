#pragma once

#include "rummy/models/RummyTableFilterData.h"

#include "engine/data/Json.h"

namespace rummy {

// An action in a match that earns items of the running topical event.
struct RummyTopicalEvent {
    enum class TopicalEventId : int32_t { NONE, PICK_UP, STARS, KNOCK, GIN };

    TopicalEventId m_id = TopicalEventId::NONE;
    int32_t m_value = 0;
    int32_t m_itemsReward = 0;
};

// What the tables that pass a filter earn for the running topical event.
struct RummyTopicalLobbyDefilterData {
    static std::vector<RummyTopicalLobbyDefilterData> ParseTopicalDefilterData(const Json& filters);

    std::shared_ptr<RummyTableFilterData> m_tableFilterData;
    float m_amount = 0;
    std::vector<RummyTopicalEvent> m_topicalEvents;
};

}
