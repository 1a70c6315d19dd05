#include "rummy/bingo/BingoCheatsView.h"

#include "engine/data/Text.h"
#include "engine/scene/Members.h"
#include "features/framework/util/TollgroveLogger.h"
#include "rummy/bingo/BingoService.h"

namespace rummy {

REGISTER_COMPONENT(BingoCheatsView, OnCloseButtonClicked)

namespace {

using features::bingo::BingoCommands;

constexpr int highestPercent = 99;      // A full bar would have been emptied by the draw that filled it.
constexpr int boosterIds[] = {1, 3, 2}; // in the order of the lists
constexpr std::pair<const char*, int> barPrizes[] = {{"BF", 107}, {"BB", 1}, {"BB", 3}, {"BB", 2}};

Ref<RummyBingoController> Bingo()
{
    return BingoService::Instance()->Controller();
}

void Cheat(const std::string& command, std::vector<Json::Member> data = {})
{
    if (const auto bingo = Bingo())
        bingo->Cheat(command, std::move(data));
}

// Reads numbers such as "5, 17, 42". If one of them can't be read, there are none at all.
std::vector<int> ReadBalls(const std::string& text)
{
    std::vector<int> numbers;
    for (const std::string& part : engine::data::SplitList(text, ',')) {
        const auto number = engine::data::ParseNumber<int>(part);
        if (!number) {
            features::TollgroveLogger::Warn("string parse failed.");
            return {};
        }
        numbers.push_back(*number);
    }
    return numbers;
}

void DrawBalls(const std::string& text)
{
    const auto bingo = Bingo();
    const std::vector<int> balls = ReadBalls(text);
    if (bingo && bingo->CanPlay() && !balls.empty())
        bingo->Draw(BingoCommands::DrawBalls(balls));
}

void SetBarPercent(int percent)
{
    if (const auto bingo = Bingo())
        Cheat("setDuplicationBarPoints", {{"pts", std::clamp(percent, 0, highestPercent) *
                                                      bingo->progress().duplicationBar.threshold / 100}});
}

void ResetExplanations()
{
    if (const auto bingo = Bingo())
        for (const char* name :
             {"joker", "magnet", "blockBreaker", "iceTile", "duplicate", "plusOne", "bombTile"})
            bingo->SetLocalFTUEState(name, false);
}

}

void BingoCheatsView::OnCreated()
{
    const auto button = [this](const char* name) { return Need<ui::Button>(name); };
    const auto input = [this](const char* name) { return Need<ui::InputField>(name); };
    const auto list = [this](const char* name) { return Need<ui::Dropdown>(name); };
    button("Open")->OnClick.Add(this, [] { BingoService::Instance()->OpenPopup(); });
    button("Purge")->OnClick.Add(this, [] { Cheat("purgeUserPlan"); });
    button("ResetGuide")->OnClick.Add(this, [] { Cheat("resetFTUE"); });
    button("ResetExplanations")->OnClick.Add(this, [] { ResetExplanations(); });
    IntCheatCommand(button("SetBalls"), input("Balls"), [](int amount) {
        Cheat("setBingoInventoryBooster", {{"gTe", "BI"}, {"id", 0}, {"quy", amount}});
    });
    IntCheatCommandThatRequiresID(
        button("SetBooster"), list("Booster"), input("BoosterAmount"), [](int booster, int amount) {
            Cheat("setBingoInventoryBooster",
                  {{"gTe", "BB"}, {"id", boosterIds[size_t(booster)]}, {"quy", amount}});
        });
    StringCheatCommand(button("Draw"), input("Numbers"), DrawBalls);
    IntCheatCommand(button("SetBar"), input("Bar"), SetBarPercent);
    DropdownCheatCommand(button("SetPrize"), list("Prize"), [](int prize) {
        const auto [type, id] = barPrizes[size_t(prize)];
        Cheat("setDuplicationBarBooster", {{"gTe", type}, {"id", id}});
    });
    StringCheatCommand(button("Complete"), input("Cards"), [](const std::string& cards) {
        if (const std::vector<int> indexes = ReadBalls(cards); !indexes.empty())
            Cheat("completeTiers", {{"trIdxs", indexes}});
    });
}

}
