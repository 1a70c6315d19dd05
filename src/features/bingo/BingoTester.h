/*
 * Declares the entry points of the bingo cheats: the short ones hand over to the controller right
 * here, and those with more to do are in the source file.
 */
#pragma once

#include "features/bingo/BaseBingoController.h"

namespace features::bingo {

// The values are indexes into the table of goods in BingoTester.cpp, so an enumerator may only be
// moved or added together with its row there and its name in ENUM_NAMES.
enum class DuplicationBoosterCheatEnum { Crate, Magnet, Joker, BlockBreaker };
ENUM_NAMES(DuplicationBoosterCheatEnum, Crate, Magnet, Joker, BlockBreaker)

// The operations that testers can run on their bingo.
class BingoTester final : public Owner, public SingleInstance<BingoTester> {
public:
    explicit BingoTester(const Ref<BaseBingoController>& controller);

    void OpenPopup() { m_controller->OpenPopup(); }
    void ClosePopup() { m_controller->ExitFeature(); }
    void SendMessageH1() { m_controller->RefreshPlan(); }
    void SendMessageH2() { m_controller->RefreshProgress(); }
    void PurgePlan() { m_controller->Cheat("purgeUserPlan"); }
    void ResetMainFtue() { m_controller->Cheat("resetFTUE"); }
    void ResetLocalFtues();
    void DrawBalls(std::string numbers); // such as "5, 17, 42"
    void SetBingoItems(int amount);
    void SetBingoBoosterCheat(DuplicationBoosterCheatEnum boosterCheat, int amount);
    void DuplicationBoosterDataCheat(DuplicationBoosterCheatEnum boosterCheat); // the next prize of the bar
    void SetDuplicationBarPoints(int percent);
    void ResetDuplicationBar() { m_controller->Cheat("resetDuplicationBar"); }
    void AwardTiers(std::string tiers); // such as "0, 2"

private:
    Ref<BaseBingoController> m_controller;
};

}
