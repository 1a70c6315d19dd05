/*
 * Opens the views and scenes one by one as separate tests, and measures whether the numbers on two
 * kinds of disc can be read in each of their states. The measurement takes a pixel from the
 * painted frame and compares it with the label's colour.
 */
#include "support/EveryView.h"

#include "engine/motion/Animator.h"
#include "engine/ui/ScenePainter.h"

namespace {

TEST_P(EveryView, IsSoundAndReadable)
{
    Check();
}

class EveryScene : public Scenario, public testing::WithParamInterface<std::string> {};

TEST_P(EveryScene, CanBeFilled)
{
    // Nothing is expected here beyond getting through the start and one second of play.
    m_game.Start({.scene = GetParam()});
    m_game.Run(1);
}

std::vector<std::string> SceneNames()
{
    // The names are needed while the tests are being registered, before a fixture could have set
    // the folder.
    engine::content::SetAssetsFolder(assetsFolder);
    return engine::content::ListAssets("scenes", ".xml");
}

// Gives 1 for equal colours and 21 for black on white: (1 + 0.05) / (0 + 0.05). The order of the
// two colours does not matter.
double Contrast(const engine::Colour& one, const engine::Colour& other)
{
    const auto linear = [](double part) {
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    const auto brightness = [&](const engine::Colour& colour) {
        return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b) + 0.05;
    };
    // Given a list, minmax returns values. Given two temporaries as arguments, it would return
    // references that are dead after this line.
    const auto [dark, light] = std::minmax({brightness(one), brightness(other)});
    return light / dark;
}

// Text on brass is dark, and a disc turns to brass when the player has reached its step.
TEST(Numbers, StandOutFromTheirDiscsInEachState)
{
    struct Number {
        const char* view;
        const char* animator;
        const char* label;
        std::vector<std::string> states;
    };
    TestDriver game("Numbers");
    game.Start({.scene = ""});
    for (const auto& [view, animator, path, states] :
         std::vector<Number>{{"battlePass/Step", "Milestone", "Milestone/Text", {"ahead", "next", "past"}},
                             {"picker/RoutePoint", "", "Number", {"unreached", "current", "completed"}}}) {
        const auto step = game.OpenView(view);
        const auto label = step->Need<engine::ui::LabelBase>(path);
        // Without its text the label leaves the disc bare, so the pixel at its centre shows the
        // disc and not a digit.
        label->SetText("");
        for (const std::string& state : states) {
            step->Need<engine::motion::Animator>(animator)->Play(state);
            game.Run(0.1);
            const engine::Vector2 centre = engine::Screen::BoundsOf(*label->Object()).Centre();
            const auto frame = engine::ui::ScenePainter::Instance()->Read();
            const float scale = float(frame.height) / engine::Screen::Size().y;
            // The frame's rows run opposite to the screen's y: in a frame 270 high, y = 0 is read
            // from row 269.
            const uint8_t* disc = frame.At(int(centre.x * scale), frame.height - 1 - int(centre.y * scale));
            EXPECT_GT(Contrast(label->GetColour(),
                               {float(disc[0]) / 255, float(disc[1]) / 255, float(disc[2]) / 255}),
                      4)
                << view << ", " << state;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, EveryView, testing::ValuesIn(EveryView::Names()), TestName);
INSTANTIATE_TEST_SUITE_P(, EveryScene, testing::ValuesIn(SceneNames()), TestName);

}
