#pragma once

#include "rummy/models/RummySitAndGoMatch.h"

namespace cardGames {
class MatchRewardsView;
class TableIconsView;
}

namespace rummy {

// Presents one table offer outside the lobby, in a marketing offer or in an event's list of tables.
class OpenTableView final : public Component {
    COMPONENT(OpenTableView)

public:
    // A click on the view's button hands the index to the action. Without an offer the view stays empty.
    void Setup(std::shared_ptr<RummySitAndGoMatch> match, int imsIndex,
               std::function<void(int)> openTableAction);

protected:
    void OnCreated() override;

private:
    void UpdateMarks();
    void OnClick();

    Ref<SceneObject> m_content;
    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_betAmount;
    Ref<ui::LabelBase> m_targetPoints;
    Ref<MatchRewardsView> m_rewards;
    Ref<TableIconsView> m_icons;

    std::shared_ptr<RummySitAndGoMatch> m_match;
    int m_imsIndex = 0;
    std::function<void(int)> m_openTableAction;
};

}
