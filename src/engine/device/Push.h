#pragma once

#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <optional>
#include <string>

namespace engine::device {

// The service that delivers notifications from the game's campaigns, which choose players by their tags. Any
// call may throw.
class Push : public Owner, public SingleInstance<Push> {
public:
    struct Settings {
        std::string appId;
        bool logsOnlyErrors = false;
        bool requiresPrivacyConsent = false;
        bool sharesLocation = false;
        bool pausesInAppMessages = false;
        bool opensLaunchUrls = true;
    };
    struct Notification {
        std::string body;
        std::optional<std::string> launchUrl{};
    };

    virtual void Initialise(const Settings& settings) = 0;
    virtual void SetExternalUserId(const std::string& id) = 0;
    virtual void SendTags(const data::Json& tags) = 0; // an object of texts
    // Says whether campaigns may notify this device. They may until this is called, and the service remembers
    // it between runs.
    virtual void SetSubscribed(bool isSubscribed) = 0;
    virtual void ClearShown() = 0;
    virtual bool IsAuthorised() const = 0;
    virtual void Prompt(std::function<void(bool isGranted)> answer) = 0;

    Event<const Notification&> Opened;
    // A notification has arrived while the game is in front. A handler may clear the flag.
    Event<const Notification&, bool& /* isShown */> WillShow;
    Event<const std::string&> TokenChanged;

protected:
    Push() { ClaimInstance(); }
};

// The desktop stand-in. It has one made-up token, writes to the report file, and delivers nothing.
class LocalPush final : public Push, public StandIn {
public:
    static constexpr const char* token = "stand-in-push-token";

    void Initialise(const Settings& settings) override;
    void SetExternalUserId(const std::string& id) override;
    void SendTags(const data::Json& tags) override;
    void SetSubscribed(bool isSubscribed) override;
    void ClearShown() override {}
    bool IsAuthorised() const override { return !IsFailing(); }
    void Prompt(std::function<void(bool isGranted)> answer) override;

private:
    void Write(const data::Json& values) const;
};

}
