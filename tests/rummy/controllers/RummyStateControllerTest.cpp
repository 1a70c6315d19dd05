/*
 * Checks what the static RummyStateController remembers between calls: the last tab, the card
 * faces, the top deck card and the games played of each variant. The fixture empties the
 * preferences and adds a RummyModelManager, and SignIn hands that manager a user with the wanted
 * id. The first test then switches users to tell values kept for a player from those shared on the
 * device.
 */
#include "engine/WorldTest.h"

#include "rummy/controllers/RummyStateController.h"
#include "rummy/models/RummyModelManager.h"

#include "engine/data/Preferences.h"

using namespace rummy;
using controllers::RummyStateController;

class RummyStateControllerTest : public WorldTest {
protected:
    RummyStateControllerTest() { engine::data::Preferences::Instance().DeleteAll(); }
    void SignIn(int userId)
    {
        auto user = std::make_shared<models::RummyUser>();
        user->m_user_id = userId;
        hub->SetUser(user);
    }

    engine::Ref<models::RummyModelManager> hub =
        engine::SceneObject::Make("Models")->Add<models::RummyModelManager>();
};

TEST_F(RummyStateControllerTest, KeepsValuesByPlayerOrDevice)
{
    SignIn(1);
    EXPECT_EQ(RummyStateController::GetLastTabTitle(), "regular");
    RummyStateController::SetLastTabTitle("Gold");
    RummyStateController::SetUseAlternativeCardFaces(true);
    RummyStateController::SetLastUsedCardFaces("Wood");
    // The title is stored in lower case under a key that starts with the user id, so "Gold" from
    // user 1 ends up as "gold" at "1_LastTab".
    EXPECT_EQ(engine::data::Preferences::Instance().Text("1_LastTab"), "gold");

    SignIn(2);
    EXPECT_EQ(RummyStateController::GetLastTabTitle(), "regular");
    EXPECT_FALSE(RummyStateController::GetUseAlternativeCardFaces());
    // User 1 chose these faces, yet user 2 sees them too.
    EXPECT_EQ(RummyStateController::GetLastUsedCardFaces(), "Wood");
}

TEST_F(RummyStateControllerTest, RemembersTheCardAboutToBeDrawn)
{
    EXPECT_EQ(RummyStateController::GetLastSeenTopDeckCard(), "");
    RummyStateController::SetLastSeenTopDeckCard(Card("0H"));
    EXPECT_EQ(RummyStateController::GetLastSeenTopDeckCard(), "0H");
    RummyStateController::ResetLastSeenTopDeckCard();
    EXPECT_EQ(RummyStateController::GetLastSeenTopDeckCard(), "");
}

TEST_F(RummyStateControllerTest, CountsGamesOfAVariant)
{
    using models::Variant;
    for (int games = 0; games < 2; ++games)
        RummyStateController::SetVariantNumberOfGamesPlayed(Variant::Jokers);
    EXPECT_EQ(RummyStateController::GetVariantNumberOfGamesPlayed(Variant::Jokers), 2);
    EXPECT_EQ(RummyStateController::GetVariantNumberOfGamesPlayed(Variant::Go7), 0);
}
