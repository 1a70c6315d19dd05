#pragma once

#include "engine/net/HttpClient.h"
#include "engine/scene/Task.h"
#include "foundation/GoodsWatch.h"
#include "foundation/RequestSignature.h"
#include "foundation/SignIn.h"

#include <memory>
#include <optional>
#include <source_location>
#include <string>

namespace foundation {

// One attempt to send a request. Until its answer comes, the player may claim something or sign in again, and
// so may somebody else. This says what the answer is still worth.
class Transmission {
public:
    enum class Answer {
        Counts,
        IsOutdated, // The request is sent again.
        IsLate      // The request ends quietly (RequestEnd::Overtaken).
    };
    // Reports an unknown outcome if the server may have carried out a late request of this player.
    Answer Judge(const RequestSignature& request, const Response& response) const;

    // The player has chosen something else since.
    void SetReplaced() { m_isReplaced = true; }

    // Sets the game's clock right if the device has a wrong date. A failure may come from another server.
    void TakeDate(const engine::net::HttpResponse& response) const;

private:
    SignIn m_signIn;
    GoodsWatch m_goods;
    int64_t m_sentAt = Clock::UnixSeconds();
    bool m_isReplaced = false;
};

// A request from when it is first sent until it ends.
struct Exchange : RequestSignature {
    Transmission sent{};                     // the last attempt
    std::optional<std::string> loginToken{}; // of the last attempt
    bool isRetry = false;                    // an attempt has failed
    bool mayHaveArrived = false;             // an attempt has ended without a readable answer
    GoodsWatch goods{};                      // since the first attempt
    double begin = Clock::RealNow();

    // The server may have carried it out so long ago that it would do so once more.
    bool MayBeForgotten() const;
    // Tells the caller (Response::mayBeDone) and the game what the end means for the player's goods.
    void Settle(Response& response) const;
};

// Posts JSON requests to a backend, and repeats those that get no readable answer. The clients of the game
// and of the features derive from it: they know who sends, and what the player reads about a failure.
class BackendClient : public Owner {
protected:
    // Ends with an answer, with the failure of the last attempt, or overtaken by a login.
    Task<Response> Deliver(std::shared_ptr<Exchange> request, int attempts);

    // Builds an attempt, and notes its login token.
    virtual engine::net::HttpRequest Build(Exchange& request) const = 0;
    virtual void OnAnswer(const Exchange&, const engine::net::HttpResponse&) {}
    enum class Kind { Progress, Failure, Unreadable };
    virtual void Note(const RequestSignature& request, const std::string& text, Kind kind,
                      std::source_location caller = std::source_location::current()) const = 0;

private:
    Response Read(const RequestSignature& request, const engine::net::HttpResponse& answer) const;
    Json ReadReply(const RequestSignature& request, const std::string& text) const;
};

}
