/*
 * Checks small helpers of the feature framework one after the other, with tables of input and
 * expected text where a helper has many cases. Helpers for plain values run as bare tests; those
 * around sprites, scene objects, files or timeouts use the FeatureTools fixture, which sets the
 * assets folder before the test body. Widgets are built from inline XML, changed through their
 * components and read back.
 */
#include "dormant/features/framework/content/BundleContents.h"
#include "dormant/features/framework/content/SpriteMap.h"
#include "dormant/features/framework/host/RequestTimeouts.h"
#include "dormant/features/framework/util/Currency.h"
#include "dormant/features/framework/util/Indexes.h"
#include "dormant/features/framework/util/LogConfig.h"
#include "dormant/features/framework/util/LongTimes.h"
#include "dormant/features/framework/util/TextTools.h"
#include "dormant/features/framework/util/TollgroveTestGoods.h"
#include "dormant/features/framework/views/SmallWidgets.h"
#include "dormant/kits/boardKit/InactiveParts.h"
#include "dormant/kits/slots/SampleReplies.h"
#include "dormant/qa/features/CheatSliderWithCap.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/data/Files.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Theme.h"
#include "features/framework/goods/GoodKinds.h"
#include "server/net/MakeZip.h"
#include "support/ErrorText.h"
#include "support/ReadTemplate.h"

namespace features::featureToolsTest {

class FeatureTools : public WorldTest {
protected:
    FeatureTools() { engine::content::SetAssetsFolder(assetsFolder); }
};

TEST(FeatureCurrency, WritesAmounts)
{
    using enum CurrencyFormat;
    // Digits are cut, not rounded: 12.75 gives 12.7 and 12,345 gives 12K. Short still writes 9999
    // in full. A minus goes before the currency sign, and a code without a known sign, such as
    // XYZ, is written itself.
    const std::tuple<double, const char*, CurrencyFormat, const char*> cases[] = {
        {0, "", Short, "0"},
        {9999, "", Short, "9999"},
        {12.75, "", Short, "12.7"},
        {12'345, "", Short, "12K"},
        {999'998, "", Short, "999K"},
        {999'999, "", Short, "999.9K"},
        {1'050'000, "", Short, "1M"},
        {2'300'000, "", Short, "2.3M"},
        {2.5e15, "", ShortGroup, "2,500T"},
        {2500, "coins-x", ShortGroup, "2,500 coins"},
        {-1500, "USD", Long, "-$1,500"},
        {1234.5, "", Long, "1,234.50"},
        {1234, "", Long1Digit, "1,234.0"},
        {1500, "GBP", LongNoDecimal, "£1,500"},
        {1500, "XYZ", LongNoDecimal, "XYZ1,500"},
        {-45.7, "EUR", Percentage, "45"},
    };
    for (const auto& [value, iso, format, expected] : cases)
        EXPECT_EQ(Currency::Format(value, iso, format), expected) << value;
    EXPECT_EQ(Currency::FormatNumberMax(120, 99), "99+");
    EXPECT_EQ(Currency::UnformatToLong("$1,234"), 1234);
    EXPECT_NE(ErrorText([] { Currency::Unformat("$"); }), "");
}

TEST(LongTimesTest, WritesMonthsAndYears)
{
    // Months have 30 days here, so 75 days are 2m 15d. The detailed form drops what is below its
    // second unit: 400 days are 1y 01m, and 380 just 1y, as the rest is less than a month. The
    // short form keeps the largest unit alone, and its M stands for minutes in 59M but for months
    // in 2M.
    const std::tuple<double, const char*, const char*> cases[] = {{59.0 / 1440, "59M", "00:59:00"},
                                                                  {5, "5D", "5d"},
                                                                  {5 + 7.0 / 24, "5D", "5d 07h"},
                                                                  {60, "2M", "2m"},
                                                                  {75, "2M", "2m 15d"},
                                                                  {380, "1Y", "1y"},
                                                                  {400, "1Y", "1y 01m"},
                                                                  {7.5 / 24, "7H", "07:30:00"}};
    for (const auto& [days, elapsed, detailed] : cases) {
        // A fraction such as 59.0 / 1440 isn't exact in binary; without rounding, the product
        // could fall just under 3540 seconds and lose a minute.
        const TimeSpan span = TimeSpan::FromSeconds(std::round(days * 86'400));
        EXPECT_EQ(LongTimes::ToElapsedTime(span), elapsed);
        EXPECT_EQ(LongTimes::TimespanToDetailedLetters(span), detailed);
    }
}

TEST(TextToolsTest, RepairsTexts)
{
    // Underscores vanish even when doubled or at the end, and a word keeps just its first letter
    // in upper case.
    EXPECT_EQ(TextTools::ToTermFormat("MY_FEATURE__NAME_"), "MyFeatureName");
    EXPECT_EQ(TextTools::ToTermFormat(""), "");
    // Three repairs at once: the byte order mark goes, the text after the element goes, and the
    // bare ampersand is encoded while the one already encoded stays as it is.
    EXPECT_EQ(TextTools::EncodeAmp("\xEF\xBB\xBF<a b=\"x & y &amp; z\"/>\n?"),
              "<a b=\"x &amp; y &amp; z\"/>");
    EXPECT_EQ(TextTools::EncodeAmp("no & element"), "no &amp; element");
}

TEST(BundleTextMapTest, HasATextForEachLanguage)
{
    // The ampersand in the English text is bare, which XML doesn't allow, so Read has to cope with
    // that.
    const engine::content::Bundle bundle(
        "skin", MakeZip({{"BundleTextMap.txt", "<BundleTextMap><CTA><key lang=\"en\" text=\"Dig & win\"/>"
                                               "<key lang=\"de\" text=\"Grab\"/></CTA></BundleTextMap>"}}));
    EXPECT_EQ(BundleTextMap::Read(bundle).texts,
              (std::map<std::string, std::string>{{"de", "Grab"}, {"en", "Dig & win"}}));
    EXPECT_TRUE(
        BundleTextMap::Read(engine::content::Bundle("empty", MakeZip({{"a.txt", ""}}))).texts.empty());
}

TEST_F(FeatureTools, TimeoutsChangeForOneFeatureOrForAll)
{
    RequestTimeouts one;
    one.shortTimeoutCommands = {"ping"};
    const auto timeouts = [](const RequestTimeouts& of) {
        return std::pair(of.GetTimeoutForCommand("roll"), of.GetTimeoutForCommand("ping"));
    };
    EXPECT_EQ(timeouts(one), std::pair(30, 5));
    one.SetTimeoutDurations(4, 9);
    EXPECT_EQ(timeouts(one), std::pair(30, 5));
    // Static, yet it reaches an object that exists already as well as later ones. The expectations
    // above need the values to be still at 30 and 5.
    RequestTimeouts::SetTimeoutDurationsGlobally(20, 3);
    EXPECT_EQ(timeouts(one), std::pair(20, 3));
    EXPECT_EQ(RequestTimeouts().GetTimeoutForCommand("roll"), 20);
    // A time given with the call wins, even for a command on the short list.
    EXPECT_EQ(one.GetTimeoutForCommand("ping", 60), 60);
}

TEST_F(FeatureTools, ALogsFileIsChangedInPlace)
{
    // Made before the file exists, so the file has to be read when the object is used, not here.
    const TollgroveLogXML log("log.xml");
    engine::data::WriteFile("log.xml", R"(<config><root><level value="WARN"/></root></config>)");
    log.AddAppender("Console", "engine.Console");
    const std::string added = *engine::data::ReadFile("log.xml");
    log.AddAppender("Console", "engine.Console");
    EXPECT_EQ(*engine::data::ReadFile("log.xml"), added) << "there is one already";
    EXPECT_TRUE(log.AppenderExistsInXMLFile("Console"));
    EXPECT_NE(added.find(R"(<appender-ref ref="Console"/>)"), added.npos);
    log.SetLoggingLevel("\"<DEBUG>\"");
    // The document is the config element, so the indexes lead to root and then to level; both must
    // still be first among their siblings after an appender was added. Quotes and brackets in the
    // value have to survive writing and reading.
    EXPECT_EQ(log.GetXMLDocument().children.at(0).children.at(0).attributes.at(0).value, "\"<DEBUG>\"");
}

TEST_F(FeatureTools, ImagesShareTheirSpritesUntilOneChanges)
{
    const auto coin = ui::Theme::GetSprite("icon/coin");
    const auto gem = ui::Theme::GetSprite("icon/gem");
    const SpritePointer sheet[] = {coin};
    const auto sprites = std::make_shared<SpriteMap>(sheet);
    const auto make = [&] {
        const auto image =
            ReadTemplate("<image><SharedMultiImage/></image>")->Make()->Get<SharedMultiImage>();
        image->SetSprites(sprites);
        image->SetSprite(coin->Name());
        return image;
    };
    const auto one = make();
    const auto other = make();
    // Both images hold the same map, so the change has to go to a copy for this image. The result
    // tells whether the name was found.
    EXPECT_TRUE(one->RemapBySprite(gem, coin->Name()));
    EXPECT_FALSE(one->RemapBySprite(gem, "none"));
    EXPECT_EQ(one->Get<ui::Image>()->Sprite(), gem);
    // Setting the name again forces a new lookup; without it the image would still show the coin
    // even if the shared map had changed.
    other->SetSprite(coin->Name());
    EXPECT_EQ(other->Get<ui::Image>()->Sprite(), coin);
}

TEST_F(FeatureTools, AnImageRunsThroughItsSprites)
{
    const auto image =
        ReadTemplate(R"(<image><DynamicAnimation sprites="icon/coin; icon/gem" frameDuration="1"/></image>)")
            ->Make()
            ->Get<ui::Image>();
    std::string seen;
    for (int i = 0; i < 3; ++i) {
        // The first half second moves the samples to 0.5, 1.5 and 2.5 seconds, the middle of the
        // frames, away from the moments of change.
        m_world.Run(i == 0 ? 0.5 : 1);
        seen += image->Sprite() == ui::Theme::GetSprite("icon/coin") ? "coin " : "gem ";
    }
    EXPECT_EQ(seen, "coin gem coin ");
}

TEST_F(FeatureTools, TestersWriteGoodsInShort)
{
    const TollgroveTestGoods goods[] = {TollgroveTestGoods::Coins(100),
                                        TollgroveTestGoods::Coins(50),
                                        {"??", 1, 1},
                                        TollgroveTestGoods::Pack(3, 2)};
    const TollgroveGoodsList list = TollgroveTestGoods::CreateGoodsFromTestGoodsList(goods);
    ASSERT_EQ(list.goods.size(), 3U) << "equal goods stay apart";
    EXPECT_EQ(list.GetGood<GoodCollectiblePack>()->maxRarity, 2);
    EXPECT_EQ(GoodsIndex::IndexOfGoodType(list, "K"), 2);
    EXPECT_EQ(GoodsIndex::IndexOfGoodType<GoodGem>(list), -1);
    EXPECT_EQ(GoodsIndex::GetIndexOfGood(list, list.goods[1]), 1);
}

TEST(LoopingIndexTest, GoesRound)
{
    EXPECT_EQ(LoopingIndex::IncreaseLoopingIndex(3, 5, 4), 2);
    EXPECT_EQ(LoopingIndex::DecreaseLoopingIndex(1, 5, 3), 3);
}

TEST_F(FeatureTools, ATestersSliderTellsItsValue)
{
    const auto setting = ReadTemplate(R"(
        <slider><CheatSliderWithCap setting="maxTier" minValue="1" maxValue="5" caption="Caption"/>
          <label name="Caption"/></slider>)")
                             ->Make();
    const auto caption = setting->Need<ui::LabelBase>("Caption");
    EXPECT_EQ(caption->Text(), "Max Tier : 1");
    // 90 is above maxValue and is cut to 5, and the caption follows without a frame being run.
    setting->Get<ui::Slider>()->SetValue(90);
    EXPECT_EQ(caption->Text(), "Max Tier : 5");
    EXPECT_EQ(setting->Get<qa::CheatSliderWithCap>()->Value(), 5);
}

TEST(SlotSamples, CanBeShown)
{
    EXPECT_EQ(kits::SampleReplies::InitThreeReelsSlot().bets.size(), 6U);
    const auto spin = kits::SampleReplies::SpinThreeReelsSlot();
    EXPECT_EQ(spin.symbols.size(), 15U);
    EXPECT_EQ(spin.linePoints.size(), 20U);
}

TEST_F(FeatureTools, PartsOfAFigureAreOffWhileItJumps)
{
    const auto trail = SceneObject::Make("Trail");
    const auto hidden = SceneObject::Make("Hidden", Ref<SceneObject>(), false);
    {
        // Its destructor turns on again what it turned off itself: trail comes back, but hidden,
        // which was off before, must stay off. The inner braces end its life ahead of the last two
        // checks.
        const kits::InactiveParts off({trail, hidden});
        EXPECT_FALSE(trail->IsActive());
    }
    EXPECT_TRUE(trail->IsActive());
    EXPECT_FALSE(hidden->IsActive());
}

}
