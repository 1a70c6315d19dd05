#include "rummy/table/hud/PlayerStartOppoStart.h"

#include "rummy/match/MatchServices.h"

#include "engine/ui/Theme.h"

namespace rummy {

REGISTER_COMPONENT(PlayerStartOppoStart, roundsText, finalRoundGlitters, playerOppBG,
                   PlayPlayerOppoStartSound, OnPlayerOppoStartAnimDone)

void PlayerStartOppoStart::InitPlayerStartOppoStartAnim(const RummyTable& table, std::function<void()> action)
{
    Log("InitPlayerStartOppoStartAnim", Module::Game);
    Cancel();
    m_onAnimDone = std::move(action);
    if (table.RummyMatch->GameType == GameType::Contract && table.m_curr_round > 1)
        return OnPlayerOppoStartAnimDone();
    NameRound(table);
    Get<motion::Animator>()->SetTrigger(table.CurrentPlayer == GameController::CLIENT ? "playerStart"
                                                                                      : "oppoStart");
}

void PlayerStartOppoStart::NameRound(const RummyTable& table)
{
    const RummySitAndGoMatch& match = *Models().ActiveRummyMatch;
    const bool isSingle = match.NumOfRounds == 1;
    const bool isFinal =
        !isSingle && table.m_curr_round == match.NumOfRounds && match.WinType != WinType::Points;
    roundsText->SetText(isSingle  ? "One round"
                        : isFinal ? "Last round"
                                  : Format("Round {0}", table.m_curr_round));
    playerOppBG->SetColour(ui::Theme::GetColour(isFinal ? "rowan" : "tarn"));
    finalRoundGlitters->SetActive(isFinal);
}

void PlayerStartOppoStart::Cancel()
{
    m_onAnimDone = {};
    Get<motion::Animator>()->Restart();
}

void PlayerStartOppoStart::PlayPlayerOppoStartSound()
{
    Sounds().PlayPlayerStartOppoStart();
}

void PlayerStartOppoStart::OnPlayerOppoStartAnimDone()
{
    if (const auto action = std::exchange(m_onAnimDone, {}))
        action();
}

}
