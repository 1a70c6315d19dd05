#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"

namespace cardGames {

struct Quest;

// Fills the banner of a quest, which the zone's first child opens. The banner hides while there is none.
class CardGamesIMSQuestBannerInjector final : public IMSBannerInjector {
    void BannerInject() override;
    void OnClick(int index) override;
    void OnBannerEnable() override { UpdateView(); }

    void UpdateView();
    void Fill();
    ZonePointer FirstChild() const;

    float m_initialProgressPos = 0;
    std::shared_ptr<Quest> m_quest;
    Routine m_countdown;
};

}
