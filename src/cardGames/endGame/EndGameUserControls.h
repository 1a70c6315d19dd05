#pragma once

namespace cardGames {

// The buttons after a match: a rematch, a new match of the same kind, and the lobby. The first two name their
// price. The back key leads to the lobby. From the question for a rematch on, a cover takes the clicks on
// everything else, because a popup or a payment would hide the new cards.
class EndGameUserControls final : public Component {
    COMPONENT(EndGameUserControls)

public:
    void Init(bool rematchEnabled);
    void Show();

    void OnBack();

    void OnNewMatchClick();
    void ReturnToLobby();
    void OnRematch();

    void DisableRematchButton() { m_rematchButton->SetInteractable(false); }

private:
    void FollowVouchers();
    void ShowPrice();
    void OnVerdict(bool isAccepted);
    void LockButtons();
    void AllowOnlyLeaving();
    Routine UnlockLater();
    void SetLeavingAllowed(bool isAllowed);

    Ref<ui::Button> m_newMatchButton;
    Ref<ui::Button> m_lobbyButton;
    Ref<SceneObject> m_rematchPlace;
    Ref<ui::Button> m_rematchButton;
    Ref<SceneObject> m_playAgainTooltip;
    Ref<SceneObject> m_cover;
    std::vector<Ref<ui::LabelBase>> m_pricedCaptions;
    Ref<ui::LabelBase> m_riskText;
    float m_preventClickTime = 6;

    Routine m_lock;
};

}
