/*
 * Connects the buttons and input fields of a cheat panel with commands for the race. Each command
 * passes through Cheat, which forwards it only if there is a race controller and the test tools
 * are available. Otherwise a click has no effect, and the panel gives no message about it.
 */
#include "rummy/race/RaceCheatsView.h"

#include "engine/scene/Members.h"
#include "features/framework/util/CheatClass.h"
#include "foundation/Query.h"
#include "foundation/TestTools.h"
#include "rummy/race/RummyRaceController.h"

namespace rummy {

REGISTER_COMPONENT(RaceCheatsView, OnClose)

using features::race::RaceRestComms;

namespace {

void Cheat(const Query<Json>& cheat)
{
    const auto race = RummyRaceController::Instance();
    if (race && TestTools::AreAvailable())
        race->Cheat(cheat);
}

}

void RaceCheatsView::OnCreated()
{
    const auto button = [this](const char* name) { return Need<ui::Button>(name); };
    const auto input = [this](const char* name) { return Need<ui::InputField>(name); };
    button("Win")->OnClick.Add(this, [] { Cheat(RaceRestComms::InstantWin()); });
    button("Lose")->OnClick.Add(this, [] { Cheat(RaceRestComms::InstantLose()); });
    button("Purge")->OnClick.Add(this, [] { Cheat(RaceRestComms::PurgePlan()); });
    IntCheatCommand(button("SetTimer"), input("Timer"),
                    [](int minutes) { Cheat(RaceRestComms::SetTimer(minutes)); });
    IntCheatCommand(button("SetItems"), input("Items"),
                    [](int items) { Cheat(RaceRestComms::SetUserItems(items)); });
    StringCheatCommand(button("SetRivals"), input("Rivals"), [](const std::string& balances) {
        // Input without a single number gives an empty list and sends nothing, so the rivals'
        // balances aren't replaced by an empty set.
        if (const auto numbers = features::ReadNumbers(balances); !numbers.empty())
            Cheat(RaceRestComms::SetOpponentsItemsBalance(numbers));
    });
}

}
