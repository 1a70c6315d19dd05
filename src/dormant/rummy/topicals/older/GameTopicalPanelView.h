#pragma once

#include "cardGames/topicals/TopicalModel.h"
#include "engine/scene/Routine.h"

namespace cardGames::quests {
class ProgressView;
}

namespace rummy {

// The older panel of the topical event beside the table. A part of it slides open and names what brings
// points, or offers the chest that they have opened.
class GameTopicalPanelView final : public Component {
    COMPONENT(GameTopicalPanelView)

public:
    void InitPanel(); // for a match
    void AddTopicalPoints(const TopicalAward& award);
    void PlayEndGameFlow();
    void HideTopicalView() { Object()->SetActive(false); }
    void CloseIfOpen();
    void OnPanelClick();
    void OnCollect();

protected:
    void OnCreated() override;

private:
    void OnTopicalsDataChanged();
    void SetProgressViews(int64_t points);
    void TogglePanel();
    Routine PlayInGameIntro();
    Routine CycleEvents(std::vector<std::string> texts);

    bool m_endGame = false;
    bool m_isPanelOpen = false;
    Routine m_sequence;
    Routine m_events;

    Ref<quests::ProgressView> m_stagePercentProgressView;
    Ref<quests::ProgressView> m_topicalPointsProgressView;
    Ref<SceneObject> m_topicalStatusMaskablePanelRect;
    Ref<ui::LabelBase> m_stageProgressText;
    Ref<ui::LabelBase> m_eventDescriptionText;
    Ref<SceneObject> m_collectGroup;
    Ref<ui::Image> m_topicalIcon;
    Ref<ui::Image> m_topicalActiveLootboxIcon;
    Ref<SceneObject> m_expiredGameObject;
    Ref<SceneObject> m_chestFullEffect;
};

}
