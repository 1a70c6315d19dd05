#pragma once

#include "kits/slot/SlotStructureClass.h"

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

    static constexpr const char* InitSlot = "initThreeReelsSlot";
    static constexpr const char* SpinSlot = "spinThreeReelsSlot";
};

// Sends the requests of the machine on its object, and hands it every outcome.
class SlotsAPIManager final : public Component {
    COMPONENT(SlotsAPIManager)

public:
    std::string AccessToken; // of the signed-in player

    Task<> PostSlotInit();
    Task<> PostSlotSpin(int BetAmount);

private:
    // What the service has answered, or the number of its error. An answer that can't be read has the number
    // 0.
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
