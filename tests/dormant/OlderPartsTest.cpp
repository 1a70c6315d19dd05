// Smaller views and readers that the card game doesn't use.
#include "engine/WorldTest.h"
#include "support/ErrorText.h"
#include "support/ReadTemplate.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/marketing/offers/PromotionTemplate.h"
#include "cardGames/quests/ProgressView.h"
#include "dormant/cardGames/albums/ClaimedGoodsMessage.h"
#include "dormant/cardGames/marketing/offers/OlderOffer.h"
#include "dormant/cardGames/quests/MomentumIntro.h"
#include "dormant/cardGames/topicals/ChanceToGetView.h"
#include "dormant/rummy/contests/ContestsOfPage.h"
#include "dormant/rummy/topicals/older/TopicalPopupInjector.h"
#include "engine/content/Assets.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace olderPartsTest {

using namespace rummy;

class OlderParts : public WorldTest {
protected:
    // Runs before any test body, so the assets folder is set by the time a template or sprite is
    // asked for.
    OlderParts() { engine::content::SetAssetsFolder(assetsFolder); }
};

TEST_F(OlderParts, AFullMomentumGoesOnToTheNextFactor)
{
    // The intro finds its parts by name among the children. Max and Sparks start inactive, so
    // seeing Max active later proves that the intro turned it on.
    const auto view = ReadTemplate(R"(
        <object><MomentumIntro progressBar="Bar" factor="Factor" title="Title" maxTitle="Max" maxParticles="Sparks"/>
          <object name="Bar"><cardGames.quests.ProgressView/><image name="ProgressBarFill"/><label name="ProgressText"/></object>
          <object name="Title"><CanvasGroup/></object>
          <label name="Factor"><CanvasGroup/></label>
          <object name="Max" active="false"/><object name="Sparks" active="false"/>
        </object>)")
                          ->Make();
    const auto intro = view->Get<cardGames::MomentumIntro>();
    // Runs the world before reading, so the times of successive calls add up.
    const auto shown = [&](double seconds) {
        m_world.Run(seconds);
        return view->Need<ui::LabelBase>("Factor")->Text() + " " +
               view->Need<ui::LabelBase>("Bar/ProgressText")->Text();
    };
    const cardGames::Momentum full{
        .currentMomentumQuestPoints = 100, .targetMomentumQuestPoints = 100, .factor = 2};
    const cardGames::Momentum next{
        .currentMomentumQuestPoints = 30, .targetMomentumQuestPoints = 300, .factor = 3};
    intro->ResetMomentumIntro();
    intro->PlayMomentumIntro(full, next);
    // At 3.5 seconds the full bar of the old factor still stands and the title has reached its
    // normal size. By 4.5 seconds the factor and the bar have both moved on to the next momentum.
    EXPECT_EQ(shown(3.5), "×2 100/100");
    EXPECT_EQ(view->Find("Title")->LocalScale().x, 1);
    EXPECT_EQ(shown(1), "×3 30/300");
    EXPECT_FALSE(view->Find("Max")->IsActive());

    // Without a next momentum there is no factor to go on to, so the intro ends with the title for
    // the maximum.
    intro->PlayMomentumIntro(full, std::nullopt);
    shown(5);
    EXPECT_TRUE(view->Find("Max")->IsActive());
}

TEST_F(OlderParts, ThreeKindsOfPrizesHaveAnImageAndAPlusStandsForTheRest)
{
    const auto view = ReadTemplate(R"(
        <object active="false">
          <ChanceToGetView items="A; B; C" plusButton="Plus" coins="icon/coin" pack="albums/gift_icon_1"/>
          <image name="A"/><image name="B"/><image name="C"/><object name="Plus"/>
        </object>)")
                          ->Make();
    const auto shown = [&](const common::IMSGoodsList& goods) {
        view->Get<cardGames::ChanceToGetView>()->Init(goods);
        std::string names;
        for (const auto& child : view->Children())
            names += child->IsActive() ? child->Name() : "";
        return names;
    };
    common::IMSGoodsList goods;
    goods.SetCoinsValue(500);
    // Two packs are still one kind of prize and take one image, so coins and packs fill just A and
    // B.
    goods.packs.resize(2);
    EXPECT_EQ(shown(goods), "AB");
    // The picture is scaled until its longer side is 150, whatever its proportions.
    EXPECT_EQ(std::max(view->Find("A")->Width(), view->Find("A")->Height()), 150);
    goods.removeAds.resize(1);
    goods.lootBoxes.resize(1);
    // Four kinds meet three images: the images are all used and the plus stands for the fourth.
    EXPECT_EQ(shown(goods), "ABCPlus");
}

TEST_F(OlderParts, AnOlderOfferFillsTheNewerBlocks)
{
    const auto block = ReadTemplate(R"(
        <object active="false"><BonusTemplate buttons="Get" coins="Coins"/>
          <button name="Get"/><rich-label name="Coins"/></object>)")
                           ->Make();
    common::MESMaterial material;
    // The older offer keeps its amount and price in a JSON array. ZoneOfOlderOffer turns that into
    // the zone which the newer template reads, so the template needs no case for older data.
    material.dynamicContent = Json::Parse(R"([{"fQy": 2500, "cot": "4.99"}])");
    int clicks = 0;
    block->Get<cardGames::BonusTemplate>()->PopulateTemplate(cardGames::ZoneOfOlderOffer(material),
                                                             [&] { ++clicks; });
    // Looks for the amount inside the text, since a rich label may hold markup around it.
    EXPECT_NE(block->Need<ui::LabelBase>("Coins")->Text().find("2,500"), std::string::npos);
    block->Need<ui::Button>("Get")->Click();
    EXPECT_EQ(clicks, 1);
}

TEST(ClaimedGoodsMessage, ReadsAsManyIdsAsItsKindHas)
{
    using common::CompositeParam;
    using common::MMessage;
    // Wraps the items in a CompositeParam explicitly, so that nested lists stay nested in the
    // message.
    const auto list = [](std::vector<common::Param> items) { return CompositeParam(std::move(items)); };
    // The parameters are read by position: the kind is second, then the ids, the goods and the
    // balance. The kind says how many ids count: 3 reads both, 2 only the first and 1 none,
    // although the message carries two each time.
    const auto read = [&](int kind, const char* type) {
        return cardGames::ClaimedGoodsMessage::ParseClaimGoodsCommand(
            MMessage("L1", {0, kind, list({7, 11}), list({list({type, 500}), list({"K", 1, 4, 3, 1, 9, 2})}),
                            3'000'000'000}));
    };
    const auto claim = read(3, "C");
    EXPECT_EQ(claim.ids, (std::vector{7, 11}));
    EXPECT_EQ(claim.goods.CoinsValue(), 500);
    // In a "K" entry the album id is the sixth item, here 9.
    EXPECT_EQ(claim.goods.packs.at(0).albumId, 9);
    // Three billion doesn't fit into 32 bits, so a balance read as an int would fail here.
    EXPECT_EQ(claim.balance, 3'000'000'000);
    EXPECT_EQ(read(2, "C").ids, std::vector{7});
    EXPECT_EQ(read(1, "C").ids, std::vector<int>());
    // An unknown type of goods raises an error instead of being left out of the claim.
    EXPECT_NE(ErrorText([&] { read(3, "V"); }), "");
}

TEST(ContestsOfPage, NamesTheContestOfEachTable)
{
    const auto contest = [](int id, Contest::ContestStatus status, int64_t minBuyIn, int64_t maxBuyIn) {
        const auto made = std::make_shared<Contest>();
        made->id = id;
        made->status = status;
        const auto filter = std::make_shared<RummyTableFilterData>();
        filter->minBuyIn = minBuyIn;
        filter->maxBuyIn = maxBuyIn;
        made->tableFilterData = filter;
        return made;
    };
    using enum Contest::ContestStatus;
    cardGames::ContestsList contests;
    // The ranges of contests 1 and 2 overlap on purpose, and contest 3 is completed, to show how
    // each case is decided.
    contests.SetContests({contest(1, Ongoing, 500, 5000), contest(2, Ongoing, 1000, 2000),
                          contest(3, Completed, 10000, 20000), contest(4, Ongoing, 50000, 90000)});
    cardGames::Page page;
    // One table for each case. 1500 lies in two ranges but the table is special, and 15000 lies in
    // the range of contest 3 but needs level 9.
    for (const int64_t buyIn : {500, 1000, 1500, 10000, 15000}) {
        const auto table = std::make_shared<RummySitAndGoMatch>();
        table->buyIn = buyIn;
        table->minLevel = buyIn == 15000 ? 9 : 1;
        table->isSpecial = buyIn == 1500;
        page.matches.push_back(table);
    }
    constexpr int none = ContestsOfPage::none;
    // A buy-in of 1000 fits contests 1 and 2 and gets 2. The completed contest still names its
    // table at 10000. The special table and the one above level 5 get none.
    EXPECT_EQ(ContestsOfPage::GetTables(page, contests, 5), (std::vector{1, 2, none, 3, none}));
    // Each table needs at least level 1, so a player at level 0 gets no contest at all.
    EXPECT_EQ(ContestsOfPage::GetTables(page, contests, 0), std::vector(5, none));
}

class Injector : public OlderParts {
protected:
    // Builds the popup into a layout of this version.
    Ref<SceneObject> Inject(const std::string& version)
    {
        // The name of the object under Version tells the injector which kind of layout it has. The
        // other names are the places it looks for, so a renamed object here would no longer be
        // found.
        const auto layout = ReadTemplate((R"(
            <object><TopicalPopup/>
              <object name="Version"><object name=")" +
                                          version + R"("/></object>
              <object name="ProgressBarPlaceholder"><label name="ProgressText"/><image name="ProgressBarFill"/></object>
              <object name="ActiveChestPlaceholder"><object name="ActionButtonGroup"/>
                <object name="ChanceToGet"><object name="BG"/></object></object>
              <object name="SlotMachinePlaceholder"><object name="MachineBG"><object name="ContentsBG"/></object>
                <object name="FrontFrame"><object name="ShadowTop"/><object name="ShadowBottom"/></object>
                <button name="Spinbtn"/></object>
              <label name="TimerText"/><object name="InfoBtn"/><image name="closeBtn"/>
            </object>)")
                                             .c_str())
                                ->Make();
        const auto wheel = ReadTemplate(R"(
            <object name="Wheel"><TopicalChestWheelView spinButton="SpinButton" chestsContainer="Chests"/>
              <object name="bg"/><object name="Chests"/><button name="SpinButton"/></object>)");
        // The chest, wheel and bar are handed over as templates, and the injector makes its own
        // objects from them under the placeholders.
        TopicalPopupInjector(
            layout->Get<TopicalPopup>(),
            {.activeChest = ReadTemplate("<object name='Chest'><object name='ButtonBG'/></object>"),
             .wheel = wheel,
             .progressBar = ReadTemplate("<object name='Bar'><label name='ProgressText'/></object>")})
            .Inject();
        // Gives the engine one step after the injection, so that the tests see the layout as it
        // has settled.
        m_world.Step();
        return layout;
    }
};

TEST_F(Injector, PutsThePartsIntoTheirPlaces)
{
    const auto layout = Inject("1.0");
    // With version 1.0 the made parts keep their own art: the chest still has its ButtonBG and the
    // wheel its SpinButton.
    for (const char* part : {"ActiveChestPlaceholder/Chest/ButtonBG",
                             "SlotMachinePlaceholder/Wheel/SpinButton", "ProgressBarPlaceholder/Bar"}) {
        const auto place = layout->Find(part);
        ASSERT_TRUE(place) << part;
    }
    // The machine that stood in the placeholder is gone once the wheel takes its place. The close
    // image had no button of its own and gets one.
    EXPECT_FALSE(layout->Find("SlotMachinePlaceholder/MachineBG"));
    EXPECT_TRUE(layout->Find("closeBtn")->Get<ui::Button>());
}

TEST_F(Injector, TakesTheArtOfANewerLayout)
{
    const auto layout = Inject("2.0");
    // With version 2.0 the layout's art moves into the made parts. It ends up directly below them,
    // even where it was nested before: ContentsBG lay in MachineBG and ShadowTop in FrontFrame.
    for (const char* part :
         {"ActiveChestPlaceholder/Chest/ActionButtonGroup", "ActiveChestPlaceholder/Chest/BG",
          "SlotMachinePlaceholder/Wheel/MachineBG", "SlotMachinePlaceholder/Wheel/ContentsBG",
          "SlotMachinePlaceholder/Wheel/ShadowTop", "SlotMachinePlaceholder/Wheel/Spinbtn",
          "ProgressBarPlaceholder/ProgressText"})
        EXPECT_TRUE(layout->Find(part)) << part;
    // What the layout's art replaces has to go, or both would show: ButtonBG gives way to
    // ActionButtonGroup, bg to MachineBG and SpinButton to Spinbtn.
    for (const char* part : {"ActiveChestPlaceholder/Chest/ButtonBG", "SlotMachinePlaceholder/Wheel/bg",
                             "SlotMachinePlaceholder/Wheel/SpinButton"})
        EXPECT_FALSE(layout->Find(part)) << part;
}

}
