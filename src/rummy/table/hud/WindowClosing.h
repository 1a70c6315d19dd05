#pragma once

namespace common {
class PopupBase;
}

namespace rummy {

// Asks a player who closes the window during a match, and quits the match with it. At any other time, and
// behind another popup, the window closes at once.
class WindowClosing final : public Component {
    COMPONENT(WindowClosing)

protected:
    void OnCreated() override;

private:
    void OnRequested(bool& isHeld);
    Routine QuitMatchAndGame();

    Ref<PopupBase> m_question;
    Routine m_quitting;
};

}
