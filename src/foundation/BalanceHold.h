#pragma once

#include <any>
#include <cstdint>
#include <memory>

namespace foundation {

// Coins and gems that the player owns already, but that the header does not show before they have flown
// there. Copies share what they hold. When the last copy is gone the header counts up, so that a flight which
// is cut short, or never starts, loses nothing.
class BalanceHold {
public:
    BalanceHold() = default; // holds nothing
    // The other goods of the prize are in the game's own type. The hold only brings them to the flight.
    explicit BalanceHold(int64_t coins, int64_t gems = 0, std::any otherGoods = {});

    explicit operator bool() const { return bool(m_amounts); }
    int64_t Coins() const;
    int64_t Gems() const;
    std::any OtherGoods() const;
    // Whether nobody else keeps a copy, and so nobody will show what it holds.
    bool IsLastCopy() const { return m_amounts.use_count() == 1; }

    // Moves a part, or all, from this hold and its copies to one of its own. The header counts up by that
    // when the result is dropped.
    BalanceHold Split(int64_t coins, int64_t gems = 0, std::any otherGoods = {});
    BalanceHold TakeAll();
    // The header counts up at once. This hold and its copies still bring the other goods.
    void Release();

    // The sums of what all holds keep back.
    static int64_t AllCoins();
    static int64_t AllGems();

private:
    struct Amounts;

    std::shared_ptr<Amounts> m_amounts;
};

}
