// Effects on the image of the same object, to be switched on and off.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine::ui {

// Takes the colours out of the image.
class Greyed final : public Component {
    COMPONENT(Greyed)

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// A band of light that runs over the image, again and again or only when played.
class Shine final : public Graphic {
    COMPONENT(Shine)

public:
    Shine() : Graphic(false) {}

    void Play(); // from its start
    void Stop();

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Draw(Sketch& sketch) const override;
    Colour DefaultColour() const override { return {1, 1, 1, 0.6F}; }

    float m_width = 0.3F;   // of the band, in parts of the image
    float m_seconds = 0.7F; // for one run
    float m_pause = 2;      // between two runs; negative: it runs only when played
    std::optional<double> m_begin;
    float m_place = 0;
};

}
