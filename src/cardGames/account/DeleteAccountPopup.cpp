#include "cardGames/account/DeleteAccountPopup.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/services/WebExternalController.h"
#include "common/base/Deployment.h"
#include "engine/data/Random.h"
#include "engine/ui/InputField.h"

#include <cmath>

namespace cardGames {

namespace {

constexpr const char* RANDOM_TEXT_PREFIX = "<color=#D99DF5>";
constexpr const char* COUNTDOWN_PREFIX = "The application will close in : <color=#F4C404><b><cspace=-0.07em>";
constexpr double COUNTDOWN_TIME = 10;

}

REGISTER_COMPONENT(DeleteAccountPopup)

void DeleteAccountPopup::Describe(Members<DeleteAccountPopup>& members)
{
    members.Field("m_delete_title", &DeleteAccountPopup::m_title)
        .Field("m_page1", &DeleteAccountPopup::m_page1)
        .Field("m_page2", &DeleteAccountPopup::m_page2)
        .Field("m_page3", &DeleteAccountPopup::m_page3)
        .Field("m_delete_button", &DeleteAccountPopup::m_deleteButton)
        .Field("m_cancel_button", &DeleteAccountPopup::m_cancelButton)
        .Field("m_code_input_field", &DeleteAccountPopup::m_codeInputField)
        .Field("m_random_text", &DeleteAccountPopup::m_randomText)
        .Field("m_input_tick", &DeleteAccountPopup::m_inputTick)
        .Field("m_countdown_timer", &DeleteAccountPopup::m_countdownTimer)
        .Field("infoUrl", &DeleteAccountPopup::m_infoPath)
        .Operation("Button_Delete", &DeleteAccountPopup::Button_Delete)
        .Operation("Button_LearnMore", &DeleteAccountPopup::Button_LearnMore)
        .Operation("VerifyInputField", &DeleteAccountPopup::VerifyInputField);
}

void DeleteAccountPopup::Button_Delete()
{
    if (m_randomGeneratedCode.empty())
        ShowCodePage();
    else if (m_codeInputField->Text() == m_randomGeneratedCode)
        ShowCountdownPage();
}

void DeleteAccountPopup::ShowCodePage()
{
    m_page1->SetActive(false);
    m_page2->SetActive(true);
    m_randomGeneratedCode = std::to_string(engine::data::Random::Shared().Next(1000, 9999));
    m_randomText->SetText(RANDOM_TEXT_PREFIX + m_randomGeneratedCode);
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
    m_title->SetText("Deleting your account");
    m_deleteButton->Object()->SetActive(false);
    m_cancelButton->SetActive(false);
    m_timerRoutine = CountDownTimer();
}

// Real time runs on in the background, so the countdown follows the wall clock.
Routine DeleteAccountPopup::CountDownTimer()
{
    const double end = Clock::RealNow() + COUNTDOWN_TIME;
    const auto secondsLeft = [end] { return int(std::round(end - Clock::RealNow())); };
    while (secondsLeft() > 0) {
        m_countdownTimer->SetText(COUNTDOWN_PREFIX + Format("{0:0} seconds.", secondsLeft() - 1));
        co_await RealSeconds(1);
    }
    CommManager::Instance().As<CardGamesCommManager>()->DeleteUserAccount();
}

void DeleteAccountPopup::Close()
{
    m_timerRoutine.Stop();
    PopupBase::Close();
}

void DeleteAccountPopup::Button_LearnMore()
{
    WebExternalController::OpenHelpPage(Deployment::Current().helpUrl + m_infoPath);
}

}
