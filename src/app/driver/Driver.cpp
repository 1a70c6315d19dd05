/*
 * Runs the whole game and a local server in one process, on one clock that moves when the driver
 * steps it. Step is the centre: it advances the server, gives the game its frame and settles the
 * traffic between them. Gestures, waits and checks are built on it. Await repeats an attempt,
 * stepping in between, until it reports no obstacle or the limit is over, and Fail then leaves a
 * picture and a report. Start prepares the data and launches; Stop and Restart end a run but keep
 * the server and the data for the next launch.
 */
#include "app/driver/Driver.h"

#include "app/Game.h"
#include "app/Pacer.h"
#include "app/driver/Installation.h"
#include "app/driver/ViewStage.h"
#include "common/services/ExperimentsManager.h"
#include "engine/core/Console.h"
#include "engine/data/Collections.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Random.h"
#include "engine/net/Lockstep.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelChecks.h"
#include "engine/ui/ScrollView.h"
#include "server/LocalServer.h"

#include <fstream>

namespace app {

using namespace engine::aliases;
using engine::Screen;
using engine::data::Join;
using engine::data::Preferences;
using engine::net::Lockstep;
using engine::render::WindowEvent;
using ui::Input;
namespace console = engine::console;

namespace {

constexpr int64_t startTime = 1'767'355'200; // noon of Friday, 2 January 2026, UTC
// Start gives this id both to the server's account and to the saved preferences, so that the two
// belong together.
constexpr const char* deviceId = "driven-device";
// Await compares an obstacle with this text to recognise a path without a match, so attempts have
// to return it unchanged.
constexpr const char* noMatch = "nothing matches";
// A state that lasts for fewer steps than this can come and go between two attempts unnoticed.
constexpr int framesBetweenAttempts = 6;
constexpr double timeBetweenClicks = Input::doubleClickTime + 0.05; // so that two clicks stay two

// The local server on the driver's thread and clock.
class SteppedServer final : public Lockstep::Server {
public:
    explicit SteppedServer(uint64_t seed)
        : server({.clock = server::Clock::Manual(startTime), .seed = seed, .ownThread = false})
    {
    }

    void Advance(double seconds)
    {
        // The sum is rounded, not each step, so that the two clocks never drift apart.
        const int64_t before = std::llround(m_elapsed * 1e6);
        // Three steps of 0.4 microseconds pass on 0, 1 and 0, which is 1 for the sum of 1.2.
        // Rounded one by one, they would pass on nothing.
        m_elapsed += seconds;
        server.Advance(std::chrono::microseconds(std::llround(m_elapsed * 1e6) - before));
    }
    double Elapsed() const { return m_elapsed; }
    int64_t UnixMilliseconds() const { return startTime * 1000 + std::llround(m_elapsed * 1e3); }

    bool Serve() override { return server.Serve(); }
    int HeldRequests() const override { return server.Traffic().heldRequests; }
    std::optional<Connection> ConnectionFrom(int clientPort) const override
    {
        for (const auto& socket : server.Traffic().sockets)
            if (socket.peerPort == clientPort)
                return Connection{socket.framesReceived, socket.framesSent};
        return std::nullopt;
    }

    server::LocalServer server;

private:
    double m_elapsed = 0;
};

// Keeps the console's lines, and sorts its errors into expected and unexpected ones.
class ConsoleWatch {
public:
    // The sink holds a pointer to this object, so the object must stay where it is, and the
    // destructor takes the sink away again.
    ConsoleWatch()
    {
        console::SetSink([this](console::Level level, const std::string& line) {
            log += Format("{0:0.00} {1}{2}\n", Clock::RealNow(),
                          level == console::Level::Error ? "ERROR " : "", line);
            if (level == console::Level::Error)
                errors.push_back(line);
        });
    }
    ~ConsoleWatch() { console::SetSink({}); }

    // An error is a problem unless it contains an expected or an ignored part, and the same text
    // is reported once. An expected part that no error contains is a problem too, whereas an
    // ignored part may stay away.
    std::vector<std::string> Problems() const
    {
        std::vector<std::string> problems;
        const auto contains = [](const std::string& line, const std::string& part) {
            return line.find(part) != line.npos;
        };
        for (const std::string& error : errors) {
            const auto isIn = std::bind_front(contains, error);
            const std::string problem = "error on the console: " + error;
            if (std::ranges::none_of(expected, isIn) && std::ranges::none_of(ignored, isIn) &&
                std::ranges::find(problems, problem) == problems.end())
                problems.push_back(problem);
        }
        for (const std::string& part : expected)
            if (std::ranges::none_of(errors, [&](const std::string& error) { return contains(error, part); }))
                problems.push_back("an expected error did not come: " + part);
        return problems;
    }

    std::string log;
    std::vector<std::string> errors;
    std::vector<std::string> expected;
    std::vector<std::string> ignored;
};

Objects FindInSight(const std::string& path)
{
    Objects found = FindObjects(path);
    std::erase_if(found, [](const ObjectRef& object) { return !IsInSight(*object); });
    return found;
}

// Copies that are out of sight count only if there is no other.
Objects FindCandidates(const std::string& path)
{
    const Objects found = FindObjects(path);
    Objects inSight = found;
    std::erase_if(inSight, [](const ObjectRef& object) { return !IsInSight(*object); });
    return inSight.empty() ? found : inSight;
}

// Returns an empty text if there is exactly one match.
std::string WhyNotOne(const Objects& found)
{
    if (found.size() == 1)
        return "";
    if (found.empty())
        return noMatch;
    std::vector<std::string> paths;
    // The message gives the full number but names four paths at most.
    for (const ObjectRef& object : std::span(found).first(std::min<size_t>(found.size(), 4)))
        paths.push_back(ui::PathOf(*object));
    return Format("{0} objects match, among them {1}", found.size(), Join(paths, ", "));
}

// A player does not mean the copies that lie beneath a popup.
Reach ReachForOne(const std::string& path, ObjectRef& target)
{
    // Of two candidates of which one lies beneath a popup, the other becomes the target. If
    // several can be reached, the obstacle names them. If none can, the obstacle of the last
    // candidate is returned, and target keeps its former value.
    const Objects found = FindCandidates(path);
    Objects reachable;
    Reach reach;
    for (const ObjectRef& object : found) {
        const Reach each = ReachFor(object);
        if (each.point)
            reachable.push_back(target = object);
        // An obstacle found later must not replace a point found earlier.
        if (each.point || !reach.point)
            reach = each;
    }
    if (reachable.size() > 1 || found.empty())
        return {.obstacle = WhyNotOne(reachable)};
    return reach;
}

}

// How long each frame lasts. A display is never quite even, and a race between a countdown and an answer
// shows only then. Two frames together take exactly two steps.
class UnevenFrames {
public:
    explicit UnevenFrames(uint64_t seed) : m_random(seed) {}

    double NextLength()
    {
        // If 0.3 is drawn, this frame lasts 1.3 steps and the next 0.7, which brings m_ahead back
        // to 0. A frame thus lasts between 0.6 and 1.4 steps.
        const double before = std::exchange(m_ahead, m_ahead == 0 ? m_random.Between(-0.4F, 0.4F) : 0);
        return (1 + m_ahead - before) * Clock::step;
    }

private:
    engine::data::Random m_random;
    double m_ahead = 0; // in steps
};

// What one driver keeps across launches, with the present game. The order matters: options come
// before the members seeded from them, and network before the lockstep that is built on it. The
// game is last, so it is destroyed first, while the server and the console's sink still exist.
struct Driver::Parts {
    explicit Parts(Options chosen)
        : options(std::move(chosen)), network(options.seed), lockstep(network), frames(options.seed)
    {
    }

    Options options;
    ConsoleWatch console;
    Installation installation;
    SteppedServer network;
    Lockstep lockstep;
    UnevenFrames frames;
    std::optional<Pacer> pacer; // since frames take longer than a step
    double frameLength = 0;
    double inFrame = 0; // seconds of the present frame that have passed
    Setup setup;
    std::vector<std::string> openedAddresses;
    std::vector<std::string> problems;
    int launches = 0;
    // With lastClickTime, this lets PointOn keep two clicks on the same object apart.
    ObjectRef lastClicked;
    double lastClickTime = 0;
    FrameWrapper wrapFrame = [](const std::function<void()>& step) { step(); };
    // Empty before the first launch and after Stop.
    std::optional<Game> game;
};

Driver::Driver(Options options) : m_parts(std::make_unique<Parts>(std::move(options))) {}

// Defined here, where Parts is complete, because the unique_ptr needs the full type to delete it.
Driver::~Driver() = default;

// --- the program

void Driver::Start(Setup setup)
{
    if (m_parts->launches > 0)
        throw DriverFailure("Start: the game was started before; use Restart");
    m_parts->setup = setup;
    // The folder has to be set before the preferences below are written, since Launch reads them
    // again from there.
    engine::data::SetDataFolder(m_parts->installation.DataFolder());
    if (!setup.features.empty())
        Server().RunFeatures(setup.features);
    if (!setup.campaigns.empty())
        Server().RunCampaigns(setup.campaigns);
    // A returning player needs two things that agree: an account on the server, and a history on
    // the device.
    if (!setup.isNew) {
        Server().CreateAccount(deviceId, {.level = setup.level,
                                          .coins = setup.coins,
                                          .gems = setup.gems,
                                          .ginGames = setup.games,
                                          .contractGames = setup.games,
                                          .isTester = setup.isTester,
                                          .hasSeenIntroductions = !setup.seesIntroductions});
        // This goes into the kept copy, which Launch reads, and not into the parameter.
        if (!setup.seesIntroductions)
            m_parts->setup.settings.emplace("isAllFTUEDisabled", true);
        Preferences history("preferences.json");
        history.Set("firstUseOnDevice", 1);
        history.Set("LoaderTracking_seen_lobby", 1);
        history.Set("device_id", deviceId);
        history.Save();
    }
    Launch();
}

void Driver::Launch()
{
    Parts& parts = *m_parts;
    Preferences::Instance() = Preferences("preferences.json");
    // Every launch gets its own seed, but a repeatable one: with seed 7 the first launch uses 7,
    // and the one after a restart 8.
    engine::data::Random::Shared() = engine::data::Random(parts.options.seed + uint64_t(parts.launches++));
    // A view is opened after the first step instead of a scene, so the scene's name stays empty
    // then.
    const app::Options options{.scene = parts.setup.view.empty() ? parts.setup.scene : "",
                               .width = parts.options.width,
                               .height = parts.options.height,
                               .config =
                                   parts.installation.Configure(Server().Deployment(), parts.setup.settings),
                               .data = parts.installation.DataFolder(),
                               .link = parts.setup.link,
                               .testAccounts = parts.setup.testAccounts,
                               .testers = parts.setup.testTools};
    parts.game.emplace(options, Game::Driven{.unixMilliseconds = parts.network.UnixMilliseconds(),
                                             .artCache = parts.options.artCache,
                                             .opener = [&parts](const std::string& address) {
                                                 // The address is noted for OpenedAddresses, and the
                                                 // game is told that opening it has worked.
                                                 parts.openedAddresses.push_back(address);
                                                 return true;
                                             }});
    for (const auto& [id, group] : parts.setup.experiments) {
        common::ExperimentsManager::Instance()->OverrideValue(id, group); // until the login tells it
        Server().SetExperiment(id, group);
    }
    Step();
    if (!parts.setup.view.empty())
        OpenView(parts.setup.view);
}

void Driver::Restart(Exit exit)
{
    // Stop does nothing without a game, so Restart also works after a Stop.
    Stop(exit);
    Launch();
}

void Driver::Stop(Exit exit)
{
    Parts& parts = *m_parts;
    if (!parts.game)
        return;
    if (exit == Exit::Quit) {
        engine::World::Current().Quit();
        // The traffic is settled before the game is destroyed and once more after it, so that what
        // quitting sends can still be handled.
        parts.lockstep.Settle();
        parts.game.reset();
        parts.lockstep.Settle();
    } else {
        // Destructors have to run here, but neither the server nor the disk learns what they do.
        parts.lockstep.Cut();
        parts.installation.DiscardWritesOf([&] { parts.game.reset(); });
        parts.lockstep.Cut();
    }
    parts.installation.DateNewFiles(parts.network.UnixMilliseconds() / 1000);
}

bool Driver::IsRunning() const
{
    // A game that is quitting still exists, but counts as no longer running.
    return m_parts->game && !engine::World::Current().IsQuitting();
}

bool Driver::HasFrames() const
{
    return IsRunning() && !m_parts->game->IsInBackground();
}

Setup& Driver::CurrentSetup()
{
    return m_parts->setup;
}

void Driver::Minimise()
{
    Notify(WindowEvent::Kind::Minimised);
    Step();
}

void Driver::Restore()
{
    Notify(WindowEvent::Kind::Restored);
    Step();
}

void Driver::Notify(WindowEvent::Kind kind)
{
    WindowEvent event;
    event.kind = kind;
    if (m_parts->game)
        m_parts->game->Take({&event, 1});
}

ObjectRef Driver::OpenView(const std::string& name)
{
    // Without a stage the wait below ends at once, and the result is null.
    const auto stage = ViewStage::Open(name);
    Step();
    WaitUntil([&] { return !stage || !stage->IsLoading(); }, "the bundle of " + name);
    return stage ? stage->View() : nullptr;
}

server::LocalServer& Driver::Server()
{
    return m_parts->network.server;
}

const std::vector<std::string>& Driver::OpenedAddresses() const
{
    return m_parts->openedAddresses;
}

// --- time

void Driver::Step()
{
    Parts& parts = *m_parts;
    const double length = parts.frames.NextLength();
    // The server's clock goes first, so the game's frame meets a server that has reached the same
    // time.
    parts.network.Advance(length);
    if (HasFrames() && !parts.pacer)
        parts.wrapFrame([&parts, length] { parts.game->Step(length); });
    else
        Clock::PassReal(length);
    // With a pacer, steps add up until a frame is full. Half a step of tolerance allows for their
    // uneven lengths: a frame of three steps ends after 0.6 + 1.4 + 0.6 = 2.6, since that is more
    // than 2.5. HasFrames is asked again before each of the pacer's steps, because the one before
    // may have ended the game or sent it to the background.
    if (HasFrames() && parts.pacer && (parts.inFrame += length) > parts.frameLength - Clock::step / 2)
        for (int steps = parts.pacer->StepsAfter(std::exchange(parts.inFrame, 0)); steps > 0 && HasFrames();
             --steps)
            parts.wrapFrame([&parts] { parts.game->Step(0); });
    parts.lockstep.Settle();
}

void Driver::DrawEvery(double seconds)
{
    if (!m_parts->pacer)
        m_parts->pacer.emplace();
    // A later call keeps the pacer and changes the length; the frame under way begins anew.
    m_parts->frameLength = seconds;
    m_parts->inFrame = 0;
}

void Driver::Run(double seconds)
{
    // Rounds to whole steps. A negative time or one below half a step does nothing, which PointOn
    // relies on.
    for (auto frames = std::llround(seconds / Clock::step); frames > 0; --frames)
        Step();
}

void Driver::Skip(double seconds)
{
    // The time passes in one leap, without frames for the game in between. The step at the end is
    // the first in which the game can react.
    m_parts->network.Advance(seconds);
    Clock::PassReal(seconds);
    m_parts->lockstep.Settle();
    Step();
}

void Driver::Sleep(double seconds, const std::function<void()>& meanwhile)
{
    // Needs a game. It hears of the sleep before the clocks move, and meanwhile runs after they
    // have moved but before the game's next step, so the game wakes to whatever it has changed.
    m_parts->game->PassSleep();
    m_parts->network.Advance(seconds);
    Clock::PassReal(seconds);
    m_parts->lockstep.Settle();
    if (meanwhile)
        meanwhile();
    Step();
}

void Driver::WrapFrames(FrameWrapper wrapper)
{
    // The wrapper has to call the function it is given, because that call is what steps the game.
    m_parts->wrapFrame = std::move(wrapper);
}

// --- input

Vector2 Driver::PointOn(const Path& path, double limit)
{
    ObjectRef target;
    Reach reach;
    const auto attempt = [&]() -> std::string {
        reach = ReachForOne(path.text, target);
        return Input::Instance()->TakesPresses() ? reach.obstacle : "the screen has just changed";
    };
    // The first attempt finds the target, which then comes to rest. Both that and the pause
    // between clicks take steps in which it may move or be covered, so the second attempt finds
    // the point anew.
    Await(path, "cannot press", limit, attempt);
    AwaitRest(target);
    // If the last click is long past, the difference is negative and Run takes no step.
    if (target == m_parts->lastClicked)
        Run(m_parts->lastClickTime + timeBetweenClicks - m_parts->network.Elapsed());
    Await(path, "cannot press", limit, attempt);
    m_parts->lastClicked = target;
    m_parts->lastClickTime = m_parts->network.Elapsed();
    return *reach.point;
}

// A player lets a popup arrive before pressing its button. Something that never rests is pressed anyway.
void Driver::AwaitRest(const ObjectRef& object)
{
    constexpr int mostFrames = 45;
    constexpr int framesAtRest = 4;
    Rect before = Screen::BoundsOf(*object);
    for (int frame = 0, still = 0; frame < mostFrames && still < framesAtRest; ++frame) {
        Step();
        // The step may have destroyed the object.
        if (!object)
            return;
        const Rect now = Screen::BoundsOf(*object);
        // The exchange returns the bounds of the frame before, so one movement sets the count back
        // to 0.
        still = std::exchange(before, now) == now ? still + 1 : 0;
    }
}

Vector2 Driver::MiddleOf(const Path& path)
{
    return ui::Spot(Find(path)).screen;
}

void Driver::Press(Vector2 point)
{
    Input::Instance()->Press(point);
    Step();
}

void Driver::MoveTo(Vector2 point)
{
    Input::Instance()->MoveTo(point);
    Step();
}

void Driver::Release()
{
    Input::Instance()->Release();
    // Wheel sends the same event for this reason.
    Notify(WindowEvent::Kind::PointerLeft); // a resting pointer costs a hit test in every frame
    Step();
}

void Driver::Wheel(Vector2 point, float notches)
{
    Input::Instance()->TurnWheel(point, {0, notches});
    Notify(WindowEvent::Kind::PointerLeft);
    Step();
}

void Driver::Tap(Vector2 point)
{
    Press(point);
    Release();
}

void Driver::Click(const Path& path, double limit)
{
    Tap(PointOn(path, limit));
}

void Driver::DoubleClick(const Path& path)
{
    // The point is looked up once for both taps, since a second PointOn would wait until they no
    // longer made a double click.
    const Vector2 point = PointOn(path);
    Tap(point);
    Tap(point);
}

void Driver::Slide(Vector2 from, Vector2 to)
{
    constexpr int frames = 12;
    Press(from);
    // Twelve equal moves: a way of 120 units is covered in moves of 10, and the last one lands
    // exactly on the end.
    for (int frame = 1; frame <= frames; ++frame)
        MoveTo(from + (to - from) * (float(frame) / frames));
    Run(0.2); // what is dragged catches up, and a list is not thrown
    Release();
}

void Driver::Drag(const Path& from, const Path& to)
{
    const Vector2 start = PointOn(from);
    // The end is looked up after the start has come to rest. It has to be a single match, but need
    // not take presses.
    Slide(start, MiddleOf(to));
}

void Driver::Drag(const Path& from, Vector2 way)
{
    const Vector2 start = PointOn(from);
    Slide(start, start + way);
}

void Driver::ScrollTo(const Path& path)
{
    constexpr float unitsPerNotch = 400; // more than a notch moves, so that the list does not overshoot
    const ObjectRef target = Find(path);
    Await(path, "cannot scroll to", patience, [&]() -> std::string {
        if (!target)
            return "it has gone";
        // Goes outwards from the target, so that an inner list is turned before the one around it.
        // An attempt turns one list once and reports an obstacle, and Await then comes back to see
        // what that has done.
        for (auto above = target->Parent(); above; above = above->Parent()) {
            const Rect list = Screen::BoundsOf(*above);
            const Vector2 middle = Screen::BoundsOf(*target).Centre();
            if (!above->Get<ui::ScrollView>() || list.Contains(middle))
                continue;
            // Turning the wheel up shows what lies above, or to the left.
            const Vector2 way = middle - list.Centre();
            // A target 800 units above the centre gives 2 notches. One 800 to the right in a list
            // 1000 wide lies more than 500 off, so the horizontal way decides, with -2.
            Wheel(list.Centre(), (std::abs(way.x) > list.width / 2 ? -way.x : way.y) / unitsPerNotch);
            return ui::PathOf(*above) + " does not bring it into sight";
        }
        return "";
    });
    AwaitRest(target);
}

void Driver::Type(const std::string& letters)
{
    Input::Instance()->Type(letters);
    Step();
}

void Driver::Key(engine::render::Key key)
{
    Input::Instance()->PressKey(key);
    Step();
}

// --- waiting and reading

void Driver::Await(const Path& path, const std::string& action, double limit, const Attempt& attempt)
{
    // With a pacer, a gesture may fall into the middle of a frame. Trying before that frame is
    // drawn would judge the old screen.
    while (HasFrames() && m_parts->inFrame > 0)
        Step(); // The next frame shows what the last gesture has done.
    // The limit counts seconds of the driven clock, not of the real one.
    const double end = m_parts->network.Elapsed() + limit - Clock::slack;
    while (true) {
        std::string obstacle = m_parts->game ? attempt() : "the game is not running";
        if (obstacle.empty())
            return;
        // Checked after the attempt, so even a limit of 0 gets one try.
        if (m_parts->network.Elapsed() >= end) {
            if (obstacle == noMatch && !FindObjects(path.text, Among::All).empty())
                obstacle = "it is hidden";
            // WaitUntil passes no place in the source, so its messages begin without one.
            const std::string from =
                path.from.line() ? Format("{0}:{1}: ", path.from.file_name(), path.from.line()) : "";
            Fail(Format("{0}{1} {2} after {3} s: {4}", from, action, path.text, limit, obstacle));
        }
        for (int frame = 0; frame < framesBetweenAttempts; ++frame)
            Step();
    }
}

ObjectRef Driver::Wait(const Path& path, double limit)
{
    Objects found;
    Await(path, "cannot see", limit, [&]() -> std::string {
        found = FindCandidates(path.text);
        if (found.empty())
            return noMatch;
        // Candidates out of sight are returned when none is in sight, so looking at the first is
        // enough. Unlike Find, this accepts several matches and takes the first.
        return IsInSight(*found.front()) ? "" : "it is out of sight";
    });
    return found.front();
}

ObjectRef Driver::Wait(const Path& path, const std::string& text, double limit)
{
    ObjectRef match;
    Await(path, "cannot read \"" + text + "\" in", limit, [&]() -> std::string {
        std::vector<std::string> seen;
        for (const ObjectRef& object : FindInSight(path.text)) {
            // Set before the texts are compared, so on success it is the object whose text
            // matched.
            match = object;
            for (const std::string& each : TextsOf(*object)) {
                if (Matches(each, text))
                    return "";
                seen.push_back("\"" + each + "\"");
            }
        }
        return seen.empty() ? "no text is in sight there" : "it shows " + Join(seen, ", ");
    });
    return match;
}

void Driver::WaitGone(const Path& path, double limit)
{
    Await(path, "can still see", limit, [&] {
        const Objects found = FindInSight(path.text);
        return found.empty() ? "" : ui::PathOf(*found.front());
    });
}

void Driver::WaitUntil(const std::function<bool()>& condition, const std::string& what, double limit)
{
    Await({what, {}}, "still waiting for", limit,
          [&] { return condition() ? "" : "the condition is false"; });
}

ObjectRef Driver::Find(const Path& path)
{
    Objects found;
    // The attempt stores its matches in found, so the last one leaves exactly one object there.
    Await(path, "cannot find one", patience, [&] { return WhyNotOne(found = FindCandidates(path.text)); });
    return found.front();
}

std::string Driver::Text(const Path& path)
{
    return Join(TextsOf(*Find(path)), "\n");
}

bool Driver::IsVisible(const Path& path) const
{
    // Looks once, without waiting or stepping, as CanClick and Count do.
    return !FindInSight(path.text).empty();
}

bool Driver::CanClick(const Path& path) const
{
    ObjectRef target;
    return ReachForOne(path.text, target).point.has_value();
}

int Driver::Count(const Path& path) const
{
    // Counts copies that are out of sight too.
    return int(FindObjects(path.text).size());
}

std::string Driver::Dump() const
{
    return DescribeScreen();
}

// --- checks

std::string Driver::Save(const std::string& name)
{
    // The name may contain folders, which are created below.
    const auto file =
        std::filesystem::path(m_parts->options.screenshots) / (name.ends_with(".png") ? name : name + ".png");
    std::filesystem::create_directories(file.parent_path());
    engine::render::SavePng(m_parts->game->Screenshot(), file);
    return file;
}

void Driver::Screenshot(const std::string& name)
{
    // Save uses the game without asking for it, so this has to be checked first.
    if (!m_parts->game)
        Fail("cannot take the screenshot " + name + ": the game is not running");
    Save(name);
    CheckLabels(name);
}

void Driver::CheckLabels(const std::string& occasion)
{
    // Faulty labels do not end the run; they are collected until TakeProblems.
    for (const ui::LabelFault& fault : ui::CheckLabels())
        m_parts->problems.push_back(occasion + ": label " + fault.description);
}

void Driver::Fail(const std::string& message)
{
    // Without a game there is no screen to save or describe, so the message has to do.
    if (!m_parts->game)
        throw DriverFailure(message);
    // The names are the same for every failure, so the report of a later one in the same folder
    // replaces the earlier.
    const std::string screenshot = Save("failure");
    const std::string report = std::filesystem::path(screenshot).replace_extension(".txt");
    std::ofstream(report) << message << "\n\n" << Dump() << "\n" << Log();
    throw DriverFailure(message + "\nSee " + screenshot + ", and " + report + " for the dump and the log.");
}

void Driver::ExpectError(std::string part)
{
    m_parts->console.expected.push_back(std::move(part));
}

void Driver::IgnoreErrors(std::string part)
{
    m_parts->console.ignored.push_back(std::move(part));
}

std::vector<std::string> Driver::TakeProblems()
{
    // The errors have to be judged before they are cleared. Expected parts are cleared as well and
    // hold until this call, while ignored ones stay for the driver's whole life.
    std::vector<std::string> problems = m_parts->console.Problems();
    std::ranges::copy(std::exchange(m_parts->problems, {}), std::back_inserter(problems));
    m_parts->console.errors.clear();
    m_parts->console.expected.clear();
    return problems;
}

std::string Driver::Log() const
{
    return m_parts->console.log;
}

void Driver::ClearLog()
{
    // The swap gives up the memory, which clear would usually keep. The collected errors are
    // separate and still count as problems.
    std::string().swap(m_parts->console.log);
}

}
