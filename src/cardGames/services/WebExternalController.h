#pragma once

#include <functional>
#include <string>

namespace cardGames {

// The makers' pages, in the player's browser. Those of the support learn who asks.
class WebExternalController {
public:
    // Leaving the game this way schedules no away reminder.
    static void OpenUrl(const std::string& url);

    // The form for questions, filled in as far as the player is known.
    static void OpenSupportPage(int subject, const std::string& message);
    static void OpenHelpPage(const std::string& rootHelpPageUrl);
};

}
