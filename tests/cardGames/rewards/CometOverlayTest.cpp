#include "common/popups/PopupTest.h"

#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CardGameCometManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "engine/ui/Canvas.h"
#include "rummy/models/RummyModelManager.h"

using namespace engine;
using cardGames::CardGameCometManager;
using cardGames::CoinSource;
using cardGames::CometOverlay;
using cardGames::OverlaysManager;

namespace cometOverlayTest {

class Album final : public Component, public CoinSource {
    COMPONENT(Album)
};
REGISTER_COMPONENT(Album)

class CometOverlayTest : public PopupTest {
protected:
    CometOverlayTest()
    {
        SceneObject::Make("Models")->Add<rummy::RummyModelManager>()->SetUser(player);
        Template::Make("services/Sounds");
        manager->SetCoinBox(box);
        overlays = Template::Make("services/Overlays")->Get<OverlaysManager>();
    }

    int64_t Shown() const { return manager->Lobby_coins_balance()->Amount(); }

    std::shared_ptr<rummy::RummyUser> player = std::make_shared<rummy::RummyUser>();
    Ref<SceneObject> box = Template::Make("lobby/CoinBox");
    Ref<OverlaysManager> overlays;
};

TEST_F(CometOverlayTest, TheTextCountsFromTheFirstLandingToTheLast)
{
    manager->Lobby_coins_balance()->SetAmount(0);
    auto overlay = overlays->Show<CometOverlay>(true);
    int made = 0, done = 0;
    overlay->FlyComets({.comet_prefab = manager->Coins_trails_prefab(),
                        .num_objects = 5,
                        .target_object = manager->Lobby_flight_target(),
                        .path_points = {{0.5F, 0.5F}},
                        .initial_delay = 0.5F,
                        .between_items_delay = 0.15F,
                        .flight_time = 1,
                        .text_object = manager->Lobby_coins_balance(),
                        .amount = 1000,
                        .CometsFlightDone = [&] { ++done; },
                        .cometsInstantiated = [&](const auto&) { ++made; }});
    world.Run(1.45);
    EXPECT_EQ(Shown(), 0);
    EXPECT_EQ(made, 5);
    world.Run(0.1);
    EXPECT_EQ(Shown(), 4 + 166);
    world.Run(0.5);
    EXPECT_EQ(Shown(), 1000);
    world.Run(0.5);
    EXPECT_TRUE(overlays->IsOverlayShown());
    world.Run(0.1);
    EXPECT_FALSE(overlays->IsOverlayShown());
    EXPECT_EQ(done, 1);

    // With nothing to fly, the overlay closes.
    overlays->Show<CometOverlay>(true)->FlyComets(
        {.num_objects = 0, .target_object = manager->Lobby_flight_target()});
    world.Run(1);
    EXPECT_FALSE(overlays->IsOverlayShown());
}

TEST_F(CometOverlayTest, AnAlbumsCoinsAreThePlayersAtOnce)
{
    const auto screen =
        Write("<object><Album/><CardGameCometManager collectiblesView='.'/></object>")->Make();
    const auto album = screen->Get<Album>();
    int extras = 0;
    const std::function<void()> extra = [&] { ++extras; };

    screen->SetActive(false);
    screen->SetActive(true);
    player->SetCoins(1'000'000'000);
    album->OnCometsTrailExtraActionSet(extra);
    album->OnCometsTrailExtraActionSet(extra);
    album->OnFlyComets(5'000'000'000, screen);
    EXPECT_EQ(player->GetCoins(), 5'000'000'000);
    EXPECT_EQ(Shown(), 1'000'000'000);
    world.Run(0.5);
    player->Add_Coins(77); // a purchase comes in between
    world.Run(1);
    EXPECT_EQ(extras, 0);
    world.Run(1);
    EXPECT_EQ(player->GetCoins(), 5'000'000'077);
    EXPECT_EQ(Shown(), 5'000'000'077);
    EXPECT_EQ(extras, 2);

    // Without a box to fly to, the remaining steps still run.
    album->OnCometsTrailExtraActionSet(extra);
    box->Destroy();
    album->OnFlyComets(6, screen);
    EXPECT_EQ(player->GetCoins(), 6);
    EXPECT_EQ(extras, 3);
    album->OnFlyComets(-1, screen);
    EXPECT_EQ(player->GetCoins(), 6) << "nobody told the balance";
}

TEST_F(CometOverlayTest, TheBoxIsSeenWhileCoinsFlyToIt)
{
    bool done = false;
    overlays->FlyStandardCoinsComet(nullptr, 1000, [&] { done = true; });
    EXPECT_TRUE(box->Get<ui::Canvas>()->Overrides());
    world.Run(1);
    EXPECT_FALSE(done);
    world.Run(1.5);
    EXPECT_TRUE(done);
    EXPECT_EQ(Shown(), 1000);
    EXPECT_FALSE(box->Get<ui::Canvas>()->Overrides());

    box->Destroy();
    done = false;
    overlays->FlyStandardCoinsComet(nullptr, 1000, [&] { done = true; });
    EXPECT_TRUE(done) << "nobody waits for coins that have no way to go";
}

TEST_F(CometOverlayTest, GemsHaveABoxOfTheirOwn)
{
    const auto gems = Template::Make("lobby/GemBox")->GetBelow<cardGames::BalanceCoinTextbox>();
    gems->SetAmount(320);
    manager->Lobby_Gems_Balance = gems;
    const auto overlay = overlays->ShowCometOverlay({}, true, true, {-50, 0});
    EXPECT_TRUE(overlay->GemBox()->Object()->IsShown());
    EXPECT_EQ(overlay->GemBox()->Amount(), 320);
    EXPECT_FALSE(box->Get<ui::Canvas>()->Overrides());
}

}
