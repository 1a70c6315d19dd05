/*
 * Saves a player's record through a controller that keeps the text in memory, and reads it back.
 * The base class does the conversion, while the subclass here just stores and returns the text.
 * The test writes to the same record that the models' user holds, so what it sets is what gets
 * saved.
 */
#include "dormant/cardGames/profile/UserStatsController.h"

#include "engine/WorldTest.h"
#include "engine/scene/Members.h"
#include "support/TestModels.h"

using cardGames::UserStats;

namespace userStatsTest {

class SavedStats final : public cardGames::UserStatsController {
    COMPONENT(SavedStats)

public:
    Stats CreateUserStats() const override { return std::make_shared<UserStats>(); }
    void UpdateEndMatch(bool, int64_t) override {}
    void HandleSaveUserStatsJson(const std::string& text) override { saved = text; }
    std::string LoadUserStatsJson() const override { return saved; }

    // A blank text counts as nothing saved: loading it gives no record.
    std::string saved = " ";
};
REGISTER_COMPONENT(SavedStats)

class UserStatsControllerTest : public WorldTest {};

TEST_F(UserStatsControllerTest, SavesThePlayersRecordAndReadsItBack)
{
    const auto models = engine::SceneObject::Make("hub")->Add<testModels::Models>();
    const auto controller = engine::SceneObject::Make("stats")->Add<SavedStats>();
    models->SetUser(std::make_shared<testModels::Player>());
    const auto stats = models->user->stats = std::make_shared<UserStats>();
    // This is beyond 32 bits, so a narrower type on the way would show.
    stats->coinsWon = 5'000'000'000;
    stats->fiveGamesState = {1, 0, 1};
    EXPECT_FALSE(controller->LoadUserStatsLocally());

    controller->UpdateStartArena();
    // The list 1, 0, 1 is saved as one text of digits and has to come back as three numbers.
    EXPECT_NE(controller->saved.find(R"("flg":"101")"), std::string::npos) << controller->saved;
    const auto loaded = controller->LoadUserStatsLocally();
    EXPECT_EQ(loaded->arenaPlayed, 1);
    EXPECT_EQ(loaded->coinsWon, 5'000'000'000);
    EXPECT_EQ(loaded->fiveGamesState, (std::vector{1, 0, 1}));
    EXPECT_EQ(loaded->saveTimeStamp, engine::Clock::UnixSeconds());
}

}
