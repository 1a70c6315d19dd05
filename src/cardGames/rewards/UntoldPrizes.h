#pragma once

#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Instance.h"
#include "foundation/BalanceHold.h"

#include <map>

namespace cardGames {

// Remembers what a bonus, a bought draw or a match has paid until the player sees it. If the program ends
// before that, the next visit tells of it.
class UntoldPrizes final : public Component, public SingleInstance<UntoldPrizes> {
    COMPONENT(UntoldPrizes)

public:
    // The prize counts as told when what was credited flies or is dropped. A view that shows the amount
    // earlier says so. Whoever doesn't expect the prize reads its origin.
    static void Note(BalanceHold credited, const IMSGoodsList& prize, const std::string& origin = {});
    static void SetTold(BalanceHold credited);
    // The caller tells what earlier runs have left untold of that origin.
    static void TakeOver(const std::string& origin);

protected:
    void OnCreated() override;

private:
    struct Prize {
        int player = 0;
        std::string origin{};
        std::string text{};
    };

    void Drop(int number);
    void Save();
    void TellOfEarlier();

    std::map<int, Prize> m_untold; // of this run
    std::vector<Prize> m_earlier;  // of earlier ones
    int m_lastNumber = 0;
    std::string m_saved;
};

}
