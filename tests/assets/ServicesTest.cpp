/*
 * Creates the services, loads a scene after them and checks that the services can still be reached
 * through their Instance methods. The same services then supply the bots, whose names are drawn to
 * see how repeats are avoided.
 */
#include "app/Services.h"
#include "cardGames/services/CardGamesLocalDataController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"
#include "common/services/ExperimentsManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/scene/SceneLoader.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummyStateController.h"

using namespace cardGames;
using namespace common;

TEST_F(WorldTest, ServicesOutliveScenes)
{
    engine::content::SetAssetsFolder(assetsFolder);
    const auto services = app::CreateServices();
    engine::SceneLoader::Load("Transition");
    // Gives the scene half a second to load and run before the services are looked for.
    m_world.Run(0.5);

    EXPECT_TRUE(LoggerController::Instance());
    EXPECT_TRUE(ExperimentsManager::Instance());
    EXPECT_TRUE(BackgroundController::Instance());
    EXPECT_TRUE(AndroidBackButtonListener::Instance());
    EXPECT_TRUE(rummy::RummyModelManager::Instance());
    EXPECT_TRUE(rummy::RummyStateController::Instance());
    EXPECT_TRUE(ServerPlayerStateController::Instance());
    // The controller still belongs to the tree created above, so it is not one that the scene
    // brought along.
    EXPECT_EQ(LocalDataController::Instance()->Object()->Root(), services);

    // The bots' names are loaded, and none is repeated until all have been used.
    const auto localData = CardGamesLocalDataController::Instance();
    const size_t count = localData->BotsList().size();
    ASSERT_GE(count, 20u);
    // A set drops repeats: with 41 bots, 20 are fetched and 20 different names must remain.
    std::set<std::string> names;
    for (const BotListItem& bot : localData->FetchRandomBots(int(count) / 2))
        names.insert(bot.nickname);
    EXPECT_EQ(names.size(), count / 2);
    // A bot just fetched is expected at the end of the list.
    EXPECT_TRUE(names.contains(localData->BotsList().back().nickname));
    // Asking for more bots than there are gives as many as the list holds.
    EXPECT_EQ(localData->FetchRandomBots(1000).size(), count);
}
