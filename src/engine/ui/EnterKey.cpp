#include "engine/ui/EnterKey.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/scene/PerRun.h"
#include "engine/ui/Button.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Hand.h"
#include "engine/ui/Input.h"

namespace engine::ui {

REGISTER_COMPONENT(EnterKey, m_button)

void EnterKey::OnEnabled()
{
    m_shownAt = Clock::RealNow();
    if (const auto input = Input::Instance())
        input->OnEnter.Add(this, &EnterKey::Press);
}

// Whoever hurries something with the key has not seen yet what it would press now.
void EnterKey::Press()
{
    constexpr double pause = 0.5;
    constexpr double patience = 1.5;
    const bool isSeen = Clock::RealNow() - m_shownAt >= patience;
    if (isSeen || Input::Instance()->EnterPause() >= pause)
        PressIfInReach(m_button);
}

void EnterKey::OnDisabled()
{
    if (const auto input = Input::Instance())
        input->OnEnter.Remove(this, &EnterKey::Press);
}

void EnterKey::PressIfInReach(const Ref<Button>& button)
{
    if (!button || !button->Object()->IsShown())
        return;
    static PerRun<Hand> hand; // Two quick presses must not answer a question that only the first has brought.
    if (NearestWith<ClickReceiver>(TopmostAt(Spot(button->Object()).screen)) == button->Object() &&
        hand->Press(button->Object(), {}, Clock::RealNow()))
        button->Click();
}

}
