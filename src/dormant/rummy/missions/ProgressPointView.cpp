/*
 * Shows one challenge's prize and value on a progress bar, and decides whether the point already
 * looks complete. Init stores the callback that OnCollect runs later, so it must come before the
 * first click.
 */
#include "dormant/rummy/missions/ProgressPointView.h"

#include "cardGames/missions/MissionController.h"
#include "dormant/cardGames/social/CardGamesPlayWithFriendsController.h"
#include "rummy/missions/ChallengeView.h"

namespace rummy {

REGISTER_COMPONENT(ProgressPointView, m_coinsText, m_goodsHolder, m_pointText, m_completeSign,
                   m_collectButton, OnCollect)

void ProgressPointView::Init(const Challenge& challenge, int challengeIndex, const std::string& pointValue,
                             Callback<> collectClicked)
{
    m_collectClicked = std::move(collectClicked);
    ChallengeView::ShowPrize(*challenge.goodsList, m_coinsText, m_goodsHolder);
    m_pointText->SetText(pointValue);

    const auto friends = CardGamesPlayWithFriendsController::Instance();
    // With an index of 2 already shown, points 0 and 1 pass and point 2 does not. Without the
    // friends controller no point is marked here.
    const bool isShown = friends && challengeIndex < friends->AlreadyShownChallengeIndex();
    const bool isReached = challenge.progress == challenge.TotalProgress() ||
                           MissionController::IsChallengeFinished(challenge.status);
    if (isShown && isReached)
        MarkAsComplete(challenge.status == ChallengeStatus::Awarded);
}

void ProgressPointView::MarkAsComplete(bool isAwarded)
{
    // The sign and the button exclude each other.
    m_completeSign->SetActive(isAwarded);
    m_collectButton->SetActive(!isAwarded);
}

}
