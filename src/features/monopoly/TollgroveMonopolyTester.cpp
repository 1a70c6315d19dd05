/*
 * Ties command names to the tester's methods and builds the bodies that the controller sends.
 * Commands that change the server's state go through the controller's Cheat, which then requests
 * the plan again, so the result appears on the board.
 */
#include "features/monopoly/TollgroveMonopolyTester.h"

#include "features/framework/util/CheatClass.h"

namespace features::monopoly {

namespace {

using Tester = TollgroveMonopolyTester;

// The third entry names the argument, and is left out where the method takes none.
const CheatClass cheats("Monopoly",
                        {{"OpenPopup", &Tester::OpenPopup},
                         {"SendMessage_Q1", &Tester::SendMessageQ1},
                         {"SendMessage_Q3", &Tester::SendMessageQ3},
                         {"SendMessage_Q4", &Tester::SendMessageQ4},
                         {"SetNextDiceValue", &Tester::SetNextDiceValue, {"value"}},
                         {"SetDicesAmount", &Tester::SetDicesAmount, {"amount"}},
                         {"SetBossHp", &Tester::SetBossHp, {"health"}},
                         {"SetTier", &Tester::SetTier, {"tier"}},
                         {"SetGoBarFillPercentage", &Tester::SetGoBarFillPercentage, {"percentage"}},
                         {"SetGoBarFillWithItems", &Tester::SetGoBarFillWithItems, {"amount"}},
                         {"FillInGameBar", &Tester::FillInGameBar, {"amount"}},
                         {"PurgePlan", &Tester::PurgePlan},
                         {"ResetLocalFtues", &Tester::ResetLocalFtues}});

}

TollgroveMonopolyTester::TollgroveMonopolyTester(const Ref<TollgroveMonopolyController>& controller)
    : m_controller(controller)
{
    ClaimInstance();
}

void TollgroveMonopolyTester::Cheat(const char* command, const char* member, int value)
{
    // Sends a single number: "bHb" and 50 become {"bHb": 50}. The answer isn't awaited.
    m_controller->Cheat(command, Json::Object({{member, value}}));
}

void TollgroveMonopolyTester::SetTier(int tier)
{
    // Builds its own body, because this command needs the store's id beside the tier.
    const int appStoreId = m_controller->BaseFeature()->Host().general->GetAppStoreID();
    m_controller->Cheat("setTierOrderId", Json::Object({{"tOd", tier}, {"aSId", appStoreId}}));
}

void TollgroveMonopolyTester::ResetLocalFtues()
{
    // Clears just these saved marks and sends the server no command, so its own record of the
    // guide stays.
    for (const char* guide :
         {"monopoly ftue first go", "monopoly ftue go bar", "monopoly ftue gumball", "monopoly ftue prison"})
        m_controller->BaseFeature()->SaveKeyValue(guide, false);
}

}
