#include "cardGames/store/PurchaseFailedPopup.h"

#include "cardGames/services/WebExternalController.h"
#include "cardGames/store/CashierController.h"
#include "common/base/Deployment.h"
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

Explanation Explain(PurchaseFailReason reason, bool isFinal)
{
    using enum PurchaseFailReason;
    const WayOn retryOrSupport = isFinal ? WayOn::Support : WayOn::TryAgain;
    const auto ending = [&](const char* usual, const char* last) {
        return std::string(isFinal ? last : usual);
    };
    switch (reason) {
    case UserCancelled:
        return {"Purchase Canceled",
                "Your purchase is incomplete and\nyour account <b>wasn't charged</b>.\n\n" +
                    ending("You can still complete your purchase!", "Try again or check out our Help page."),
                isFinal ? WayOn::Help : WayOn::CompletePurchase};
    case SignatureInvalid:
        return {"Something went wrong",
                "We have encountered a problem with your purchase.\nPlease <b>restart</b> the game to "
                "complete the "
                "process.\n\nIf the problem persists please contact support.",
                WayOn::Support};
    case PurchasingUnavailable:
        return {"Something Went Wrong",
                "Please check your <b>internet connection</b> and\n<b>payment method</b> in the device "
                "settings.\n\n" +
                    ending("You can try again to complete your purchase.",
                           "If this problem persists, please contact Support."),
                retryOrSupport};
    case ExistingPurchasePending:
    case DuplicateTransaction:
        return {"Purchase Pending",
                "Your purchase is <b>pending</b>.\nPlease <b>restart</b> the game to complete the "
                "process.\n\nIf the "
                "problem persists, please contact support.",
                WayOn::Support};
    case CannotBeSaved:
        return {"Something Went Wrong",
                "Your purchase can't be saved.\nPerhaps the <b>disk is full</b>.\n\nYour account <b>wasn't "
                "charged</b>.",
                WayOn::TryAgain};
    default:
        return {"Something Went Wrong",
                "This purchase cannot be completed.\nYour account <b>wasn't charged</b>.\n\n" +
                    ending("Please try again to complete your purchase.",
                           "Please contact Support for assistance."),
                retryOrSupport};
    }
}

}

void PurchaseFailedPopup::Init(std::optional<PurchaseFailReason> failReason, bool thirdAttempt)
{
    m_failReason = failReason;
    const auto [title, body, wayOn] = Explain(failReason.value_or(PurchaseFailReason::Unknown), thirdAttempt);
    m_title->SetText(title);
    m_body->SetText(body);
    const bool mayRetry = wayOn == WayOn::CompletePurchase || wayOn == WayOn::TryAgain;
    m_completePurchaseBtn->SetActive(wayOn == WayOn::CompletePurchase);
    m_tryAgainBtn->SetActive(wayOn == WayOn::TryAgain);
    m_helpBtn->SetActive(wayOn == WayOn::Help);
    m_supportBtn->SetActive(wayOn == WayOn::Support);
    m_closeBtn->SetActive(mayRetry);
    m_okBtn->SetActive(!mayRetry);

    const bool isReported = failReason != PurchaseFailReason::UserCancelled ||
                            (thirdAttempt && LocalDataController::Instance()->GetSettingAsBool(
                                                 "isLogUserCanceledPurchase", true));
    if (const auto logger = LoggerController::Instance(); logger && isReported) {
        logger->SendLogDataToServer("FailedPurchase_" + (failReason ? engine::NameOf(*failReason) : ""),
                                    "Failed purchase auto log from support button");
    }
}

void PurchaseFailedPopup::OnPurchaseAgain()
{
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
    WebExternalController::OpenHelpPage(Deployment::Current().supportUrl);
}

}
