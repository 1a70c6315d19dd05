// Effects on the image of the same object, which can be enabled and disabled.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine::ui {

// Draws the image in greyscale.
class Greyed final : public Component {
    COMPONENT(Greyed)

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// A band of light that sweeps over the image, repeatedly or only when it is played.
class Shine final : public Graphic {
    COMPONENT(Shine)

public:
    Shine() : Graphic(false) {}

    void Play(); // restarts the sweep
    void Stop();

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Draw(Sketch& sketch) const override;
    Colour DefaultColour() const override { return {1, 1, 1, 0.6F}; }

    float m_width = 0.3F;   // of the band, as a fraction of the image
    float m_seconds = 0.7F; // for one run
    float m_pause = 2;      // between two runs; negative: it runs only when played
    std::optional<double> m_begin;
    float m_place = 0;
};

}
