#include "rummy/table/hud/PlayerStartOppoStart.h"

#include "rummy/match/MatchServices.h"
#include "rummy/table/TableView.h"

namespace rummy {

REGISTER_COMPONENT(PlayerStartOppoStart, roundsText, finalRoundGlitters, playerOppBG,
                   PlayPlayerOppoStartSound, StartShuffleAnimation, OnPlayerOppoStartAnimDone)

void PlayerStartOppoStart::InitPlayerStartOppoStartAnim(const RummyTable& table, std::function<void()> action)
{
    Log("InitPlayerStartOppoStartAnim", Module::Game);
    Cancel();
    m_onAnimDone = std::move(action);
    if (table.RummyMatch->GameType == GameType::Contract && table.m_curr_round > 1)
        return OnPlayerOppoStartAnimDone();
    Get<motion::Animator>()->SetTrigger(table.CurrentPlayer == GameController::CLIENT ? "playerStart"
                                                                                      : "oppoStart");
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

void PlayerStartOppoStart::StartShuffleAnimation()
{
    Log("StartShuffleAnimation", Module::Game);
    TableView::Instance()->RealDealFlow();
}

void PlayerStartOppoStart::OnPlayerOppoStartAnimDone()
{
    if (const auto action = std::exchange(m_onAnimDone, {}))
        action();
}

}
