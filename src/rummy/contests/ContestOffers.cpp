/*
 * Fills the marketing popups and the banner for the contest with the best prize by adding a
 * BestPrizeContestView to their loaded content. Both popups first check that a contest is running
 * and otherwise hide. The leaderboard popup also fills the player's rank and score, once from the
 * data at hand and again when the requested leaderboard arrives.
 */
#include "rummy/contests/ContestOffers.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/contests/ContestRowLeaderboardView.h"
#include "cardGames/contests/ContestsController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "foundation/Wording.h"
#include "rummy/contests/BestPrizeContestView.h"
#include "rummy/contests/ContestPanelPages.h"

namespace rummy {

REGISTER_COMPONENT(IMSBestPrizeContestPopup)
REGISTER_COMPONENT(IMSContestLeaderBoardPopup, m_avatar, m_leaderBoard)

namespace {

bool IsAnyContestRunning()
{
    if (!ContestsController::Instance()->contests.OngoingContests().empty())
        return true;
    Log("No contest runs that a banner could show");
    return false;
}

}

void IMSBestPrizeContestPopup::InstantiatePrefab()
{
    // This comes before the base call, so that without a contest no content is created at all.
    if (!IsAnyContestRunning()) {
        HideWhenInFront();
        return;
    }
    IMSPopup::InstantiatePrefab();
    m_prefabInstance->Add<BestPrizeContestView>();
    WireButton(FindDeepChild(m_prefabInstance, "actionBtn"),
               [this] { IMSController::Instance()->ExecuteAction(m_iZone, 0); });
}

// --- with the leaderboard

void IMSContestLeaderBoardPopup::InstantiatePrefab()
{
    if (!IsAnyContestRunning()) {
        HideWhenInFront();
        return;
    }
    RummyIMSOpenTablePopup::InstantiatePrefab();
    WireButton(FindDeepChild(m_prefabInstance, "actionBtn"),
               [this] { IMSController::Instance()->ExecuteAction(m_iZone, 0); });
    if (const auto place = FindDeepChild(m_prefabInstance, "Avatar Placeholder"))
        m_avatar->Make(place)->GetBelow<MAvatarView>()->SetAvatarModel(MAvatarController::PlayerAvatar());
    // A layout without this node leaves m_leaderBoardView null, which InitContestRelatedData
    // checks for.
    if (const auto place = FindDeepChild(m_prefabInstance, "Leaderboard Placeholder"))
        m_leaderBoardView = m_leaderBoard->Make(place)->Get<LeaderBoardPrefab>();
    m_contest = m_prefabInstance->Add<BestPrizeContestView>();
    m_contest->timerTextAtEnd = "Calculating results";
    m_contest->OnContestChanged.Add(this, &IMSContestLeaderBoardPopup::RequestLeaderboard);
    RequestLeaderboard();
}

void IMSContestLeaderBoardPopup::RequestLeaderboard()
{
    // Shows what is already known, so the popup is not blank while the request runs. The same
    // method is the callback and fills everything again.
    InitContestRelatedData();
    ContestsController::Instance()->RequestLeaderboard(
        m_contest->TheContest(), {this, &IMSContestLeaderBoardPopup::InitContestRelatedData});
}

void IMSContestLeaderBoardPopup::InitContestRelatedData()
{
    const Contest& contest = *m_contest->TheContest();
    if (m_leaderBoardView)
        m_leaderBoardView->SetView(contest);
    // Without a leaderboard the list is empty, and the rank comes from the contest itself. The
    // copy has to outlive the iterator into it.
    const Contest::Players players = contest.ContestPlayers().value_or(Contest::Players());
    const auto own = std::ranges::find(players, true, &ContestPlayer::isMe);
    const bool isListed = own != players.end(); // The list may hold only the best players.
    const int rank = isListed ? own->rank : contest.rank;
    SetDeepActive(m_prefabInstance, "PlayToJoinText", rank == 0);
    SetDeepText(m_prefabInstance, {"PlayToJoinText"}, HowToEnter(contest));
    SetDeepText(m_prefabInstance, {"PlayerRank"}, rank == 0 ? "–" : std::to_string(rank));
    // The points are known from the list alone. A player at rank 250 who is not listed sees "250"
    // and a dash, and one without a rank sees "0".
    SetDeepText(m_prefabInstance, {"PlayerScore"},
                isListed    ? wording::Amount(own->points)
                : rank == 0 ? "0"
                            : "–");
}

// --- the banner

void IMSBestPrizeContestInjector::BannerInject()
{
    m_loadedAsset->Add<BestPrizeContestView>();
}

}
