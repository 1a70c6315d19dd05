// The offers and the banner that advertise the contest with the largest pool. docs/contests.md lists the
// nodes of their content.
#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"
#include "rummy/marketing/RummyIMSOpenTablePopup.h"

namespace cardGames {
class LeaderBoardPrefab;
}

namespace rummy {

class BestPrizeContestView;

// The template "CO".
class IMSBestPrizeContestPopup final : public IMSPopup {
    COMPONENT(IMSBestPrizeContestPopup)

protected:
    void InstantiatePrefab() override;
};

// The template "CLB". It adds the leaderboard, the player's place in it, and tables to play at.
class IMSContestLeaderBoardPopup final : public RummyIMSOpenTablePopup {
    COMPONENT(IMSContestLeaderBoardPopup)

protected:
    void InstantiatePrefab() override;

private:
    void RequestLeaderboard();
    void InitContestRelatedData();

    TemplatePointer m_avatar;
    TemplatePointer m_leaderBoard;
    Ref<BestPrizeContestView> m_contest;
    Ref<LeaderBoardPrefab> m_leaderBoardView;
};

// The banner template "BCO".
class IMSBestPrizeContestInjector final : public IMSBannerInjector {
    void BannerInject() override;
};

}
