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
    const MatchProgress progress = Game().progress;
    const bool isRunning = !Game().GameEnded() || progress == MatchProgress::Dealing ||
                           progress == MatchProgress::Rematch ||
                           (progress == MatchProgress::Results && Ending().IsRematchOpen());
    return isRunning && GameServer().connected && !GameServer().IsResuming() && !Popups().IsSessionLost();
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
    // An impatient click must not skip the question.
    isHeld = m_closing.IsRunning() || IsMatchInReach();
    if (isHeld && !m_closing.IsRunning())
        m_closing = AskAndQuit();
}

Routine WindowClosing::AskAndQuit()
{
    constexpr double longestWait = 10;
    if (Game().progress == MatchProgress::Results)
        Ending().RematchDeclined(QuitGame);
    // A table that is still being dealt or fetched can't tell what leaving costs. It may never come.
    const auto canAsk = [] { return Game().progress == MatchProgress::Playing && !IsGoingOut(); };
    co_await Until([&] { return canAsk() || !IsMatchInReach(); }, longestWait);
    if (!canAsk() || !IsMatchInReach()) {
        QuitGame();
        co_return;
    }
    const auto before = Popups().GetOpenPopup();
    ShowQuitQuestion({this, &StayInMatch}, {this, [this] { m_closing = QuitMatchAndGame(); }});
    const auto isAsked = [&] { return Popups().IsPopupShown() && Popups().GetOpenPopup() != before; };
    co_await Until(isAsked, 1);
    const auto question = Popups().GetOpenPopup();
    co_await Until([&] { return !question || Popups().GetOpenPopup() != question; });
}

Routine WindowClosing::QuitMatchAndGame()
{
    constexpr double longestWait = 3;
    QuitMatch();
    co_await Until([] { return bool(Ending().Result()); }, longestWait);
    QuitGame();
}

}
