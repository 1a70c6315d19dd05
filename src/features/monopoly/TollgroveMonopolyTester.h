/*
 * Gives testers short methods that pass their work to one shared controller. The setters with a
 * single number use the private Cheat to wrap it for the server. No method awaits the task that it
 * starts, so its return doesn't mean that the operation has succeeded.
 */
#pragma once

#include "features/monopoly/TollgroveMonopolyController.h"

namespace features::monopoly {

// The operations that testers can run on their board.
class TollgroveMonopolyTester final : public Owner, public SingleInstance<TollgroveMonopolyTester> {
public:
    explicit TollgroveMonopolyTester(const Ref<TollgroveMonopolyController>& controller);

    void OpenPopup() { m_controller->OpenPopup(); }
    void SendMessageQ1() { m_controller->RequestPlan(); }
    void SendMessageQ3() { m_controller->RequestTables(); }
    void SendMessageQ4() { m_controller->RequestProgress(); }
    // Plays a whole turn at once, provided that the screen is open and no other action is running.
    void SetNextDiceValue(int value) { m_controller->RollCheat(value); }
    void SetDicesAmount(int amount) { Cheat("setRollsBalance", "rBl", amount); }
    void SetBossHp(int health) { Cheat("setBossHpBalance", "bHb", health); }
    void SetTier(int tier);
    void SetGoBarFillPercentage(int percentage) { Cheat("fillGoBarCheat", "fLr", percentage); }
    void SetGoBarFillWithItems(int amount) { Cheat("setUpGoBar", "gBi", amount); }
    void FillInGameBar(int amount) { Cheat("setInGameItemsBar", "mIGi", amount); }
    void PurgePlan() { m_controller->Cheat("purgeUserPlan", Json::Object()); }
    void ResetLocalFtues();

private:
    void Cheat(const char* command, const char* member, int value);

    Ref<TollgroveMonopolyController> m_controller;
};

}
