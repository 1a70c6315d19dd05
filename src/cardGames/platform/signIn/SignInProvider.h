#pragma once

#include "engine/core/Enum.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace cardGames {

// A service through which players sign in. The names appear in the stored preferences.
enum class SignInProvider { Facebook, Google, Apple };
ENUM_NAMES(SignInProvider, Facebook, Google, Apple)

// What this device knows and remembers about the sign-in services.
class SignIns {
public:
    static constexpr std::array all{SignInProvider::Facebook, SignInProvider::Google, SignInProvider::Apple};

    static bool IsSignedInWith(SignInProvider provider); // right now

    // A service that is remembered is offered again if it is lost.
    static void Remember(SignInProvider provider);
    static void Forget(SignInProvider provider);
    static bool WasSignedInWith(SignInProvider provider);
    static void DeclineReconnects();
    static void ForgetChoice(); // The next start offers the services again.
    // The player has left a service on purpose, and is not asked to reconnect for a while.
    static void RememberSignOut();

    // Keeps the player's avatar for each service that is signed in, for the popup that offers to reconnect.
    static void StoreAvatar(const Json& avatar);
    static Json StoredAvatar(SignInProvider provider);
};

}
