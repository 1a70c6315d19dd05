/*
 * Builds the list of match events with their points, from a fresh set of items at each call of
 * Show.
 */
#include "rummy/topicals/TopicalEventList.h"

#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(TopicalEventListItem, m_eventTitle, m_eventAmount, m_eventImage)
REGISTER_COMPONENT(TopicalEventList, m_eventListItemPrefab)

void TopicalEventListItem::Init(const TopicalEventData& topicalEvent)
{
    m_eventTitle->SetText(topicalEvent.ToString());
    m_eventAmount->SetText(std::to_string(topicalEvent.value));
    m_eventImage->SetSprite(NewTopicalsController::Instance()->GetSmallIcon());
}

void TopicalEventList::Show(std::vector<TopicalEventData> events)
{
    for (const auto& former : Object()->Children())
        former->Destroy();
    // The list is a copy, so the caller's order is untouched. Events of equal value keep their
    // order: 10, 5, 5 becomes 5, 5, 10 with the earlier 5 first.
    std::ranges::stable_sort(events, {}, &TopicalEventData::value);
    for (const TopicalEventData& each : events)
        m_eventListItemPrefab->Make<TopicalEventListItem>(Object())->Init(each);
}

}
