/*
 * Keeps two running totals of the coins and gems held back. Copies of a hold share one Amounts,
 * which adds to the totals when it is built and takes off what is left when it is destroyed.
 * Moving a part therefore always goes through Add, which changes the share and the totals
 * together.
 */
#include "foundation/BalanceHold.h"

#include <utility>

namespace foundation {

namespace {

int64_t allCoins = 0;
int64_t allGems = 0;

}

struct BalanceHold::Amounts {
    Amounts(int64_t heldCoins, int64_t heldGems, std::any goods) : otherGoods(std::move(goods))
    {
        Add(heldCoins, heldGems);
    }
    // Takes off only what is left, since Split has already subtracted the parts that moved out.
    ~Amounts() { Add(-coins, -gems); }
    Amounts(const Amounts&) = delete;
    Amounts& operator=(const Amounts&) = delete;

    void Add(int64_t moreCoins, int64_t moreGems)
    {
        coins += moreCoins;
        gems += moreGems;
        allCoins += moreCoins;
        allGems += moreGems;
    }

    int64_t coins = 0;
    int64_t gems = 0;
    std::any otherGoods;
};

BalanceHold::BalanceHold(int64_t coins, int64_t gems, std::any otherGoods)
    : m_amounts(std::make_shared<Amounts>(coins, gems, std::move(otherGoods)))
{
}

int64_t BalanceHold::Coins() const
{
    return m_amounts ? m_amounts->coins : 0;
}

int64_t BalanceHold::Gems() const
{
    return m_amounts ? m_amounts->gems : 0;
}

std::any BalanceHold::OtherGoods() const
{
    return m_amounts ? m_amounts->otherGoods : std::any();
}

// While the result lives, the totals stay as they were: of 100 coins, Split(30) leaves 70 here and
// puts 30 in the new hold. The caller must not ask for more than is held, or the rest turns
// negative. An empty hold yields an empty one.
BalanceHold BalanceHold::Split(int64_t coins, int64_t gems, std::any otherGoods)
{
    if (m_amounts)
        m_amounts->Add(-coins, -gems);
    return m_amounts ? BalanceHold(coins, gems, std::move(otherGoods)) : BalanceHold();
}

void BalanceHold::Release()
{
    // The result is a temporary that dies with this statement, and its destructor lowers the
    // totals.
    Split(Coins(), Gems());
}

BalanceHold BalanceHold::TakeAll()
{
    // The goods are moved out of the shared Amounts, so the copies no longer bring them either.
    return Split(Coins(), Gems(), m_amounts ? std::exchange(m_amounts->otherGoods, {}) : std::any());
}

int64_t BalanceHold::AllCoins()
{
    return allCoins;
}

int64_t BalanceHold::AllGems()
{
    return allGems;
}

}
