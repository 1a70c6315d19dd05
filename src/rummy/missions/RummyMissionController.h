#pragma once

#include "cardGames/lobby/Feature.h"
#include "cardGames/missions/MissionController.h"

namespace cardGames {
class Match;
}
namespace rummy {

// Adds to the missions the rules of the rummy tables, and joins them to the lobby, the table and marketing.
class RummyMissionController final : public MissionController, public Feature {
    COMPONENT(RummyMissionController)

public:
    static Ref<RummyMissionController> Instance()
    {
        return MissionController::Instance().As<RummyMissionController>();
    }

    // Returns the ad-hoc mission for a view in downloaded content, or null. The view's node may name the
    // type, as for two missions at once; otherwise it is the one that runs.
    std::shared_ptr<Mission> MissionOf(const Component& view) const;

    // Whether a match at that table can advance the challenge.
    static bool IsChallengeActiveInActiveMatch(const Challenge& challenge, const Match& match);
    // Whether the daily challenge has a panel beside the present match.
    bool ShouldShowDailyMissionButtonInGame() const;

    int MinLevel() const override { return OpeningLevel(); }
    bool IsRunning() const override { return !IsMissionExpired(); }
    void OpenScreen() override;
    int Badge() const override; // the prizes that wait to be collected
    Progress ButtonProgress() const override;
    std::optional<TableMark> MarkOf(const Match& offer) const override;

protected:
    void OnCreated() override;

private:
    void SetUserMissionTags();
    void SetAdHocMissionTags() const;

    SpritePointer m_icon;
};

}
