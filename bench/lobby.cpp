// What the lobby costs: a frame while the player swipes (goal: under 1 ms for the engine), building its
// rooms, and its memory at rest (goal: under 100 MB more than an empty scene).
#include "TimedFrames.h"
#include "app/driver/Driver.h"
#include "engine/content/Assets.h"
#include "engine/data/Format.h"
#include "engine/scene/World.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScenePainter.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/lobby/rooms/StepSwipe.h"

#include <benchmark/benchmark.h>

#include <fstream>
#include <malloc.h>
#include <unistd.h>

using namespace engine;

namespace {

constexpr int rooms = 7;
constexpr int framesPerSwipe = 30;

struct Session {
    Session()
    {
        content::SetAssetsFolder(ASSETS);
        content::SetMadeAssetsFolder(MADE_ASSETS);
        DrawFrames(game);
    }

    void EnterLobby()
    {
        game.Start();
        game.Wait("Lobby Canvas");
        game.WaitGone("WelcomeOverlay");
        game.Run(2);
        ui::ScenePainter::Instance()->Read();
    }

    // Gives one frame's input of a pointer that swipes through all rooms and back, for ever.
    void Swipe()
    {
        const int phase = frame++ % framesPerSwipe;
        const Vector2 pointer{1100 + direction * 40 * float(phase), 500};
        if (phase == 0) {
            const int room = rummy::StepSwipe::Instance()->CurrentWorld();
            direction = room == 0 ? -1 : room == rooms - 1 ? 1 : direction;
            ui::Input::Instance()->Press(pointer);
        } else if (phase < 10) {
            ui::Input::Instance()->MoveTo(pointer);
        } else if (phase == 10) {
            ui::Input::Instance()->Release();
        }
    }

    // Each room's art is rasterised when it is first seen.
    void VisitAllRooms()
    {
        for (int i = 0; i < 2 * rooms * framesPerSwipe; ++i) {
            Swipe();
            World::Current().Step();
            ui::ScenePainter::Instance()->Draw();
            drawCalls::FinishFrame();
        }
    }

    app::Driver game{{.width = 1920, .height = 1080, .artCache = MADE_ASSETS "/../art"}};
    int frame = 0;
    float direction = -1;
};

double ResidentMegabytes()
{
    double pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return resident * double(getpagesize()) / (1 << 20);
}

double HeapMegabytes()
{
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

// It comes first, before another benchmark has grown the heap. Both figures include the server, and without
// a graphics card the textures. The resident one also counts freed memory that the allocator has kept.
void MemoryAtRest(benchmark::State& state)
{
    const auto [emptyResident, emptyHeap] = [] {
        Session session;
        session.game.Start({.scene = ""});
        session.game.Run(1);
        ui::ScenePainter::Instance()->Read();
        return std::pair(ResidentMegabytes(), HeapMegabytes());
    }();
    Session session;
    for (auto _ : state)
        session.EnterLobby();
    state.counters["residentOverEmptyScene_MB"] = ResidentMegabytes() - emptyResident;
    state.counters["heapOverEmptyScene_MB"] = HeapMegabytes() - emptyHeap;
}
BENCHMARK(MemoryAtRest)->Iterations(1)->Unit(benchmark::kMillisecond);

// Growth from the first visit of all rooms to the second would be a leak.
void MemoryAfterAllRooms(benchmark::State& state)
{
    Session session;
    session.EnterLobby();
    const double before = ResidentMegabytes();
    int visit = 0;
    for (auto _ : state) {
        session.VisitAllRooms();
        state.counters[data::Format("growthAfterVisit{0}_MB", ++visit)] = ResidentMegabytes() - before;
    }
}
BENCHMARK(MemoryAfterAllRooms)->Iterations(2)->Unit(benchmark::kMillisecond);

void FrameWhileSwiping(benchmark::State& state)
{
    Session session;
    session.EnterLobby();
    TimedFrames frames(state);
    session.VisitAllRooms();
    for (auto _ : state) {
        session.Swipe();
        frames.Run();
    }
}
BENCHMARK(FrameWhileSwiping)->Iterations(720)->Unit(benchmark::kMicrosecond);

void DrawingOverLibrary(benchmark::State& state)
{
    Session session;
    session.EnterLobby();
    CompareWithLibrary(state);
}
BENCHMARK(DrawingOverLibrary)->Iterations(200)->Unit(benchmark::kMicrosecond);

void PopulateRooms(benchmark::State& state)
{
    Session session;
    session.EnterLobby();
    for (auto _ : state) {
        rummy::LobbyMainPanelView::Instance()->PopulateRooms();
        World::Current().Step();
    }
}
BENCHMARK(PopulateRooms)->Iterations(50)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
