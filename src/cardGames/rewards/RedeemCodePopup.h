#pragma once

#include "cardGames/rewards/BonusController.h"
#include "common/popups/PopupBase.h"

namespace engine::ui {
class InputField;
}

namespace cardGames {

// Lets the player type a promotion code. Four wrong codes lock it for a while, however often it is opened.
class RedeemCodePopup : public PopupBase {
    COMPONENT(RedeemCodePopup)

public:
    static constexpr size_t minCodeLength = 5;
    static constexpr const char* tooManyFailedAttempts =
        "You have entered too many wrong codes.\nPlease try again later.";
    static constexpr const char* invalidCode = "There is no such code. Please check it.";
    static constexpr const char* paidCode = "You have used this code. What it brings is yours.";
    static constexpr const char* noAnswer = "The server did not answer. Please try again.";
    // Says why a code, also a friend's, has brought nothing.
    static const char* Explain(const foundation::Failure& failure);

    void Init();
    void OnEnterAnimDone() override;
    virtual void OnTextChanged(std::string value);
    void OnRedeem();

protected:
    virtual void ErrorStatusText(const std::string& errorText) { m_statusText->SetText(errorText); }
    virtual void ShowRedeemButtonText(bool show);
    // Returns the function that shows what a code has brought. It outlives this popup.
    using PrizeOpener = void (*)(PopupManager::AddMode mode, const std::shared_ptr<BonusAwarded>& awarded);
    virtual PrizeOpener OpenerOfPrize() const;

    Ref<ui::LabelBase> m_statusText;

private:
    void OnRedeemed(const BonusOutcome& awarded);
    void Lock();

    Ref<ui::InputField> m_codeText;
    Ref<ui::Button> m_redeemBtn;
    bool m_isValidating = false;
};

}
