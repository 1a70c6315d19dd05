#pragma once

#include "engine/core/Clock.h"
#include "foundation/GoodsWatch.h"
#include "foundation/SignIn.h"

namespace engine::net {
struct HttpResponse;
}

namespace foundation {

struct RequestSignature;

// One attempt to send a request. Until its answer comes, the player may claim something or sign in again, and
// so may somebody else. The clients of all backends ask here what the answer is still worth.
class Transmission {
public:
    enum class Answer {
        Counts,
        IsOutdated, // The request is sent again.
        IsLate      // The request ends quietly (RequestEnd::Overtaken).
    };
    // Reports an unknown outcome if the server may have carried out a late request of this player.
    Answer Judge(const RequestSignature& request) const;

    // Sets the game's clock right if the device has a wrong date. A failure may come from another server.
    void TakeDate(const engine::net::HttpResponse& response) const;

private:
    SignIn m_signIn;
    GoodsWatch m_goods;
    int64_t m_sentAt = engine::Clock::UnixSeconds();
};

}
