#pragma once

#include "cardGames/endGame/EndGameController.h"

namespace cardGames {

class ModularEndGameOverlay;

// What the summaries of all tables share: they fade in, send the experience to the header, count the rows of
// the features, and end their phase when the experience has landed.
class AwardingSummaryBase : public Component, public ISkippablePhase {
    COMPONENT(AwardingSummaryBase)

public:
    void SetRows(std::vector<EndOfMatch::SummaryRow> rows);
    void Play() override;
    void Skip() override;
    void AddRVPendulum() { AdvanceStage(); } // lets a template end the phase early

    Event<> PhaseStarted;
    bool keepsHeader = false; // a later phase needs it

protected:
    void Init(const EndGameAwards& awards);
    virtual void OnFadedIn() = 0; // must lead to FlyXpComet
    virtual void ShowWithoutAnimation() {}
    void FlyXpComet();
    void HandleItemRewards();
    Ref<ModularEndGameOverlay> Overlay() const;

    Ref<ui::LabelBase> m_gameSummaryTitle;
    Ref<ui::LabelBase> m_xpPayout;
    float m_initialCometDelay = 0.5F;

private:
    Routine FillLevelBar();
    Routine PauseWithoutXp();
    Routine XpDone();
    Routine ShowAfterSkip();
    void AdvanceStage();

    Ref<SceneObject> m_xpOrigin;
    Ref<SceneObject> m_rowHolder;
    TemplatePointer m_simpleRow;
    float m_awardingSummaryFadeTime = 0.35F;

    std::vector<std::pair<EndOfMatch::SummaryRow, Ref<SceneObject>>> m_rows; // that are still to be counted
    bool m_hasXp = false;
    bool m_hasStarted = false;
    bool m_stageAdvanced = false;
};

}
