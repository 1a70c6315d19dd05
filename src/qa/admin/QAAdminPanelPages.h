/*
 * Declares the admin pages for advertisements, avatar items, the piggy bank and the topical event,
 * and a component for the device's settings. Handlers that need a typed number give their input
 * and an Admin method to Change, and the others call the controller themselves. They are public
 * and are registered by name in the source file, so a renamed handler has to be renamed there too.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "qa/admin/AdminPage.h"

// The small pages of the admin panel.
namespace qa {

class QAAdminPanelPopupAds final : public AdminPage {
    COMPONENT(QAAdminPanelPopupAds)

public:
    void RemoveAds();
    void GetAdsRemovalData();
    void PlayInterstitialVideo();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // Handles OnAdsReqComplete. Each status replaces the one before, so the label shows the latest
    // only.
    void UpdateMessage(const std::string& status) { m_message->SetText(status); }

    Ref<ui::LabelBase> m_message;
    Ref<ui::Button> m_playButton;
    bool m_testMode = false; // shows sample replies, and sends nothing
};

class QAAdminPanelPopupAvatar final : public AdminPage {
    COMPONENT(QAAdminPanelPopupAvatar)

public:
    void OnAddItem() { Change(m_itemIDInput, &Admin::AddAvatarItem); }
    void OnRemoveItem() { Change(m_itemIDInput, &Admin::RemoveAvatarItem); }

private:
    Input m_itemIDInput;
};

class QAAdminPanelPopupPiggy final : public AdminPage {
    COMPONENT(QAAdminPanelPopupPiggy)

public:
    bool CanWork() const override;
    // The controller closes the open popup for these four, so they do without the CloseForAdmin of
    // the topical page.
    void OnFakeFill() { Admin::Instance()->FakeFillPiggy(); }
    void OnFakeBoost() { Admin::Instance()->FakeBoostPiggy(); }
    void OnRefreshPiggy() { Admin::Instance()->RefreshPiggy(); }
    void OnShowPiggyUnlocked() { Admin::Instance()->ShowPiggyUnlocked(); }
};

class QAAdminPanelPopupTopical final : public AdminPage {
    COMPONENT(QAAdminPanelPopupTopical)

public:
    bool CanWork() const override;
    // The handlers without an input use the controller that CloseForAdmin returns.
    void OnPurge() { CloseForAdmin()->PurgeUserTopical(); }
    void OnResetBalance() { CloseForAdmin()->ResetBalanceTopical(); }
    void OnGetTopicalItem() { Change(m_itemQuantity, &Admin::GetTopicalItem); }
    void GetTopicalFTUE() { CloseForAdmin()->ResetTopicalFTUE(); }
    void UpdateTopicalBalance(); // a red caret shows that the input is no number
    void DeletePassPreferences();

private:
    Input m_balanceAmount;
    Input m_itemQuantity;
};

// Shortcuts to the notification settings of the device.
class OpenAppSettingsQAAdminPanel final : public Component {
    COMPONENT(OpenAppSettingsQAAdminPanel)

public:
    void OnAppSettings1();
    void OnAppSettings2();

protected:
    void OnCreated() override;

private:
    // Disabled at creation if the device can't open the address of the settings.
    Ref<ui::Button> m_settingsButton;
};

}
