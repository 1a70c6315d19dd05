/*
 * Signs the player in with Apple and keeps the last answer in m_appleData. Without the service,
 * AppleControllerEditor answers at once; with it, AppleControllerImpl1 chooses between checking
 * the stored id, a full sign-in and a quick one. These three routes end in SetCallback, which
 * updates the record, saves the id through StateController and then runs the caller's callback.
 * The saved id steers the next SignInWithApple until Forget deletes it.
 */
#include "common/platform/signIn/AppleController.h"

#include "common/base/Log.h"
#include "common/services/StateController.h"

namespace common {

using engine::device::AppleSignIn;

REGISTER_COMPONENT(AppleController)
REGISTER_COMPONENT(AppleControllerEditor)
REGISTER_COMPONENT(AppleControllerImpl1)

Ref<AppleController> AppleController::Instance()
{
    // Nothing is created while the program quits, so the result can be null then.
    if (!SingleInstance::Instance() && !IsQuitting()) {
        const auto root = SceneObject::Make("AppleControllerRoot");
        root->KeepAcrossScenes();
        if (IsAvailable())
            root->Add<AppleControllerImpl1>();
        else
            root->Add<AppleControllerEditor>();
    }
    return SingleInstance::Instance();
}

void AppleController::Forget()
{
    // The record and the stored keys go together; a stored id left behind would send the next
    // SignInWithApple to the credential check again.
    m_appleData.reset();
    for (const char* key : {appleUserIdKey, appleUserGivenName, appleUserFamilyName, appleUserIdEmail})
        StateController::Instance()->DeleteAppleUserKey(key);
}

// --- without the service

void AppleControllerEditor::SignInWithApple(bool, const Owner*, AppleSignInCallback done)
{
    Log("Not an Apple device");
    done(std::nullopt);
}

void AppleControllerEditor::ForceLogin(const Owner*, AppleSignInCallback done)
{
    // A record with signedIn false and not nullopt, because ForceLogin promises a record.
    done(common::AppleData());
}

// --- on Apple devices

void AppleControllerImpl1::SignInWithApple(bool signinRequest, const Owner* owner, AppleSignInCallback done)
{
    // Wrapped once here, so that each route below carries the owner's guard.
    done = WhileAlive(owner, std::move(done));
    const std::string storedId = StateController::Instance()->GetAppleUserValue(appleUserIdKey);
    // A stored id is checked first, even if signinRequest is set. If it proves revoked, this call
    // answers as signed out, and the next request can reach Login because the id is forgotten.
    if (!storedId.empty())
        CheckCredentialStatusForUserId(storedId, std::move(done));
    else if (signinRequest)
        Login(std::move(done));
    else
        AttemptQuickLogin(std::move(done));
}

void AppleControllerImpl1::ForceLogin(const Owner* owner, AppleSignInCallback done)
{
    // Skips the stored id, since only Login brings new tokens.
    Login(WhileAlive(owner, std::move(done)));
}

void AppleControllerImpl1::Login(AppleSignInCallback done)
{
    Log("AppleController: Signing in with Apple");
    // This guard protects the controller, whose SetCallback the lambda calls; the caller's owner
    // is guarded inside `done`.
    AppleSignIn::Instance()->SignIn(
        WhileAlive(this, [=, this](const Credential& credential, const std::string& error) {
            Log(credential ? "AppleController: Sign in with Apple success"
                           : "AppleController: Sign in with Apple failed. " + error);
            SetCallback(credential, true, done);
        }));
}

void AppleControllerImpl1::AttemptQuickLogin(AppleSignInCallback done)
{
    Log("AppleController: Quick login with Apple");
    AppleSignIn::Instance()->QuickSignIn(
        WhileAlive(this, [=, this](const Credential& credential, const std::string& error) {
            if (credential)
                Log("AppleController: Quick login with Apple succeeded");
            else
                LogWarning("AppleController: Quick login with Apple failed. " + error);
            // Without details, the names and email stored by an earlier full sign-in stay
            // untouched.
            SetCallback(credential, false, done);
        }));
}

void AppleControllerImpl1::CheckCredentialStatusForUserId(const std::string& appleUserID,
                                                          AppleSignInCallback done)
{
    using enum AppleSignIn::CredentialState;
    Log("AppleController: Checking the stored account");
    const auto checked = [=, this](std::optional<AppleSignIn::CredentialState> state,
                                   const std::string& error) {
        if (state == Authorized) {
            Log("AppleController: The stored account is valid");
            // This credential carries only the id, so hasDetails must be false, or its empty names
            // and email would overwrite the stored ones.
            return SetCallback(AppleSignIn::Credential{appleUserID}, false, done);
        }
        // Only these two states drop the stored id. A check that failed leaves state empty and
        // keeps the id for another try, though the caller is told "signed out" either way.
        if (state == Revoked || state == NotFound) {
            Forget();
            Log("AppleController: The stored account is no longer valid, and is forgotten");
        } else if (!state) {
            LogWarning("AppleController: The stored account can't be checked: " + error);
        }
        SetCallback(std::nullopt, false, done);
    };
    AppleSignIn::Instance()->GetCredentialState(appleUserID, WhileAlive(this, checked));
}

void AppleControllerImpl1::SetCallback(const Credential& credential, bool hasDetails,
                                       const AppleSignInCallback& done)
{
    // There is no record before the first answer or after Forget, and the callback must receive
    // one.
    if (!m_appleData)
        m_appleData.emplace();
    // On failure only this flag changes; the id and details of an earlier sign-in remain in the
    // record.
    m_appleData->signedIn = credential.has_value();
    if (credential) {
        const auto state = StateController::Instance();
        state->SetAppleUserValue(appleUserIdKey, credential->userId);
        m_appleData->userId = credential->userId;
        if (hasDetails) {
            state->SetAppleUserValue(appleUserGivenName, credential->givenName);
            state->SetAppleUserValue(appleUserFamilyName, credential->familyName);
            state->SetAppleUserValue(appleUserIdEmail, credential->email);
            // Replaces the whole record, so that no token of an earlier sign-in is left beside the
            // new ones.
            m_appleData = {true,
                           credential->userId,
                           credential->givenName,
                           credential->familyName,
                           credential->email,
                           credential->identityToken,
                           credential->authorizationCode};
        }
    }
    // Runs last, so that a callback which asks IsSignedIn or AppleData sees the new state.
    done(m_appleData);
}

}
