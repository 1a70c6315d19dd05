#include "cardGames/contests/ContestWinPopup.h"

#include "cardGames/contests/ContestSounds.h"
#include "cardGames/contests/ContestsController.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "foundation/Wording.h"

#include "engine/motion/Animator.h"

namespace cardGames {

REGISTER_COMPONENT(ContestWinPopup, m_flight_source, m_trophies, m_rank, m_prize_text, m_claim_button,
                   m_waiting, BT_ClickToContinueClicked, StartClaimProcess, Trigger_Play_Sound)

namespace {

const PrizeFlight flight{1.5F, 3, 1, 0.5F, {{-0.2F, 0}, {0.8F, 0.4F}}};

}

void ContestWinPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (!m_isClaiming)
        StartClaimProcess();
}

void ContestWinPopup::OnBackButtonClicked()
{
    if (m_claim_button->Object()->IsActive() && m_claim_button->IsInteractable())
        BT_ClickToContinueClicked();
}

void ContestWinPopup::StartClaimProcess()
{
    const auto& prizes = ContestsController::Instance()->ToClaimContests();
    if (!prizes.empty())
        return SetGraphicsAndPlayAnim(prizes.front().m_contest_rank, prizes.front().m_contest_coins_prize);
    HideThis();
    m_manager->ShowMessagePopup("This prize can no longer be collected.",
                                PopupManager::AddMode::ShowAndRemove);
}

void ContestWinPopup::SetGraphicsAndPlayAnim(int rank, int64_t coins_prize)
{
    const size_t trophy = rank >= 1 && rank <= 3 ? size_t(rank) - 1 : m_trophies.size() - 1;
    for (size_t i = 0; i < m_trophies.size(); ++i)
        m_trophies[i]->SetActive(i == trophy);
    m_rank->SetText(GetPrefix(rank) + " place");
    m_prize_text->SetText(wording::Coins(coins_prize));
    m_claim_button->Object()->SetActive(true);
    m_claim_button->SetInteractable(true);
    m_waiting->SetActive(false);
    Get<motion::Animator>()->Play(rank <= 3 ? "Win_1_3" : "Win_ITM");
}

std::string ContestWinPopup::GetPrefix(int place)
{
    const int last = place % 100 / 10 == 1 ? 0 : place % 10;
    return std::to_string(place) + (last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th");
}

void ContestWinPopup::Trigger_Play_Sound(const std::string& soundName)
{
    if (soundName == "BigWin")
        ContestSounds::Trigger_BigWing();
    else if (soundName == "SmallWin")
        ContestSounds::Trigger_SmallWin();
}

void ContestWinPopup::BT_ClickToContinueClicked()
{
    const auto controller = ContestsController::Instance();
    if (controller->ToClaimContests().empty())
        return HideThis();
    m_isClaiming = true;
    m_claim_button->SetInteractable(false);
    m_waiting->SetActive(true);
    controller->ClaimContest({this, &ContestWinPopup::OnClaimCompleted});
}

void ContestWinPopup::OnClaimCompleted(const std::optional<BalanceHold>& credited)
{
    m_claim_button->Object()->SetActive(false);
    if (credited)
        return flight.Fly(m_flight_source, *credited, {this, &ContestWinPopup::TrailCompleted});
    m_isClaiming = false;
    HideThis();
    m_manager->ShowMessagePopup("This prize can no longer be collected.",
                                PopupManager::AddMode::ShowAndRemove);
}

void ContestWinPopup::TrailCompleted()
{
    m_isClaiming = false;
    if (ContestsController::Instance()->ToClaimContests().empty())
        return HideThis();
    Get<motion::Animator>()->Play("Exit"); // presents the next prize at its end
}

}
