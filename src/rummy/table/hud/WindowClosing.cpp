#include "rummy/table/hud/WindowClosing.h"

#include "engine/scene/Closing.h"
#include "engine/scene/World.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/hud/QuitQuestion.h"

namespace rummy {

namespace {

// Without a server or a session, a question would help nobody.
bool IsMatchInReach()
{
    return Game().IsMatchOn() && GameServer().connected && !GameServer().IsResuming() &&
           !Popups().IsSessionLost();
}

// A table that is still being dealt or fetched can't tell what leaving costs.
bool IsTableReadable()
{
    return Game().progress == MatchProgress::Playing;
}

void QuitGame()
{
    engine::World::Current().Quit();
}

}

REGISTER_COMPONENT(WindowClosing)

void WindowClosing::OnCreated()
{
    engine::Closing::Requested.Add(this, &WindowClosing::OnRequested);
}

void WindowClosing::OnRequested(bool& isHeld)
{
    isHeld = IsMatchInReach();
    // An impatient click must not skip the question.
    if (isHeld && !m_closing.IsRunning())
        m_closing = AskAndQuit();
}

Routine WindowClosing::AskAndQuit()
{
    constexpr double longestWait = 10;
    if (Game().progress == MatchProgress::Results)
        Ending().RematchDeclined(QuitGame);
    const auto isDue = [] {
        return (IsTableReadable() && IsMatchInReach() && !IsGoingOut()) || !Game().IsMatchOn();
    };
    co_await Until(isDue, longestWait);
    if (!IsTableReadable() || !IsMatchInReach()) { // The table may never come.
        QuitGame();
        co_return;
    }
    // The result of a round, the next deal or an outage takes the question's place. It comes back until the
    // player has answered.
    while (Game().IsMatchOn()) {
        co_await Ask();
        co_await Until(isDue);
    }
}

Routine WindowClosing::Ask()
{
    const auto before = Popups().GetOpenPopup();
    const auto stay = [this] {
        m_closing.Stop();
        StayInMatch();
    };
    ShowQuitQuestion({this, stay}, {this, [this] { m_closing = QuitMatchAndGame(); }});
    const auto isAsked = [&] { return Popups().IsPopupShown() && Popups().GetOpenPopup() != before; };
    co_await Until(isAsked, 1);
    const auto question = Popups().GetOpenPopup();
    co_await Until([&] { return !question; }); // It waits behind a message that must be read first.
}

Routine WindowClosing::QuitMatchAndGame()
{
    constexpr double longestWait = 3;
    QuitMatch();
    co_await Until([] { return bool(Ending().Result()); }, longestWait);
    QuitGame();
}

}
