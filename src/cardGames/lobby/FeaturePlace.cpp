/*
 * Fills the place once, on creation, so a view registered later doesn't appear in it.
 */
#include "cardGames/lobby/FeaturePlace.h"

namespace cardGames {

REGISTER_COMPONENT(FeaturePlace, m_of)

void FeaturePlace::OnCreated()
{
    if (const TemplatePointer* view = views.Find(m_of))
        (*view)->Make(Object());
}

}
