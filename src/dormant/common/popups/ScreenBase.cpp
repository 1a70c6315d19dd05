/*
 * Connects a screen to its close button, the back button and the manager that shows it. Show
 * subscribes to the back button and stores the delegate before it activates the object. Close runs
 * the delegate and deactivates the object, and OnDisabled drops the subscription. OnClose and
 * OnBack do nothing here, so derived screens decide what the buttons do.
 */
#include "dormant/common/popups/ScreenBase.h"

#include "common/base/FindDeepChild.h"
#include "common/services/AndroidBackButtonListener.h"
#include "dormant/common/popups/ScreensManager.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"

namespace common {

REGISTER_COMPONENT(ScreenBase, OnClose)

void ScreenBase::OnFirstFrame()
{
    const auto close = FindDeepChild(Object(), "CloseButton");
    if (const auto button = close ? close->Get<ui::Button>() : nullptr)
        button->OnClick.Add(this, &ScreenBase::OnClose);
}

void ScreenBase::OnDisabled()
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->BackButtonClicked.Remove(this, &ScreenBase::OnBack);
}

void ScreenBase::Show(ScreensManager* manager, ScreenClosedDelegate closeDelegate)
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->BackButtonClicked.Add(this, &ScreenBase::OnBack);
    m_manager = manager;
    m_closeDelegate = std::move(closeDelegate);
    Object()->SetActive(true);
}

void ScreenBase::Close()
{
    // The exchange empties the member before the call, so the delegate runs at most once per Show,
    // even if it calls Close itself.
    if (const auto closed = std::exchange(m_closeDelegate, {}))
        engine::Guarded(&typeid(*this), "close delegate", closed);
    Object()->SetActive(false);
}

}
