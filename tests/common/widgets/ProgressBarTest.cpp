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
        slider = Make("<slider size='400 40' pivot='0 0.5'/>")->Get<ui::Slider>();
        bar = slider->Object()->Add<Bar>();
        bar->onCheckpointReached.Add(this->bar.Get(), [this](const ProgressBarCheckpoint& reached) {
            const auto* next = bar->ClosestUpcomingCheckpoint();
            told += data::Format("{0}>{1} ", reached.progressBarValue, next ? next->progressBarValue : -1);
        });
        bar->onProgressbarSliderChanged.Add(
            bar.Get(), [this](float at) { told += data::Format("rest {0:0.###} ", at); });
        bar->SetCheckpoints(Checkpoints(values));
    }
    std::vector<ProgressBarCheckpoint> Checkpoints(std::initializer_list<int> values)
    {
        std::vector<ProgressBarCheckpoint> checkpoints;
        for (const int value : values)
            checkpoints.push_back(
                {.progressBarValue = value, .prefab = mark, .orderID = int(checkpoints.size())});
        return checkpoints;
    }
    std::string Places() const
    {
        std::string places;
        for (const auto& child : slider->Object()->Children())
            if (child->Name() == "Checkpoint")
                places += data::Format("{0} ", child->LocalPosition().x);
        return places;
    }
    std::string Told() { return std::exchange(told, {}); }

    TemplatePointer mark = Template::Find("kit/Checkpoint");
    Ref<ui::Slider> slider;
    Ref<GenericProgressBar> bar;
    std::string told;
};

TEST_F(ProgressBarTest, CheckpointsStandAtTheirPoints)
{
    MakeBar<GenericProgressBar>({100, 50, 50, 25});
    bar->InitSlider(0, 0, 0);
    EXPECT_EQ(Places(), "100 200 400 ");
    bar->SetProgression(49);
    EXPECT_EQ(Told(), "rest 0 25>50 rest 0.49 ") << "a fast fill reports all, a nearly reached one not yet";
    bar->SetProgression(49.2F);
    EXPECT_EQ(Told(), "50>100 rest 0.492 ");
    bar->AddNewCheckpoint(Checkpoints({75})[0]);
    EXPECT_EQ(Places(), "100 200 400 300 ");
    bar->AddProgression(0.6F, Type::Strict);
    EXPECT_EQ(Told(), "75>100 100>-1 rest 1 ");
    EXPECT_NEAR(bar->CurrentProgressionValue(), 109.2, 0.01);
    bar->SetCheckpoints({});
    EXPECT_EQ(Places(), "");
}

TEST_F(ProgressBarTest, CheckpointsStandAtEqualDistances)
{
    MakeBar<StaticPlacementProgressBar>({100, 300, 400, 1000});
    bar->InitSlider(0, 0, 0);
    EXPECT_EQ(Places(), "100 200 300 400 ");
    EXPECT_EQ(bar->CurrentProgressionValue(), 0);
    for (const auto& [points, value] :
         {std::pair(50.F, 0.125F), {100.F, 0.25F}, {200.F, 0.375F}, {400.F, 0.75F}, {5000.F, 1.F}}) {
        bar->SetProgression(points);
        EXPECT_FLOAT_EQ(slider->Value(), value) << points;
    }
    EXPECT_EQ(Told(),
              "rest 0 rest 0.125 100>300 rest 0.25 rest 0.375 300>400 400>1000 rest 0.75 1000>-1 rest 1 ");

    // One that costs nothing is reached at once.
    bar->SetCheckpoints(Checkpoints({0, 100}));
    slider->SetSilently(0);
    bar->InitSlider(0, 0, 0);
    EXPECT_EQ(Told(), "0>100 rest 0.5 ");
}

TEST_F(ProgressBarTest, FillsInTimeAndIsNeverStuck)
{
    MakeBar<GenericProgressBar>({100});
    bar->InitSlider(0, 0, 0.5F);
    world.Run(0.5);
    EXPECT_EQ(Told(), "rest 0 ") << "also when nothing moves";
    bar->AddProgression(80);
    world.Run(0.25);
    EXPECT_NEAR(slider->Value(), 0.4, 0.02);
    bar->AddProgression(-40); // in place of the first
    world.Run(0.25);
    EXPECT_EQ(Told(), "");
    world.Run(0.25);
    EXPECT_EQ(Told(), "rest 0.4 ");

    // A bar that is hidden during its animation is at the end when it is shown again.
    bar->SetProgression(90);
    world.Run(0.1);
    slider->Object()->SetActive(false);
    world.Run(1);
    slider->Object()->SetActive(true);
    EXPECT_FLOAT_EQ(slider->Value(), 0.9F);
    slider->Object()->SetActive(false);
    bar->ResetBar(true);
    EXPECT_EQ(slider->Value(), 0);
}

}
