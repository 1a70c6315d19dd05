#pragma once

#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <string>

namespace engine::device {

// The store's own prompt for a review. An empty error means success.
class StoreReview : public Owner, public SingleInstance<StoreReview> {
public:
    using InfoAnswer = std::function<void(const std::string& info, const std::string& error)>;
    using LaunchAnswer = std::function<void(const std::string& error)>;

    virtual void RequestInfo(InfoAnswer answer) = 0;
    // Answers when the prompt has closed.
    virtual void Launch(const std::string& info, LaunchAnswer answer) = 0;

protected:
    StoreReview() { ClaimInstance(); }
};

// The desktop stand-in, which has no prompt.
class LocalStoreReview final : public StoreReview, public StandIn {
public:
    void RequestInfo(InfoAnswer answer) override
    {
        Later(this, [answer = std::move(answer)] { answer("", "StoreNotFound"); });
    }
    void Launch(const std::string&, LaunchAnswer answer) override
    {
        Later(this, [answer = std::move(answer)] { answer("StoreNotFound"); });
    }
};

}
