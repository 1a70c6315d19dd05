#include "cardGames/leftovers/LeftoversController.h"

#include "cardGames/leftovers/LeftoversCommands.h"
#include "cardGames/leftovers/LeftoversPopup.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/rewards/Balances.h"
#include "common/comm/CommManager.h"
#include "common/popups/PopupManager.h"
#include "engine/core/Jobs.h"

namespace cardGames {

REGISTER_COMPONENT(LeftoversController)

namespace {

constexpr const char* popup = "LeftoversPopup";
constexpr double untilServerKnows = 3; // so that the server's clock has reached the end too

}

void LeftoversController::OnCreated()
{
    LobbyLife::LoginAnswered.Add(
        this, [this](const Json& reply) { m_fromLogin = LeftoversCommands::ParseLeftovers(reply); });
    LobbyLife::SignedIn.Add(this, [this] { Take(std::exchange(m_fromLogin, {}), true); });
    LobbyLife::LobbyEntered.Add(this, &LeftoversController::Announce);
}

void LeftoversController::Take(const Leftovers& leftovers, bool isFromAbsence)
{
    m_leftovers = leftovers;
    m_isFromAbsence = isFromAbsence;
    m_nextEnd.Stop();
    if (leftovers.secondsToNextEnd > 0)
        m_nextEnd = AskAtNextEnd(leftovers.secondsToNextEnd + untilServerKnows);
}

Routine LeftoversController::AskAtNextEnd(double seconds)
{
    co_await RealSeconds(seconds);
    // A season that ends during a match lasts until the match is over.
    const auto hasNoMatch = [] { return !IsGameSceneActive(); };
    co_await Until(hasNoMatch);
    const auto answered = [this](const std::optional<Leftovers>& leftovers) {
        if (!leftovers)
            return; // The next sign-in tells.
        const bool isShown = PopupManager::Instance()->IsActive(popup);
        Take(*leftovers, m_isFromAbsence && isShown);
        if (!isShown)
            Announce();
    };
    CommManager::Instance()->SendRequest(LeftoversCommands::GetLeftovers().Then(this, answered));
}

void LeftoversController::Announce()
{
    PopupManager::Instance()->Tell(PopupManager::AddMode::Prize, {this, &LeftoversController::Show});
}

void LeftoversController::Show()
{
    if (m_leftovers.entries.empty())
        return;
    const auto closed = [this] { engine::Post(Callback<>(this, &LeftoversController::OnPopupClosed)); };
    PopupManager::Instance()->Show<LeftoversPopup>(PopupManager::AddMode::DontShowIfPopupShown,
                                                   {this, closed});
}

void LeftoversController::OnPopupClosed()
{
    if (PopupManager::Instance()->IsActive(popup))
        return; // It comes back when another popup has closed.
    m_isFromAbsence = false;
    Announce(); // A season may have ended while the popup was open.
}

void LeftoversController::Claim(const std::vector<Leftover>& shown,
                                const Callback<std::optional<BalanceHold>>& done)
{
    // The popup may be replaced before the answer, and must not offer them again. After a failure, the next
    // sign-in brings them back.
    std::erase_if(m_leftovers.entries, [&](const Leftover& entry) {
        return std::ranges::count(shown, entry.id, &Leftover::id) > 0;
    });
    const auto answered = [done](const Outcome<LeftoversCommands::Claim>& claim) {
        if (claim)
            return done(Balances::Credit(*claim->bonusAwarded.goodsList, {.coins = claim->newCoinsBalance}));
        done(std::nullopt);
        PopupManager::Instance()->ShowFailure(
            claim, "Your prizes can't be collected now.\nThey will wait for your next visit.",
            PopupManager::AddMode::ShowAndKeepVisible);
    };
    CommManager::Instance()->SendRequest(LeftoversCommands::ClaimLeftovers(shown).Then(this, answered));
}

}
