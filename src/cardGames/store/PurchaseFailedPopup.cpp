/*
 * Turns the reason for a failed purchase into a title, a text and one way on, and shows the
 * buttons that suit it. Init does this through Explain, logs the failure to the server, and keeps
 * the reason for the support form. The button handlers then close the popup and buy again through
 * CashierController, or open a support or help page.
 */
#include "cardGames/store/PurchaseFailedPopup.h"

#include "cardGames/services/WebExternalController.h"
#include "cardGames/store/CashierController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"

namespace cardGames {

REGISTER_COMPONENT(PurchaseFailedPopup, m_title, m_body, m_supportBtn, m_helpBtn, m_okBtn, m_closeBtn,
                   m_completePurchaseBtn, m_tryAgainBtn, OnOk, OnPurchaseAgain, OnSupportClick, OnHelpClick)

namespace {

constexpr int purchaseProblemSubject = 5; // of the support form

enum class WayOn { CompletePurchase, TryAgain, Help, Support };

struct Explanation {
    std::string title;
    std::string body;
    WayOn wayOn;
};

// A final attempt never leads to another try: the reasons that allow a retry switch to support or
// help, and their last sentence changes with them. PurchasingUnavailable, for example, gives
// TryAgain at first and Support when isFinal is set.
Explanation Explain(PurchaseFailReason reason, bool isFinal)
{
    using enum PurchaseFailReason;
    const WayOn retryOrSupport = isFinal ? WayOn::Support : WayOn::TryAgain;
    const auto ending = [&](const char* usual, const char* last) {
        return std::string(isFinal ? last : usual);
    };
    switch (reason) {
    case UserCancelled:
        return {"Not bought",
                "You have cancelled the purchase,\nand <b>paid nothing</b>.\n\n" +
                    ending("You can still complete it.", "You can try again, or look at the help page."),
                isFinal ? WayOn::Help : WayOn::CompletePurchase};
    // Offers no retry at any attempt, because the purchase is still open and a restart is what may
    // complete it.
    case SignatureInvalid:
        return {"Something went wrong",
                "The purchase is not complete yet.\nPlease <b>restart</b> the game to complete it.\n\nIf "
                "that doesn't help, please ask support.",
                WayOn::Support};
    case PurchasingUnavailable:
        return {"Something went wrong",
                "Please check your <b>internet connection</b>\nand your <b>payment method</b>.\n\n" +
                    ending("Then try again.", "If that doesn't help, please ask support."),
                retryOrSupport};
    // A payment is already under way in both cases, so the player is told to wait and isn't
    // offered a second purchase.
    case ExistingPurchasePending:
    case DuplicateTransaction:
        return {
            "On its way",
            "Your payment is <b>waiting</b>, perhaps for an approval.\nWhat you have bought comes as soon as "
            "it is complete.\n\nIf that takes long, <b>restart</b> the game or ask support.",
            WayOn::Support};
    case CannotBeSaved:
        return {"Not bought",
                "Your purchase can't be saved.\nPerhaps the <b>disk is full</b>.\n\nYou have <b>paid "
                "nothing</b>.",
                retryOrSupport};
    default:
        return {"Something went wrong",
                "The purchase did not go through,\nand you have <b>paid nothing</b>.\n\n" +
                    ending("Please try again.", "Please ask support."),
                retryOrSupport};
    }
}

}

void PurchaseFailedPopup::Init(std::optional<PurchaseFailReason> failReason, bool thirdAttempt)
{
    mustBeRead = true;
    m_failReason = failReason;
    // A missing reason counts as Unknown, which ends in the default text.
    const auto [title, body, wayOn] = Explain(failReason.value_or(PurchaseFailReason::Unknown), thirdAttempt);
    m_title->SetText(title);
    m_body->SetText(body);
    // Close stands beside a retry button as the way to decline. OK shows for all but TryAgain, so
    // a cancelled first attempt has Complete, OK and Close, while a final one has Help and OK.
    const bool mayRetry = wayOn == WayOn::CompletePurchase || wayOn == WayOn::TryAgain;
    m_completePurchaseBtn->SetActive(wayOn == WayOn::CompletePurchase);
    m_tryAgainBtn->SetActive(wayOn == WayOn::TryAgain);
    m_helpBtn->SetActive(wayOn == WayOn::Help);
    m_supportBtn->SetActive(wayOn == WayOn::Support);
    m_closeBtn->SetActive(mayRetry);
    m_okBtn->SetActive(wayOn != WayOn::TryAgain);

    // An empty reason differs from UserCancelled and is therefore logged, with nothing after the
    // underscore. A cancellation is logged only at the third attempt, and only if the setting
    // allows it.
    const bool isReported = failReason != PurchaseFailReason::UserCancelled ||
                            (thirdAttempt && LocalDataController::Instance()->GetSettingAsBool(
                                                 "isLogUserCanceledPurchase", true));
    if (const auto logger = LoggerController::Instance(); logger && isReported) {
        logger->SendLogDataToServer("FailedPurchase_" + (failReason ? engine::NameOf(*failReason) : ""),
                                    "A purchase has failed");
    }
}

void PurchaseFailedPopup::OnPurchaseAgain()
{
    // A second click while the popup closes must not start a second purchase.
    if (IsClosing())
        return;
    HideThis();
    CashierController::Instance()->BuyPackageAgain(1);
}

void PurchaseFailedPopup::OnSupportClick()
{
    if (IsClosing())
        return;
    HideThis();
    WebExternalController::OpenSupportPage(
        purchaseProblemSubject, Format("Hello,\nI have encountered a purchase problem (failure reason: {0})",
                                       int(m_failReason.value_or(PurchaseFailReason::Unknown))));
}

void PurchaseFailedPopup::OnHelpClick()
{
    // The popup stays open behind the help page, so the player can still read it afterwards.
    WebExternalController::OpenHelpHome();
}

}
