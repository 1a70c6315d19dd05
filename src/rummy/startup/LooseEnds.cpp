#include "rummy/startup/LooseEnds.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/store/CashierController.h"
#include "common/comm/CommManager.h"
#include "engine/scene/World.h"
#include "foundation/Addition.h"
#include "foundation/GoodsWatch.h"
#include "foundation/SignIn.h"
#include "foundation/Wording.h"
#include "rummy/comm/RummyCommands.h"
#include "rummy/match/MatchServices.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyWorld.h"
#include "rummy/startup/LobbyController.h"

namespace rummy {

using foundation::GoodsWatch;

REGISTER_COMPONENT(LooseEnds)

namespace {

const Addition gemBalance("gemBalance", {"oGs"},
                          "The answer about the player's own statistics (`getOpponentStats`) has the gems "
                          "too. So the game can ask for both balances when answers have crossed.");

constexpr double untilCredited = 1; // The answer that has just come brings its goods first.
constexpr double longestMatchWithoutPlayer = 150;

bool IsLobbyIdle()
{
    return Popups().IsLobbyFree() && !CashierController::Instance()->IsPurchaseLocked();
}

}

void LooseEnds::OnFirstFrame()
{
    RequestSignature::OutcomeUnknown.Add(this, &LooseEnds::OnOutcomeUnknown);
    GoodsWatch::BalanceDoubted.Add(this, [this] { m_balance = FetchBalanceSoon(); });
    // Support may have given the player something, and said so in a message.
    engine::World::Current().OnFocusGained.Add(this, [this] {
        if (SignedInPlayer() && LobbyController::Instance()->IsLobbyScene() && IsLobbyIdle())
            m_balance = FetchBalanceSoon();
    });
    // All that runs or counts down was judged by the wrong date, or in the old time zone.
    engine::World::Current().OnDateCorrected.Add(this, &LooseEnds::SignInWhenIdle);
    LobbyLife::LoginAnswered.Add(this, [this](const Json&) {
        m_signIn.Stop();
        m_endOfMatch.Stop();
        m_isOutcomeUnknown = false;
        const auto known = std::exchange(m_lastKnown, std::nullopt);
        const Balance present = PresentBalance();
        m_hasLateChanges = known && known->player == present.player && *known != present;
    });
    LobbyLife::LobbyEntered.Add(this, &LooseEnds::TellOfLateChanges);
    MatchLife::RoundStarted.Add(this,
                                [this](const auto&) { m_lostGame.clear(); }); // also when it is restored
}

// --- the balance

Routine LooseEnds::FetchBalanceSoon()
{
    co_await RealSeconds(untilCredited);
    if (SignedInPlayer())
        FetchBalance();
}

// The server tells it together with the statistics for a table, whichever that is.
void LooseEnds::FetchBalance()
{
    if (const auto match = Models().activeRummyMatch)
        return FetchBalanceFor(*match);
    for (const auto& world : Models().worlds)
        if (const auto* tables = dynamic_cast<const RummyWorld*>(world.get()))
            if (const auto matches = tables->GetSingleMatches(); !matches.empty())
                return FetchBalanceFor(*matches.front());
}

void LooseEnds::FetchBalanceFor(const RummySitAndGoMatch& match, std::function<void()> ended)
{
    const auto answered = [ended = std::move(ended)](const std::optional<ServerBalances>& balances) {
        if (balances) {
            Balances::Set(*balances);
            GoodsWatch::ReportMove(); // It may contain the goods of a claim whose answer is still to come.
        }
        if (ended)
            ended();
    };
    const Query<ServerBalances> question{
        RummyCommands::RequestUserStats(std::nullopt, Models().user->userId, match).request,
        [](const Json& reply) {
            return ServerBalances{reply["cBe"].Long(-1), gemBalance.In(reply)["oGs"].Long(-1)};
        }};
    CommManager::Instance()->SendRequest(question.Then(this, answered).ThatFailsQuietly());
}

// --- signing in again

void LooseEnds::OnOutcomeUnknown(const std::string& command)
{
    Log("The outcome of '" + command + "' is unknown");
    m_isOutcomeUnknown = true;
    SignInWhenIdle();
}

void LooseEnds::SignInWhenIdle()
{
    if (SignedInPlayer() && !m_signIn.IsRunning())
        m_signIn = SignInAgain();
}

// If the last login has led back there in vain, the next one comes when the match has ended without the
// player.
void LooseEnds::OnTableLost(const std::string& gameId)
{
    if (gameId.empty() || std::exchange(m_lostGame, gameId) != gameId)
        SignInWhenIdle();
    else
        m_endOfMatch = SignInAfterMatch();
}

Routine LooseEnds::SignInAfterMatch()
{
    co_await RealSeconds(longestMatchWithoutPlayer);
    SignInWhenIdle();
}

// Only a login tells all that the player owns, and which bonuses are left.
Routine LooseEnds::SignInAgain()
{
    co_await NextFrame(); // The sender of the request shows its message first.
    co_await Until(IsLobbyIdle);
    Log("Signing in again, to learn what the player owns and what is open");
    if (m_isOutcomeUnknown)
        m_lastKnown = PresentBalance();
    LobbyController::Instance()->ShowWelcomeOverlay();
}

LooseEnds::Balance LooseEnds::PresentBalance()
{
    const auto user = SignedInPlayer();
    return {user->userId, user->GetCoins(), user->GetGemBalance()};
}

// The player has read that the server did not answer.
void LooseEnds::TellOfLateChanges()
{
    if (!std::exchange(m_hasLateChanges, false))
        return;
    const Balance balance = PresentBalance();
    Popups().ShowMessagePopup(
        Format("The server has done what you last asked for.\nYou now have {0} and {1}.",
               wording::Coins(balance.coins), wording::Count(balance.gems, "gem")),
        AddMode::Prize);
}

}
