#pragma once

#include "cardGames/topicals/TopicalModel.h"

#include "engine/scene/Template.h"

namespace rummy {

// One event in a match that brings points, with its points.
class TopicalEventListItem final : public Component {
    COMPONENT(TopicalEventListItem)

public:
    void Init(const TopicalEventData& topicalEvent);

private:
    Ref<ui::LabelBase> m_eventTitle;
    Ref<ui::LabelBase> m_eventAmount;
    Ref<ui::Image> m_eventImage;
};

// All of them, the smallest first.
class TopicalEventList final : public Component {
    COMPONENT(TopicalEventList)

public:
    void Show(std::vector<TopicalEventData> events);

private:
    TemplatePointer m_eventListItemPrefab;
};

}
