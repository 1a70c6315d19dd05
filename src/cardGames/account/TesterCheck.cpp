/*
 * Does nothing unless the testers' tools are switched on. Then a change of player withdraws the
 * confirmation, and the start of a session asks the server for a new one.
 */
#include "cardGames/account/TesterCheck.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/comm/JavaCommands.h"
#include "cardGames/lobby/LobbyLife.h"
#include "engine/scene/Members.h"
#include "foundation/TestTools.h"

namespace cardGames {

using foundation::TestTools;

REGISTER_COMPONENT(TesterCheck)

void TesterCheck::OnCreated()
{
    if (!TestTools::AreSwitchedOn())
        return;
    // Keeps one player's confirmation from passing to the next.
    LobbyLife::PlayerChanged.Add(this, [] { TestTools::Confirm(false); });
    LobbyLife::SessionStarted.Add(this, &TesterCheck::Ask);
}

void TesterCheck::Ask()
{
    // A reply without a value counts as no.
    CommManagerJava::Instance()->SendRequest(JavaCommands::GetDebugEnabled().Then(
        this, [](const std::optional<bool>& isTester) { TestTools::Confirm(isTester.value_or(false)); }));
}

}
