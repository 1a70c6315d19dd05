/*
 * Claims a typed code and shows its prize or the reason why there is none. OnTextChanged enables
 * the button, OnRedeem sends the code, and OnRedeemed takes the answer if the popup is still
 * there. The wrong codes are counted outside the popup, so a new one starts locked if the limit
 * was reached. The prize and the count are handled in a callback bound to BonusController, so they
 * don't depend on the popup staying open.
 */
#include "cardGames/rewards/RedeemCodePopup.h"

#include "cardGames/rewards/GeneralBonusPopup.h"
#include "common/popups/PopupManager.h"
#include "engine/scene/PerRun.h"
#include "engine/ui/InputField.h"

namespace cardGames {

REGISTER_COMPONENT(RedeemCodePopup, m_codeText, m_redeemBtn, m_statusText, OnTextChanged, OnRedeem)

namespace {

constexpr int allowedFailures = 4;
constexpr double lockSeconds = 10 * 60;

// A wrong code renews the time, so slow guesses add up as long as less than ten minutes lie
// between them. Wrong codes at 100, 600, 1100 and 1600 seconds lock the popup until 2200; the next
// one then counts as the first.
struct Failures {
    int count = 0;
    double lastTime = 0;

    // They are forgotten when the lock's time has passed since the last one.
    int Recent() const { return Clock::RealNow() - lastTime < lockSeconds ? count : 0; }
    bool IsLocked() const { return Recent() >= allowedFailures; }
};
engine::PerRun<Failures> redeemFails;

}

const char* RedeemCodePopup::Explain(const foundation::Failure& failure)
{
    switch (failure.reason) {
    case serverError::duplicateMessage:
    case serverError::duplicateCommand:
        return paidCode;
    case BonusController::tooManyGuesses:
        return "You have entered too many wrong codes.\nPlease try again in an hour.";
    default:
        return failure.IsRefused() ? invalidCode : noAnswer;
    }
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
    // Typing during a claim must not enable the button, or the code could be sent twice.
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

    // If the player closes the popup before the answer, a failure counts all the same, and the prize is news.
    // Without an answer, the code may be valid.
    const auto bonuses = BonusController::Instance();
    const BonusOutcomeDelegate show(this, &RedeemCodePopup::OnRedeemed);
    // The opener is fetched now, because the virtual call needs the popup, which may be gone when
    // the answer comes.
    const auto redeemed = [=, open = OpenerOfPrize(),
                           popup = Ref<RedeemCodePopup>(this)](const BonusOutcome& awarded) {
        if (awarded && !popup) {
            (*awarded)->credited.Release(); // The header doesn't wait for the news.
            open(PopupManager::AddMode::Prize, *awarded);
        }
        // The failure is counted before `show`, so that OnRedeemed already sees the lock after the
        // fourth wrong code. A code used earlier is not a wrong guess.
        if (BonusController::IsCodeWorthless(awarded) && !awarded.WasDoneBefore())
            *redeemFails = {(*redeemFails).Recent() + 1, Clock::RealNow()};
        show(awarded);
    };
    bonuses->ClaimQuietly(
        {.type = Bonus::BonusTypes::GeneralBonus, .token = m_codeText->Text(), .isRedeem = true},
        {bonuses.Get(), redeemed});
}

void RedeemCodePopup::OnRedeemed(const BonusOutcome& awarded)
{
    m_isValidating = false;
    ShowRedeemButtonText(true);
    if (awarded)
        return OpenerOfPrize()(PopupManager::AddMode::ShowAndRemove, *awarded);
    if ((*redeemFails).IsLocked())
        return Lock();
    if (BonusController::IsCodeWorthless(awarded)) {
        m_codeText->SetText("");
        m_codeText->Focus();
    } else { // The code may be valid.
        OnTextChanged(m_codeText->Text());
    }
    ErrorStatusText(Explain(awarded));
}

void RedeemCodePopup::Lock()
{
    m_codeText->SetText("");
    m_codeText->SetPlaceholder("Later");
    m_codeText->Unfocus();
    m_codeText->SetInteractable(false);
    ErrorStatusText(tooManyFailedAttempts);
}

RedeemCodePopup::PrizeOpener RedeemCodePopup::OpenerOfPrize() const
{
    // It captures nothing, which lets it turn into the plain function pointer that OnRedeem keeps.
    return [](PopupManager::AddMode mode, const std::shared_ptr<BonusAwarded>& awarded) {
        PopupManager::Instance()->Show<GeneralBonusPopup>(
            mode, {}, GeneralBonusPopup::Offer{.awarded = awarded, .autoClose = true});
    };
}

}
