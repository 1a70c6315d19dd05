#pragma once

#include "rummy/models/RummyPlayer.h"

#include "engine/scene/Component.h"

namespace cardGames {
class InGameDecksButton;
class MAvatarView;
}

namespace rummy {

// The panel of one seat: avatar, name, level, connection, points and chat bubble, and for the player the
// deadwood. A tap opens the profile.
class PlayerView final : public Component {
    COMPONENT(PlayerView)

public:
    void SetPlayer(const std::shared_ptr<RummyPlayer>& player, bool refreshMAvatar);
    const std::shared_ptr<RummyPlayer>& Player() const { return m_player; }
    void SetName(const std::string& name);
    void UpdateState(PlayerState playerState);
    void UpdateDeadwoodDisplay(int currentDeadwoodValue);
    void UpdatePoints();
    void ShowProfile();

    const Ref<SceneObject>& TimerPlace() const { return m_timerPlace; } // around the portrait

    // --- chat
    void ShowChatter(const std::string& id, const std::string& freeText);
    void ChatPass();
    void FakeChat(const std::string& chatter);      // a text that could not be sent
    void FakeAnimation(const std::string& chatter); // the number of an emotion
    void AutoHideChatBubble(double delay);

    // --- following the model hub's table
    void Refresh();
    void RematchRefresh() { StartListeningToTableStateChange(); }
    void StartListeningToTableStateChange();
    void StopListeningToTableStateChange();

    bool amIClient = false;

protected:
    void OnCreated() override;
    void OnDisabled() override;

private:
    void ReactToTableEnterState(RummyGameState state);
    void SetUpDecksButton();
    void SetInGameDecksButtonImage();
    void Say(const std::string& text, double seconds);
    void HandleAnimation(const std::string& id);
    Routine HideBubbleAfter(double seconds);

    Ref<MAvatarView> m_mavatarView;
    Ref<SceneObject> m_timerPlace;
    Ref<SceneObject> m_turnIndicator;
    Ref<ui::LabelBase> m_currPoints;
    Ref<ui::LabelBase> m_playerName;
    Ref<ui::LabelBase> m_level;
    Ref<ui::LabelBase> m_deadwoodTitle;
    Ref<ui::LabelBase> m_deadwoodValue;
    Ref<SceneObject> m_wifiIcon;
    Ref<SceneObject> m_disconnectedText;
    Ref<SceneObject> m_autoPlayText;
    Ref<SceneObject> m_textBubble;
    Ref<ui::LabelBase> m_chatText;
    Ref<InGameDecksButton> m_inGameDecksButton; // only on the player's own panel

    std::shared_ptr<RummyPlayer> m_player;
    std::shared_ptr<RummyTable> m_table; // while the panel listens to it
    Routine m_hideBubble;
    int m_prevScore = 0;
};

}
