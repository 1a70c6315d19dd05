/*
 * Opens and closes a screen. Show registers for the back button, stores the manager and the close
 * delegate and activates the object. Close calls the delegate and deactivates the object, and
 * OnDisabled takes back the registration.
 */
#include "common/views/ScreenBase.h"

#include "common/controllers/AndroidBackButtonListener.h"
#include "common/controllers/ScreensManager.h"
#include "common/utils/FindDeepChild.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"

namespace common::views {

using controllers::AndroidBackButtonListener;

REGISTER_COMPONENT(ScreenBase)

void ScreenBase::Describe(engine::Members<ScreenBase>& members)
{
    members.Operation("CloseButtonClicked", &ScreenBase::CloseButtonClicked);
}

void ScreenBase::OnFirstFrame()
{
    const auto close = FindDeepChild(Object(), "CloseButton");
    // A screen without such a child, or whose child has no button, gets no click handler.
    if (const auto button = close ? close->Get<engine::ui::Button>() : nullptr)
        button->OnClick.Add(this, &ScreenBase::CloseButtonClicked);
}

void ScreenBase::OnDisabled()
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->backButtonClicked.Remove(this, &ScreenBase::OnBackButtonClicked);
}

void ScreenBase::Show(controllers::ScreensManager* manager, ScreenClosedDelegate close_delegate)
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->backButtonClicked.Add(this, &ScreenBase::OnBackButtonClicked);
    m_manager = manager;
    m_close_delegate = std::move(close_delegate);
    Object()->SetActive(true);
}

void ScreenBase::Close()
{
    // The delegate is taken out of the field before it is called, so a second Close, even from
    // inside the delegate, doesn't call it again.
    if (const auto closed = std::exchange(m_close_delegate, {}))
        engine::Guarded(&typeid(*this), "close delegate", closed);
    Object()->SetActive(false);
}

}
