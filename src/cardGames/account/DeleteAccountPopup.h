#pragma once

#include "common/popups/PopupBase.h"

#include <string>

namespace engine::ui {
class InputField;
}

namespace cardGames {

// Deletes the account in three steps: an explanation, a code to type, and a countdown to the end of the
// program. Closing the popup or the program before the countdown has ended sends nothing. Afterwards the
// popup stays until the server has answered.
class DeleteAccountPopup final : public PopupBase {
    COMPONENT(DeleteAccountPopup)

public:
    void OnDelete(); // goes on to the next page
    void OnLearnMore();
    void Show(PopupManager* manager) override;
    void Close() override;
    void OnClose() override;
    // The countdown must not end while the player can't reach the way out.
    bool MayStayVisible() const override { return false; }

private:
    void ShowCodePage();
    void VerifyInputField(std::string text);
    void ShowCountdownPage();
    Routine CountDownTimer();
    void SendDeletion();

    Ref<ui::LabelBase> m_deleteTitle;
    Ref<SceneObject> m_page1;
    Ref<SceneObject> m_page2;
    Ref<SceneObject> m_page3;
    Ref<ui::Button> m_deleteButton;
    Ref<SceneObject> m_cancelButton;
    Ref<SceneObject> m_keepButton;
    Ref<SceneObject> m_closeButton;
    Ref<ui::InputField> m_codeInputField;
    Ref<ui::LabelBase> m_randomText;
    Ref<SceneObject> m_inputTick;
    Ref<ui::LabelBase> m_countdownTimer;
    std::string m_infoUrl; // below the help page's address

    std::string m_randomGeneratedCode; // empty on the first page
    Routine m_timerRoutine;
    bool m_isSent = false;
};

}
