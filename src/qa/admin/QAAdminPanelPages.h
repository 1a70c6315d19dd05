#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "qa/admin/AdminPage.h"

// The small pages of the admin panel.
namespace qa {

class QAAdminPanelPopup_Ads final : public AdminPage {
    COMPONENT(QAAdminPanelPopup_Ads)

public:
    void RemoveAds();
    void GetAdsRemovalData();
    void PlayInterstitalVideo();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void UpdateMessage(const std::string& status) { m_message->SetText(status); }

    Ref<ui::LabelBase> m_message;
    Ref<ui::Button> m_playButton;
    bool m_testMode = false; // shows sample replies, and sends nothing
};

class QAAdminPanelPopup_Avatar final : public AdminPage {
    COMPONENT(QAAdminPanelPopup_Avatar)

public:
    void AddItem_Clicked() { Change(m_itemID_input, &Admin::AddAvatarItem); }
    void RemoveItem_Clicked() { Change(m_itemID_input, &Admin::RemoveAvatarItem); }

private:
    Input m_itemID_input;
};

class QAAdminPanelPopup_Piggy final : public AdminPage {
    COMPONENT(QAAdminPanelPopup_Piggy)

public:
    bool CanWork() const override;
    void FakeFill_Clicked() { Admin::Instance()->FakeFillPiggy(); }
    void FakeBoost_Clicked() { Admin::Instance()->FakeBoostPiggy(); }
    void RefreshPiggy_Clicked() { Admin::Instance()->RefreshPiggy(); }
    void ShowPiggyUnlocked_Clicked() { Admin::Instance()->ShowPiggyUnlocked(); }
};

class QAAdminPanelPopup_Topical final : public AdminPage {
    COMPONENT(QAAdminPanelPopup_Topical)

public:
    bool CanWork() const override;
    void Button_PurgeClicked() { CloseForAdmin()->PurgeUserTopical(); }
    void Button_ResetBalancePressed() { CloseForAdmin()->ResetBalanceTopical(); }
    void Button_GetTopicalItemPressed() { Change(m_itemQuantity, &Admin::GetTopicalItem); }
    void GetTopicalFTUE() { CloseForAdmin()->ResetTopicalFTUE(); }
    void UpdateTopicalBalance(); // a red caret shows that the input is no number
    void DeletePassPreferences();

private:
    Input m_balanceAmount;
    Input m_itemQuantity;
};

// Shortcuts to the notification settings of the device.
class OpenAppSettingsQAadminPanel final : public Component {
    COMPONENT(OpenAppSettingsQAadminPanel)

public:
    void OnClickAppStngs1();
    void OnClickAppStngs2();

protected:
    void OnCreated() override;

private:
    Ref<ui::Button> m_settingsButton;
};

}
