/*
 * Update reads the present bank and starts one run of the timer, replacing the former. It has to
 * be called again whenever the bank changes, since a run keeps the times it began with.
 */
#include "cardGames/piggy/PiggyCountdown.h"

#include "cardGames/piggy/PiggyController.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(PiggyCountdown, m_holder, m_text, m_onlyNearEnd)

void PiggyCountdown::Update()
{
    m_run.Stop();
    m_holder->SetActive(false);
    const auto controller = PiggyController::Instance();
    const auto& piggy = PiggyController::Instance()->Bank();
    if (!controller->IsAwake() || piggy->endDateInterval <= 0)
        return;
    const TimeSpan left = piggy->endDate - DateTime::LocalNow();
    const bool isAtOnce = !m_onlyNearEnd || piggy->piggyState == PiggyState::Full;
    // With an end in 20 hours and a reminder of 720 minutes, this waits 72000 - 43200 = 28800
    // seconds, and the text then starts at 12 hours. Inside the last 12 hours the result is
    // negative and the text shows at once.
    m_run = Run(isAtOnce ? 0 : left.TotalSeconds() - controller->intervalForReminder * 60, left);
}

Routine PiggyCountdown::Run(double untilReminder, TimeSpan left)
{
    if (untilReminder > 0)
        co_await RealSeconds(untilReminder);
    m_holder->SetActive(true);
    const TimeSpan shown = left - TimeSpan::FromSeconds(std::max(0.0, untilReminder));
    co_await DateUtils::RunTimer(*this, shown, m_text, m_text->Pattern());
    m_holder->SetActive(false);
}

}
