/*
 * Brings a stage into view on a scrolling list, either at once or by a ride from the far end, and
 * moves the list by arrow steps.
 */
#include "cardGames/quests/QuestStepPositionOnScroll.h"

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace cardGames {

REGISTER_COMPONENT(QuestStepPositionOnScroll, m_stepPositions, m_shouldStartAtTheEnd, OnScrollRightArrow,
                   OnScrollLeftArrow)

void QuestStepPositionOnScroll::ShowStage(int index)
{
    // The cast makes a negative index huge, so one comparison rejects both ends.
    if (size_t(index) >= m_stepPositions.size())
        return;
    const auto list = Get<ui::ScrollView>();
    ui::Layout::Update(*Object()); // The content has just been filled.
    const float place = m_stepPositions[size_t(index)];
    list->SetHorizontalPosition(m_shouldStartAtTheEnd ? 1 : place);
    if (m_shouldStartAtTheEnd)
        motion::Scroll(list, motion::Axis::X, place, 1.5).Delay(2);
}

void QuestStepPositionOnScroll::Scroll(float distance)
{
    const auto list = Get<ui::ScrollView>();
    // From 0.95 a step of 0.1 stops at 1.
    list->SetHorizontalPosition(std::clamp(list->HorizontalPosition() + distance, 0.0F, 1.0F));
}

}
