/*
 * Changes how the image on the same object looks. Greyed merely asks the image to redraw when it
 * is switched on or off, while Shine runs a timed sweep and draws a white copy of the image, cut
 * down to a moving band.
 */
#include "engine/ui/Effects.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"
#include "engine/ui/Sketch.h"

namespace engine::ui {

REGISTER_COMPONENT(Greyed)
REGISTER_COMPONENT(Shine, m_width, m_seconds, m_pause, Play, Stop)

void Greyed::OnEnabled()
{
    if (auto image = Get<Image>())
        image->Redraw();
}

void Greyed::OnDisabled()
{
    OnEnabled();
}

void Shine::Play()
{
    m_begin = Clock::Now();
}

void Shine::Stop()
{
    m_begin.reset();
}

void Shine::OnEnabled()
{
    if (m_pause >= 0)
        Play();
}

void Shine::OnFrame()
{
    const double passed = m_begin ? Clock::Now() - *m_begin : 0;
    // With the default times, a sweep fills the first 0.7 seconds of a 2.7 second cycle. With a
    // negative pause, the start time is cleared after one sweep.
    if (m_begin && passed >= m_seconds + std::max(m_pause, 0.F))
        m_begin = m_pause >= 0 ? std::optional(Clock::Now()) : std::nullopt;
    const float place = m_begin && passed < m_seconds ? float(passed / m_seconds) : 0;
    if (place != m_place) {
        m_place = place;
        Redraw();
    }
}

void Shine::Draw(Sketch& sketch) const
{
    const auto image = Get<Image>();
    // Place 0 stands for no sweep, both at rest and during the pause.
    if (m_place <= 0 || !image)
        return;
    const Rect area = Object()->Rectangle();
    if (render::Mesh* mesh = image->DrawAs(sketch, render::SpriteEffect::White, GetColour())) {
        render::KeepBand(*mesh, area, m_place, m_width * area.width);
        render::Clip(*mesh, area); // keeps the shine off the shadow
    }
}

}
