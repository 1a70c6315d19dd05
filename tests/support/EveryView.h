#pragma once

#include "support/Scenario.h"

#include "app/driver/ViewStage.h"
#include "common/popups/PopupBase.h"
#include "engine/content/Assets.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/LabelChecks.h"

// Opens a shipped view at 16:9 and 4:3, and expects that everything it names exists and that its labels fit.
//
//     TEST_P(EveryView, IsSoundAndReadable) { Check(); }
//     INSTANTIATE_TEST_SUITE_P(, EveryView, testing::ValuesIn(EveryView::Names()), TestName);
class EveryView : public testing::TestWithParam<std::string> {
public:
    // The views that the program can open, or those of the dormant classes.
    static std::vector<std::string> Names(bool areDormant = false)
    {
        engine::content::SetAssetsFolder(assetsFolder);
        std::vector<std::string> names = app::ViewStage::AllNames();
        std::erase_if(names,
                      [=](const std::string& name) { return name.starts_with("dormant/") != areDormant; });
        return names;
    }

protected:
    static void TearDownTestSuite() { s_game.reset(); }

    void Check()
    {
        if (s_game && ProblemsOf(GetParam(), *s_game).empty())
            return;
        // An earlier view may be to blame, so only a fresh game decides.
        s_game.reset();
        engine::Template::ReleaseUnused(); // A template reports its errors only when it is read.
        s_game.emplace("EveryView." + GetParam());
        s_game->Start({.scene = ""});
        for (const std::string& problem : ProblemsOf(GetParam(), *s_game))
            ADD_FAILURE() << problem;
    }

private:
    // Unknown classes, fields, paths, operations and art are errors on the console, and so among the
    // problems.
    static std::vector<std::string> ProblemsOf(const std::string& name, app::Driver& game)
    {
        try {
            engine::Screen::SetWindow(1600, 900);
            const auto view = game.OpenView(name);
            const auto popup = view ? view->Get<common::PopupBase>() : nullptr;
            if (popup)
                game.Run(0.6);
            game.CheckLabels("at 16:9");
            engine::Screen::SetWindow(1024, 768);
            game.Run(2 * engine::Clock::step);
            game.CheckLabels("at 4:3");
            std::vector<std::string> problems = game.TakeProblems();
            if (view)
                CheckNames(*view, game, problems);

            const auto isClosed = [&] { return !popup || popup->IsClosing(); };
            if (!isClosed() && game.IsVisible("CloseButton")) {
                game.Click("CloseButton", 3);
                game.WaitUntil(isClosed, "the close button to close the popup", 3);
            }
            engine::Destroy(view);
            game.Run(engine::Clock::step);
            std::ranges::copy(game.TakeProblems(), std::back_inserter(problems));
            return problems;
        } catch (const app::DriverFailure& failure) {
            auto problems = game.TakeProblems();
            problems.push_back(failure.what());
            return problems;
        }
    }

    // Names of players may be cut, but they must stay clear of everything around them.
    static void CheckNames(const engine::SceneObject& view, app::Driver& game,
                           std::vector<std::string>& problems)
    {
        using enum engine::ui::LabelCheck;
        for (const auto& label : view.GetAllBelow<engine::ui::LabelBase>())
            if (label->Object()->Name() == "Name" || label->Object()->Parent()->Name() == "Name")
                label->SetText(std::string(20, 'W'));
        game.Run(2 * engine::Clock::step);
        for (const engine::ui::LabelFault& fault : engine::ui::CheckLabels())
            if (fault.check == Box || fault.check == Size || fault.check == Overlap)
                problems.push_back("with the widest name: label " + fault.description);
    }

    // The views share one game, because a start costs far more than a view.
    static inline std::optional<TestDriver> s_game;
};

inline std::string TestName(const testing::TestParamInfo<std::string>& info)
{
    std::string name = info.param;
    std::ranges::replace_if(name, [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    return name;
}
