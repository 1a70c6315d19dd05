#pragma once

#include "rummy/models/RummyGameState.h"

#include "engine/scene/Component.h"

namespace rummy {

class GameMenuView;
class RummySitAndGoMatch;
class RummyTable;

// The table's upper right corner: target, round and bet, the menu, help for beginners, and the multiplier
// of a stars table.
class HeaderView final : public Component {
    COMPONENT(HeaderView)

public:
    void UpdateMatchInfo(bool refreshEverything); // otherwise only the round
    void ListenToTableEvents();
    void StopListeningToTableEvents();
    void RematchRefresh() { ListenToTableEvents(); }

    void CloseMenuIfOpen(); // at once
    void ShowHowToPlayButton();
    void ShowHowToPlay();
    void OnGoingToBackground();
    void OnReturningToGame();

    void ShowOrHideStarsStatus(bool flag);
    void UpdateButtonStarsMultiplier();
    void OnStarsClick();
    void HideStarsTooltip() { m_starsTooltip->SetActive(false); }

    void FixSendLogsButton();
    void SendLog();

    Ref<GameMenuView> menuView;

protected:
    void OnFirstFrame() override;

private:
    void ShowRound(const RummySitAndGoMatch& match, int round);
    void ShowStakes(const RummySitAndGoMatch& match);
    void OnTableStateEnter(RummyGameState state);

    Ref<ui::LabelBase> m_targetTitle;
    Ref<ui::LabelBase> m_targetText;
    Ref<ui::LabelBase> m_betText;
    Ref<ui::LabelBase> m_roundNumberText;
    Ref<ui::Button> m_howToPlayButton;
    Ref<SceneObject> m_sendLogBtn;
    Ref<SceneObject> m_multiplierHeaderHolder;
    Ref<ui::LabelBase> m_multiplierText;
    Ref<SceneObject> m_goldStar;
    Ref<SceneObject> m_starsTooltip;
    Ref<SceneObject> m_starsSummary; // is made anew for each look

    std::shared_ptr<RummyTable> m_table;
};

}
