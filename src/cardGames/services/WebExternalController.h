#pragma once

#include <functional>
#include <string>

namespace cardGames {

// Opens the studio's web pages in the player's browser. Support pages receive the player's identity.
class WebExternalController {
public:
    // Leaving the game this way schedules no away reminder.
    static void OpenUrl(const std::string& url);

    // Opens the support form, filled in with what is known about the player. Before the login that is
    // nothing, unless the caller names a player whom the server does not let in.
    static void OpenSupportPage(int subject, const std::string& message, int refusedPlayer = 0);
    static void OpenHelpPage(const std::string& rootHelpPageUrl);
    static void OpenHelpHome();
};

}
