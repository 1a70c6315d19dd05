#include "cardGames/rewards/RedeemCodePopup.h"

#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "common/popups/PopupManager.h"
#include "engine/core/PerRun.h"
#include "engine/ui/InputField.h"

namespace cardGames {

REGISTER_COMPONENT(RedeemCodePopup, m_codeText, m_redeemBtn, m_statusText, OnTextChanged, OnRedeem)

namespace {

constexpr int allowedFailures = 4;
constexpr double lockSeconds = 10 * 60;

struct Failures {
    int count = 0;
    double lastTime = 0;

    // They are forgotten when the lock's time has passed since the last one.
    int Recent() const { return Clock::RealNow() - lastTime < lockSeconds ? count : 0; }
    bool IsLocked() const { return Recent() >= allowedFailures; }
};
engine::PerRun<Failures> redeemFails;

}

void RedeemCodePopup::Init()
{
    m_redeemBtn->SetInteractable(false);
    m_statusText->SetText("");
    if ((*redeemFails).IsLocked())
        Lock();
}

void RedeemCodePopup::OnEnterAnimDone()
{
    PopupBase::OnEnterAnimDone();
    if (!(*redeemFails).IsLocked())
        m_codeText->Focus();
}

void RedeemCodePopup::OnTextChanged(std::string value)
{
    m_redeemBtn->SetInteractable(!m_isValidating && value.size() >= minCodeLength);
}

void RedeemCodePopup::ShowRedeemButtonText(bool show)
{
    m_redeemBtn->Need("Caption")->SetActive(show);
    m_redeemBtn->Need("Working")->SetActive(!show);
}

void RedeemCodePopup::OnRedeem()
{
    m_isValidating = true;
    m_redeemBtn->SetInteractable(false);
    ShowRedeemButtonText(false);
    m_statusText->SetText("One moment…");

    // The failure counts also if the player closes the popup before the answer. Without an answer, the code
    // may be valid.
    const auto bonuses = BonusController::Instance();
    const BonusClaimedDelegate show(this, &RedeemCodePopup::OnClaimComplete);
    const Callback<> showUnanswered(this, &RedeemCodePopup::OnUnanswered);
    const auto isUnanswered = std::make_shared<bool>(false);
    bonuses->ClaimBonus({.type = Bonus::BonusTypes::GeneralBonus,
                         .token = m_codeText->Text(),
                         .showErrorMessage = false,
                         .isRedeem = true,
                         .unanswered = {bonuses.Get(), [isUnanswered] { *isUnanswered = true; }}},
                        {bonuses.Get(), [=](std::shared_ptr<BonusAwarded> awarded) {
                             if (*isUnanswered)
                                 return showUnanswered();
                             if (!awarded)
                                 *redeemFails = {(*redeemFails).Recent() + 1, Clock::RealNow()};
                             show(std::move(awarded));
                         }});
}

void RedeemCodePopup::OnClaimComplete(std::shared_ptr<BonusAwarded> awarded)
{
    m_isValidating = false;
    ShowRedeemButtonText(true);
    if (awarded)
        return OpenBonusCollectPopup(awarded);
    if ((*redeemFails).IsLocked())
        return Lock();
    m_codeText->SetText("");
    m_codeText->Focus();
    ErrorStatusText(invalidCode);
}

void RedeemCodePopup::OnUnanswered()
{
    m_isValidating = false;
    ShowRedeemButtonText(true);
    m_redeemBtn->SetInteractable(true);
    ErrorStatusText("The server did not answer. Please try again later.");
}

void RedeemCodePopup::Lock()
{
    m_codeText->SetText("");
    m_codeText->SetPlaceholder("Later");
    m_codeText->Unfocus();
    m_codeText->SetInteractable(false);
    ErrorStatusText(tooManyFailedAttempts);
}

void RedeemCodePopup::OpenBonusCollectPopup(const std::shared_ptr<BonusAwarded>& awarded)
{
    PopupManager::Instance()->Show<GeneralBonusPopup>(
        PopupManager::AddMode::ShowAndRemove, {},
        GeneralBonusPopup::Offer{.awarded = awarded, .autoClose = true});
}

}
