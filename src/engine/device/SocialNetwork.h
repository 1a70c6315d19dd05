#pragma once

#include "engine/data/Json.h"
#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine::device {

// The social network's client library. Every call is answered exactly once, in a later frame.
class SocialNetwork : public Owner, public SingleInstance<SocialNetwork> {
public:
    struct Reply {
        std::string raw{}; // JSON text, or the bytes of an image
        std::string error{};
        bool cancelled = false;
    };
    using Answer = std::function<void(const Reply& reply)>;
    enum class Method { Get, Delete };

    // The dialog in which the player sends a request to friends. Its reply lists their ids under "to".
    struct AppRequest {
        std::string message;
        std::vector<std::string> recipients{};
        std::string filter{};
        std::string data{};
        std::string title{};
    };
    struct Payment {
        std::string productUrl;
        std::string action;
        int quantity = 1;
        std::string requestId{};
    };

    virtual void Init(std::function<void()> done) = 0;
    virtual bool IsInitialised() const = 0;
    virtual std::string ApplicationId() const = 0;
    virtual void ReportActivation() = 0;
    virtual void LogEvent(const std::string& name, std::optional<float> sum,
                          const data::Json& parameters) = 0;

    virtual void SignIn(const std::vector<std::string>& readPermissions, Answer answer) = 0;
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() const = 0;
    virtual std::string AccessToken() const = 0;
    virtual std::vector<std::string> Permissions() const = 0;

    virtual void GraphRequest(const std::string& path, Method method, Answer answer) = 0;
    virtual void ShowRequestDialog(const AppRequest& request, Answer answer) = 0;
    virtual void ShareToFeed(const std::string& url, Answer answer) = 0;
    virtual void Pay(const Payment& payment, Answer answer) = 0;

protected:
    SocialNetwork() { ClaimInstance(); }
};

// The desktop stand-in. Sign-ins and requests fail, dialogs are cancelled, and events go to the report file.
class LocalSocialNetwork : public SocialNetwork, public StandIn {
public:
    void Init(std::function<void()> done) override;
    bool IsInitialised() const override { return m_isInitialised; }
    std::string ApplicationId() const override { return "stand-in"; }
    void ReportActivation() override;
    void LogEvent(const std::string& name, std::optional<float> sum, const data::Json& parameters) override;

    void SignIn(const std::vector<std::string>& readPermissions, Answer answer) override;
    void SignOut() override {}
    // Stays false, since SignIn is answered with an error. The token and the permissions below are
    // empty to match.
    bool IsSignedIn() const override { return false; }
    std::string AccessToken() const override { return {}; }
    std::vector<std::string> Permissions() const override { return {}; }

    void GraphRequest(const std::string& path, Method method, Answer answer) override;
    void ShowRequestDialog(const AppRequest& request, Answer answer) override;
    void ShareToFeed(const std::string& url, Answer answer) override;
    void Pay(const Payment& payment, Answer answer) override;

protected:
    // Sends a prepared reply through Later, which keeps the promise that no answer comes from
    // within the call itself. Derived classes can use it for replies of their own.
    void AnswerLater(Answer answer, Reply reply);

private:
    // False until the callback that Init has scheduled runs, not merely until Init has been
    // called.
    bool m_isInitialised = false;
};

}
