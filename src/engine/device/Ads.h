#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Instance.h"

#include <string>

namespace engine::device {

// The service that loads and shows full-screen ads. It holds at most one ad of each kind, and raises its
// events on the main thread. An ad that is watched to its end raises Displayed, RevenuePaid, Rewarded and
// Hidden, in this order.
class Ads : public Owner, public SingleInstance<Ads> {
public:
    enum class Kind { Interstitial, Rewarded };
    struct Ad {
        Kind kind;
        std::string unitId;
        std::string placement{};
        std::string network{};
        std::string format{};
        double revenue = 0; // in US dollars
        std::string revenuePrecision{};
    };
    struct Failure {
        std::string code;
        std::string message;
        std::string networkResponses{};
    };
    struct Reward {
        std::string label;
        int amount = 0;
    };

    virtual void SetKey(const std::string& key) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetExtraParameter(const std::string& name, const std::string& value) = 0;
    virtual void Initialise() = 0;
    virtual bool IsInitialised() const = 0;

    virtual void Load(Kind kind, const std::string& unitId) = 0;
    virtual bool IsReady(Kind kind) const = 0;
    virtual void Show(Kind kind, const std::string& placement) = 0;

    Event<bool /* success */, bool /* isTestDevice */> Initialised;
    Event<const Ad&> Loaded;
    Event<const Ad&, const Failure&> LoadFailed;
    Event<const Ad&> Displayed;
    Event<const Ad&, const Failure&> DisplayFailed;
    Event<const Ad&> Clicked;
    Event<const Ad&> RevenuePaid;
    Event<const Reward&> Rewarded;
    Event<const Ad&> Hidden;

protected:
    Ads() { ClaimInstance(); }
};

}
