#pragma once

namespace rummy {

// Asks a player who closes the window while a match goes on, and quits the match with it. At any other time,
// and when the server can't be reached, the window closes at once.
class WindowClosing final : public Component {
    COMPONENT(WindowClosing)

protected:
    void OnCreated() override;

private:
    void OnRequested(bool& isHeld);
    Routine AskAndQuit();
    Routine Ask(); // ends when the question is gone, with or without an answer
    Routine QuitMatchAndGame();

    Routine m_closing;
};

}
