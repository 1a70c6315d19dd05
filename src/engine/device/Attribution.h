#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <optional>
#include <string>

namespace engine::device {

// The service that finds out which campaign brought a player, and resolves the campaigns' links. Any call may
// throw.
class Attribution : public Owner, public SingleInstance<Attribution> {
public:
    enum class LinkStatus { Found, NotFound, Error };
    struct DeepLink {
        LinkStatus status = LinkStatus::NotFound;
        std::optional<std::string> value{};
    };
    struct AdRevenue {
        std::string network;
        std::string mediator;
        double amount = 0;
        std::string currency;
        data::Json parameters;
    };

    virtual void Initialise(const std::string& developerKey) = 0;
    virtual bool IsInitialised() const = 0;
    virtual void WaitForAuthorisation(int seconds) = 0;
    virtual void SetCustomerId(const std::string& id) = 0;
    virtual void Start() = 0;
    virtual void StartAdRevenue() = 0;
    virtual void SendEvent(const std::string& name, const data::Json& parameters) = 0;
    virtual void LogAdRevenue(const AdRevenue& revenue) = 0;

    Event<const DeepLink&> OnDeepLink;

protected:
    Attribution() { ClaimInstance(); }
};

ENUM_NAMES(Attribution::LinkStatus, Found, NotFound, Error)

// The desktop stand-in, which writes to the report file. It raises the value of a link that the player has
// followed as soon as it is started.
class LocalAttribution final : public Attribution, public StandIn {
public:
    explicit LocalAttribution(std::optional<std::string> linkValue = {}) : m_linkValue(std::move(linkValue))
    {
    }
    void Follow(std::optional<std::string> linkValue);

    void Initialise(const std::string&) override {}
    bool IsInitialised() const override { return m_isStarted; }
    void WaitForAuthorisation(int) override {}
    void SetCustomerId(const std::string& id) override;
    void Start() override;
    void StartAdRevenue() override {}
    void SendEvent(const std::string& name, const data::Json& parameters) override;
    void LogAdRevenue(const AdRevenue& revenue) override;

private:
    void RaiseLink();
    void Write(const data::Json& values) const;

    std::optional<std::string> m_linkValue;
    bool m_isStarted = false;
};

}
