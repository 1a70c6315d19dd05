/*
 * Presents the player's unclaimed prizes one at a time and claims each on request.
 * StartClaimProcess shows the first prize of the controller's list, OnContinue claims it, and
 * OnClaimCompleted starts the flight of the reward. TrailCompleted then closes the popup or plays
 * the exit clip, which leads back to StartClaimProcess. This relies on a claimed contest leaving
 * the list, or the same prize would come up again.
 */
#include "cardGames/contests/ContestWinPopup.h"

#include "cardGames/contests/ContestSounds.h"
#include "cardGames/contests/ContestsController.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/goods/GoodsText.h"
#include "foundation/Wording.h"

#include "engine/motion/Animator.h"

namespace cardGames {

REGISTER_COMPONENT(ContestWinPopup, m_flightSource, m_trophies, m_rank, m_prizeText, m_claimButton, m_waiting,
                   OnContinue, StartClaimProcess, PlaySound)

namespace {

const PrizeFlight flight{1.5F, 3, 1, 0.5F, {{-0.2F, 0}, {0.8F, 0.4F}}};

}

void ContestWinPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // Showing the popup again during a claim must not replace the prize that is being claimed.
    if (!m_isClaiming)
        StartClaimProcess();
}

void ContestWinPopup::StartClaimProcess()
{
    const auto prizes = ContestsController::Instance()->ToClaimContests();
    if (!prizes.empty()) {
        // Remembered so that the claim is for the prize on show, even if the list changes in the
        // meantime.
        m_contest = prizes.front().contestId;
        return SetGraphicsAndPlayAnim(prizes.front().contestRank, prizes.front().contestCoinsPrize);
    }
    HideWhenInFront();
    m_manager->ShowMessagePopup("This prize can't be collected now.", PopupManager::AddMode::ShowAndRemove);
}

void ContestWinPopup::SetGraphicsAndPlayAnim(int rank, int64_t coinsPrize)
{
    // Ranks 1 to 3 have their own trophy, so rank 2 takes index 1. Any other rank, such as 7,
    // takes the last one.
    const size_t trophy = rank >= 1 && rank <= 3 ? size_t(rank) - 1 : m_trophies.size() - 1;
    for (size_t i = 0; i < m_trophies.size(); ++i)
        m_trophies[i]->SetActive(i == trophy);
    std::string place = wording::Place(rank);
    // The cast is needed because toupper is undefined for negative values, which a plain char can
    // have.
    place[0] = char(std::toupper(static_cast<unsigned char>(place[0])));
    m_rank->SetText(place + " place");
    m_prizeText->SetText(wording::Coins(coinsPrize));
    // The previous claim has disabled and hidden the button, so each prize has to bring it back.
    m_claimButton->Object()->SetActive(true);
    m_claimButton->SetInteractable(true);
    m_waiting->SetActive(false);
    Get<motion::Animator>()->Play(rank <= 3 ? "Win_1_3" : "Win_ITM");
}

void ContestWinPopup::PlaySound(const std::string& soundName)
{
    // The names come from the animation clip, and one that is not listed here plays nothing.
    if (soundName == "BigWin")
        ContestSounds::triggerBigWing();
    else if (soundName == "SmallWin")
        ContestSounds::triggerSmallWin();
}

bool ContestWinPopup::IsStillThere() const
{
    const auto prizes = ContestsController::Instance()->ToClaimContests();
    return std::ranges::find(prizes, m_contest, &ClaimContestData::contestId) != prizes.end();
}

void ContestWinPopup::OnContinue()
{
    // The prize may have left the list since it was shown. Then the popup closes without sending a
    // claim.
    if (!IsStillThere())
        return HideThis();
    // Set before the request goes out, so that it already holds if the answer comes at once.
    // Disabling the button keeps a second press from claiming twice.
    m_isClaiming = true;
    m_claimButton->SetInteractable(false);
    m_waiting->SetActive(true);
    ContestsController::Instance()->ClaimContest(m_contest, {this, &ContestWinPopup::OnClaimCompleted});
}

// A message may lie over this popup by now.
void ContestWinPopup::OnClaimCompleted(const Outcome<BalanceHold>& credited)
{
    m_claimButton->Object()->SetActive(false);
    const std::any won = credited ? credited->OtherGoods() : std::any();
    // The cast gives null if the claim failed or brought no such goods, and then the text with the
    // coins stays. The pointer leads into the local value, which must therefore outlive its use
    // here.
    if (const auto* goods = std::any_cast<GoodsPointer>(&won); goods && (*goods)->HasNonCoinsItems())
        m_prizeText->SetText(GoodsText::Everything(**goods)); // The list of prizes has named only the coins.
    // The next step waits for the flight to end. Until then the popup still counts as claiming.
    if (credited)
        return flight.Fly(m_flightSource, *credited, {this, &ContestWinPopup::TrailCompleted});
    HideWhenInFront();
    m_manager->ShowFailure(credited, "This prize can't be collected now.",
                           PopupManager::AddMode::ShowAndRemove);
}

void ContestWinPopup::TrailCompleted()
{
    if (ContestsController::Instance()->ToClaimContests().empty()) {
        HideWhenInFront();
        return;
    }
    // Cleared before the next prize comes up, as that one has not been claimed yet.
    m_isClaiming = false;
    Get<motion::Animator>()->Play("Exit"); // presents the next prize at its end
}

}
