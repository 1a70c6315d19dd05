/*
 * Passes one set of user data and click handlers to the sharers of the strip, and looks sharers up
 * for callers. Start listeners accumulate, while the end listener is replaced.
 */
#include "common/social/SocialSharerViewBase.h"

#include "engine/scene/Members.h"
#include "engine/ui/Button.h"

namespace common {

REGISTER_COMPONENT(SocialSharerViewBase, m_sharers)

void SocialSharerViewBase::Init(const std::string& userID, const std::string& refCode)
{
    // The lambda owns a copy of the list, so a listener that adds another one doesn't disturb this
    // loop.
    const auto tellAll = [listeners = m_onStartClick] {
        for (const auto& listener : listeners)
            listener();
    };
    for (const auto& sharer : m_sharers)
        sharer->Config(userID, tellAll, m_onEndClick, refCode);
}

void SocialSharerViewBase::SetClickDelegates(SocialClickDelegate onStartDelegate,
                                             SocialClickDelegate onEndDelegate)
{
    if (onStartDelegate)
        m_onStartClick.push_back(std::move(onStartDelegate));
    // An empty delegate clears the earlier end listener, whereas an empty start delegate is
    // ignored.
    m_onEndClick = std::move(onEndDelegate);
}

Ref<SharerBase> SocialSharerViewBase::GetSharerByChannel(SocialBase::ChannelOptions channel) const
{
    const auto found = std::ranges::find_if(
        m_sharers, [&](const auto& sharer) { return sharer->SocialChannel() == channel; });
    return found == m_sharers.end() ? nullptr : *found;
}

bool SocialSharerViewBase::IsSharingAvailable() const
{
    // One usable button is enough. A sharer without a button doesn't count.
    return std::ranges::any_of(m_sharers, [](const auto& sharer) {
        const auto button = sharer->Object()->template GetBelow<ui::Button>(true);
        return button && button->IsInteractable();
    });
}

}
