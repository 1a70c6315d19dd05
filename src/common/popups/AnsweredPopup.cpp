#include "common/popups/AnsweredPopup.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(AnsweredPopup, m_rectTransform)

void AnsweredPopup::OnCreated()
{
    PopupBase::OnCreated();
    if (!m_rectTransform)
        m_rectTransform = Object();
}

void AnsweredPopup::Show(PopupManager* manager)
{
    m_isClicking = false;
    PopupBase::Show(manager);
}

void AnsweredPopup::SetHeight(float height)
{
    m_rectTransform->SetSizeDelta({m_rectTransform->SizeDelta().x, height});
}

void AnsweredPopup::Answer(const Action& action)
{
    if (m_isClicking)
        return;
    m_isClicking = true;
    if (action)
        engine::Guarded(&typeid(*this), "popup action", action);
    if (isOverPopups)
        return;
    // The action may have opened another popup in front of this one, which can then be answered again.
    m_isClicking = IsInFront();
    HideThis();
}

}
