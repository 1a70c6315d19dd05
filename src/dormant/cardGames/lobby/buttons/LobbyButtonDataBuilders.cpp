/*
 * Turns the state of lobby features into records for generic buttons. FillGenericLobbyButtonData
 * remembers the button, prepares a default record and lets the feature's Fill complete it. Later
 * changes take one of two ways: the avatar creator writes a new count straight to the remembered
 * button, while the game room raises DataUpdateCalled and is filled again. Because Fill can run
 * many times on one builder, subscriptions made there are removed before they are added.
 */
#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"

#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/social/SocialPopup.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "dormant/cardGames/lobby/buttons/GenericLobbyButtonView.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(BasicLobbyButtonDataBuilder, metaType, m_icon)
REGISTER_COMPONENT(AvatarCreatorLobbyButtonDataBuilder)
REGISTER_COMPONENT(GameRoomLobbyButtonDataBuilder, SetGameRoomToActiveArrived, SetGameRoomToClosedArrived)
REGISTER_COMPONENT(InviteFriendsLobbyButtonDataBuilder, m_disabledIcon)
REGISTER_COMPONENT(RewardedVideoLobbyButtonDataBuilder)

namespace {

constexpr auto replaceOpenPopup = PopupManager::AddMode::ShowAndRemove;

}

std::optional<GenericLobbyButtonData>
BasicLobbyButtonDataBuilder::FillGenericLobbyButtonData(Ref<GenericLobbyButtonView> btn)
{
    // Stored before Fill runs, because FollowBanner reaches the button through CurrentButton.
    m_currentButton = std::move(btn);
    GenericLobbyButtonData data;
    data.buttonMetaType = metaType;
    // These are defaults that a Fill may overwrite: a builder that sets no state shows ComingSoon,
    // and one that sets no icon shows m_icon.
    data.lobbyButtonNewState = LobbyButtonState::ComingSoon;
    data.buttonIcon = m_icon;
    data.buttonIconPosition = {0, 35};
    return Fill(data) ? std::optional(std::move(data)) : std::nullopt;
}

// --- The avatar creator

bool AvatarCreatorLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    data.lobbyButtonNewState = LobbyButtonState::Running;
    data.bottomText = "Avatar Creator";
    data.onClickAction = [] {
        CardGamesSoundsController::Instance()->buttonClicked();
        PopupManager::Instance()->Show<AvatarCreationPopup>(replaceOpenPopup);
    };
    // Player and avatar may both be missing. The button is then still shown as Running, only
    // without a counter and without a subscription.
    const auto player = SignedInPlayer();
    if (const auto avatar = player ? player->GetMAvatar() : nullptr) {
        // With no new items the text stays empty instead of becoming "0".
        if (avatar->newItemCount > 0)
            data.counterIndicatorAmount = std::to_string(avatar->newItemCount);
        constexpr auto update = &AvatarCreatorLobbyButtonDataBuilder::UpdateAvatarCreatorButtonNotifications;
        // Fill runs again for the same avatar, and without the removal each run would add one more
        // call per change.
        avatar->OnModelChanged.Remove(this, update);
        avatar->OnModelChanged.Add(this, update);
    }
    return true;
}

void AvatarCreatorLobbyButtonDataBuilder::UpdateAvatarCreatorButtonNotifications(const MAvatarModel& avatar,
                                                                                 bool)
{
    // The subscription can outlive the button: after ClearSelf the current button is null, and the
    // change is dropped.
    if (const auto button = CurrentButton())
        button->UpdateIndicatorAmount(avatar.newItemCount);
}

// --- The special room

bool GameRoomLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    // Comes first so that the banner is in place and followed, whatever the state of the room is
    // now. Its events set shouldButtonBeActive, which is false at the start, so the room shows
    // Closed until banner data arrives.
    FollowBanner();
    const auto settings = LocalDataController::Instance();
    data.lobbyButtonNewState = shouldButtonBeActive ? LobbyButtonState::Running : LobbyButtonState::Closed;
    data.bottomText = settings->GetSetting("SpecialRoomTitle", "Jokers Room");
    // Has an effect only while the room is Running, since the view blanks the indicators in other
    // states.
    data.shouldShowNewIcon = settings->GetSettingAsBool("ShowVariantRoomNewIndicator", false);
    return true;
}

// Ties the room to a banner below the button's object. Data opens the room; a missing banner or an
// expired timer closes it. Does nothing when the builder was filled without a button.
void GameRoomLobbyButtonDataBuilder::FollowBanner()
{
    if (!CurrentButton())
        return;
    const Ref<SceneObject> button = CurrentButton()->Object();
    auto banner = button->GetBelow<IMSBannerViewV2>(true);
    // A banner found from an earlier fill is used again, so repeated fills do not stack banners on
    // the button.
    if (!banner) {
        banner = IMSBannerViewV2::Make(button, "F6");
        banner->destroyOnTimerExpired = true;
        banner->linkedButton = button->GetBelow<ui::Button>(true);
    }
    // The handlers are lambdas made anew on each call, so they are removed by their owner and not
    // one by one.
    banner->OnBannerDataArrived.RemoveAllOf(this);
    banner->OnBannerDataArrived.Add(this, [this] { SetGameRoomToActiveArrived(); });
    banner->OnNoBanner.RemoveAllOf(this);
    banner->OnNoBanner.Add(this, [this] { SetGameRoomToClosedArrived(); });
    banner->OnTimerExpired.RemoveAllOf(this);
    banner->OnTimerExpired.Add(this, [this] { SetGameRoomToClosedArrived(); });
}

void GameRoomLobbyButtonDataBuilder::SetActive(bool isActive)
{
    // The flag must change before the event, because the fill that the event causes reads it to
    // choose between Running and Closed. The event is raised even if the flag already had this
    // value.
    shouldButtonBeActive = isActive;
    UpdatedDataArrived();
}

// --- Invitations

bool InviteFriendsLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    data.lobbyButtonNewState = LobbyButtonState::Running;
    data.buttonIconPosition = {0, 30};
    data.onClickAction = [] {
        CardGamesSoundsController::Instance()->buttonClicked();
        PopupManager::Instance()->Show<SocialPopup>(replaceOpenPopup, {}, SocialTab::Invite);
    };
    // With a bonus the button shows its coins on the template's icon, whose own size is kept as
    // iconDeltaSize stays zero. Without one it changes to the disabled icon, which gets a fixed
    // size.
    if (const auto bonus = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::Invite, 0)) {
        data.bottomText = "free coins";
        data.textOnIcon = wording::ShortCoins(bonus->imsGoodsList->CoinsValue());
    } else {
        data.bottomText = "social hub";
        data.buttonIcon = m_disabledIcon;
        data.iconDeltaSize = {180, 110};
    }
    return true;
}

// --- Rewarded videos

bool RewardedVideoLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    // The state is left at ComingSoon, so the view shows this name with the ComingSoon mark and
    // blank indicators.
    data.bottomText = "Free Coins";
    return true;
}

}
