#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"

#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/marketing/banners/IMSBannerView_v2.h"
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
    m_currentButton = std::move(btn);
    GenericLobbyButtonData data;
    data.ButtonMetaType = metaType;
    data.LobbyButtonNewState = LobbyButtonState::ComingSoon;
    data.ButtonIcon = m_icon;
    data.ButtonIconPosition = {0, 35};
    return Fill(data) ? std::optional(std::move(data)) : std::nullopt;
}

// --- The avatar creator

bool AvatarCreatorLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    data.LobbyButtonNewState = LobbyButtonState::Running;
    data.BottomText = "Avatar Creator";
    data.OnclickAction = [] {
        CardGamesSoundsController::Instance()->ButtonClicked();
        PopupManager::Instance()->Show<AvatarCreationPopup>(replaceOpenPopup);
    };
    const auto player = SignedInPlayer();
    if (const auto avatar = player ? player->GetMAvatar() : nullptr) {
        if (avatar->NewItemCount > 0)
            data.CounterIndicatorAmount = std::to_string(avatar->NewItemCount);
        constexpr auto update = &AvatarCreatorLobbyButtonDataBuilder::UpdateAvatarCreatorButtonNotifications;
        avatar->OnModelChanged.Remove(this, update);
        avatar->OnModelChanged.Add(this, update);
    }
    return true;
}

void AvatarCreatorLobbyButtonDataBuilder::UpdateAvatarCreatorButtonNotifications(const MAvatarModel& avatar,
                                                                                 bool)
{
    if (const auto button = CurrentButton())
        button->UpdateIndicatorAmount(avatar.NewItemCount);
}

// --- The special room

bool GameRoomLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    FollowBanner();
    const auto settings = LocalDataController::Instance();
    data.LobbyButtonNewState = ShouldButtonBeActive ? LobbyButtonState::Running : LobbyButtonState::Closed;
    data.BottomText = settings->GetSetting("SpecialRoomTitle", "Jokers Room");
    data.ShouldShowNewIcon = settings->GetSettingAsBool("ShowVariantRoomNewIndicator", false);
    return true;
}

void GameRoomLobbyButtonDataBuilder::FollowBanner()
{
    if (!CurrentButton())
        return;
    const Ref<SceneObject> button = CurrentButton()->Object();
    auto banner = button->GetBelow<IMSBannerView_v2>(true);
    if (!banner) {
        banner = IMSBannerView_v2::Make(button, "F6");
        banner->DestroyOnTimerExpired = true;
        banner->LinkedButton = button->GetBelow<ui::Button>(true);
    }
    banner->OnBannerDataArrived.RemoveAllOf(this);
    banner->OnBannerDataArrived.Add(this, [this] { SetGameRoomToActiveArrived(); });
    banner->OnNoBanner.RemoveAllOf(this);
    banner->OnNoBanner.Add(this, [this] { SetGameRoomToClosedArrived(); });
    banner->OnTimerExpired.RemoveAllOf(this);
    banner->OnTimerExpired.Add(this, [this] { SetGameRoomToClosedArrived(); });
}

void GameRoomLobbyButtonDataBuilder::SetActive(bool isActive)
{
    ShouldButtonBeActive = isActive;
    UpdatedDataArrived();
}

// --- Invitations

bool InviteFriendsLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    data.LobbyButtonNewState = LobbyButtonState::Running;
    data.ButtonIconPosition = {0, 30};
    data.OnclickAction = [] {
        CardGamesSoundsController::Instance()->ButtonClicked();
        PopupManager::Instance()->Show<SocialPopup>(replaceOpenPopup, {}, SocialTab::Invite);
    };
    if (const auto bonus = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::Invite, 0)) {
        data.BottomText = "free coins";
        data.TextOnIcon = wording::ShortCoins(bonus->iMSGoodsList->CoinsValue());
    } else {
        data.BottomText = "social hub";
        data.ButtonIcon = m_disabledIcon;
        data.IconDeltaSize = {180, 110};
    }
    return true;
}

// --- Rewarded videos

bool RewardedVideoLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    data.BottomText = "Free Coins";
    return true;
}

}
