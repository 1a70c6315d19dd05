#include "common/social/SocialSharerViewBase.h"

#include "engine/scene/Members.h"
#include "engine/ui/Button.h"

namespace common {

REGISTER_COMPONENT(SocialSharerViewBase, sharers)

void SocialSharerViewBase::Init(const std::string& userID, const std::string& refCode)
{
    const auto tellAll = [listeners = OnStartClick] {
        for (const auto& listener : listeners)
            listener();
    };
    for (const auto& sharer : sharers)
        sharer->Config(userID, tellAll, OnEndClick, refCode);
}

void SocialSharerViewBase::SetClickDelegates(SocialClickDelegate onStartDelegate,
                                             SocialClickDelegate onEndDelegate)
{
    if (onStartDelegate)
        OnStartClick.push_back(std::move(onStartDelegate));
    OnEndClick = std::move(onEndDelegate);
}

Ref<SharerBase> SocialSharerViewBase::GetSharerByChannel(SocialBase::ChannelOptions channel) const
{
    const auto found =
        std::ranges::find_if(sharers, [&](const auto& sharer) { return sharer->socialChannel() == channel; });
    return found == sharers.end() ? nullptr : *found;
}

bool SocialSharerViewBase::IsSharingAvailable() const
{
    return std::ranges::any_of(sharers, [](const auto& sharer) {
        const auto button = sharer->Object()->template GetBelow<ui::Button>(true);
        return button && button->IsInteractable();
    });
}

}
