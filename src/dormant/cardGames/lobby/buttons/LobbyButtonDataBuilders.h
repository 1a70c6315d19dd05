// The builders that describe a feature to a generic lobby button.
#pragma once

#include "dormant/cardGames/lobby/buttons/GenericLobbyButtonData.h"

namespace common {
class MAvatarModel;
}

namespace cardGames {

class GenericLobbyButtonView;

// The base of all builders. A builder is a component on the dynamic footer's object.
class BasicLobbyButtonDataBuilder : public Component {
    COMPONENT(BasicLobbyButtonDataBuilder)

public:
    // Returns nullopt when the feature has nothing to show, so that the button's next candidate is tried.
    std::optional<GenericLobbyButtonData> FillGenericLobbyButtonData(Ref<GenericLobbyButtonView> btn);
    void ClearSelf() { m_currentButton = nullptr; }
    Ref<GenericLobbyButtonView> CurrentButton() const { return m_currentButton; }

    MetaType metaType;
    // Both make the footer fill the feature's button again.
    Event<MetaType> DataUpdateCalled;
    Event<MetaType> OnTimerEnded;

protected:
    // Completes a record that is in the state ComingSoon and has the template's icon. Returns false when
    // there is nothing to show.
    virtual bool Fill(GenericLobbyButtonData& data) = 0;
    void UpdatedDataArrived() { DataUpdateCalled.Raise(metaType); }

private:
    SpritePointer m_icon;
    Ref<GenericLobbyButtonView> m_currentButton;
};

class AvatarCreatorLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(AvatarCreatorLobbyButtonDataBuilder)

public:
    void UpdateAvatarCreatorButtonNotifications(const MAvatarModel& avatar, bool fullChange);

private:
    bool Fill(GenericLobbyButtonData& data) override;
};

// The special room, which is open while its marketing banner has data.
class GameRoomLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(GameRoomLobbyButtonDataBuilder)

public:
    void SetGameRoomToActiveArrived() { SetActive(true); }
    void SetGameRoomToClosedArrived() { SetActive(false); }

    bool shouldButtonBeActive = false;

private:
    bool Fill(GenericLobbyButtonData& data) override;
    void SetActive(bool isActive);
    void FollowBanner();
};

class InviteFriendsLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(InviteFriendsLobbyButtonDataBuilder)

private:
    bool Fill(GenericLobbyButtonData& data) override;

    SpritePointer m_disabledIcon; // Shown while an invitation brings no bonus.
};

class RewardedVideoLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(RewardedVideoLobbyButtonDataBuilder)

private:
    bool Fill(GenericLobbyButtonData& data) override;
};

}
