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
    isClicking = false;
    PopupBase::Show(manager);
}

void AnsweredPopup::SetHeight(float height)
{
    m_rectTransform->SetSizeDelta({m_rectTransform->SizeDelta().x, height});
}

void AnsweredPopup::Answer(const Action& action)
{
    if (isClicking)
        return;
    isClicking = true;
    if (action)
        engine::Guarded(&typeid(*this), "popup action", action);
    if (m_isOverPopups)
        return;
    // The action may have opened another popup in front of this one, which can then be answered again.
    isClicking = IsInFront();
    HideThis();
}

}
