#pragma once

#include "cardGames/endGame/EndGameAwards.h"
#include "cardGames/endGame/RematchAnswersContainer.h"
#include "cardGames/match/EndOfMatch.h"

namespace cardGames {

// A view that plays a phase. It calls PlayNextPhase exactly once, whether it is played, skipped before it
// has started, or skipped while it plays.
class ISkippablePhase {
public:
    virtual ~ISkippablePhase() = default;
    virtual void Play() = 0;
    virtual void Skip() = 0;
};

// One step of the sequence.
struct EndGamePhase {
    enum class Status { WaitingToPlay, IsPlaying, DonePlaying };

    void PlayPhase();
    void SkipPhase(); // one without a skip action is played instead, unless it has started

    Callback<> playAction;
    Callback<> skipAction;
    Status currentEndGamePhaseStatus = Status::WaitingToPlay;
};

// Runs the phases that follow a match one after the other, and keeps the answers to a rematch. The game's
// own controller builds the list. See docs/end-of-match.md.
class EndGameController : public Component, public SingleInstance<EndGameController> {
    COMPONENT(EndGameController)

public:
    enum class PlayMode { Normal, Skipping };

    // --- the sequence
    virtual void InitializeEndGamePhases(EndAs endAs, const EndGameExtraData& data);
    // These return the number of phases.
    int AddPhase(Callback<> playAction, Callback<> skipAction = {});
    int AddPhase(const Ref<Component>& view); // an ISkippablePhase
    int AddFeaturePhase(const EndOfMatch::Phase& phase);
    int AddEmptyPhase();
    EndGamePhase& GetPhase(int index);

    Routine StartPhases(); // in the next frame
    void PlayNextPhase();  // the running phase is done
    void SkipAnimations(); // skips the running phase and all that follow
    void ResetPhases();
    bool IsFinalPhase() const { return m_currentPhase + 1 >= int(m_phases.size()); }
    virtual void UnlockContent(); // ends its phase when no popup is left

    // --- the rematch. Answers are kept back until they are released.
    void InitAnswerContainer(int numOfPlayers);
    void HandleRematchAnswer(int position, bool accept);
    void ReleaseDelayedRematchAnswers();
    RematchAnswer AnswerOf(int position) const;

    // --- what the results ask of the game
    virtual bool VerifyCloseMenuPanel() { return true; } // false if the table has no menu
    virtual void RefreshTable() {}
    // For a rich label. A rematch costs the same.
    virtual std::string PriceOfNextMatch() const { return {}; }
    virtual void NewMatch() = 0;
    virtual void ReturnToLobby() = 0;
    virtual void OnRematch(Callback<> /* doIfRematch */) {}
    // The index of the summary's panel that explains the side bet, or -1 for none.
    virtual int GetGameVariant() const { return -1; }
    virtual bool IsFirstMatch() const { return false; }
    virtual bool ShowsPlayAgainHint() const { return false; } // in place of the rematch button

    Event<> OnSkippingToEnd;
    Event<bool> ShowSkipButton;
    Event<int, bool> OnRematchAnswer; // the local seat, and whether it accepts
    Event<bool> OnRematchVerdict;

    PlayMode playMode = PlayMode::Normal;
    bool showRematchAnswers = false;
    bool rematchEnabled = true;

protected:
    void OnCreated() override;

private:
    void RunCurrentPhase();
    void ProgressUnlockedContent(int remainingPopups);
    bool HasAnswers() const;

    Routine PlayWhenAnswered(Callback<> play);

    std::weak_ptr<const void> m_unanswered; // alive while a feature waits for its answer about the match
    Routine m_answerWait;
    std::vector<EndGamePhase> m_phases;
    int m_currentPhase = 0;
    int m_sequence = 0; // counts the matches, so that a late report cannot advance the next one
    std::optional<RematchAnswersContainer> m_answers;
};

}
