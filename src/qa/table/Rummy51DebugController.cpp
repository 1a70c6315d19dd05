#include "qa/table/Rummy51DebugController.h"

#include "rummy/match/GameController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

namespace qa {

REGISTER_COMPONENT(Rummy51DebugController, m_textHolder, m_oppoNumCards, m_currentGameState, m_playerState,
                   ShowHideDebug)

void Rummy51DebugController::ShowHideDebug()
{
    const auto table = TableAnimationsViewRummy51::Instance();
    const auto match = GameController::Instance();
    const bool isShown = !m_textHolder->IsActive();
    m_textHolder->SetActive(isShown);
    if (isShown) {
        ShowCount(OppoHandCardsInfo::Instance()->Count());
        const RummyTable& live = LiveTable();
        ShowState(live.State());
        if (const auto player = live.GetPlayer(live.currentPlayer))
            ShowPlayer(*player);
        match->OppoNumCardChanged.Add(this, &Rummy51DebugController::ShowCount);
        table->TableStateChanged.Add(this, &Rummy51DebugController::ShowState);
        table->PlayerInfo.Add(this, &Rummy51DebugController::ShowPlayer);
    } else {
        match->OppoNumCardChanged.RemoveAllOf(this);
        table->TableStateChanged.RemoveAllOf(this);
        table->PlayerInfo.RemoveAllOf(this);
    }
}

void Rummy51DebugController::ShowCount(int count)
{
    m_oppoNumCards->SetText(Format("oppoNumCards:{0}", count));
}

void Rummy51DebugController::ShowState(RummyGameState state)
{
    m_currentGameState->SetText(Format("Game State : {0}", state));
}

void Rummy51DebugController::ShowPlayer(const RummyPlayer& player)
{
    m_playerState->SetText(Format("player name : {0}\nplayer position : {1}\nState : {2}", player.name,
                                  player.ServerPos() == 0 ? "W" : "N", player.playerState));
}

}
