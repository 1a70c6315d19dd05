/*
 * Registers the cheats of the bingo by name and carries out those that need more than one call. A
 * draw goes through the controller's ordinary Draw with numbers of the tester's choice. The other
 * operations here go through Cheat, except for the local FTUE states, which are set on the
 * controller directly. Amounts are sent as given, but a percentage is limited first.
 */
#include "features/bingo/BingoTester.h"

#include "features/framework/util/CheatClass.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::bingo {

namespace {

const CheatClass
    cheats("Bingo",
           {{"OpenPopup", &BingoTester::OpenPopup},
            {"ClosePopup", &BingoTester::ClosePopup},
            {"SendMessage_H1", &BingoTester::SendMessageH1},
            {"SendMessage_H2", &BingoTester::SendMessageH2},
            {"PurgePlan", &BingoTester::PurgePlan},
            {"ResetMainFtue", &BingoTester::ResetMainFtue},
            {"ResetLocalFtues", &BingoTester::ResetLocalFtues},
            {"DrawBalls", &BingoTester::DrawBalls, {"numbers"}},
            {"SetBingoItems", &BingoTester::SetBingoItems, {"amount"}},
            {"SetBingoBoosterCheat", &BingoTester::SetBingoBoosterCheat, {"boosterCheat", "amount"}},
            {"DuplicationBoosterDataCheat", &BingoTester::DuplicationBoosterDataCheat, {"boosterCheat"}},
            {"SetDuplicationBarPoints", &BingoTester::SetDuplicationBarPoints, {"percent"}},
            {"AwardTiers", &BingoTester::AwardTiers, {"tiers"}}});

constexpr int highestPercent = 99; // A full bar would have been emptied by the draw that filled it.

// The type and id of goods, in the order of the enumeration.
constexpr std::pair<const char*, int> boosters[] = {{"BF", 107}, {"BB", 2}, {"BB", 3}, {"BB", 1}};

// An empty result is logged here, and the callers then send nothing.
std::vector<int> ReadList(const std::string& text)
{
    const std::vector<int> numbers = ReadNumbers(text);
    if (numbers.empty())
        TollgroveLogger::Warn("A list of numbers was expected: " + text);
    return numbers;
}

}

BingoTester::BingoTester(const Ref<BaseBingoController>& controller) : m_controller(controller)
{
    ClaimInstance();
}

void BingoTester::ResetLocalFtues()
{
    for (const char* name :
         {"joker", "magnet", "blockBreaker", "iceTile", "duplicate", "plusOne", "bombTile"})
        m_controller->SetLocalFTUEState(name, false);
}

void BingoTester::DrawBalls(std::string numbers)
{
    const std::vector<int> balls = ReadList(numbers);
    // Nothing is drawn, and nothing is logged here, while CanPlay refuses.
    if (!balls.empty() && m_controller->CanPlay())
        m_controller->Draw(BingoCommands::DrawBalls(balls));
}

void BingoTester::SetBingoItems(int amount)
{
    // Items use the same command as the boosters, under a type of their own with id 0.
    m_controller->Cheat("setBingoInventoryBooster", {{"gTe", "BI"}, {"id", 0}, {"quy", amount}});
}

void BingoTester::SetBingoBoosterCheat(DuplicationBoosterCheatEnum boosterCheat, int amount)
{
    // Joker has the value 2 and so picks the third row, BB with id 3.
    const auto& [type, id] = boosters[size_t(boosterCheat)];
    m_controller->Cheat("setBingoInventoryBooster", {{"gTe", type}, {"id", id}, {"quy", amount}});
}

void BingoTester::DuplicationBoosterDataCheat(DuplicationBoosterCheatEnum boosterCheat)
{
    const auto& [type, id] = boosters[size_t(boosterCheat)];
    m_controller->Cheat("setDuplicationBarBooster", {{"gTe", type}, {"id", id}});
}

void BingoTester::SetDuplicationBarPoints(int percent)
{
    // The limit keeps the bar short of full: 100 becomes 99, and with a threshold of 30 that is
    // 2970 / 100 = 29 points. Dividing before multiplying would give 0 for each percentage.
    const int threshold = m_controller->Progress().duplicationBar.threshold;
    m_controller->Cheat("setDuplicationBarPoints",
                        {{"pts", std::clamp(percent, 0, highestPercent) * threshold / 100}});
}

void BingoTester::AwardTiers(std::string tiers)
{
    if (const std::vector<int> indexes = ReadList(tiers); !indexes.empty())
        m_controller->Cheat("completeTiers", {{"trIdxs", indexes}});
}

}
