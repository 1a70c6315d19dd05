#pragma once

#include "cardGames/match/MatchLife.h"
#include "cardGames/services/Registry.h"

namespace rummy {

// Quests and albums both give awards at certain turns of a match. One request fetches them for both, at the
// start of the match and after each reconnect.
class InGameFeatures final : public Component, public SingleInstance<InGameFeatures> {
    COMPONENT(InGameFeatures)

public:
    struct Reader {
        std::function<bool(const MatchLife::RoundStart& start)> wants;
        // Gets the feature's part of the reply, which is missing if the request failed. It does not run once
        // another match has begun.
        std::function<void(const Json& data, bool isReconnect)> take;
    };
    // By the part's name: "qSGRe" for the quests, "cSGRe" for the albums.
    static inline Registry<std::string, Reader> readers;

    // For a feature that has learned only during the match that it counts there.
    void Ask(const std::vector<std::string>& parts);

protected:
    void OnCreated() override;

private:
    void OnRoundStarted(const MatchLife::RoundStart& start);
    void HandOut(const std::vector<std::string>& parts, const Json& reply, bool isReconnect);

    bool m_hasAsked = false; // for this match, perhaps before a restart
};

}
