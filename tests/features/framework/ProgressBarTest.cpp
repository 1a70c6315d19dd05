/*
 * Checks where a ProgressBar puts its fill for a given value and that a new value ends a running
 * animation. The bar shows progress by moving a fill of its own size, 400 by 40.
 */
#include "features/framework/views/ProgressBar.h"

#include "engine/WorldTest.h"
#include "support/ReadTemplate.h"

namespace features {

namespace {

class ProgressBarTest : public WorldTest {
protected:
    Ref<ProgressBar> Make(const std::string& fields)
    {
        const std::string xml = R"(<object name="Bar" size="400 40"><ProgressBar progressBar="Fill" )" +
                                fields + R"(/><object name="Fill" size="400 40"/></object>)";
        return ReadTemplate(xml.c_str())->Make()->Get<ProgressBar>();
    }
    static Vector3 FillOf(const Ref<ProgressBar>& bar) { return bar->Object()->Child(0)->LocalPosition(); }
};

TEST_F(ProgressBarTest, SlidesTheFillOutOfItsMask)
{
    // Holds the fields, the value and the fill's x and y. A value of 0.25 leaves three quarters
    // outside: -400 * 0.75 = -300. The range from -2 to 3 gives -2 + 5 * 0.5 = 0.5.
    const std::tuple<const char*, float, float, float> cases[] = {
        {"", 0, -400, 0},
        {"", 0.25F, -300, 0},
        {"", 1, 0, 0},
        {"", 1.5F, 0, 0},
        {R"(rightToLeft="true")", 0.25F, 300, 0},
        {R"(reverseProgress="true")", 0.25F, -100, 0},
        {R"(vertical="true")", 0.5F, 0, -20},
        {R"(minPosValue="-2" maxPosValue="3")", 0.5F, 0.5F, 0},
    };
    for (const auto& [fields, value, x, y] : cases) {
        const auto bar = Make(fields);
        bar->SetValue(value);
        EXPECT_EQ(FillOf(bar).Flat(), (Vector2{x, y})) << fields << " " << value;
    }
}

TEST_F(ProgressBarTest, TheNewestValueWins)
{
    const auto bar = Make("");
    const motion::Tween first = bar->SetValueAnimated(1, 1, 0.5F);
    // The animation starts from 0.5, its third argument, and places the fill there before any time
    // passes.
    EXPECT_EQ(FillOf(bar).x, -200);
    m_world.Run(0.5);
    bar->SetValue(0.25F);
    m_world.Run(1);
    EXPECT_FALSE(first.IsRunning());
    EXPECT_EQ(FillOf(bar).x, -300);
}

}

}
