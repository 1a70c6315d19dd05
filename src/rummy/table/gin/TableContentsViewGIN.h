#pragma once

#include "rummy/table/BaseTableContentsView.h"

namespace rummy {

class PassKnockButtonView;

// The surroundings of the gin table: it adds the player's deadwood and the button to pass or knock, and sorts
// the hand after the deal.
class TableContentsViewGIN final : public BaseTableContentsView {
    COMPONENT(TableContentsViewGIN)

public:
    void StartListeningToTableEvents() override;
    void StopListeningToTableEvents() override;
    void SetUpTable(bool refreshMAvatar) override;
    void HideUIElements() override;
    Ref<SceneObject> GetSortButton() const override { return m_sortButton; }

    const Ref<rummy::PassKnockButtonView>& PassKnockButtonView() const { return m_passKnockButtonView; }

protected:
    void AutoSort() override;
    void RefreshDeadWoodPanel() override { MoveDeadwoodPanelIn(0); }
    void SetDeadwoodPanelInitialPosition() override;
    void RaiseDeadwoodPanel() override { MoveDeadwoodPanelIn(m_fadeDuration); }
    void ShowHideDeadWoodPanel(bool show) override { FadeObject(m_clientDeadwoodPanel, show, 0); }

private:
    void MoveDeadwoodPanelIn(float duration);

    Ref<rummy::PassKnockButtonView> m_passKnockButtonView;
    Ref<SceneObject> m_sortButton;
    Ref<SceneObject> m_clientDeadwoodPanel;
    float m_startingOffsetPositionAmount = -100;
    Vector2 m_deadwoodPanelPlayTimePosition;
};

}
