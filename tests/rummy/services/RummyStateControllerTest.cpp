#include "engine/WorldTest.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "engine/data/Preferences.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummyStateController.h"

using namespace rummy;

class RummyStateControllerTest : public WorldTest {
protected:
    RummyStateControllerTest() { engine::data::Preferences::Instance().DeleteAll(); }

    engine::Ref<RummyStateController> state = engine::SceneObject::Make("State")->Add<RummyStateController>();
};

TEST_F(RummyStateControllerTest, KeepsValuesByPlayerOrDevice)
{
    state->SetUser_id(1);
    EXPECT_EQ(state->GetLastTabTitle(), "regular");
    state->SetLastTabTitle("Gold");
    state->SetUseAlternativeCardFaces(true);
    state->SetLastUsedCardFaces("Wood");
    EXPECT_EQ(engine::data::Preferences::Instance().Text("1_LastTab"), "gold");

    state->SetUser_id(2);
    EXPECT_EQ(state->GetLastTabTitle(), "regular");
    EXPECT_FALSE(state->GetUseAlternativeCardFaces());
    EXPECT_EQ(state->GetLastUsedCardFaces(), "Wood");
}

TEST_F(RummyStateControllerTest, RemembersTheCardAboutToBeDrawn)
{
    EXPECT_EQ(state->GetLastSeenTopDeckCard(), "");
    state->SetLastSeenTopDeckCard(Card("0H"));
    EXPECT_EQ(state->GetLastSeenTopDeckCard(), "0H");
    state->ResetLastSeenTopDeckCard();
    EXPECT_EQ(state->GetLastSeenTopDeckCard(), "");
}

TEST_F(RummyStateControllerTest, CountsGamesOfAVariant)
{
    const auto models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
    models->SetUser(std::make_shared<RummyUser>());
    models->m_user->m_user_id = 1;
    engine::SceneObject::Make("ServerValues")->Add<ServerPlayerStateController>();
    for (int games = 0; games < 2; ++games)
        state->SetVariantNumberOfGamesPlayed(Variant::Jokers);
    EXPECT_EQ(state->GetVariantNumberOfGamesPlayed(Variant::Jokers), 2);
    EXPECT_EQ(state->GetVariantNumberOfGamesPlayed(Variant::Go7), 0);
}
