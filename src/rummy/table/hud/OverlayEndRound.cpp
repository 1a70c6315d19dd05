/*
 * Shows how a gin round ended and sees that its score event and its callback each go out once.
 * Present hands the round to the popup manager, or completes it at once while a connection popup
 * is due. Init fills the labels and starts the clip, whose events then call the counting steps.
 * The optional round is the shared state: while it is set the round is still open, and Finish
 * empties it, whether the clip ran to its end or the popup closed early.
 */
#include "rummy/table/hud/OverlayEndRound.h"

#include "cardGames/account/DisconnectedPopup.h"
#include "cardGames/avatars/MAvatarController.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/services/RummyStateController.h"

#include "common/popups/DisconnectPopup.h"

namespace rummy {

namespace {

constexpr int experienced = 20; // matches

// A player counts as new up to and including 20 gin games, as long as the explanation hasn't been
// given and the setting doesn't switch it off.
bool IsUndercutNew()
{
    return !RummyStateController::Instance()->WasUndercutExplained() &&
           Models().GetUser()->gamesPlayed.ginGamesPlayed <= experienced &&
           !Settings().GetSettingAsBool("FtueNewKillSwitch", false);
}

void Complete(const OverlayEndRound::Round& round)
{
    // The flag is cleared first, so the callback already finds the knock over.
    Models().isKnockActive = false;
    if (round.onEndRoundAnimationCompleted)
        round.onEndRoundAnimationCompleted();
}

}

REGISTER_COMPONENT(OverlayEndRound, m_title, m_winner, m_opponentName, m_opPoints, m_clientPoints,
                   m_totalPoints, m_bonusText, m_ftueUndercut, SubtractUndercuts, AddBonus, AddScoreToWinner,
                   HideAndContinue, SkipGameFourFreezeAnimation, PlayUndercutSound, PlayUndercutSoundGame4Pt1,
                   PlayUndercutSoundGame4Pt2)

void OverlayEndRound::Present(const Round& round)
{
    if (Popups().IsPopupOfTypeGoingToBeShown<DisconnectPopup>() ||
        Popups().IsPopupOfTypeGoingToBeShown<DisconnectedPopup>()) {
        // No clip will announce the scores here, so it is done by hand, before the callback as in
        // Finish.
        Ending().OnScoresUpdated.Raise();
        return Complete(round);
    }
    Popups().Show<OverlayEndRound>(AddMode::ShowAndRemove, {}, round);
}

void OverlayEndRound::Init(const Round& round)
{
    m_round = round;
    m_clientPoints->SetText(std::to_string(round.clientDeadwood));
    m_opPoints->SetText(std::to_string(round.opDeadwood));
    const int difference = std::abs(round.clientDeadwood - round.opDeadwood);
    // Gin with deadwoods of 0 and 18 and 43 points leaves a bonus of 43 - 18 = 25. A plain knock
    // has none, and the bonus can't fall below 0.
    m_bonus = round.isGin || round.isUndercut ? std::max(round.points - difference, 0) : 0;
    m_bonusText->SetText(m_bonus > 0 ? "with " + wording::Count(m_bonus, "bonus point") : "");
    m_title->SetText(round.isGin ? "Gin!" : round.isUndercut ? "Undercut!" : "Knock");

    const auto table = Models().GetTable();
    const auto opponent = table ? table->GetPlayer(GameController::opponent) : nullptr;
    const std::string name = opponent ? opponent->name : "Opponent";
    m_opponentName->SetText(name);
    m_winner->SetText(round.clientWin ? "You win the round"
                                      : MAvatarController::OpponentInSentence(name) + " wins the round");
    m_totalPoints->SetMaterial(round.clientWin ? "winner" : "raised");

    using enum RummySitAndGoMatch::RoundKind;
    const auto match = table ? Models().ActiveRummyMatch() : nullptr;
    const auto kind = match ? match->KindOfRound(table->currRound) : Ordinary;
    if (const auto tutorials = MatchTutorials::Instance(); tutorials && (kind == Last || kind == Single))
        tutorials->OnLastRoundEnded();

    Sounds().playScoreBubbles();
    const auto animator = Get<motion::Animator>();
    animator->SetFlag("client_win", round.clientWin);
    const bool explains = round.isUndercut && IsUndercutNew();
    if (explains)
        RummyStateController::Instance()->SetUndercutExplained();
    animator->SetFlag("explains", explains);
    animator->SetTrigger(round.isGin ? "gin" : round.isUndercut ? "cut" : "normal");
}

void OverlayEndRound::Show(PopupManager* manager)
{
    OverlayPopupBase::Show(manager);
    // It returns from behind another popup, which has ended it, or opens too late.
    const bool isOver = m_isScoreAdded || (m_round && !IsAtTable());
    if (isOver)
        HideWhenInFront();
}

void OverlayEndRound::Close()
{
    // The round is still set only if the clip hasn't reached HideAndContinue.
    if (m_round)
        Log("end round animation interrupted");
    OverlayPopupBase::Close();
    Finish();
}

void OverlayEndRound::HideAndContinue()
{
    // Emptying the round first keeps a Close that follows from logging an interruption.
    Finish();
    HideThis();
}

void OverlayEndRound::Finish()
{
    // The round is taken out before the callback runs, so a nested or second call finds nothing to
    // complete.
    if (const auto round = std::exchange(m_round, std::nullopt)) {
        AddScoreToWinner();
        Complete(*round);
    }
}

// --- the clip's steps

void OverlayEndRound::SubtractUndercuts()
{
    // The bonus is held back at first: 43 points with a bonus of 25 show as +18, until AddBonus
    // shows +43.
    if (m_round)
        m_totalPoints->SetText(Format("+{0}", m_round->points - m_bonus));
}

void OverlayEndRound::AddBonus()
{
    if (m_round)
        m_totalPoints->SetText(Format("+{0}", m_round->points));
}

void OverlayEndRound::AddScoreToWinner()
{
    // Both the clip and Finish come here; the flag lets the event out once.
    if (!std::exchange(m_isScoreAdded, true))
        Ending().OnScoresUpdated.Raise();
}

void OverlayEndRound::SkipGameFourFreezeAnimation()
{
    Get<motion::Animator>()->SetTrigger("NextClick");
    m_ftueUndercut->SetActive(false);
}

void OverlayEndRound::PlayUndercutSound()
{
    Sounds().playAdditionalPoints();
}

void OverlayEndRound::PlayUndercutSoundGame4Pt1()
{
    Sounds().playAdditionalPointsPt1();
}

void OverlayEndRound::PlayUndercutSoundGame4Pt2()
{
    Sounds().playAdditionalPointsPt2();
}

}
