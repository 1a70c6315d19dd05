#include "dormant/common/popups/ScreenBase.h"

#include "common/base/FindDeepChild.h"
#include "common/services/AndroidBackButtonListener.h"
#include "dormant/common/popups/ScreensManager.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"

namespace common {

REGISTER_COMPONENT(ScreenBase, CloseButtonClicked)

void ScreenBase::OnFirstFrame()
{
    const auto close = FindDeepChild(Object(), "CloseButton");
    if (const auto button = close ? close->Get<ui::Button>() : nullptr)
        button->OnClick.Add(this, &ScreenBase::CloseButtonClicked);
}

void ScreenBase::OnDisabled()
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->backButtonClicked.Remove(this, &ScreenBase::OnBackButtonClicked);
}

void ScreenBase::Show(ScreensManager* manager, ScreenClosedDelegate close_delegate)
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->backButtonClicked.Add(this, &ScreenBase::OnBackButtonClicked);
    m_manager = manager;
    m_close_delegate = std::move(close_delegate);
    Object()->SetActive(true);
}

void ScreenBase::Close()
{
    if (const auto closed = std::exchange(m_close_delegate, {}))
        engine::Guarded(&typeid(*this), "close delegate", closed);
    Object()->SetActive(false);
}

}
