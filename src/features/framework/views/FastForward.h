#pragma once

namespace features::framework {

class IBaseLoungeController;

// Lets the player hurry what a feature's screen plays: from a press on the screen until the feature takes
// input again, time runs faster. Each lounge has one.
class FastForward final : public Component {
    COMPONENT(FastForward)

public:
    void Watch(const Ref<IBaseLoungeController>& controller) { m_controller = controller; }

protected:
    void OnFrame() override;
    void OnDisabled() override { SetFast(false); }

private:
    bool IsPressed() const;
    void SetFast(bool isFast);

    Ref<IBaseLoungeController> m_controller;
    bool m_isFast = false;
};

}
