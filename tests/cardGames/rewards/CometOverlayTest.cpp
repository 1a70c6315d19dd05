/*
 * Checks the flights of coins, gems and other goods from a prize to their places on the screen.
 * The player's balance is raised first, and a BalanceHold keeps the flying part out of the header
 * until it lands, so the tests compare the balance with the amount in Shown. Flights run on
 * overlays of OverlaysManager, and m_world moves time on by set amounts, to look before, during
 * and after a landing. Even a flight that is cut short or cannot start has to run its callback,
 * since a caller may wait for it.
 */
#include "common/popups/PopupTest.h"

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CardGameCometManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/rewards/ItemCometOverlay.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "engine/ui/Canvas.h"
#include "rummy/models/RummyModelManager.h"

#include <set>

using namespace engine;
using cardGames::BalanceCoinTextbox;
using cardGames::CardGameCometManager;
using cardGames::CoinSource;
using cardGames::CometOverlay;
using cardGames::OverlaysManager;
using cardGames::PrizeFlight;
using common::GoodsListType;
using common::GoodsPointer;
using common::IMSGoodsList;
using foundation::BalanceHold;

namespace cometOverlayTest {

// Has no code of its own, as the test raises its events by hand; registering it lets the markup
// below create it by name.
class Album final : public Component, public CoinSource {
    COMPONENT(Album)
};
REGISTER_COMPONENT(Album)

class CometOverlayTest : public PopupTest {
protected:
    CometOverlayTest()
    {
        SceneObject::Make("Models")->Add<rummy::RummyModelManager>()->SetUser(m_player);
        Template::Make("services/Sounds");
        m_overlays = Template::Make("services/Overlays")->Get<OverlaysManager>();
    }

    int64_t Shown() const { return m_box->GetBelow<BalanceCoinTextbox>()->Amount(); }

    std::shared_ptr<rummy::RummyUser> m_player = std::make_shared<rummy::RummyUser>();
    Ref<SceneObject> m_box = Template::Make("lobby/CoinBox");
    Ref<OverlaysManager> m_overlays;
};

TEST_F(CometOverlayTest, TheHeaderCountsFromTheFirstLandingToTheLast)
{
    m_player->SetCoins(1000);
    int made = 0, done = 0;
    CometOverlay::Flight flight = CometOverlay::ToCoinBox();
    // All 1000 coins are held back, so the header starts at 1000 - 1000 = 0.
    flight.held = BalanceHold(1000);
    flight.initialDelay = 0.5F;
    flight.flightTime = 1;
    flight.cometsFlightDone = [&] { ++done; };
    flight.cometsInstantiated = [&](const auto&) { ++made; };
    m_overlays->Show<CometOverlay>(true)->FlyComets(std::move(flight));
    // The first landing is due at 0.5 + 1 = 1.5 seconds, so at 1.45 five comets have been made and
    // none has landed.
    m_world.Run(1.45);
    EXPECT_EQ(Shown(), 0);
    EXPECT_EQ(made, 5);
    m_world.Run(0.3);
    EXPECT_GT(Shown(), 0);
    EXPECT_LT(Shown(), 800);
    m_world.Run(0.5);
    EXPECT_EQ(Shown(), 1000);
    EXPECT_TRUE(m_overlays->IsOverlayShown());
    m_world.Run(0.4);
    EXPECT_FALSE(m_overlays->IsOverlayShown());
    EXPECT_EQ(done, 1);

    // With nothing to fly, the overlay closes.
    flight = CometOverlay::ToCoinBox();
    // FlyComets took the first flight by move, so flight was built anew, without the callbacks set
    // above.
    flight.numObjects = 0;
    m_overlays->Show<CometOverlay>(true)->FlyComets(std::move(flight));
    m_world.Run(1);
    EXPECT_FALSE(m_overlays->IsOverlayShown());
}

TEST_F(CometOverlayTest, AFlightThatIsCutShortLosesNothing)
{
    const auto fly = [&](BalanceHold credited) {
        int landed = 0;
        PrizeFlight::bonus.Fly(nullptr, std::move(credited), {m_box.Get(), [&] { ++landed; }});
        m_world.Run(0.2);
        // The overlays go while the flight is under way; the held coins must still reach the
        // header, and the callback must run exactly once.
        m_overlays->HideAllOverlays();
        m_world.Run(0.5);
        return landed;
    };
    m_player->SetCoins(5000);
    EXPECT_EQ(fly(BalanceHold(5000)), 1);
    EXPECT_EQ(Shown(), 5000);
    EXPECT_EQ(fly({}), 1) << "there was nothing to fly";
    EXPECT_EQ(fly(BalanceHold(0, 30)), 1) << "no gem box is on the screen";
}

TEST_F(CometOverlayTest, TheOtherGoodsOfAPrizeFlyToTheirPlacesOrToThePortrait)
{
    const auto album = SceneObject::Make("Album");
    const auto portrait = SceneObject::Make("Portrait");
    album->SetPosition({100, -150, 0});
    portrait->SetPosition({-200, 100, 0});
    PrizeFlight::places.Add(m_box.Get(), GoodsListType::Packs, [album] { return album; });
    PrizeFlight::places.Add(m_box.Get(), GoodsListType::Items, [portrait] { return portrait; });

    // One pack, one deck and one item make three icons. Decks are given no place above, and the
    // set of reached places shows that both got an icon, not which of them the deck went to.
    IMSGoodsList prize;
    prize.packs.push_back({.quantity = 1});
    prize.decks.resize(1);
    prize.inventoryItems = {1234};
    int landed = 0;
    PrizeFlight::bonus.Fly(nullptr, BalanceHold(1000, 0, GoodsPointer(std::make_shared<IMSGoodsList>(prize))),
                           {m_box.Get(), [&] { ++landed; }});
    std::set<const SceneObject*> icons, reached;
    // Ninety frames make 1.5 seconds. Each frame is looked at, since an icon may be within 20
    // units of its place for just a few of them.
    for (int frame = 0; frame < 90; ++frame) {
        m_world.Run(1.0 / 60);
        for (const auto& icon : m_overlays->Object()->GetAllBelow<cardGames::ItemCometOverlay>()) {
            icons.insert(icon->Object());
            for (const auto& place : {album, portrait})
                if ((icon->Object()->Position() - place->Position()).Length() < 20)
                    reached.insert(place.Get());
        }
    }
    EXPECT_EQ(icons.size(), 3U);
    EXPECT_EQ(reached.size(), 2U);
    EXPECT_EQ(landed, 0) << "the overlays close a little later";
    m_world.Run(1);
    EXPECT_EQ(landed, 1);
}

TEST_F(CometOverlayTest, AnAlbumsCoinsAreThePlayersAtOnce)
{
    const auto screen =
        Write("<object><Album/><CardGameCometManager collectiblesView='.'/></object>")->Make();
    const auto album = screen->Get<Album>();
    int extras = 0;
    const std::function<void()> extra = [&] { ++extras; };

    screen->SetActive(false);
    // Switching off and on must leave a single subscription to the album; with a second one, the
    // extras below would run too often.
    screen->SetActive(true);
    m_player->SetCoins(1'000'000'000);
    m_world.Run(1);
    album->OnCometsTrailExtraActionSet.Raise(extra);
    album->OnCometsTrailExtraActionSet.Raise(extra);
    // The number is the new balance, not a gain: 1,000,000,000 becomes 5,000,000,000, and the
    // header shows the other 4,000,000,000 after the flight.
    album->OnFlyComets.Raise(5'000'000'000, screen);
    EXPECT_EQ(m_player->GetCoins(), 5'000'000'000);
    m_world.Run(0.5);
    EXPECT_EQ(Shown(), 1'000'000'000);
    EXPECT_EQ(extras, 0);
    m_world.Run(2);
    EXPECT_EQ(Shown(), 5'000'000'000);
    EXPECT_EQ(extras, 2);

    // Without a box to fly to, the remaining steps still run.
    album->OnCometsTrailExtraActionSet.Raise(extra);
    m_box->Destroy();
    album->OnFlyComets.Raise(6, screen);
    m_world.Run(0.1);
    EXPECT_EQ(m_player->GetCoins(), 6);
    // The two earlier actions were used up by their flight, so the count goes from 2 to 3.
    EXPECT_EQ(extras, 3);
    album->OnFlyComets.Raise(-1, screen);
    EXPECT_EQ(m_player->GetCoins(), 6) << "nobody told the balance";
}

TEST_F(CometOverlayTest, TheBoxIsSeenWhileCoinsFlyToIt)
{
    bool done = false;
    CometOverlay::FlyStandardCoins(nullptr, BalanceHold(1000), [&] { done = true; });
    EXPECT_TRUE(m_box->Get<ui::Canvas>()->Overrides());
    // A second overlay opens and closes here, and must not end the box's override while the first
    // still needs it.
    m_overlays->HideOverlay(m_overlays->Show<CometOverlay>(false));
    EXPECT_TRUE(m_box->Get<ui::Canvas>()->Overrides()) << "the first flight goes on";
    m_world.Run(1);
    EXPECT_FALSE(done);
    m_world.Run(1.5);
    EXPECT_TRUE(done);
    EXPECT_FALSE(m_box->Get<ui::Canvas>()->Overrides());

    m_box->Destroy();
    done = false;
    CometOverlay::FlyStandardCoins(nullptr, BalanceHold(1000), [&] { done = true; });
    // The callback ran inside the call, as the world has not moved since.
    EXPECT_TRUE(done) << "nobody waits for coins that have no way to go";
}

TEST_F(CometOverlayTest, GemsHaveABoxOfTheirOwn)
{
    m_player->SetGemsBalance(320);
    const auto overlay = CometOverlay::Open({}, true, true, {-50, 0});
    // ToGemBox is asked after Open, because the gem box it finds belongs to that overlay.
    const auto target = CometOverlay::ToGemBox().targetObject;
    ASSERT_TRUE(target && target->IsBelow(overlay->Object()));
    EXPECT_EQ(overlay->Object()->GetBelow<BalanceCoinTextbox>()->Amount(), 320);
    EXPECT_FALSE(m_box->Get<ui::Canvas>()->Overrides());
}

}
