#pragma once

#include "rummy/match/MatchResult.h"

namespace rummy {

// Closes a round or the match, and carries out what the player may do afterwards: a rematch, or another
// table.
class MatchEnding final : public Component,
                          public SingleInstance<MatchEnding, engine::InstancePolicy::FirstStays> {
    COMPONENT(MatchEnding)

public:
    using Action = std::function<void()>;

    // --- the end of a round
    void EndRound(const RoundResult& round);
    Routine Rummy51EndRound(RoundResult round);
    void HandleHitTheWall(const ExtraDataPointer& extraData);
    Routine ClearRummy51Meld();

    // The last round left no melds to fold away, so the next round must start its deal itself.
    bool roundEndedByHittingTheWallOrOnDisconnection = false;
    std::vector<PlayerRoundResults> processedRoundScores; // of the last round, by server seat
    Event<> OnScoresUpdated;

    // --- the end of the match
    void EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner, ScorePair scores);
    void Rummy51EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner,
                        ScorePair scores);
    void RoundEndAutoWin(const ExtraDataPointer& data, ScorePair scores);
    void GameEndByGlobalTimer(const ExtraDataPointer& data, bool isWinner, ScorePair scores);
    void LeaveTable(const ExtraDataPointer& data, ScorePair scores);

    // Set from the moment the server ends the match until the next match begins.
    const std::optional<MatchResult>& Result() const { return m_result; }
    void ForgetResult()
    {
        m_result.reset();
        m_endGameCheck.Stop();
    }
    // Cards have been dealt, perhaps those of a rematch with the id of the match before.
    void OnMatchRunning()
    {
        ForgetResult();
        CloseRematch();
        m_shownMatch.clear();
    }
    bool HasEnded(const std::string& gameId) const { return m_endedMatch == gameId; }
    bool IsEndOfMatchShown() const;
    bool HasPlayerReadResults() const;       // those of the last match, before a rematch is created
    Event<const MatchResult&> OnMatchResult; // the table has nothing more to show

    std::string matchOfVoucher; // the last one in which a voucher has paid for the seat
    bool UsedVoucher() const;
    // Sets the balance that a message of the match tells. A negative number stands for none.
    void TakeBalance(int64_t coins);

    // --- quitting
    void SendQuitGameCommand(); // Without a connection, it leads to the lobby, and the match goes on.

    // --- after the match
    void SendRequestRematch();
    // Soon closes the connection, unless KeepConnected is called, and lets the player leave. A rematch to
    // which the player has agreed may be beginning just then. It is played, and `leave` is not called.
    void RematchDeclined(Action leave = {});
    void KeepConnected() { m_declinedRematch.Stop(); }
    // The server may not know it, and offer the results once more.
    bool HasShownResultsOf(const std::string& gameId) const { return m_shownMatch == gameId; }
    // The player has agreed to a rematch, and neither its deal nor a refusal has arrived. The server may have
    // started it and taken the buy-in.
    bool IsRematchOpen() const { return m_isRematchOpen; }
    // It may be running, with the id of the match before.
    void CloseRematch()
    {
        if (std::exchange(m_isRematchOpen, false))
            m_shownMatch.clear();
    }
    // Asked at the results. A rematch may keep the id of the match before, which is over.
    bool IsRematch(const std::string& gameId, bool isOver = false) const
    {
        return !HasEnded(gameId) || (m_isRematchOpen && !isOver);
    }
    void CloseResults();                                           // for a rematch
    void GoOnAt(const std::shared_ptr<RummySitAndGoMatch>& match); // leaves for another match there
    bool GetLoadingNewGame() const { return m_loadingNewGame; }

    bool allowRematch = false;

protected:
    void OnCreated() override;

private:
    void RecordRound(const RoundResult& round);
    void PresentRoundEnd(const RoundResult& round, Action done); // without it, the match goes on
    void HandleEndGameExtraData(const EndGameExtraData& data);
    void CloseMatch(MatchResult result, ScorePair scores, Action featuresAnswered = {});
    void EndEarly(bool isWinner, const ExtraDataPointer& data, ScorePair scores, const std::string& text,
                  double seconds);
    void PresentResult();
    Routine PresentResultAfter(engine::Wait wait);
    Routine LeaveResults(Action leave);
    Routine WatchForMissingEnd();

    std::optional<MatchResult> m_result;
    std::string m_endedMatch; // the last one
    std::string m_shownMatch; // the last one whose results were shown
    int64_t m_coinsByMatch = 0;
    bool m_isRematchOpen = false;
    bool m_loadingNewGame = false;
    Routine m_declinedRematch;
    Routine m_endGameCheck;
};

}
