/*
 * Drives a popup whose three pages share one delete button. OnDelete moves from the explanation to
 * the code page and then to the countdown, and m_randomGeneratedCode tells it which step comes
 * next. The countdown is a routine that ends in SendDeletion, and m_isSent then blocks OnClose and
 * keeps Show from counting again.
 */
#include "cardGames/account/DeleteAccountPopup.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/services/WebExternalController.h"
#include "common/base/Deployment.h"
#include "engine/data/Random.h"
#include "engine/ui/InputField.h"
#include "foundation/Wording.h"

#include <cmath>

namespace cardGames {

namespace {

// In seconds. The label runs from 9 down to 0.
constexpr double countdownTime = 10;

}

REGISTER_COMPONENT(DeleteAccountPopup, m_deleteTitle, m_page1, m_page2, m_page3, m_deleteButton,
                   m_cancelButton, m_keepButton, m_closeButton, m_codeInputField, m_randomText, m_inputTick,
                   m_countdownTimer, m_infoUrl, OnDelete, OnLearnMore, VerifyInputField)

void DeleteAccountPopup::OnDelete()
{
    // An empty code means that the first page is still showing. A wrong code does nothing here.
    if (m_randomGeneratedCode.empty())
        ShowCodePage();
    else if (m_codeInputField->Text() == m_randomGeneratedCode)
        ShowCountdownPage();
}

void DeleteAccountPopup::ShowCodePage()
{
    m_page1->SetActive(false);
    m_page2->SetActive(true);
    // The range keeps the code at four digits without a leading zero.
    m_randomGeneratedCode = std::to_string(engine::data::Random::Shared().Next(1000, 9999));
    m_randomText->SetText(Format(m_randomText->Pattern(), m_randomGeneratedCode));
    // The button stays locked until VerifyInputField finds the typed text equal to the code.
    m_deleteButton->SetInteractable(false);
}

void DeleteAccountPopup::VerifyInputField(std::string text)
{
    const bool isRight = text == m_randomGeneratedCode;
    m_inputTick->SetActive(isRight);
    m_deleteButton->SetInteractable(isRight);
}

void DeleteAccountPopup::ShowCountdownPage()
{
    m_page2->SetActive(false);
    m_page3->SetActive(true);
    m_deleteTitle->SetText("Deleting your account");
    m_deleteButton->Object()->SetActive(false);
    m_cancelButton->SetActive(false);
    // The routine is kept so that Close can stop it before it sends the deletion.
    m_timerRoutine = CountDownTimer();
}

// Real time runs on in the background, so the countdown follows the wall clock.
Routine DeleteAccountPopup::CountDownTimer()
{
    const double end = Clock::RealNow() + countdownTime;
    // Rounding absorbs small delays in the waiting: after 1.02 seconds 8.98 are left, which still
    // counts as 9.
    const auto secondsLeft = [end] { return int(std::round(end - Clock::RealNow())); };
    while (secondsLeft() > 0) {
        m_countdownTimer->SetText(
            Format(m_countdownTimer->Pattern(), wording::Count(secondsLeft() - 1, "second")));
        co_await RealSeconds(1);
    }
    SendDeletion();
}

// From here on nothing can stop the deletion, so the popup offers no way out. The answer closes it.
void DeleteAccountPopup::SendDeletion()
{
    // Set before the request goes out, so that OnClose already refuses while the answer is
    // pending.
    m_isSent = true;
    m_keepButton->SetActive(false);
    m_closeButton->SetActive(false);
    m_countdownTimer->SetText("One moment…");
    CommManager::Instance().As<CardGamesCommManager>()->DeleteUserAccount();
}

void DeleteAccountPopup::OnClose()
{
    if (!m_isSent)
        HideThis();
}

void DeleteAccountPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // CountDownTimer takes a new end time, so the player gets the full ten seconds again.
    if (m_page3->IsActive() && !m_isSent) // Another popup has interrupted the countdown.
        m_timerRoutine = CountDownTimer();
}

void DeleteAccountPopup::Close()
{
    // A routine left running could still reach SendDeletion after the popup has closed.
    m_timerRoutine.Stop();
    PopupBase::Close();
}

void DeleteAccountPopup::OnLearnMore()
{
    WebExternalController::OpenHelpPage(Deployment::Current().helpUrl + m_infoUrl);
}

}
