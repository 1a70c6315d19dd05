#pragma once

#include "engine/data/Json.h"
#include "server/net/Clock.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <tuple>

namespace server {

using engine::data::Json;

// One transmission of a request. A client that gets no answer makes up to three.
struct Attempt {
    int player;
    std::string path;
    std::string body;
    std::string session;
    int64_t stamp; // the client's time in milliseconds, or 0 if the request is not signed
    bool isRetry;
};

// Remembers the requests that have moved coins or goods, so that no further attempt moves them again.
// Requests carry no id, so their attempts are told apart by body, time stamp and retry flag (docs/server.md).
class Repetitions {
public:
    void Remember(const Attempt& attempt, const Json& answer, Time now);
    // Returns the answer for a further attempt of a remembered request, and nullopt for a new request.
    std::optional<Json> AnswerTo(const Attempt& attempt, Time now) const;

private:
    struct Completed {
        Attempt attempt; // the one that was carried out
        Json answer;
        Time time;

        bool IsRepeatedBy(const Attempt& other, Time now) const;
    };

    std::map<std::tuple<int, std::string, std::string>, Completed> m_completed; // by player, path and body
};

}
