#pragma once

#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <optional>
#include <string>

namespace engine::device {

// The platform's account sign-in. Every sign-in is answered exactly once, in a later frame.
class AccountSignIn : public Owner, public SingleInstance<AccountSignIn> {
public:
    struct Account {
        std::string userId;
        std::string displayName{};
        std::string familyName{};
        std::string givenName{};
        std::string imageUrl{};
        std::string email{};
        std::string idToken{};
        std::string authCode{};
    };
    // A result with neither an account nor an error means that the player cancelled.
    struct Result {
        std::optional<Account> account{};
        std::string error{};
    };
    using Answer = std::function<void(const Result& result)>;

    // Sign-ins request an id token for this client.
    virtual void Configure(const std::string& webClientId) = 0;
    virtual void SignIn(Answer answer) = 0;
    virtual void SignInSilently(Answer answer) = 0;
    virtual void SignOut() = 0;
    // Drops the state that a failed sign-in has left behind.
    virtual void Reset() = 0;

protected:
    AccountSignIn() { ClaimInstance(); }
};

// The desktop stand-in. Sign-ins succeed with the given account, and fail without one.
class LocalAccountSignIn : public AccountSignIn, public StandIn {
public:
    explicit LocalAccountSignIn(std::optional<Account> account = {}) : m_account(std::move(account)) {}

    void Configure(const std::string&) override {}
    void SignIn(Answer answer) override;
    void SignInSilently(Answer answer) override { LocalAccountSignIn::SignIn(std::move(answer)); }
    void SignOut() override {}
    void Reset() override {}

private:
    std::optional<Account> m_account;
};

}
