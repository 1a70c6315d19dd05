#include "qa/admin/QAAdminPanelPages.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/device/Machine.h"
#include "engine/device/Push.h"
#include "engine/scene/Members.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace qa {

using engine::device::Machine;

// --- advertisements

REGISTER_COMPONENT(QAAdminPanelPopup_Ads, m_message, m_playButton, m_testMode, RemoveAds, GetAdsRemovalData,
                   PlayInterstitalVideo)

void QAAdminPanelPopup_Ads::OnEnabled()
{
    Admin::Instance()->OnAdsReqComplete.Add(this, &QAAdminPanelPopup_Ads::UpdateMessage);
    m_playButton->SetInteractable(AppLovinAdController::Instance()->IsInterstitialAvailable());
}

void QAAdminPanelPopup_Ads::OnDisabled()
{
    Admin::Instance()->OnAdsReqComplete.RemoveAllOf(this);
}

void QAAdminPanelPopup_Ads::RemoveAds()
{
    if (m_testMode)
        Admin::Instance()->TakeRemovedAds(true, Json::Parse(R"({"sts": "s"})"));
    else
        Admin::Instance()->RemoveAds();
}

void QAAdminPanelPopup_Ads::GetAdsRemovalData()
{
    if (m_testMode)
        Admin::Instance()->TakeAdsRemovalData(
            true,
            Json::Parse(R"({"sts": "s", "aRl": {"quy": 86400, "gTe": "AR", "id": 1, "exn": 1643826780}})"));
    else
        Admin::Instance()->GetAdsRemovalData();
}

void QAAdminPanelPopup_Ads::PlayInterstitalVideo()
{
    AppLovinAdController::Instance()->ShowInterstitial("Admin", {}, {});
}

// --- the avatar and the piggy bank

REGISTER_COMPONENT(QAAdminPanelPopup_Avatar, m_itemID_input, AddItem_Clicked, RemoveItem_Clicked)

REGISTER_COMPONENT(QAAdminPanelPopup_Piggy, FakeFill_Clicked, FakeBoost_Clicked, RefreshPiggy_Clicked,
                   ShowPiggyUnlocked_Clicked)

bool QAAdminPanelPopup_Piggy::CanWork() const
{
    return bool(ModelManager::Instance()->m_piggy);
}

// --- the topical event

REGISTER_COMPONENT(QAAdminPanelPopup_Topical, m_balanceAmount, m_itemQuantity, Button_PurgeClicked,
                   Button_ResetBalancePressed, Button_GetTopicalItemPressed, GetTopicalFTUE,
                   UpdateTopicalBalance, DeletePassPreferences)

bool QAAdminPanelPopup_Topical::CanWork() const
{
    return bool(NewTopicalsController::Instance()->CurrentlyActiveTopical());
}

void QAAdminPanelPopup_Topical::UpdateTopicalBalance()
{
    const bool isNumber = NumberIn(m_balanceAmount).has_value();
    m_balanceAmount->SetCaretColour(isNumber ? Colour{1, 1, 1, 1} : Colour{1, 0, 0, 1});
    if (isNumber)
        Change(m_balanceAmount, &Admin::UpdateProgressBarBalance);
}

void QAAdminPanelPopup_Topical::DeletePassPreferences()
{
    for (const char* name : {"BATTLEPASS_OLD_STAGE", "BATTLEPASS_OLD_PROGRESS"})
        engine::data::Preferences::Instance().Delete(StateController::Instance()->OfPlayer(name));
    for (const char* flag : {"GamePass_FTUE_Shown", "GamePassLobby_FTUE_Shown"})
        ServerPlayerStateController::Instance()->DeleteKey(flag);
}

// --- the device

REGISTER_COMPONENT(OpenAppSettingsQAadminPanel, m_settingsButton, OnClickAppStngs1, OnClickAppStngs2)

static std::string AddressOfSettings()
{
    return LocalDataController::Instance()->GetSetting("NotificationRoute_IOS", "app-settings:notifications");
}

void OpenAppSettingsQAadminPanel::OnCreated()
{
    m_settingsButton->SetInteractable(Machine::CanOpen(AddressOfSettings()));
}

void OpenAppSettingsQAadminPanel::OnClickAppStngs1()
{
    if (!Machine::Instance()->OpenAddress(AddressOfSettings()))
        LogWarning("This device can't open " + AddressOfSettings());
}

void OpenAppSettingsQAadminPanel::OnClickAppStngs2()
{
    engine::device::Push::Instance()->Prompt([](bool) {});
}

}
