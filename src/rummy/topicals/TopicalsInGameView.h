#pragma once

#include "cardGames/table/TableBannerView.h"
#include "cardGames/topicals/TopicalModel.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class TopicalEventList;

// The panel of the topical event beside the game: the next chest, and the points on the way to it. What has
// just brought points is shown beside it first. A click opens the list of what does.
class TopicalsInGameView final : public Component, public MetaPanel {
    COMPONENT(TopicalsInGameView)

public:
    // --- MetaPanel
    bool IsLive() const override;
    void OnRound(bool isFromLoseFocus) override;
    void HideUnclaimedNotification() override { m_unclaimedCounterContainer->SetActive(false); }
    void OnResults() override;
    void UpdateModel() override { CloseIfOpen(); }

    void ShowAward(const TopicalAward& award); // ends in NewTopicalsController::EndOfRewardAnimations
    void AddTopicalPoints(const TopicalAward& award);

    void OnClick();
    void CloseIfOpen();

    // --- the clip of an award calls these
    void EventEntrance();
    void EventMulti();
    void EventMultiAgain();
    void EventLeaves();
    void EventExit();

protected:
    void OnCreated() override;
    void OnDisabled() override;

private:
    void SetFillAndText(int64_t points);
    void Draw(double points);
    Routine FillTo(int64_t points);
    Routine ShowAndHideTooltip(bool catchesClicks);
    void ShowTooltip(bool isShown);
    void ShowUnclaimedCounter();

    double m_shownPoints = 0;
    Routine m_fill;
    Routine m_tooltip;
    bool m_isTooltipOpen = false;
    bool m_areResultsShown = false;

    Ref<ui::Image> m_chestImage;
    Ref<ui::Image> m_progressBarFill;
    Ref<ui::LabelBase> m_progressBarText;
    Ref<SceneObject> m_unclaimedCounterContainer;
    Ref<ui::LabelBase> m_unclaimedCounterText;
    Ref<motion::Animator> m_animator; // of the tooltip
    Ref<TopicalEventList> m_events;
    Ref<motion::Animator> m_eventAnimator;
    Ref<ui::LabelBase> m_eventText;
    Ref<ui::LabelBase> m_eventPoints;
};

}
