/*
 * Checks two progress bars and a rolling number by what they show and when. Note makes callbacks
 * that write a name and the time since m_begin into m_log, and Points makes one for each point of
 * a bar, so one text proves both the order and the timing. The tests step game time and then
 * compare the position, width or text with the log.
 */
#include "engine/ui/UiTest.h"

#include "common/widgets/BalanceRoller.h"
#include "common/widgets/SlidingMaskProgressBar.h"
#include "engine/data/Format.h"

using namespace engine;
using common::ActionsAtPoints;
using common::BalanceRoller;
using common::MaskedProgressBar;
using common::SlidingMaskProgressBar;
using data::Format;

namespace barsTest {

class BarsTest : public UiTest {
protected:
    // The time has at most two decimals, so 1.5 is written as "@1.5". It is read when the callback
    // runs, so a test that sets m_begin anew measures from there.
    std::function<void()> Note(std::string line)
    {
        return [this, line] { m_log += Format("{0}@{1:0.##} ", line, Clock::Now() - m_begin); };
    }
    ActionsAtPoints Points(std::initializer_list<float> points)
    {
        ActionsAtPoints actions;
        for (const float point : points)
            actions.emplace_back(point, Note(Format("{0}", point)));
        return actions;
    }

    std::string m_log;
    double m_begin = Clock::Now();
};

TEST_F(BarsTest, FillsSlideInPastTheirPoints)
{
    auto bar = Make(R"(<object><MaskedProgressBar fill="Fill" emptyXPosition="100" fullXPosition="300"/>
                       <object name="Fill" at="0 7"/></object>)")
                   ->Get<MaskedProgressBar>();
    auto fill = bar->Object()->Find("Fill");
    bar->Setup(0.1F, Points({0, 0.2F, 0.5F, 0.8F}));
    // A part p lies at 100 + 200 * p, so 0.1 is at 120. The height of 7 is kept.
    EXPECT_EQ(fill->AnchoredPosition(), Vector2(120, 7));

    float updated = 0;
    bar->StartProgress({.end = 0.6F,
                        .onUpdate = [&](float part) { updated = part; },
                        .delay = 1,
                        .fillTime = 8,
                        .onLastSegmentStart = Note("last"),
                        .onDone = Note("done")});
    m_world.Run(0.9);
    EXPECT_EQ(updated, 0);
    m_world.Run(2.1);
    EXPECT_NEAR(fill->AnchoredPosition().x, 140, 0.01);
    // The callback gets the position divided by fullXPosition, 140 / 300, and not the part of 0.2.
    EXPECT_NEAR(updated, 140.F / 300, 0.001);
    m_world.Run(5);
    EXPECT_NEAR(fill->AnchoredPosition().x, 220, 0.01);
    // After the delay of 1 second each segment takes 2, also the first one, which begins in its
    // middle. The last piece is measured from 0.2: (0.6 - 0.2) / 0.3 is 1.33 segments, or 2.67
    // seconds after 5.
    EXPECT_EQ(m_log, "0@1 0.2@3 0.5@5 last@5 done@7.67 ");

    bar->Setup(0);
    bar->StartProgress({.end = 0.01F});
    m_world.Run(5);
    // 0.01 would be at 102, but the bar does not show less than a twentieth, which is at 110.
    EXPECT_NEAR(fill->AnchoredPosition().x, 110, 0.01) << "the least that is shown";
}

class SlidingBarTest : public BarsTest {
protected:
    Ref<SlidingMaskProgressBar> m_bar =
        Make(
            R"(<object><common.SlidingMaskProgressBar sliderMask="Mask" fullWidth="200"/><object name="Mask"/></object>)")
            ->Get<SlidingMaskProgressBar>();
    Ref<SceneObject> m_mask = m_bar->Object()->Find("Mask");
};

TEST_F(SlidingBarTest, WidensSegmentBySegment)
{
    m_bar->Setup(0, Points({0.25F, 0.5F, 0.75F, 1}));
    const auto ignore = [](float) {};
    m_bar->StartProgress({.end = 0.6F,
                          .onUpdate = ignore,
                          .delay = 0.5F,
                          .segmentFillTime = 1,
                          .onPassingMinFill = Note("least"),
                          .onLastSegmentStart = Note("last"),
                          .onDone = Note("done")});
    m_world.Run(2);
    // Half a second into the second segment the part is 0.375, and 0.375 * 200 is 75.
    EXPECT_NEAR(m_mask->Width(), 75, 0.01);
    m_world.Run(3);
    EXPECT_NEAR(m_mask->Width(), 120, 0.01);
    // The last piece counts from the beginning of the segment before it.
    EXPECT_EQ(m_log, "least@0.55 0.25@1.5 0.5@2.5 last@2.5 done@3.92 ");

    // What has been passed is not passed again.
    m_log.clear();
    // The log counts from the second start, which goes on from 0.6. The rest up to 0.75 still
    // takes a whole segment time, and the end is due at (0.8 - 0.5) / 0.25 = 1.2 seconds after
    // that.
    m_begin = Clock::Now();
    m_bar->StartProgress({.end = 0.8F, .segmentFillTime = 1, .onDone = Note("done")});
    m_world.Run(4);
    EXPECT_EQ(m_log, "0.75@1 done@2.22 ");
}

TEST_F(SlidingBarTest, SlowsDownWhereItMatters)
{
    // The third argument is the slow point. Without it the segment up to 0.5 would take 1 second;
    // here that point is passed at 1.95.
    m_bar->Setup(0, Points({0, 0.5F, 1}), 0.4F);
    m_bar->StartProgress({.end = 0.5F, .segmentFillTime = 1, .onDone = Note("done")});
    m_world.Run(0.1);
    EXPECT_EQ(m_log, "0@0.02 ");
    m_world.Run(6);
    // 1.2 segments up to the slow point, 0.75 s beyond it, and the last piece.
    EXPECT_EQ(m_log, "0@0.02 0.5@1.95 done@2.47 ");
    m_bar->Reset();
    EXPECT_EQ(m_mask->Width(), 0);
    m_bar->Setup(1);
    EXPECT_EQ(m_mask->Width(), 200);
}

TEST_F(SlidingBarTest, BelowTheLeastNobodyHears)
{
    m_bar->Setup(0, Points({1}));
    const auto update = [this](float) { m_log += "update "; };
    m_bar->StartProgress({.end = 0.01F, .onUpdate = update, .onPassingMinFill = Note("least")});
    m_world.Run(3);
    // The width is a twentieth of 200, although 0.01 was asked for. Neither onUpdate nor
    // onPassingMinFill is called on the way there.
    EXPECT_NEAR(m_mask->Width(), 10, 0.01);
    EXPECT_EQ(m_log, "");
    m_bar->StartProgress({.end = 0.05F, .onPassingMinFill = Note("least")});
    m_world.Run(3);
    EXPECT_NE(m_log, "") << "the least itself counts as passed";
}

class RollerTest : public BarsTest {
protected:
    // Each call makes a new roller and restarts the clock of the log, but leaves the log itself.
    // The label starts with a scale of 2, so that a test can tell whether the effect at the end
    // returns to the old scale or to 1.
    void Roll(const std::string& fields, int64_t amount, float time)
    {
        m_roller = Make("<object><BalanceRoller " + fields + "/><rich-label name='Text' scale='2'/></object>")
                       ->Get<BalanceRoller>();
        m_text = m_roller->Object()->Find("Text")->Get<ui::RichLabel>();
        m_roller->onDone = Note("done");
        m_begin = Clock::Now();
        m_roller->RollUpBalance(amount, time, 0);
    }
    // All that is shown in the time, once each.
    std::vector<std::string> Shown(double seconds)
    {
        std::vector<std::string> shown;
        // 60 frames make a second. The product is rounded because 1.1 * 60 is not exactly 66 in
        // floating point.
        for (int frame = 0; frame < std::lround(seconds * 60); ++frame) {
            m_world.Step();
            // Compares with the last text only, so one that comes back later would be listed
            // again.
            if (shown.empty() || shown.back() != m_text->Text())
                shown.push_back(m_text->Text());
        }
        return shown;
    }

    Ref<BalanceRoller> m_roller;
    Ref<ui::RichLabel> m_text;
};

TEST_F(RollerTest, RollsFrameByFrame)
{
    Roll("", 600, 1);
    const auto shown = Shown(1.1);
    ASSERT_EQ(shown.size(), 62);
    EXPECT_EQ(shown[0], "9");
    // The step is cut to a whole 9 per frame, so 61 steps reach 549. The last one jumps to the
    // exact amount.
    EXPECT_EQ(shown[60], "549");
    EXPECT_EQ(shown[61], "600");
    // The label grows after the last number and shrinks back to its own scale. onDone waits for
    // that, which is why it comes at 2.43 and not after a second.
    m_world.Run(0.35 / 2);
    EXPECT_GT(m_text->Object()->LocalScale().x, 2.01);
    m_world.Run(2);
    EXPECT_EQ(m_text->Object()->LocalScale().x, 2);
    EXPECT_EQ(m_log, "done@2.43 ");
}

TEST_F(RollerTest, RollsByIntervals)
{
    Roll("everyFrame='false' updateRate='0.3' useFormattingWithCoin='true'", 1000, 1);
    using Texts = std::vector<std::string>;
    // Three intervals of 0.3 fit into the second, so each adds 333. The fourth text makes up the
    // missing 1.
    EXPECT_EQ(Shown(1.2),
              Texts({"<sprite=coin>333", "<sprite=coin>666", "<sprite=coin>999", "<sprite=coin>1,000"}));
}

TEST_F(RollerTest, SkipsAndShortTimes)
{
    Roll("", 1234567, 1);
    m_world.Run(0.5);
    m_roller->Skip(true);
    m_world.Run(2);
    EXPECT_EQ(m_text->Text(), "1,234,567");
    // Skip calls onDone at once, and the end that was due later does not call it again.
    EXPECT_EQ(m_log, "done@0.5 ");
    Roll("", 1234567, 0.001F);
    // A roll shorter than a frame shows nothing but its end, here in the short form, while the
    // skipped roll ended with the full number.
    EXPECT_EQ(Shown(0.1), std::vector<std::string>({"1.23M"}));
    Make("<object name='Empty'><BalanceRoller/></object>");
    EXPECT_TRUE(Logged("RichLabel"));
    EXPECT_TRUE(Logged(", on object Empty"));
    m_console.clear();
}

}
