#pragma once

#include "cardGames/match/MatchLife.h"
#include "common/avatars/MAvatarModel.h"
#include "features/race/TollgroveRaceEvolutionController.h"

namespace rummy {

class RummySitAndGoMatch;

// The race as the game sees it. It exists from the race's level on.
class RummyRaceController final : public features::race::TollgroveRaceEvolutionController,
                                  public SingleInstance<RummyRaceController> {
public:
    RummyRaceController();

    // Returns what the running race gives at the table, or null if it gives nothing there.
    const features::TableConfigData* IsGameActive(const RummySitAndGoMatch& match) const;
    bool IsMatchIncluded() const; // The race runs, and the present match counts for it.
    bool IsMatchExcluded() const; // The race runs, but the present match doesn't count for it.

    // --- the match that is played
    OfMatch<int64_t> wonInMatch; // the wins or coins that it has brought to the race
    Event<> OnJoinAfterGameSet;
    void SetJoinAfterGame(bool joins);
    bool IsJoinAfterGame() const { return *m_isJoinAfterGame; }
    Task<> JoinAfterGame(); // The match is over.

    void TrySetAvatar(const Ref<SceneObject>& container, size_t index) override;
    size_t SkinOf(size_t index) const override;
    std::string GetUserName() const override;

private:
    std::shared_ptr<common::MAvatarModel>
    AvatarOf(size_t index) const; // null if the server has sent a broken one
    Task<> DeliverPrize(Ref<SceneObject> container, features::race::RaceCollectionModel prize) override;
    void OnPlanUpdated() override;
    void OnFirstPlace() override;
    void ShowErrorMessage(const Failure& why) override;

    OfMatch<bool> m_isJoinAfterGame;
};

}
