/*
 * Plays the banner before a round and holds the caller's action until the clip reports its end.
 * Starting a banner cancels the one before it, stores the action, names the round and triggers the
 * clip for the side that begins.
 */
#include "rummy/table/hud/PlayerStartOppoStart.h"

#include "rummy/match/MatchServices.h"

#include "engine/ui/Theme.h"

namespace rummy {

REGISTER_COMPONENT(PlayerStartOppoStart, m_roundsText, m_finalRoundGlitters, m_playerOppBG,
                   PlayPlayerOppoStartSound, OnPlayerOppoStartAnimDone)

void PlayerStartOppoStart::InitPlayerStartOppoStartAnim(const RummyTable& table, std::function<void()> action)
{
    // An earlier action is dropped without being called, and its clip is reset, so it can't set
    // off the new action too early.
    Cancel();
    m_onAnimDone = std::move(action);
    // The action is already stored, so this runs it at once.
    if (Models().ActiveRummyMatch()->gameType == GameType::Contract && table.currRound > 1)
        return OnPlayerOppoStartAnimDone();
    NameRound(table);
    Get<motion::Animator>()->SetTrigger(table.currentPlayer == GameController::client ? "playerStart"
                                                                                      : "oppoStart");
}

void PlayerStartOppoStart::NameRound(const RummyTable& table)
{
    using enum RummySitAndGoMatch::RoundKind;
    const auto kind = Models().ActiveRummyMatch()->KindOfRound(table.currRound);
    m_roundsText->SetText(kind == Extra    ? "Extra round"
                          : kind == Single ? "One round"
                          : kind == Last   ? "Last round"
                                           : Format("Round {0}", table.currRound));
    // Colour and glitter are set for every kind, so nothing of an earlier last round stays behind.
    m_playerOppBG->SetColour(ui::Theme::GetColour(kind == Last ? "rowan" : "tarn"));
    m_finalRoundGlitters->SetActive(kind == Last);
}

void PlayerStartOppoStart::Cancel()
{
    m_onAnimDone = {};
    Get<motion::Animator>()->Restart();
}

void PlayerStartOppoStart::PlayPlayerOppoStartSound()
{
    Sounds().playPlayerStartOppoStart();
}

void PlayerStartOppoStart::OnPlayerOppoStartAnimDone()
{
    // The member is emptied before the call, so the action may start another banner and store its
    // own.
    if (const auto action = std::exchange(m_onAnimDone, {}))
        action();
}

}
