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
    // These apply from the next Init. The first is an additional listener for each click, and the second the
    // only listener for its completion.
    void SetClickDelegates(SocialClickDelegate onStartDelegate, SocialClickDelegate onEndDelegate);
    Ref<SharerBase> GetSharerByChannel(SocialBase::ChannelOptions channel) const;
    bool IsSharingAvailable() const;

private:
    std::vector<Ref<SharerBase>> m_sharers;
    std::vector<SocialClickDelegate> m_onStartClick;
    SocialClickDelegate m_onEndClick;
};

}
