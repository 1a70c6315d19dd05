#include "cardGames/account/BanUserPopup.h"

#include "cardGames/services/WebExternalController.h"

#include <algorithm>

namespace cardGames {

namespace {

using enum CommonUser::AccountStatus;

struct Notice {
    CommonUser::AccountStatus status;
    const char* title;
    const char* description;
};

// Other statuses keep the template's texts.
constexpr Notice notices[] = {
    {BanFromLogin, "Failed to connect",
     "Your account has been suspended due to a violation of our terms of service.\nFor more information "
     "please contact Support."},
    {BanFromPurchase, "Purchase Error",
     "Your account is prohibited from conducting any further purchases.\nFor more information please contact "
     "Support."},
    {WarnBeforeBan, "IMPORTANT NOTICE!",
     "Our system detected a refund request from your account. Since this is an uncommon event, your future "
     "transactions will be monitored.\nYour experience is important to us, therefore we kindly request that "
     "you contact our support team to clarify the matter."},
    {BanFromVideo, "IMPORTANT NOTICE!",
     "Sorry, we were unable to let you in.\nYour recent behavior in Video Tables was reported multiple times "
     "for being not in line with our guidelines for this feature.\nYou can contact our support for further "
     "details."},
    {BanFromVideoAndPurchase, "IMPORTANT NOTICE!",
     "Sorry, we were unable to let you purchase or play video tables.\nYour recent behavior was reported "
     "multiple times for being not in line with our guidelines.\nYou can contact our support for further "
     "details."},
};

}

REGISTER_COMPONENT(BanUserPopup, m_closeBtn, m_titleText, m_descText, OnContactSupport)

void BanUserPopup::Init(CommonUser::AccountStatus status)
{
    m_canClose = status != BanFromLogin;
    m_closeBtn->SetActive(m_canClose);
    const auto* notice = std::ranges::find(notices, status, &Notice::status);
    if (notice == std::end(notices))
        return;
    m_titleText->SetText(notice->title);
    m_descText->SetText(notice->description);
}

void BanUserPopup::OnContactSupport()
{
    WebExternalController::OpenSupportPage(1, "");
}

void BanUserPopup::OnClose()
{
    if (m_canClose)
        HideThis();
}

}
