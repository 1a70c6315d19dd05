/*
 * Shows an amount in the label on the same object and can run it to a new value. CountTo drives a
 * tween that passes rounded values to Show, with OnStep raised at limited intervals on the way and
 * OnReached at the end.
 */
#include "app/proving/CoinCounter.h"

#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace app::proving {

using namespace engine;

constexpr double secondsBetweenSteps = 0.09;

REGISTER_COMPONENT(CoinCounter)

void CoinCounter::Describe(Members<CoinCounter>& members)
{
    members.Field("amount", &CoinCounter::m_amount)
        .Field("seconds", &CoinCounter::m_seconds)
        .Operation("CountTo", &CoinCounter::CountTo)
        .Event("step", &CoinCounter::OnStep)
        .Event("reached", &CoinCounter::OnReached);
}

void CoinCounter::Show(int64_t amount)
{
    // Remembered so that the next count starts from what the label shows, even halfway through
    // another.
    m_shown = amount;
    const auto label = Get<ui::LabelBase>();
    label->SetText(data::Format(label->Pattern(), amount));
}

void CoinCounter::CountTo(int64_t amount)
{
    // Otherwise two counts would write to the same label.
    m_counting.Stop();
    m_counting = motion::Count(this, double(m_shown), double(amount), m_seconds,
                               [this](double now) {
                                   Show(std::llround(now));
                                   if (Clock::Now() - m_lastStep > secondsBetweenSteps) {
                                       m_lastStep = Clock::Now();
                                       OnStep.Raise();
                                   }
                               })
                     .Ease(motion::Ease::OutCubic)
                     .Then([this] { OnReached.Raise(); });
}

}
