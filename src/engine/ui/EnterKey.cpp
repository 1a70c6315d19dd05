#include "engine/ui/EnterKey.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Input.h"

namespace engine::ui {

REGISTER_COMPONENT(EnterKey, m_button)

namespace {

bool IsInReach(const Ref<Button>& button)
{
    return button && button->Object()->IsShown() &&
           NearestWith<ClickReceiver>(TopmostAt(Spot(button->Object()).screen)) == button->Object();
}

}

void EnterKey::OnEnabled()
{
    m_isInReach = false;
    m_inReachSince = Clock::RealNow();
    if (const auto input = Input::Instance())
        input->OnEnter.Add(this, &EnterKey::Press);
}

void EnterKey::OnFrame()
{
    const uint64_t changes = World::Current().Changes();
    if (std::exchange(m_seenChanges, changes) != changes && !std::exchange(m_isInReach, IsInReach(m_button)))
        m_inReachSince = Clock::RealNow();
}

void EnterKey::OnDisabled()
{
    if (const auto input = Input::Instance())
        input->OnEnter.Remove(this, &EnterKey::Press);
}

void EnterKey::Press()
{
    if (IsInReach(m_button) && Input::Instance()->PressByKey(m_button->Object(), m_inReachSince))
        m_button->Click();
}

void EnterKey::PressIfInReach(const Ref<Button>& button)
{
    if (IsInReach(button) && Input::Instance()->PressByKey(button->Object()))
        button->Click();
}

}
