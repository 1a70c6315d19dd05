#pragma once

#include "engine/scene/Instance.h"

#include <functional>
#include <optional>
#include <string>

namespace engine::device {

// The sign-in service of Apple devices. Other machines have no instance. Every call is answered exactly once.
class AppleSignIn : public Owner, public SingleInstance<AppleSignIn> {
public:
    struct Credential {
        std::string userId;
        std::string givenName{};
        std::string familyName{};
        std::string email{};
        std::string identityToken{};
        std::string authorizationCode{};
    };
    enum class CredentialState { Revoked, Authorized, NotFound, Transferred };
    using Answer = std::function<void(const std::optional<Credential>& credential, const std::string& error)>;
    using StateAnswer = std::function<void(std::optional<CredentialState> state, const std::string& error)>;

    virtual void SignIn(Answer answer) = 0; // prompts, and asks for the full name and the e-mail address
    virtual void QuickSignIn(Answer answer) = 0;
    virtual void GetCredentialState(const std::string& userId, StateAnswer answer) = 0;

protected:
    AppleSignIn() { ClaimInstance(); }
};

}
