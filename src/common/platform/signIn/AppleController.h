#pragma once

#include "engine/device/AppleSignIn.h"

#include <optional>
#include <string>

namespace common {

struct AppleData {
    bool signedIn = false;
    std::string userId{};
    // Only a sign-in that the player asked for fills these.
    std::string firstName{};
    std::string lastName{};
    std::string email{};
    std::string identityToken{};
    std::string authorizationCode{};
};

// Sign-in with Apple. Every callback runs exactly once unless its owner is gone.
class AppleController : public Component,
                        public SingleInstance<AppleController, engine::InstancePolicy::FirstStays> {
    COMPONENT(AppleController)

public:
    static constexpr const char* appleUserIdKey = "AppleUserId";
    static constexpr const char* appleUserGivenName = "AppleFirstName";
    static constexpr const char* appleUserFamilyName = "AppleFamily";
    static constexpr const char* appleUserIdEmail = "AppleUserEmail";

    // Receives nullopt on a machine without the service.
    using AppleSignInCallback = std::function<void(const std::optional<common::AppleData>& data)>;

    // Creates the controller that suits this machine, unless one exists.
    static Ref<AppleController> Instance();
    static bool IsAvailable() { return bool(engine::device::AppleSignIn::Instance()); }

    // Prompts the player only if `signinRequest` is set.
    virtual void SignInWithApple(bool signinRequest, const Owner* owner, AppleSignInCallback done) = 0;
    // Always prompts, to get fresh tokens, and always answers with a record.
    virtual void ForceLogin(const Owner* owner, AppleSignInCallback done) = 0;

    const std::optional<common::AppleData>& AppleData() const { return m_appleData; } // the last answer
    bool IsSignedIn() const { return m_appleData && m_appleData->signedIn; }
    void Forget(); // The service itself knows no sign-out.

protected:
    std::optional<common::AppleData> m_appleData;
};

// The controller of machines without the service. It answers inside the call.
class AppleControllerEditor final : public AppleController {
    COMPONENT(AppleControllerEditor)

public:
    void SignInWithApple(bool signinRequest, const Owner* owner, AppleSignInCallback done) override;
    void ForceLogin(const Owner* owner, AppleSignInCallback done) override;
};

// The controller of Apple devices. It remembers the user id and checks that it is still authorised.
class AppleControllerImpl1 final : public AppleController {
    COMPONENT(AppleControllerImpl1)

public:
    void SignInWithApple(bool signinRequest, const Owner* owner, AppleSignInCallback done) override;
    void ForceLogin(const Owner* owner, AppleSignInCallback done) override;

private:
    using Credential = std::optional<engine::device::AppleSignIn::Credential>;

    void Login(AppleSignInCallback done);
    void AttemptQuickLogin(AppleSignInCallback done);
    void CheckCredentialStatusForUserId(const std::string& appleUserID, AppleSignInCallback done);
    void SetCallback(const Credential& credential, bool hasDetails, const AppleSignInCallback& done);
};

}
