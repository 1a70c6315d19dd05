/*
 * Checks that the state controller keeps the last tab and the card face choice apart for each user
 * id, remembers one card seen on top of the deck, and counts games separately for each variant.
 * The fixture supplies only the controller, so each test sets the user it needs before reading or
 * writing.
 */
#include "engine/WorldTest.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "engine/data/Preferences.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummyStateController.h"

using namespace rummy;

class RummyStateControllerTest : public WorldTest {
protected:
    engine::Ref<RummyStateController> m_state =
        engine::SceneObject::Make("State")->Add<RummyStateController>();
};

TEST_F(RummyStateControllerTest, KeepsTheValuesOfEachPlayer)
{
    m_state->SetUserId(1);
    EXPECT_EQ(m_state->GetLastTabTitle(), "regular");
    m_state->SetLastTabTitle("Gold");
    m_state->SetUseAlternativeCardFaces(true);
    // The preference key starts with the user id, and the title is stored in lower case: "Gold"
    // set for user 1 ends up as "gold" under "1_LastTab".
    EXPECT_EQ(engine::data::Preferences::Instance().Text("1_LastTab"), "gold");

    m_state->SetUserId(2);
    EXPECT_EQ(m_state->GetLastTabTitle(), "regular");
    EXPECT_FALSE(m_state->GetUseAlternativeCardFaces());
}

TEST_F(RummyStateControllerTest, RemembersTheCardAboutToBeDrawn)
{
    // An empty string means that no card is remembered, both at the start and after a reset.
    EXPECT_EQ(m_state->GetLastSeenTopDeckCard(), "");
    m_state->SetLastSeenTopDeckCard(Card("0H"));
    EXPECT_EQ(m_state->GetLastSeenTopDeckCard(), "0H");
    m_state->ResetLastSeenTopDeckCard();
    EXPECT_EQ(m_state->GetLastSeenTopDeckCard(), "");
}

TEST_F(RummyStateControllerTest, CountsGamesOfAVariant)
{
    const auto models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
    models->SetUser(std::make_shared<RummyUser>());
    models->user->userId = 1;
    engine::SceneObject::Make("ServerValues")->Add<ServerPlayerStateController>();
    for (int games = 0; games < 2; ++games)
        m_state->SetVariantNumberOfGamesPlayed(Variant::Jokers);
    EXPECT_EQ(m_state->GetVariantNumberOfGamesPlayed(Variant::Jokers), 2);
    EXPECT_EQ(m_state->GetVariantNumberOfGamesPlayed(Variant::Go7), 0);
}
