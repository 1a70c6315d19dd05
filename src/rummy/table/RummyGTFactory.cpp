/*
 * Finds the animation view on its own object and the hand view below it, and keeps each once
 * found, so that only a failed search is repeated.
 */
#include "rummy/table/RummyGTFactory.h"

#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

REGISTER_COMPONENT(RummyGTFactory)

Ref<BaseTableAnimationView> RummyGTFactory::GetAnimationView()
{
    if (!m_baseTableAnimationViewObj)
        m_baseTableAnimationViewObj = Get<BaseTableAnimationView>();
    return m_baseTableAnimationViewObj;
}

Ref<BaseHandView> RummyGTFactory::GetHandView()
{
    if (!m_baseHandViewObj)
        m_baseHandViewObj = Object()->GetBelow<BaseHandView>(true);
    return m_baseHandViewObj;
}

}
