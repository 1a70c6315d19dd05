#pragma once

namespace features::framework {

// Tells when the game's window begins or stops to fill the display.
class FullScreenWatcher final : public Component {
    COMPONENT(FullScreenWatcher)

public:
    Event<> OnFullScreenChange;

    static bool IsFullScreen();

protected:
    void OnEnabled() override { m_isFullScreen = IsFullScreen(); }
    void OnFrame() override;

private:
    bool m_isFullScreen = false;
};

}
