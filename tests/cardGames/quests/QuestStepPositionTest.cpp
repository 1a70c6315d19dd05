/*
 * Checks that a scrolled list goes to the position listed for a stage, either at once or after a
 * rest at the far end, and that an arrow shifts it by a tenth. Positions are fractions of the
 * scrollable width, and stages count from zero.
 */
#include "engine/ui/UiTest.h"

#include "cardGames/quests/QuestStepPositionOnScroll.h"
#include "engine/ui/ScrollView.h"

using namespace engine;
using cardGames::QuestStepPositionOnScroll;

namespace questStepPositionTest {

using QuestStepPositionTest = UiTest;

TEST_F(QuestStepPositionTest, AListOfManyStagesGoesToThePresentOne)
{
    const auto make = [&](const std::string& fields) {
        // Content of 2000 in a view of 400 leaves 1600 to scroll, so position 0.4 is 640 units in.
        const auto list = Make("<scroll size='400 100' horizontal='true'><QuestStepPositionOnScroll "
                               "stepPositions='0; 0.4; 1' " +
                               fields + "/><object size='2000 100'/></scroll>");
        m_world.Step();
        return list;
    };
    const auto still = make("");
    const auto steps = still->Get<QuestStepPositionOnScroll>();
    const auto place = [](const Ref<SceneObject>& list) {
        return list->Get<ui::ScrollView>()->HorizontalPosition();
    };
    steps->ShowStage(1);
    EXPECT_NEAR(place(still), 0.4, 0.001);
    steps->ShowStage(3);
    EXPECT_NEAR(place(still), 0.4, 0.001) << "there is no such stage";
    steps->OnScrollRightArrow();
    EXPECT_NEAR(place(still), 0.5, 0.001);
    steps->ShowStage(0);
    // The list is at 0 already, so the arrow has to stop there and not go on to -0.1.
    steps->OnScrollLeftArrow();
    EXPECT_NEAR(place(still), 0, 0.001);

    const auto travelling = make("shouldStartAtTheEnd='true'");
    travelling->Get<QuestStepPositionOnScroll>()->ShowStage(1);
    // After 1.9 seconds the list still rests at the end; by 3.6 seconds it has arrived.
    m_world.Run(1.9);
    EXPECT_NEAR(place(travelling), 1, 0.001);
    m_world.Run(1.7);
    EXPECT_NEAR(place(travelling), 0.4, 0.001);
}

}
