#pragma once

#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Instance.h"

#include <map>

namespace cardGames {

// Remembers the coins and gems of a bonus while its popup has not yet handed them over. If the program is
// killed before that, the next visit tells of them.
class UntoldPrizes final : public Component, public SingleInstance<UntoldPrizes> {
    COMPONENT(UntoldPrizes)

public:
    // The prize counts as told when the last copy of the result is gone.
    static GoodsPointer Note(const IMSGoodsList& goods);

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
