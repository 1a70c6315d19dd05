// Parts of the feature games that their screens don't use.
#include "dormant/GameServer.h"
#include "dormant/features/bingo/BingoFtueNextButton.h"
#include "dormant/features/framework/content/FBBOffers.h"
#include "dormant/features/framework/content/ShippedSkin.h"
#include "dormant/features/framework/host/ExtendedHost.h"
#include "dormant/features/framework/views/SpriteWheel.h"
#include "dormant/features/monopoly/MonopolyPrisonAdView.h"
#include "dormant/features/picker/PickerAreYouSure.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiTest.h"
#include "support/ReadTemplate.h"

namespace features::featurePartsTest {

// Gives the tests a host in the scene. Controllers reach it through Adapters(), and it writes the
// calls it receives into the text "seen", each closed by a semicolon, which the tests compare.
class FeatureParts : public WorldTest {
protected:
    Ref<GameServer> m_host = SceneObject::Make("Host")->Add<GameServer>();
};

TEST_F(FeatureParts, AVideoOpensThePen)
{
    monopoly::TollgroveMonopolyController controller(m_host->Adapters(), "");
    const auto view = ReadTemplate(R"(
        <object><MonopolyPrisonAdView watchAdButton="Watch"/>
          <button name="Watch" click="MonopolyPrisonAdView.OnClick"/></object>)")
                          ->Make();
    const auto button = view->Need<ui::Button>("Watch");
    // Sets both conditions, then raises OnTurnEnd, since the view looks at them anew on that
    // event. Writing to the model alone would leave the button as it was. The prison counts as
    // occupied while its end date lies ahead, here by 60 seconds.
    const auto isOffered = [&](bool isInPrison, bool hasVideos) {
        controller.Model()->prisonEndDate = isInPrison ? Clock::UnixSeconds() + 60 : 0;
        m_host->hasVideos = hasVideos;
        controller.OnTurnEnd.Raise();
        return button->Object()->IsActive();
    };
    // The view has to know its controller before the first OnTurnEnd, or it would miss the event.
    view->Get<monopoly::MonopolyPrisonAdView>()->SetModel(&controller);
    EXPECT_FALSE(isOffered(false, true));
    EXPECT_FALSE(isOffered(true, false));
    // The button stays visible after this call, which the click below relies on.
    EXPECT_TRUE(isOffered(true, true));
    button->Click();
    EXPECT_EQ(m_host->seen, "F5;");
}

TEST_F(FeatureParts, ThePickerAsksWhoeverLeaves)
{
    picker::TollgrovePickerController controller(m_host->Adapters(), "");
    const auto question = ReadTemplate(R"(<object><PickerAreYouSure container="Question"/>
                          <object name="Question" active="false"/></object>)")
                              ->Make();
    const auto view = question->Get<picker::PickerAreYouSure>();
    view->SetModel(&controller);
    controller.OnClosePrompt.Raise();
    EXPECT_TRUE(question->Find("Question")->IsActive());
    view->OnNo();
    EXPECT_FALSE(question->Find("Question")->IsActive());
    // Forgets what the host has recorded up to here, so that the comparison covers the effect of
    // OnYes alone.
    m_host->seen.clear();
    view->OnYes();
    EXPECT_EQ(m_host->seen, "PickerQuitAnyway;");
}

TEST_F(FeatureParts, AGuidesButtonAppearsLater)
{
    const auto guide =
        ReadTemplate(R"(<object><BingoFtueNextButton nextButton="Next"/><button name="Next"/></object>)")
            ->Make();
    // The delay is bracketed: hidden after 2.9 s, visible after 3.1 s.
    m_world.Run(2.9);
    EXPECT_FALSE(guide->Find("Next")->IsActive());
    m_world.Run(0.2);
    EXPECT_TRUE(guide->Find("Next")->IsActive());
}

using ShippedSkinTest = UiTest;

TEST_F(ShippedSkinTest, HoldsTheArtOfItsFolder)
{
    const auto skin = ShippedSkin("picker");
    EXPECT_TRUE(skin->sprites.contains("box_0"));
    EXPECT_TRUE(skin->gameObjects.contains("EmptyItem"));
}

// The smallest component that carries the features controller. It adds nothing to the interface,
// so the test exercises the interface's own parsing and lookup.
class Offers final : public Component, public IMSFeaturesController {
    COMPONENT(Offers)
};
REGISTER_COMPONENT(Offers)

TEST_F(FeatureParts, AnOfferOpensByItsPlan)
{
    std::vector<int> opened;
    const auto open = [&](int planId) {
        FBBOffers::OpenFBBPopup(planId, [&](const auto& plan) { opened.push_back(plan->featurePlanId); });
    };
    // No plan has been parsed yet, so this call may only log. Had it called back, opened would
    // hold two entries at the end instead of one.
    open(7);
    EXPECT_TRUE(Logged("can't find feature plan id"));
    SceneObject::Make("Offers")->Add<Offers>()->ParseFeaturesData(Json::Parse(
        R"([{"fTy": "FBB", "pId": 7, "sDe": 1, "eDe": 2, "pSs": "I", "tis": {"sSe": [{"aIx": 1, "sts": "O"}]}}])"));
    open(7);
    EXPECT_EQ(opened, std::vector{7});
}

TEST_F(FeatureParts, AWheelShowsImagesUntilItHasStopped)
{
    engine::content::SetAssetsFolder(assetsFolder);
    const auto popup = ReadTemplate(R"(
        <object>
          <FeatureWheel container="Box" wheel="Box/Wheel" wheelGoodsContainers="Box/Wheel/A; Box/Wheel/B"/>
          <SpriteWheel images="Box/Wheel/A; Box/Wheel/B" startButton="Start"/>
          <object name="Box" active="false">
            <object name="Wheel"><image name="A"><object name="GoodsA"/></image>
              <image name="B" turn="180"><object name="GoodsB"/></image></object>
          </object>
          <button name="Start" active="false"/>
        </object>)")
                           ->Make();
    // The click handler below captures this feature, the coin and the wheel by reference, so they
    // have to live until the wheel has stopped.
    TollgroveBaseFeature feature(m_host->Adapters());
    const auto coin = ui::Theme::GetSprite("icon/coin");
    const auto wheel = popup->Get<SpriteWheel>();
    // Init only prepares the images and the start button; the spin begins in the callback that the
    // click runs. The 1 picks the second container, which is why the goods are expected on GoodsB.
    wheel->Init({coin, coin}, [&] { wheel->InitWithSpinStart(&feature, false, {coin, coin}, 1, {}); });
    popup->Need<ui::Button>("Start")->Click();
    EXPECT_FALSE(popup->Find("Start")->IsActive());
    m_world.Run(1);
    const auto first = popup->Need<ui::Image>("Box/Wheel/A");
    EXPECT_EQ(first->Sprite(), coin);
    EXPECT_TRUE(first->IsEnabled());
    // Seven seconds after the click the wheel has stopped. The plain images must then be switched
    // off, as the real goods take their place.
    m_world.Run(6);
    EXPECT_FALSE(first->IsEnabled());
    EXPECT_EQ(m_host->seen, "goods on GoodsB;");
}

// A host that overrides no operation, so that calls end in the default bodies of the two
// interfaces. Those log the operation's name and, where a result is due, return an empty one.
class PlainHost final : public Component, public IExtendedGeneralAdapter, public IExtendedIMSAdapter {
    COMPONENT(PlainHost)
};
REGISTER_COMPONENT(PlainHost)

TEST_F(FeatureParts, AHostThatLacksAnOperationSaysSo)
{
    const auto host = SceneObject::Make("Plain")->Add<PlainHost>();
    host->HideLobby();
    EXPECT_TRUE(Logged("The host has no HideLobby."));
    EXPECT_EQ(host->GetBannersByLocation("lobby").size(), 0U);
    EXPECT_TRUE(Logged("The host has no GetBannersByLocation."));
}

}
