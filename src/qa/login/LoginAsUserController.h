#pragma once

#include "engine/scene/Instance.h"
#include "foundation/RequestSignature.h"

namespace qa {

// Lets a tester play as another player. The server tells with which ids that player signs in. They are used
// for the login alone: they are neither stored nor logged, and the next start is the tester's own again.
class LoginAsUserController final
    : public Component,
      public SingleInstance<LoginAsUserController, engine::InstancePolicy::FirstStays> {
    COMPONENT(LoginAsUserController)

public:
    void LoginAsOtherUser(int userId);
    void LogoutFromOtherUserMode();
    static void ForgetOtherPlayer(); // The next login is with the tester's own accounts.
    static bool IsInLoginAsOtherUSerMode();

private:
    static void SignInWith(const std::string& deviceId, const std::string& socialId);
};

}
