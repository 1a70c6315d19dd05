#pragma once

namespace features::framework {

// Runs through a list of sprites on the image of its object.
class DynamicAnimation final : public Component {
    COMPONENT(DynamicAnimation)

public:
    void SetImages(std::vector<SpritePointer> sprites) { m_sprites = std::move(sprites); }

protected:
    void OnEnabled() override { m_cycle = Cycle(); }

private:
    Routine Cycle();

    std::vector<SpritePointer> m_sprites;
    double m_frameDuration = 0.05;
    Routine m_cycle;
};

}
