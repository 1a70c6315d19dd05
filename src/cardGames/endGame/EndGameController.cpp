/*
 * Keeps a list of phases and an index into it, and moves on when the running phase calls
 * PlayNextPhase. The play mode decides whether RunCurrentPhase plays or skips the phase it
 * reaches, so one change of mode carries through the rest of the list. Phases of features get a
 * guarded way to report their end, and their play step waits for outstanding answers about the
 * match. The second half stores the answers to a rematch and holds their events back until they
 * are released.
 */
#include "cardGames/endGame/EndGameController.h"

#include "cardGames/match/MatchLife.h"
#include "common/base/Log.h"
#include "common/popups/PopupManager.h"

namespace cardGames {

// The actions are copied, because they may replace the list.

void EndGamePhase::PlayPhase()
{
    // The status is written before the call, because the action may clear the list that holds this
    // object.
    currentEndGamePhaseStatus = Status::IsPlaying;
    Callback<>{playAction}();
}

void EndGamePhase::SkipPhase()
{
    if (skipAction) {
        currentEndGamePhaseStatus = Status::IsPlaying;
        Callback<>{skipAction}();
    } else if (currentEndGamePhaseStatus == Status::WaitingToPlay) {
        PlayPhase();
    }
}

REGISTER_COMPONENT(EndGameController)

void EndGameController::OnCreated()
{
    // Only a weak reference is kept, so the wait in PlayWhenAnswered can end when the last holder
    // lets go.
    MatchLife::MatchEnded.Add(
        this, [this](const MatchLife::MatchEnd&, const MatchLife::Hold& hold) { m_unanswered = hold; });
}

// --- the sequence

void EndGameController::InitializeEndGamePhases(EndAs, const EndGameExtraData&)
{
    ResetPhases();
    showRematchAnswers = false;
}

void EndGameController::ResetPhases()
{
    playMode = PlayMode::Normal;
    m_phases.clear();
    m_currentPhase = 0;
    // A wait left from the old list would otherwise start its step in the middle of the new one.
    m_answerWait.Stop();
    ++m_sequence;
    // UnlockContent may still be listening for the last popup, which would then advance the new
    // list.
    if (const auto popups = PopupManager::Instance())
        popups->OnPopupDestroyed.Remove(this, &EndGameController::ProgressUnlockedContent);
}

int EndGameController::AddPhase(Callback<> playAction, Callback<> skipAction)
{
    m_phases.push_back({std::move(playAction), std::move(skipAction)});
    return int(m_phases.size());
}

int EndGameController::AddPhase(const Ref<Component>& view)
{
    // The cast to a reference throws for a view that is no ISkippablePhase, so the mistake shows
    // while the list is built.
    auto* phase = &dynamic_cast<ISkippablePhase&>(*view);
    return AddPhase({view.Get(), [phase] { phase->Play(); }}, {view.Get(), [phase] { phase->Skip(); }});
}

int EndGameController::AddEmptyPhase()
{
    return AddPhase({this, &EndGameController::PlayNextPhase});
}

int EndGameController::AddFeaturePhase(const EndOfMatch::Phase& phase)
{
    if (!phase.play)
        return AddEmptyPhase();

    // The size before the phase is added is its index. Once the phase has ended, m_currentPhase
    // has moved on, and a second report does nothing.
    const Callback<> done(this, [this, sequence = m_sequence, index = int(m_phases.size())] {
        if (sequence == m_sequence && index == m_currentPhase)
            PlayNextPhase();
    });
    // A feature that fails must not keep the player from the buttons.
    const auto guarded = [&](const Callback<Callback<>>& step) {
        // A step may report its end and fail afterwards; the extra call is then ignored by the
        // check in done.
        return Callback<>(this, [step, done] {
            if (!engine::Guarded(nullptr, "a phase of the end of the match", [&] { step(done); }))
                done();
        });
    };
    const Callback<> play(this,
                          [this, step = guarded(phase.play)] { m_answerWait = PlayWhenAnswered(step); });
    const Callback<> skip(this, [this, step = guarded(phase.skip)] {
        // The play step may still be waiting for answers, and must not start after the skip.
        m_answerWait.Stop();
        step();
    });
    return AddPhase(play, phase.skip ? skip : nullptr);
}

Routine EndGameController::PlayWhenAnswered(Callback<> play)
{
    // Skipping ends the wait too, which a phase without a skip action relies on, as SkipPhase
    // leaves it running.
    const auto isAnswered = [this] { return m_unanswered.expired() || playMode == PlayMode::Skipping; };
    co_await Until(isAnswered, MatchLife::answerLimit);
    m_unanswered.reset(); // the later phases don't wait again
    play();
}

EndGamePhase& EndGameController::GetPhase(int index)
{
    // A negative index becomes a huge unsigned number, so this one test covers both ends.
    if (size_t(index) >= m_phases.size())
        throw Error(Format("no phase at index {0}", index));
    return m_phases[size_t(index)];
}

Routine EndGameController::StartPhases()
{
    co_await NextFrame();
    RunCurrentPhase();
}

void EndGameController::PlayNextPhase()
{
    if (m_currentPhase >= int(m_phases.size()))
        return;
    // The index moves before the next phase runs, because that phase may end at once and call
    // PlayNextPhase from within RunCurrentPhase. After the last phase the index equals the size,
    // and further calls return above.
    GetPhase(m_currentPhase++).currentEndGamePhaseStatus = EndGamePhase::Status::DonePlaying;
    RunCurrentPhase();
}

void EndGameController::RunCurrentPhase()
{
    if (m_currentPhase >= int(m_phases.size()))
        return;
    if (playMode == PlayMode::Skipping) {
        Log(Format("Skipping phase {0} of the results", m_currentPhase));
        GetPhase(m_currentPhase).SkipPhase();
    } else {
        Log(Format("Playing phase {0} of the results", m_currentPhase));
        GetPhase(m_currentPhase).PlayPhase();
    }
}

void EndGameController::SkipAnimations()
{
    // The mode changes before the phase is run again, so the running phase gets its skip action. A
    // second call finds the mode already set and leaves.
    if (std::exchange(playMode, PlayMode::Skipping) == PlayMode::Skipping)
        return;
    const bool hasSkipped = engine::Guarded(&typeid(*this), "SkipAnimations", [this] {
        RunCurrentPhase();
        OnSkippingToEnd.Raise();
    });
    if (!hasSkipped)
        LogError(
            Format("The results could not be skipped at phase {0} of {1}", m_currentPhase, m_phases.size()));
}

void EndGameController::UnlockContent()
{
    const auto popups = PopupManager::Instance();
    if (!popups->IsPopupShown())
        return PlayNextPhase();
    // The skip button stays hidden until ProgressUnlockedContent sees the last popup go.
    ShowSkipButton.Raise(false);
    popups->OnPopupDestroyed.Add(this, &EndGameController::ProgressUnlockedContent);
}

void EndGameController::ProgressUnlockedContent(int remainingPopups)
{
    if (remainingPopups > 0)
        return;
    // Without the removal, popups closed during later phases would advance the list as well.
    PopupManager::Instance()->OnPopupDestroyed.Remove(this, &EndGameController::ProgressUnlockedContent);
    ShowSkipButton.Raise(true);
    PlayNextPhase();
}

// --- the rematch

void EndGameController::InitAnswerContainer(int numOfPlayers)
{
    m_answers.emplace(numOfPlayers);
    showRematchAnswers = false;
}

bool EndGameController::HasAnswers() const
{
    if (!m_answers && rematchEnabled)
        LogError("The results have no place for the answers to a rematch");
    return m_answers.has_value();
}

RematchAnswer EndGameController::AnswerOf(int position) const
{
    return m_answers ? m_answers->answers.at(size_t(position)) : RematchAnswer::Undecided;
}

void EndGameController::HandleRematchAnswer(int position, bool accept)
{
    if (!HasAnswers())
        return;
    // The old answer must be read before the next line overwrites it.
    const RematchAnswer before = AnswerOf(position);
    const RematchAnswer state = m_answers->SetAnswerGetState(position, accept);
    // The answer is stored by now, so ReleaseDelayedRematchAnswers can still report it.
    if (!showRematchAnswers)
        return;
    if (AnswerOf(position) != before) // The server repeats the answers after a lost connection.
        OnRematchAnswer.Raise(position, accept);
    if (state != RematchAnswer::Undecided)
        OnRematchVerdict.Raise(state == RematchAnswer::Accept);
}

void EndGameController::ReleaseDelayedRematchAnswers()
{
    if (!HasAnswers() || std::exchange(showRematchAnswers, true))
        return;
    // The loop walks a copy, so a listener that records another answer does not change the list
    // under it.
    const std::vector<RematchAnswer> answers = m_answers->answers;
    for (size_t position = 0; position < answers.size(); ++position)
        if (answers[position] != RematchAnswer::Undecided)
            OnRematchAnswer.Raise(int(position), answers[position] == RematchAnswer::Accept);
    // One refusal settles it: Accept, Decline and Undecided raise two answers and then the verdict
    // false.
    if (std::ranges::count(answers, RematchAnswer::Decline) > 0)
        OnRematchVerdict.Raise(false);
}

}
