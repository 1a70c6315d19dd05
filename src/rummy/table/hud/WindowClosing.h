#pragma once

namespace rummy {

// Asks a player who closes the window during a match, or on the way to its table, and quits the match with
// it. Until an opponent is found, closing costs nothing. Without an answer, the end of the match closes the
// game.
class WindowClosing final : public Component {
    COMPONENT(WindowClosing)

protected:
    void OnCreated() override;

private:
    void OnRequested(bool& isHeld);
    bool Ask(); // returns false if nothing holds the closing
    Routine AskWhenSettled();
    void Stay();
    Routine QuitWhenDecided();
    Routine QuitMatchAndGame();
    Routine QuitGame();

    Routine m_closing;
    Routine m_unanswered; // runs as long as the question is open
};

}
