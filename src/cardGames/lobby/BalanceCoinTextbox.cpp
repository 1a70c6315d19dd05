/*
 * Keeps the number in a coin or gem box in step with the player's balance. Each late frame
 * compares the balance with m_to, the target of the count, and a difference starts a new count.
 * All counters are in one shared list from creation to destruction, in which Shown looks for a
 * visible one.
 */
#include "cardGames/lobby/BalanceCoinTextbox.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/User.h"
#include "foundation/BalanceHold.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(BalanceCoinTextbox, m_balance, m_coinBoxAnimator, m_coinBoxTarget)

namespace {

constexpr double balanceUpdateTime = 0.2;

std::vector<Ref<BalanceCoinTextbox>> counters; // the newest last

}

Ref<BalanceCoinTextbox> BalanceCoinTextbox::Shown(BalanceType type)
{
    const auto isShown = [type](const auto& counter) {
        return counter->m_balance == type && counter->Object()->IsShown();
    };
    // Searches from the back, where the newest counters are.
    const auto found = std::find_if(counters.rbegin(), counters.rend(), isShown);
    return found != counters.rend() ? *found : nullptr;
}

void BalanceCoinTextbox::OnCreated()
{
    counters.emplace_back(this);
}

void BalanceCoinTextbox::OnDestroyed()
{
    std::erase_if(counters, [this](const auto& counter) { return !counter || counter.Get() == this; });
}

int64_t BalanceCoinTextbox::Balance() const
{
    const auto player = SignedInPlayer();
    // Without a signed-in player the number stays as it is.
    if (!player)
        return m_amount;
    const int64_t balance = m_balance == BalanceType::Coins
                                ? player->GetCoins() - BalanceHold::AllCoins()
                                : player->GetGemBalance() - BalanceHold::AllGems();
    // More may be held back than the player owns: 100 coins with 150 held show 0, not -50.
    return std::max<int64_t>(balance, 0);
}

void BalanceCoinTextbox::Show(int64_t value)
{
    m_amount = value;
    Get<ui::RichLabel>()->SetText(wording::Amount(m_amount));
}

void BalanceCoinTextbox::ShowBalance()
{
    // Moving the target too keeps OnLateFrame from counting to this balance.
    m_to = Balance();
    Show(m_to);
}

// A reply may credit coins that a popup holds back in the same frame. Only the result is shown.
void BalanceCoinTextbox::OnLateFrame()
{
    if (const int64_t balance = Balance(); balance != m_to) {
        // Starts from the number on show, not the old target, so that a change during a count
        // causes no jump.
        m_from = m_amount;
        m_to = balance;
        m_countStart = Clock::RealNow();
    }
    if (m_amount == m_to)
        return;
    const double share = (Clock::RealNow() - m_countStart) / balanceUpdateTime;
    // From 100 to 200, 0.05 s gives a share of 0.25 and shows 125. From 0.2 s on it is exactly
    // m_to.
    Show(share < 1 ? m_from + std::llround(double(m_to - m_from) * share) : m_to);
}

}
