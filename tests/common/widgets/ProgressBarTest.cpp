/*
 * Drives a progress bar on a slider and compares what the bar reports, as one string, with the
 * expected order of events. MakeBar builds the slider, listens to both events and sets the
 * checkpoints last; the tests then start the bar with InitSlider and move it by points. Reached
 * checkpoints and resting positions are appended to m_told, which Told hands over and empties, so
 * an expectation covers just the events since the one before.
 */
#include "engine/ui/UiTest.h"

#include "common/widgets/StaticPlacementProgressBar.h"
#include "engine/data/Format.h"

using namespace engine;
using namespace common;
using Type = GenericProgressBar::CalculationType;

namespace progressBarTest {

class ProgressBarTest : public UiTest {
protected:
    template <class Bar>
    void MakeBar(std::initializer_list<int> values)
    {
        // With the pivot at the left edge, the local x of a checkpoint runs from 0 to 400 and can
        // be read as its share of the width.
        m_slider = Make("<slider size='400 40' pivot='0 0.5'/>")->Get<ui::Slider>();
        m_bar = m_slider->Object()->Add<Bar>();
        // A report reads reached>next, and -1 stands for no further checkpoint.
        m_bar->OnCheckpointReached.Add(this->m_bar.Get(), [this](const ProgressBarCheckpoint& reached) {
            const auto* next = m_bar->ClosestUpcomingCheckpoint();
            m_told += data::Format("{0}>{1} ", reached.progressBarValue, next ? next->progressBarValue : -1);
        });
        m_bar->OnProgressBarSliderChanged.Add(
            m_bar.Get(), [this](float at) { m_told += data::Format("rest {0:0.###} ", at); });
        m_bar->SetCheckpoints(Checkpoints(values));
    }
    std::vector<ProgressBarCheckpoint> Checkpoints(std::initializer_list<int> values)
    {
        std::vector<ProgressBarCheckpoint> checkpoints;
        // size() is read before push_back adds the entry, so the order IDs count from 0.
        for (const int value : values)
            checkpoints.push_back(
                {.progressBarValue = value, .prefab = m_mark, .orderID = int(checkpoints.size())});
        return checkpoints;
    }
    std::string Places() const
    {
        std::string places;
        for (const auto& child : m_slider->Object()->Children())
            if (child->Name() == "Checkpoint")
                places += data::Format("{0} ", child->LocalPosition().x);
        return places;
    }
    std::string Told() { return std::exchange(m_told, {}); }

    TemplatePointer m_mark = Template::Find("qa/kit/Checkpoint");
    Ref<ui::Slider> m_slider;
    Ref<GenericProgressBar> m_bar;
    std::string m_told;
};

TEST_F(ProgressBarTest, CheckpointsStandAtTheirPoints)
{
    MakeBar<GenericProgressBar>({100, 50, 50, 25});
    m_bar->InitSlider(0, 0, 0);
    // The highest checkpoint, 100, sets the full width, so 25 stands at 100 of 400. The two 50s
    // share one mark.
    EXPECT_EQ(Places(), "100 200 400 ");
    m_bar->SetProgression(49);
    EXPECT_EQ(Told(), "rest 0 25>50 rest 0.49 ") << "a fast fill reports all, a nearly reached one not yet";
    m_bar->SetProgression(49.2F);
    // 49.2 is close enough to count as 50, while 49 was not.
    EXPECT_EQ(Told(), "50>100 rest 0.492 ");
    m_bar->AddNewCheckpoint(Checkpoints({75})[0]);
    // The new mark is the last child, so Places lists it last although it stands between the
    // others.
    EXPECT_EQ(Places(), "100 200 400 300 ");
    // Strict takes 0.6 as a share of the 100 points: 49.2 + 60 = 109.2. The slider stops at 1
    // while the point value runs on.
    m_bar->AddProgression(0.6F, Type::Strict);
    EXPECT_EQ(Told(), "75>100 100>-1 rest 1 ");
    EXPECT_NEAR(m_bar->CurrentProgressionValue(), 109.2, 0.01);
    m_bar->SetCheckpoints({});
    EXPECT_EQ(Places(), "");
}

TEST_F(ProgressBarTest, CheckpointsStandAtEqualDistances)
{
    MakeBar<StaticPlacementProgressBar>({100, 300, 400, 1000});
    m_bar->InitSlider(0, 0, 0);
    EXPECT_EQ(Places(), "100 200 300 400 ");
    EXPECT_EQ(m_bar->CurrentProgressionValue(), 0);
    // Each of the four sections fills a quarter of the slider, whatever it costs. 200 is halfway
    // from 100 to 300, which gives 0.25 + 0.125 = 0.375; 5000 is past the end and stops at 1.
    for (const auto& [points, value] :
         {std::pair(50.F, 0.125F), {100.F, 0.25F}, {200.F, 0.375F}, {400.F, 0.75F}, {5000.F, 1.F}}) {
        m_bar->SetProgression(points);
        EXPECT_FLOAT_EQ(m_slider->Value(), value) << points;
    }
    EXPECT_EQ(Told(),
              "rest 0 rest 0.125 100>300 rest 0.25 rest 0.375 300>400 400>1000 rest 0.75 1000>-1 rest 1 ");

    // One that costs nothing is reached at once.
    auto counted = Checkpoints({0, 100});
    for (auto& checkpoint : counted)
        ++checkpoint.orderID; // Servers may count from 1.
    m_bar->SetCheckpoints(counted);
    m_slider->SetSilently(0);
    m_bar->InitSlider(0, 0, 0);
    // Two checkpoints stand at 0.5 and 1, so a bar with no points already rests at 0.5, on the one
    // that costs 0.
    EXPECT_EQ(Told(), "0>100 rest 0.5 ");
}

TEST_F(ProgressBarTest, FillsInTimeAndIsNeverStuck)
{
    MakeBar<GenericProgressBar>({100});
    m_bar->InitSlider(0, 0, 0.5F);
    m_world.Run(0.5);
    EXPECT_EQ(Told(), "rest 0 ") << "also when nothing moves";
    m_bar->AddProgression(80);
    m_world.Run(0.25);
    EXPECT_NEAR(m_slider->Value(), 0.4, 0.02);
    // The -40 counts from the target of 80, not from the 40 shown at this moment, so the new
    // target is 0.4. The half second starts again, which is why the rest is reported only after
    // two more quarters.
    m_bar->AddProgression(-40); // in place of the first
    m_world.Run(0.25);
    EXPECT_EQ(Told(), "");
    m_world.Run(0.25);
    EXPECT_EQ(Told(), "rest 0.4 ");

    // A bar that is hidden during its animation is at the end when it is shown again.
    m_bar->SetProgression(90);
    m_world.Run(0.1);
    m_slider->Object()->SetActive(false);
    m_world.Run(1);
    m_slider->Object()->SetActive(true);
    EXPECT_FLOAT_EQ(m_slider->Value(), 0.9F);
    m_slider->Object()->SetActive(false);
    // A reset must also reach the slider while its object is hidden.
    m_bar->ResetBar(true);
    EXPECT_EQ(m_slider->Value(), 0);
}

}
