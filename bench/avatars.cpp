// What the avatar editor costs: its longest frame while it opens or changes the category (goal: under 16 ms
// with warm caches), and a frame while it scrolls (goal: under 1 ms for the engine).
// SDL_VIDEODRIVER=offscreen runs it without a display.
#include "app/driver/Driver.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "common/popups/PopupManager.h"
#include "engine/content/Assets.h"
#include "engine/scene/World.h"
#include "engine/ui/ScenePainter.h"
#include "engine/ui/ScrollView.h"

#include <benchmark/benchmark.h>

using namespace cardGames;

namespace {

using ItemType = MAvatarTypes::ItemType;

struct Session {
    Session()
    {
        engine::content::SetAssetsFolder(ASSETS);
        engine::content::SetMadeAssetsFolder(MADE_ASSETS);
        game.Start({.level = 30});
        game.Wait("Lobby Canvas");
        game.WaitGone("WelcomeOverlay");
        Open();
        for (const ItemType type : {ItemType::Hair, ItemType::Face}) {
            Select(type);
            game.Run(1);
            ui::ScenePainter::Instance()->Read();
        }
    }

    static void Open()
    {
        PopupManager::Instance()->Show<AvatarCreationPopup>(PopupManager::AddMode::ShowAndRemove);
    }
    static void Select(ItemType type) { engine::FindFirst<AvatarCreationPopup>()->OnSelectCategory(type); }

    // Runs the action as part of the first of forty frames, and returns the seconds of the longest.
    static double LongestFrame(const std::function<void()>& action)
    {
        std::chrono::duration<double> longest{};
        for (int frame = 0; frame < 40; ++frame) {
            const auto begin = std::chrono::steady_clock::now();
            if (frame == 0)
                action();
            engine::World::Current().Step();
            longest = std::max<decltype(longest)>(longest, std::chrono::steady_clock::now() - begin);
        }
        return longest.count();
    }

    app::Driver game{{.width = 1920, .height = 1080}};
};

void LongestFrameOfOpening(benchmark::State& state, ItemType type)
{
    Session session;
    for (auto _ : state) {
        PopupManager::Instance()->RemoveAllPopups();
        session.game.Run(1);
        const double opening = Session::LongestFrame(Session::Open);
        state.SetIterationTime(
            type == ItemType::Body ? opening : Session::LongestFrame([&] { Session::Select(type); }));
    }
}
BENCHMARK_CAPTURE(LongestFrameOfOpening, editor, ItemType::Body)
    ->UseManualTime()
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LongestFrameOfOpening, faces, ItemType::Face)
    ->UseManualTime()
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LongestFrameOfOpening, hair, ItemType::Hair)
    ->UseManualTime()
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);

// With drawing, the time includes that of the graphics driver on this thread.
void FrameWhileScrolling(benchmark::State& state, bool draws)
{
    Session session;
    Session::Select(ItemType::Hair);
    session.game.Run(1);
    const auto list = session.game.Find("ACContent/List")->Get<ui::ScrollView>();
    int frame = 0;
    for (auto _ : state) {
        list->SetVerticalPosition(float(frame++ % 60) / 60);
        engine::World::Current().Step();
        if (draws)
            ui::ScenePainter::Instance()->Draw();
    }
}
BENCHMARK_CAPTURE(FrameWhileScrolling, stepped, false)->Iterations(600)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameWhileScrolling, drawn, true)->Iterations(600)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
