#include "rummy/table/hud/WindowClosing.h"

#include "cardGames/account/DisconnectedPopup.h"
#include "cardGames/match/QuitPopup.h"
#include "common/popups/QuestionPopup.h"
#include "engine/scene/Closing.h"
#include "engine/scene/World.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/table/hud/QuitQuestion.h"

namespace rummy {

namespace {

// Whether a question would come too early: it would name a loss to somebody who is about to win, the deal has
// not told yet what leaving costs, or the refresh of the table would hide the question.
bool IsUnsettled()
{
    if (Game().SearchingForPlayers())
        return true;
    const bool isAtTable = IsAtTable() || Scenes().isLoading;
    const bool isReturning = Reconnecting().IsInReconnect() || !Models().GetTable();
    return Models().activeRummyMatch && isAtTable && !Ending().IsDecided() &&
           (isReturning || (IsGoingOut() && !IsRoundOver()));
}

}

REGISTER_COMPONENT(WindowClosing)

void WindowClosing::OnCreated()
{
    engine::Closing::Requested.Add(this, &WindowClosing::OnRequested);
}

void WindowClosing::OnRequested(bool& isHeld)
{
    // An impatient click must not skip the question. Each of these ends soon, or with the player's answer.
    if (m_closing.IsRunning() || m_unanswered.IsRunning()) {
        isHeld = true;
        return;
    }
    // The deal doesn't wait for the introduction of the opponent any more.
    if (const auto search = Popups().GetOpenPopup().As<SearchingForPlayerPopup>())
        search->HoldDeal({});
    const bool isUnsettled = IsUnsettled();
    if (isUnsettled)
        m_closing = AskWhenSettled();
    isHeld = isUnsettled || Ask();
}

bool WindowClosing::Ask()
{
    if (Ending().IsDecided() && GameServer().connected) {
        m_closing = QuitGame();
        return true;
    }
    // The notice of a lost connection or session would hide the question, and the server counts the player as
    // away in any case.
    const bool isOffline =
        Popups().IsPopupOfTypeShown<cardGames::DisconnectedPopup>() || Popups().IsSessionLost();
    if (!Models().activeRummyMatch || !Models().GetTable() || Ending().IsDecided() || isOffline)
        return false;
    ShowQuitQuestion({this, &WindowClosing::Stay}, {this, [this] { m_closing = QuitMatchAndGame(); }});
    m_unanswered = QuitWhenDecided();
    return true;
}

Routine WindowClosing::AskWhenSettled()
{
    const double longestWait = IsGoingOut() ? 30 : 10; // Each move of a hunt waits for its answer.
    co_await Until([] { return !IsUnsettled(); }, longestWait);
    if (!Ask())
        co_await QuitGame();
}

void WindowClosing::Stay()
{
    m_unanswered.Stop();
    StayInMatch();
}

Routine WindowClosing::QuitWhenDecided()
{
    const auto isDecided = [] { return Ending().IsDecided(); };
    const auto isAsked = [] {
        const auto open = Popups().GetOpenPopup();
        return open && (open.As<common::QuestionPopup>() || open.As<cardGames::QuitPopup>());
    };
    co_await Until([&] { return isAsked() || isDecided(); }, 2);
    co_await Until([&] { return !isAsked() || isDecided(); });
    if (isDecided())
        co_await QuitGame();
}

// The opponent may wish for a rematch, and would wait for somebody who has only lost the connection.
Routine WindowClosing::QuitGame()
{
    constexpr double longestWait = 2;
    if (Ending().IsDecided() && GameServer().connected) {
        Ending().RematchDeclined();
        co_await Until([] { return !GameServer().connected; }, longestWait);
    }
    engine::World::Current().Quit();
}

// Without an answer, the server counts the player as away, and tells the rest at the next start.
Routine WindowClosing::QuitMatchAndGame()
{
    constexpr double longestWait = 3;
    if (GameServer().connected) {
        QuitMatch();
        co_await Until([] { return bool(Ending().Result()); }, longestWait);
    }
    co_await QuitGame();
}

}
