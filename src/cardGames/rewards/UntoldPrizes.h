#pragma once

#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Instance.h"
#include "foundation/BalanceHold.h"

#include <map>

namespace cardGames {

// Remembers the coins and gems of a bonus or a bought draw until the player sees how many they are. If the
// program ends before that, the next visit tells of them.
class UntoldPrizes final : public Component, public SingleInstance<UntoldPrizes> {
    COMPONENT(UntoldPrizes)

public:
    // The prize counts as told when what was credited flies or is dropped. A view that shows the amount
    // earlier says so.
    static void Note(BalanceHold credited, const IMSGoodsList& prize);
    static void SetTold(BalanceHold credited);

protected:
    void OnCreated() override;

private:
    struct Prize {
        int player = 0;
        std::string text{};
    };

    void Drop(int number);
    void Save();
    void Tell();

    std::map<int, Prize> m_untold; // of this run
    std::vector<Prize> m_earlier;  // of earlier ones
    int m_lastNumber = 0;
    std::string m_saved;
};

}
