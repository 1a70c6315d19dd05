#pragma once

#include "cardGames/cards/CardsList.h"
#include "rummy/table/TableFollower.h"

namespace rummy {

class BaseTableContentsView;
class HeaderView;

// The root of the table screen. It starts the deal, rebuilds the table after a reconnect, and plays the steps
// of a round's end one after another.
class TableView final : public TableFollower, public SingleInstance<TableView> {
    COMPONENT(TableView)

public:
    using Action = std::function<void()>;

    const Ref<rummy::HeaderView>& HeaderView() const { return m_headerView; }
    const Ref<BaseTableContentsView>& TableContentsView() const { return m_tableContentsView; }
    const Ref<SceneObject>& LeaderboardContainer() const { return m_leaderboardContainer; }

    // --- a new round
    void LoadWorldGraphics();
    void ResetTable(bool refreshEverything);
    // With animation the melds fold away first, and the next deal follows by itself.
    void ResetCards(bool withAnimation);
    void ResetTableScale();
    void RealDealFlow();
    void HideUIElements();

    Event<> OnClearCards;  // only when they are cleared with animation
    Event<> OnCardsFolded; // whenever they are cleared

    // --- another match, or the same one after a reconnect
    void RematchRefresh();
    void RefreshViews();
    void StopListeningToTable();
    void SimulateDisconnectEditor();

    // --- the steps of a round's end
    // Each step calls AnimationEventDone exactly once. A new sequence waits for PlayNextAnimationEvent; one
    // that has run out of steps goes on with the next that is added, because the server's answers may come
    // late.
    void ResetAnimationSequence();
    void AddAnimationEvent(Action step);
    void AddDelayBetweenAnimationEvents(double delay);
    void PlayNextAnimationEvent(); // does nothing while a step runs
    void AnimationEventDone(std::string_view caller);
    bool DidAnimationQueueEnded() const { return m_currAnimIndex == m_animTimingManager.size(); }
    // Drops the steps of a table that was torn down. Steps that are added later still play.
    void AbandonAnimationSequence();

protected:
    void TableStateEnter(RummyGameState state) override;

private:
    enum class SequenceState { Held, Playing, RunOut };

    void ShowMatch(bool refreshEverything);
    void RefreshRound(bool refreshEverything);
    void RefreshBetweenRounds(bool refreshEverything);
    void LeaveEndedGame();
    Routine ReportDoneAfter(double delay);

    Ref<rummy::HeaderView> m_headerView;
    Ref<BaseTableContentsView> m_tableContentsView;
    Ref<SceneObject> m_leaderboardContainer;
    Ref<ui::LabelBase> m_gameIdText;

    std::vector<Action> m_animTimingManager;
    size_t m_currAnimIndex = 0;
    SequenceState m_sequenceState = SequenceState::RunOut;
    Routine m_delayStep;
};

}
