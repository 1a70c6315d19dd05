#pragma once

#include "kits/slots/SlotStructureClass.h"

namespace engine::net {
struct HttpRequest;
struct HttpResponse;
}

namespace kits {

class SlotGameManager;

// The address of the slot service. Both machines use the same two actions: the machine's id in the first
// request and the member's name in the answers tell them apart.
struct APIDomains {
    static std::string& MainWebDomain(); // ends in "/"

    static constexpr const char* initSlot = "initThreeReelsSlot";
    static constexpr const char* spinSlot = "spinThreeReelsSlot";
};

// Sends the requests of the machine on its object, and hands it every outcome.
class SlotsAPIManager final : public Component {
    COMPONENT(SlotsAPIManager)

public:
    std::string accessToken; // the login token

    Task<> PostSlotInit();
    Task<> PostSlotSpin(int betAmount);

private:
    // The service's answer, or the number of its error. That is 0 for an answer that can't be read.
    template <class Reply>
    struct Outcome {
        std::optional<Reply> reply;
        int error = 0;
    };

    engine::net::HttpRequest RequestFor(const std::string& action, const Json& body) const;
    template <class Reply>
    Outcome<Reply> Read(const engine::net::HttpResponse& response, const std::string& action) const;
    Ref<SlotGameManager> Game() const;
};

}
