#include "rummy/table/hud/WindowClosing.h"

#include "engine/scene/Closing.h"
#include "engine/scene/World.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/hud/QuitQuestion.h"

namespace rummy {

REGISTER_COMPONENT(WindowClosing)

void WindowClosing::OnCreated()
{
    engine::Closing::Requested.Add(this, &WindowClosing::OnRequested);
}

void WindowClosing::OnRequested(bool& isHeld)
{
    // An impatient click must not skip the question.
    isHeld = m_quitting.IsRunning() || (m_question && Popups().GetOpenPopup() == m_question);
    if (isHeld || Game().progress != MatchProgress::Playing || IsGoingOut() || Popups().IsPopupShown())
        return;
    isHeld = true;
    ShowQuitQuestion({this, &StayInMatch}, {this, [this] { m_quitting = QuitMatchAndGame(); }});
    m_question = Popups().GetOpenPopup();
}

Routine WindowClosing::QuitMatchAndGame()
{
    constexpr double longestWait = 3;
    QuitMatch();
    co_await Until([] { return bool(Ending().Result()); }, longestWait);
    engine::World::Current().Quit();
}

}
