#pragma once

#include "cardGames/rewards/BonusController.h"
#include "foundation/SignIn.h"
#include "foundation/Waiting.h"

#include <memory>
#include <vector>

namespace cardGames {

// Claims what the player has earned by watching videos. It can't be earned again, so each claim is repeated
// until the server has answered: through outages, other sign-ins and restarts. One goes after the other,
// because two of them may look alike to the server.
class OwedVideos final : public Component, public SingleInstance<OwedVideos> {
    COMPONENT(OwedVideos)

public:
    using Claim = Query<CardGamesCommands::Claim>;
    using Answered = std::function<void(const BonusOutcome&)>;

    void Add(Claim claim, Answered answered);

protected:
    void OnCreated() override;

private:
    struct Video {
        Claim claim;
        Answered answered;
        int64_t end;            // in Unix seconds; after it, some failures are final
        bool isInDoubt = false; // The server may have paid it.
        // One that looks the same has been settled since, and the server would take a repetition for that
        // one.
        bool hasSettledTwin = false;
        int failures = 0;
        Waiting waiting{}; // of the player, during the first attempt
    };

    void Restore();
    void Save() const;
    void ClaimNext();
    Routine ClaimAll();
    void TakeAnswer(const std::shared_ptr<Video>& video, BonusOutcome outcome);
    void TellOfOutage();

    std::vector<std::shared_ptr<Video>> m_videos; // of the player who is signed in
    std::string m_lastSettled;                    // the body of its claim
    foundation::SignIn m_signIn;
    Routine m_claiming;
};

}
