/*
 * Handles the buttons of the small admin pages. Most handlers pass their work to the admin
 * controller, while the interstitial, the pass preferences and the device's settings are dealt
 * with here. The advertisement page hears the outcome of its requests through the controller's
 * status event, and only while it is enabled. The piggy bank and topical pages tell through
 * CanWork whether there is anything to act on.
 */
#include "qa/admin/QAAdminPanelPages.h"

#include "cardGames/piggy/PiggyController.h"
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

REGISTER_COMPONENT(QAAdminPanelPopupAds, m_message, m_playButton, m_testMode, RemoveAds, GetAdsRemovalData,
                   PlayInterstitialVideo)

void QAAdminPanelPopupAds::OnEnabled()
{
    // Has to be paired with the removal in OnDisabled, or each new enabling would add one more
    // handler.
    Admin::Instance()->OnAdsReqComplete.Add(this, &QAAdminPanelPopupAds::UpdateMessage);
    // Read only here, so the button keeps this state until the page is enabled again.
    m_playButton->SetInteractable(AppLovinAdController::Instance()->IsInterstitialAvailable());
}

void QAAdminPanelPopupAds::OnDisabled()
{
    Admin::Instance()->OnAdsReqComplete.RemoveAllOf(this);
}

void QAAdminPanelPopupAds::RemoveAds()
{
    // The sample enters at the controller's handler for replies, so the handling can be tried
    // without a request to the server.
    if (m_testMode)
        Admin::Instance()->TakeRemovedAds(true, Json::Parse(R"({"sts": "s"})"));
    else
        Admin::Instance()->RemoveAds();
}

void QAAdminPanelPopupAds::GetAdsRemovalData()
{
    if (m_testMode)
        Admin::Instance()->TakeAdsRemovalData(
            true,
            Json::Parse(R"({"sts": "s", "aRl": {"quy": 86400, "gTe": "AR", "id": 1, "exn": 1643826780}})"));
    else
        Admin::Instance()->GetAdsRemovalData();
}

void QAAdminPanelPopupAds::PlayInterstitialVideo()
{
    AppLovinAdController::Instance()->ShowInterstitial("Admin", {}, {});
}

// --- the avatar and the piggy bank

REGISTER_COMPONENT(QAAdminPanelPopupAvatar, m_itemIDInput, OnAddItem, OnRemoveItem)

REGISTER_COMPONENT(QAAdminPanelPopupPiggy, OnFakeFill, OnFakeBoost, OnRefreshPiggy, OnShowPiggyUnlocked)

bool QAAdminPanelPopupPiggy::CanWork() const
{
    // Without a bank the popup leaves the tab of this page disabled.
    return bool(PiggyController::Instance()->Bank());
}

// --- the topical event

REGISTER_COMPONENT(QAAdminPanelPopupTopical, m_balanceAmount, m_itemQuantity, OnPurge, OnResetBalance,
                   OnGetTopicalItem, GetTopicalFTUE, UpdateTopicalBalance, DeletePassPreferences)

bool QAAdminPanelPopupTopical::CanWork() const
{
    return bool(NewTopicalsController::Instance()->CurrentlyActiveTopical());
}

void QAAdminPanelPopupTopical::UpdateTopicalBalance()
{
    // The caret is set on each call, so a number turns it white again after a bad input. Only a
    // readable number goes on to Change.
    const bool isNumber = NumberIn(m_balanceAmount).has_value();
    m_balanceAmount->SetCaretColour(isNumber ? Colour{1, 1, 1, 1} : Colour{1, 0, 0, 1});
    if (isNumber)
        Change(m_balanceAmount, &Admin::UpdateProgressBarBalance);
}

void QAAdminPanelPopupTopical::DeletePassPreferences()
{
    // These preferences are keyed through OfPlayer, the flags in the next loop by their plain
    // names. A new key belongs in the loop that matches the place where it is kept.
    for (const char* name : {"BATTLEPASS_OLD_STAGE", "BATTLEPASS_OLD_PROGRESS"})
        engine::data::Preferences::Instance().Delete(StateController::Instance()->OfPlayer(name));
    for (const char* flag : {"GamePass_FTUE_Shown", "GamePassLobby_FTUE_Shown"})
        ServerPlayerStateController::Instance()->DeleteKey(flag);
}

// --- the device

REGISTER_COMPONENT(OpenAppSettingsQAAdminPanel, m_settingsButton, OnAppSettings1, OnAppSettings2)

static std::string AddressOfSettings()
{
    // The check in OnCreated and the opening both ask here, so the button is judged by the same
    // setting that it uses.
    return LocalDataController::Instance()->GetSetting("NotificationRoute_IOS", "app-settings:notifications");
}

void OpenAppSettingsQAAdminPanel::OnCreated()
{
    m_settingsButton->SetInteractable(Machine::CanOpen(AddressOfSettings()));
}

void OpenAppSettingsQAAdminPanel::OnAppSettings1()
{
    // Opening can still fail after the check in OnCreated, and is then only logged.
    if (!Machine::Instance()->OpenAddress(AddressOfSettings()))
        LogWarning("This device can't open " + AddressOfSettings());
}

void OpenAppSettingsQAAdminPanel::OnAppSettings2()
{
    // Goes through Push instead of an address. The callback ignores the answer, as nothing on this
    // component depends on it.
    engine::device::Push::Instance()->Prompt([](bool) {});
}

}
