#pragma once

#include "cardGames/rewards/BonusController.h"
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
        Waiting waiting{}; // for the first attempt
        int failures = 0;
        int doubts = 0; // the attempts that the server may have carried out
    };

    void Restore();
    void Save() const;
    void ClaimNext();
    Routine ClaimAll();
    void TakeAnswer(const std::shared_ptr<Video>& video, BonusOutcome outcome);

    std::vector<std::shared_ptr<Video>> m_videos; // of the player who is signed in
    Routine m_claiming;
};

}
