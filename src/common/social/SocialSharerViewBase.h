#pragma once

#include "common/social/SharerBase.h"

#include <vector>

namespace common {

// A strip of buttons that share, one for each channel.
class SocialSharerViewBase final : public Component {
    COMPONENT(SocialSharerViewBase)

public:
    using SocialClickDelegate = SocialBase::SocialClickDelegate;

    void Init(const std::string& userID, const std::string& refCode);
    // For the next Init: one more that hears of each click, and the only one that hears of its end.
    void SetClickDelegates(SocialClickDelegate onStartDelegate, SocialClickDelegate onEndDelegate);
    Ref<SharerBase> GetSharerByChannel(SocialBase::ChannelOptions channel) const;
    bool IsSharingAvailable() const;

private:
    std::vector<Ref<SharerBase>> sharers;
    std::vector<SocialClickDelegate> OnStartClick;
    SocialClickDelegate OnEndClick;
};

}
