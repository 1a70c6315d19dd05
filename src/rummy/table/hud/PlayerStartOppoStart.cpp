#include "rummy/table/hud/PlayerStartOppoStart.h"

#include "rummy/match/MatchServices.h"

#include "engine/ui/Theme.h"

namespace rummy {

REGISTER_COMPONENT(PlayerStartOppoStart, m_roundsText, m_finalRoundGlitters, m_playerOppBG,
                   PlayPlayerOppoStartSound, OnPlayerOppoStartAnimDone)

void PlayerStartOppoStart::InitPlayerStartOppoStartAnim(const RummyTable& table, std::function<void()> action)
{
    Log("InitPlayerStartOppoStartAnim", Module::Game);
    Cancel();
    m_onAnimDone = std::move(action);
    if (table.rummyMatch->gameType == GameType::Contract && table.currRound > 1)
        return OnPlayerOppoStartAnimDone();
    NameRound(table);
    Get<motion::Animator>()->SetTrigger(table.currentPlayer == GameController::client ? "playerStart"
                                                                                      : "oppoStart");
}

void PlayerStartOppoStart::NameRound(const RummyTable& table)
{
    const RummySitAndGoMatch& match = *Models().activeRummyMatch;
    const bool isLimited = match.winType != WinType::Points;
    const bool isExtra = isLimited && table.currRound > match.numOfRounds; // after a tie or a wall
    const bool isSingle = match.numOfRounds == 1;
    const bool isFinal = !isSingle && isLimited && table.currRound == match.numOfRounds;
    m_roundsText->SetText(isExtra    ? "Extra round"
                          : isSingle ? "One round"
                          : isFinal  ? "Last round"
                                     : Format("Round {0}", table.currRound));
    m_playerOppBG->SetColour(ui::Theme::GetColour(isFinal ? "rowan" : "tarn"));
    m_finalRoundGlitters->SetActive(isFinal);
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
    if (const auto action = std::exchange(m_onAnimDone, {}))
        action();
}

}
