#pragma once

#include "rummy/rules/Variant.h"
#include "rummy/table/TableFollower.h"

namespace rummy {

class DrawFromDeckButtonView;
class HeaderView;
class PickFromDiscardButtonView;
class PlayerView;
class TableTimers;

// Shows and hides what surrounds the cards, phase by phase: the players' panels, the timers, the stock's
// count and the buttons for sorting and for the rules.
class BaseTableContentsView : public TableFollower {
    COMPONENT(BaseTableContentsView)

public:
    static constexpr int defaultMaxNumberOfRulesGames = 4;

    void StopListeningToTableEvents() override;
    void RematchRefresh();
    virtual void SetUpTable(bool refreshMAvatar);
    void RefreshViews(bool refreshEverything); // after a reconnect
    void TurnOffDynamicObjects(bool includingMAvatars);
    virtual void HideUIElements();
    void ShowUIElements();

    // --- buttons
    virtual void SetSortButton(bool state, float duration);
    virtual void ResetSortButton() { SetSortButton(true, 0); }
    virtual Ref<SceneObject> GetSortButton() const = 0;
    void ShowGameRules(bool flag); // during the first few games of a variant, and where points cost coins
    static int GetMaxNumberOfGamesPerVariant(Variant variant);
    void OnRulesClick();

    // --- the player's panel
    void PlayerChatPass();
    void PlayerFakeChat(const std::string& chatter);
    void PlayerFakeAnimation(const std::string& chatter);
    void ResetAvatarsLocations();

    Ref<PlayerView> userPlayerView;
    Ref<PlayerView> opponentPlayerView;
    Ref<TableTimers> timers;

protected:
    void OnCreated() override;
    void Subscribe() override;
    void TableStateEnter(RummyGameState state) override;
    void TableStateExit(RummyGameState state) override;

    virtual void AutoSort() {}
    virtual void RefreshDeadWoodPanel() {}
    virtual void SetDeadwoodPanelInitialPosition() {}
    virtual void RaiseDeadwoodPanel() {}
    virtual void ShowHideDeadWoodPanel(bool /*show*/) {}

    // Fades an object's canvas group, and hides the object at the end of a fade-out.
    static void FadeObject(const Ref<SceneObject>& object, bool show, float duration);

    float m_fadeDuration = 0.4F;

private:
    void FinalRoundEndGame();
    void ShowOpponentsPass();

    Ref<HeaderView> m_headerView;
    Ref<DrawFromDeckButtonView> m_stock;
    Ref<PickFromDiscardButtonView> m_pile;
    Ref<SceneObject> m_deckSizeIndicator;
    Ref<SceneObject> m_maxRoundsReachedText;
    Ref<SceneObject> m_gameRulesButton;
    Vector2 m_playerDefaultPosition;
    Vector2 m_opponentDefaultPosition;
    bool m_oppoHasPassOpportunity = false; // and its pass has not been shown yet
};

}
