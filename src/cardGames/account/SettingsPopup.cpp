/*
 * Fills the settings popup from the stored state each time it is shown, and writes changes back.
 * Sliders change the volume of their channel while they move, and OnPointerUp saves what differs
 * from the last saved value. SetButtons derives the mode and the usability of the sign-in buttons
 * from the service controllers, and ShowAccount decides which account and tester entries appear.
 * The Facebook, Google and Apple sign-ins themselves are left to derived classes; the game service
 * is handled here.
 */
#include "cardGames/account/SettingsPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "common/goods/GoodsText.h"
#include "common/platform/gameService/GameCentersManager.h"
#include "common/platform/notifications/NotificationController.h"
#include "common/platform/signIn/AppleController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/platform/signIn/SignInButtons.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "common/services/StateController.h"
#include "engine/data/Text.h"
#include "engine/render/FullScreen.h"
#include "engine/text/Markup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "foundation/TestTools.h"
#include "foundation/Wording.h"

namespace cardGames {

namespace {

// These two are the first argument of ChangeVolume, which tells the channels apart by a bool.
constexpr bool effectsChannel = false;
constexpr bool musicChannel = true;
const SoundsController::Cue sampleOfVolume("album-card");

// The setting is a list of user ids with commas between them. Whole entries are compared, so with
// "12,345" player 12 is listed and player 1 is not. Without a signed-in player the answer is
// false.
bool IsPlayerListedIn(const std::string& setting)
{
    const auto player = SignedInPlayer();
    const auto ids = engine::data::Split(LocalDataController::Instance()->GetSetting(setting, ""), ",");
    return player && std::ranges::count(ids, std::to_string(player->userId)) > 0;
}

// Players who have come far or paid much delete their account through the support.
bool MayDeleteAccount(const User& player)
{
    // The first limit is inclusive and the second is not: with the fallback values a player of
    // uvsLevel 1 and level 14 may delete, while uvsLevel 2 or level 15 is too much. The entry is
    // also withheld during a game and while signed in as another player.
    const auto settings = LocalDataController::Instance();
    return player.uvsLevel <= settings->GetSettingAsInt("MaxDelUVS", 1) &&
           player.GetLevel() < settings->GetSettingAsInt("MaxDelLvl", 15) && !IsGameSceneActive() &&
           !StateController::Instance()->IsOtherPlayer();
}

}

REGISTER_COMPONENT(SettingsPopup, m_sfxSlider, m_musicSlider, m_notificationsToggle, m_fullScreenToggle,
                   m_facebookButton, m_googleButton, m_appleButton, m_facebookText, m_googleText, m_appleRow,
                   m_gameCenterRow, m_gameCenterButton, m_gameCenterButtonText, m_gameCenterLoadingIndication,
                   m_gameCenterPlayerText, m_userIdText, m_deleteAccountText, m_sendLogBtn,
                   m_loginAsUserButton, UpdateSFXSlider, UpdateMusicSlider, OnPointerUp, OnNotificationsClick,
                   OnFullScreenClick, OnFacebookClick, OnGoogleClick, OnAppleClick, OnGameCenterClick,
                   OnSendPlayerLog, OnLoginAsUserID)

void SettingsPopup::OnFirstFrame()
{
    PopupBase::OnFirstFrame();
    m_sfxSlider->OnReleased.Add(this, [] { CardGamesSoundsController::Instance()->sliderValueChangedSFX(); });
    // The buttons are looked up by name in the slider's parent, so both rows must hold a "Quiet"
    // and a "Loud" button.
    for (const auto& slider : {m_sfxSlider, m_musicSlider}) {
        const auto row = slider->Object()->Parent();
        row->Need<ui::Button>("Quiet")->OnClick.Add(this, &SettingsPopup::PlaySliderSetToMin, slider);
        row->Need<ui::Button>("Loud")->OnClick.Add(this, &SettingsPopup::PlaySliderSetToMax, slider);
    }
}

// The key for full screen also works while the settings are open.
void SettingsPopup::OnFrame()
{
    const bool wasOn = m_fullScreenToggle->IsOn();
    const bool isOn = engine::render::IsFullScreen(wasOn);
    // Set silently because the screen has already changed. Running OnFullScreenClick here would
    // play the click and set the mode a second time.
    if (isOn != wasOn)
        m_fullScreenToggle->SetSilently(isOn);
}

// The values are read anew at each showing, so changes made elsewhere since the last one appear.
void SettingsPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    m_gameCenterRow->SetActive(false);
    ShowSoundSettings();
    SetButtons();
    ShowAccount();
}

// --- sound and notifications

void SettingsPopup::ShowSoundSettings()
{
    const auto state = StateController::Instance();
    m_sfxSlider->SetValue(state->GetSFXSetting());
    m_musicSlider->SetValue(state->GetMusicSetting());
    // Read back from the slider and not from the state. If the slider adjusts the value it is
    // given, OnPointerUp would otherwise take the difference for a change by the player and save
    // it.
    m_sfxOld = m_sfxSlider->Value();
    m_musicOld = m_musicSlider->Value();
    m_notificationsToggle->SetSilently(state->GetNotificationSetting());
    m_fullScreenToggle->SetSilently(engine::render::IsFullScreen());
}

void SettingsPopup::UpdateSFXSlider(float volume)
{
    SoundsController::Instance()->ChangeVolume(effectsChannel, volume);
}

void SettingsPopup::UpdateMusicSlider(float volume)
{
    SoundsController::Instance()->ChangeVolume(musicChannel, volume);
}

// The back key may close the popup while the player holds a slider.
void SettingsPopup::Close()
{
    // Saves a volume that has been changed but not yet released. It must run before the base class
    // closes the popup, and does nothing if no slider has moved.
    OnPointerUp();
    PopupBase::Close();
}

void SettingsPopup::OnPointerUp()
{
    const auto sounds = CardGamesSoundsController::Instance();
    // Comparing with the last saved value makes repeated calls harmless: going from 0.5 to 0.8
    // saves 0.8 once, and a second call finds no difference. Close and the Quiet and Loud buttons
    // rely on this.
    if (m_sfxSlider->Value() != m_sfxOld) {
        m_sfxOld = m_sfxSlider->Value();
        StateController::Instance()->SaveSFX(m_sfxOld);
        // Lets the player hear the new effects volume, as no other effect may be playing.
        sampleOfVolume();
    }
    if (m_musicSlider->Value() != m_musicOld) {
        m_musicOld = m_musicSlider->Value();
        StateController::Instance()->SaveMusic(m_musicOld);
        sounds->PlayBGMusic(false);
    }
}

void SettingsPopup::PlaySliderSetToMin(const Ref<ui::Slider>& slider)
{
    // Setting the value doesn't save it, and a click on this button is no release of the slider.
    // That is why OnPointerUp is called by hand below.
    slider->SetValue(slider->Minimum());
    CardGamesSoundsController::Instance()->buttonSetSliderClickedMin();
    OnPointerUp();
}

void SettingsPopup::PlaySliderSetToMax(const Ref<ui::Slider>& slider)
{
    // Saved in the same way as in PlaySliderSetToMin.
    slider->SetValue(slider->Maximum());
    CardGamesSoundsController::Instance()->buttonSetSliderClickedMax();
    OnPointerUp();
}

void SettingsPopup::OnNotificationsClick(bool isOn)
{
    CardGamesSoundsController::Instance()->buttonToggle();
    NotificationController::Instance()->SetEnabled(isOn);
}

void SettingsPopup::OnFullScreenClick(bool isOn)
{
    CardGamesSoundsController::Instance()->buttonToggle();
    engine::render::SetFullScreen(isOn);
}

// --- the account

void SettingsPopup::SetButtons()
{
    // The Facebook row has its own method because its text also depends on a bonus. Derived
    // classes can call that method to refresh the row alone.
    ShowFacebookRow();
    const auto& google = GoogleController::Instance()->GoogleData();
    m_googleButton->SetMode(google ? GoogleButton::ButtonMode::SignOut : GoogleButton::ButtonMode::Connect);
    // With an empty name the label keeps the text it has.
    if (google && !google->displayName.empty())
        m_googleText->SetText(google->displayName);
    m_appleRow->SetActive(AppleController::IsAvailable());
    const bool hasApple = AppleController::Instance()->IsSignedIn();
    m_appleButton->SetMode(hasApple ? AppleButton::ButtonMode::Connected : AppleButton::ButtonMode::Connect);
    if (hasApple) // The row has no button then.
        m_appleRow->Need<ui::LabelBase>("Text")->SetText("Signed in with Apple");

    // Usability is separate from the mode: a button can show its service as connected and still be
    // locked. The game service's button depends on the flag alone, not on the provider in use.
    m_facebookButton->SetInteractable(IsUsable(SignInProvider::Facebook));
    m_googleButton->SetInteractable(IsUsable(SignInProvider::Google));
    m_appleButton->SetInteractable(IsUsable(SignInProvider::Apple));
    m_gameCenterButton->SetInteractable(!disableFbConnectButton);
}

// A guest may choose any service. A signed-in player can only leave the one that is in use.
bool SettingsPopup::IsUsable(SignInProvider provider) const
{
    // Someone signed in with Google can use the Google button, but not Facebook or Apple. The
    // provider is compared by the name of its enumerator, so renaming one in SignInProvider would
    // break the match with the stored name.
    return !disableFbConnectButton &&
           (StateController::Instance()->IsGuest() ||
            StateController::Instance()->GetSignedInProvider() == engine::NameOf(provider));
}

void SettingsPopup::ShowFacebookRow()
{
    const auto facebook = FacebookController::Instance();
    // Both are needed, because user data alone doesn't prove that the login still holds.
    if (const auto& user = facebook->UserFacebookData(); user && facebook->IsLoggedIn()) {
        m_facebookButton->SetMode(FacebookButton::ButtonMode::SignOut, false);
        // The label interprets markup such as the color tag used below. Literal keeps a name that
        // contains such characters from being read as markup.
        return m_facebookText->SetText(engine::text::Literal(FormatUtils::FormatFacebookName(*user)));
    }
    // The bonus is listed from the start, and becomes due with the sign-in.
    const auto bonus = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::FacebookConnect, 0);
    // The null check comes first, and the text below may use the bonus just because isOffered
    // includes it.
    const bool isOffered = bonus && bonus->IsPromised() && IsUsable(SignInProvider::Facebook);
    m_facebookButton->SetMode(FacebookButton::ButtonMode::Connect, isOffered);
    std::string text = facebookConnectTextMsg;
    // The prize goes on a second line, with the coins worded as a highlighted amount.
    if (isOffered)
        text += "\nfor " + GoodsText::OfPrize(*bonus->imsGoodsList,
                                              Format("<color=#e9c063>{0}</color> free coins",
                                                     wording::Amount(bonus->imsGoodsList->CoinsValue())));
    m_facebookText->SetText(text);
}

void SettingsPopup::OnGameCenterClick()
{
    const auto service = GameCentersManager::Instance();
    if (service->IsLoggedIn()) {
        service->Logout();
        m_gameCenterButtonText->SetText("Sign in");
        m_gameCenterPlayerText->SetText("Google Play Games");
        return;
    }
    // Comes before Login, so that a result delivered at once would still end the waiting. In the
    // reverse order the button could stay locked.
    ShowGameCenterWaiting(true);
    service->Login({this, &SettingsPopup::GameCenterLoginEnded});
}

void SettingsPopup::ShowGameCenterWaiting(bool isWaiting)
{
    m_gameCenterLoadingIndication->SetActive(isWaiting);
    m_gameCenterButtonText->Object()->SetActive(!isWaiting);
    // A locked button keeps a second login from starting while the first one runs.
    m_gameCenterButton->SetInteractable(!isWaiting);
}

void SettingsPopup::GameCenterLoginEnded(bool success)
{
    // Recorded after a failure or a refusal too, not just after a success.
    CardGamesStateController::Instance()->SetDontShowGameCenterLogin(true);
    ShowGameCenterWaiting(false);
    if (!success)
        return;
    m_gameCenterPlayerText->SetText(GameCentersManager::Instance()->UserName());
    m_gameCenterButtonText->SetText(SignInButton::signOutText);
}

void SettingsPopup::ShowAccount()
{
    const auto player = SignedInPlayer();
    // Without a player the labels and entries stay as they were.
    if (!player)
        return;
    // The label shows a hash made from the user id, not the id itself.
    m_userIdText->SetText("Player " + StateController::GenerateUserHash(player->userId));
    m_deleteAccountText->SetActive(MayDeleteAccount(*player));
    m_sendLogBtn->SetActive(IsPlayerListedIn("UserLogEnabledIds"));
    // Whoever is signed in as another player needs the button to return.
    const bool mayLogin =
        foundation::TestTools::AreAvailable() && IsPlayerListedIn("LoginAsOtherUserEnabledIds");
    m_loginAsUserButton->SetActive(mayLogin || StateController::Instance()->IsOtherPlayer());
}

// --- for testers

void SettingsPopup::OnLoginAsUserID()
{
    Log("Asking as which player to sign in");
    PopupManager::Instance()->ShowChooseUserIDPopup();
}

void SettingsPopup::OnSendPlayerLog()
{
    LoggerController::Instance()->SendLogOfPlayer("User log sent from settings");
}

}
