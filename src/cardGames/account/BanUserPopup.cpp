/*
 * Fits one popup to the status of an account: Init looks up title and description in a table and
 * decides whether the player may close it. The support page can be opened in either case.
 */
#include "cardGames/account/BanUserPopup.h"

#include "cardGames/services/WebExternalController.h"
#include "common/services/StateController.h"

#include <algorithm>

namespace cardGames {

namespace {

using enum CommonUser::AccountStatus;

// One row of the table, found by its status.
struct Notice {
    CommonUser::AccountStatus status;
    const char* title;
    const char* description;
};

// Other statuses keep the template's texts.
constexpr Notice notices[] = {
    {BanFromLogin, "Your account",
     "Your account is closed, because it broke the terms of service.\nSupport can tell you more."},
    {BanFromPurchase, "Your purchases",
     "Your account can't buy anything at the moment.\nSupport can tell you more."},
    {WarnBeforeBan, "Your account",
     "One of your purchases was refunded on request. We will look at the next ones more closely.\nPlease "
     "tell support what happened."},
    {BanFromVideo, "Your account",
     "Other players have reported you several times, so some tables are closed to you.\nSupport can tell "
     "you more."},
    {BanFromVideoAndPurchase, "Your account",
     "Other players have reported you several times, so you can't buy anything, and some tables are "
     "closed to you.\nSupport can tell you more."},
};

}

REGISTER_COMPONENT(BanUserPopup, m_closeBtn, m_titleText, m_descText, OnContactSupport)

void BanUserPopup::Init(CommonUser::AccountStatus status)
{
    // Decided before the lookup, so it also holds for a status without a row.
    m_canClose = status != BanFromLogin;
    m_closeBtn->SetActive(m_canClose);
    const auto* notice = std::ranges::find(notices, status, &Notice::status);
    // Without a row, find returns the end of the array, which must not be read.
    if (notice == std::end(notices))
        return;
    m_titleText->SetText(notice->title);
    m_descText->SetText(notice->description);
}

void BanUserPopup::OnContactSupport()
{
    WebExternalController::OpenSupportPage(1, "", StateController::Instance()->LastPlayer());
}

void BanUserPopup::OnClose()
{
    // Hiding the button is not enough, as OnClose can also be called without it.
    if (m_canClose)
        HideThis();
}

}
