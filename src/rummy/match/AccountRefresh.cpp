#include "rummy/match/AccountRefresh.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/store/CashierController.h"
#include "common/comm/CommManager.h"
#include "engine/scene/World.h"
#include "foundation/GoodsWatch.h"
#include "foundation/SignIn.h"
#include "rummy/comm/RummyCommands.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/match/MatchServices.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyWorld.h"

namespace rummy {

using foundation::GoodsWatch;

REGISTER_COMPONENT(AccountRefresh)

namespace {

constexpr double untilCredited = 1; // The answer that has just come brings its goods first.

bool IsLobbyIdle()
{
    return Popups().IsLobbyFree() && !CashierController::Instance()->IsPurchaseLocked();
}

}

void AccountRefresh::OnFirstFrame()
{
    RequestSignature::OutcomeUnknown.Add(this, &AccountRefresh::OnOutcomeUnknown);
    GoodsWatch::BalanceDoubted.Add(this, [this] { m_balance = FetchBalanceSoon(); });
    LobbyLife::LoginAnswered.Add(this, [this](const Json&) { m_signIn.Stop(); });
    MatchLife::RoundStarted.Add(this,
                                [this](const auto&) { m_lostGame.clear(); }); // also when it is restored
}

// --- the balance

Routine AccountRefresh::FetchBalanceSoon()
{
    co_await RealSeconds(untilCredited);
    if (SignedInPlayer())
        FetchBalance();
}

// The server tells it together with the statistics for a table, whichever that is.
void AccountRefresh::FetchBalance()
{
    if (const auto match = Models().ActiveRummyMatch())
        return FetchBalanceFor(*match);
    for (const auto& world : Models().worlds)
        if (const auto* tables = dynamic_cast<const RummyWorld*>(world.get()))
            if (const auto matches = tables->GetSingleMatches(); !matches.empty())
                return FetchBalanceFor(*matches.front());
}

void AccountRefresh::FetchBalanceFor(const RummySitAndGoMatch& match)
{
    const auto answered = [](const std::optional<RummyCommands::OtherUserStats>& stats) {
        if (!stats)
            return;
        Balances::Set({.coins = stats->coinsBalance});
        GoodsWatch::ReportBalance();
    };
    CommManager::Instance()->SendRequest(
        RummyCommands::RequestUserStats(std::nullopt, Models().user->userId, match)
            .Then(this, answered)
            .ThatFailsQuietly());
}

// --- signing in again

void AccountRefresh::OnOutcomeUnknown(const std::string& command)
{
    Log("The outcome of '" + command + "' is unknown");
    m_balance = FetchBalanceSoon(); // The player may need it for a rematch, long before the next login.
    SignInWhenIdle();
}

void AccountRefresh::SignInWhenIdle()
{
    if (SignedInPlayer() && !m_signIn.IsRunning())
        m_signIn = SignInAgain();
}

// If the last login has led back there in vain, another one would do so too.
void AccountRefresh::OnTableLost(const std::string& gameId)
{
    if (gameId.empty() || std::exchange(m_lostGame, gameId) != gameId)
        SignInWhenIdle();
}

// Only a login tells all that the player owns, and which bonuses are left.
Routine AccountRefresh::SignInAgain()
{
    co_await NextFrame(); // The sender of the request shows its message first.
    co_await Until(IsLobbyIdle);
    Log("Signing in again, to learn what the player owns and what is open");
    MatchLobby::Instance()->RefreshAccount();
}

}
