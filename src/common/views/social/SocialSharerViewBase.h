#pragma once

#include "common/views/social/SharerBase.h"

#include <vector>

namespace common::views::social {

// A strip of buttons that share, one for each channel.
class SocialSharerViewBase final : public engine::Component {
    COMPONENT(SocialSharerViewBase)

public:
    using SocialClickDelegate = SocialBase::SocialClickDelegate;

    void Init(const std::string& userID, const std::string& refCode);
    // For the next Init: one more that hears of each click, and the only one that hears of its end.
    void SetClickDelegates(SocialClickDelegate onStartDelegate, SocialClickDelegate onEndDelegate);
    engine::Ref<SharerBase> GetSharerByChannel(SocialBase::ChannelOptions channel) const;
    bool IsSharingAvailable() const;

private:
    std::vector<engine::Ref<SharerBase>> sharers;
    std::vector<SocialClickDelegate> OnStartClick;
    SocialClickDelegate OnEndClick;
};

}
