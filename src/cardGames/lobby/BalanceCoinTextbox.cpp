#include "cardGames/lobby/BalanceCoinTextbox.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/User.h"
#include "common/base/FormatUtils.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(BalanceCoinTextbox, m_coin_box_animator, m_coin_box_target, SetAmount, SetModelBalance,
                   UpdateCoinsWithoutComet)

namespace {

constexpr double BALANCE_UPDATE_TIME = 0.2;
constexpr int steps = 10;

}

void BalanceCoinTextbox::SetAmount(int64_t value)
{
    m_count.Stop(); // a flight counts from here
    m_isCounting = false;
    Show(value);
}

void BalanceCoinTextbox::Show(int64_t value)
{
    amount = std::max<int64_t>(value, 0);
    Get<ui::RichLabel>()->SetText(FormatUtils::FormatBalance(amount));
}

void BalanceCoinTextbox::SetModelBalance(BalanceType balanceType)
{
    const auto player = SignedInPlayer();
    if (player && balanceType == BalanceType::Coins)
        SetAmount(player->GetCoins());
}

void BalanceCoinTextbox::UpdateCoinsWithoutComet()
{
    if (!SignedInPlayer())
        return;
    if (!IsRunning())
        return SetModelBalance(BalanceType::Coins);
    m_count.Stop();
    m_isCounting = true;
    m_count = CountUp();
}

Routine BalanceCoinTextbox::CountUp()
{
    const int64_t start = amount;
    const int64_t step = (SignedInPlayer()->GetCoins() - start) / steps;
    for (int i = 1; i <= steps; ++i) {
        Show(start + step * i);
        co_await RealSeconds(BALANCE_UPDATE_TIME / steps);
    }
    SetModelBalance(BalanceType::Coins);
}

// Hiding it while it was counting has ended the routine.
void BalanceCoinTextbox::OnEnabled()
{
    if (m_isCounting)
        SetModelBalance(BalanceType::Coins);
}

}
