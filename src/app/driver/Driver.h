#pragma once

#include "app/driver/Search.h"
#include "engine/data/Json.h"
#include "engine/render/Window.h"

#include <functional>
#include <map>
#include <memory>
#include <source_location>
#include <stdexcept>
#include <string>
#include <vector>

namespace server {
class LocalServer;
}

namespace app {

// Who starts the game, and with what.
struct Setup {
    // A new player has neither an account nor a history on this device; the next five fields do not apply.
    bool isNew = false;
    int level = 10;
    int64_t coins = 50'000;
    int64_t gems = 50;
    int games = 25;
    bool isTester = false;                                // as the server knows
    bool testTools = false;                               // the game starts with --testers
    std::map<std::string, engine::data::Json> settings{}; // remote settings, over the shipped ones
    std::map<std::string, int> experiments{};             // the player's group in each
    bool seesIntroductions = false;                       // those of the features
    std::vector<std::string> features{};                  // that the server runs (docs/server.md)
    std::vector<std::string> campaigns{};                 // that it runs besides theirs (docs/marketing.md)
    bool testAccounts = false;                            // signing in to the outside services succeeds
    std::string link{};                                   // that starts the game
    std::string scene = "Loader";                         // an empty name starts only the services
    std::string view{};                                   // is shown alone, in place of the scene
};

// A path of objects (docs/scripts.md). It remembers the line that names it, for the message of a failure.
struct Path {
    Path(std::string text, std::source_location from = std::source_location::current())
        : text(std::move(text)), from(from)
    {
    }
    Path(const char* text, std::source_location from = std::source_location::current())
        : text(text), from(from)
    {
    }

    std::string text;
    std::source_location from;
};

// A step that could not be done. The message says why, and names a screenshot and a dump of that moment.
class DriverFailure : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Plays the whole program against a fresh local server, through pointer and keys. Client and server share one
// clock, which moves only inside the driver's operations, so that a seed always gives the same run.
//
//     Driver game;
//     game.Start({.level = 12, .coins = 5000});
//     game.Click("BuyCoins");
//     game.Wait("IMSCashierPopup");
//
// All times are seconds on that clock.
class Driver {
public:
    struct Options {
        uint64_t seed = 1;
        int width = 1600; // of the window, in pixels
        int height = 900;
        std::string screenshots = "."; // the folder that receives them
        std::string artCache{};        // a folder that keeps rasterised art from run to run
    };
    enum class Exit {
        Quit, // as the window's close button does
        Kill  // nothing more is saved or sent
    };
    static constexpr double patience = 30;
    static constexpr int playerId = 1001; // the server's first account

    Driver() : Driver(Options()) {}
    explicit Driver(Options options);
    ~Driver();

    // --- the program
    void Start(Setup setup = {});
    // Starts again with the same data folder, server and setup. Time may be skipped after a Stop.
    void Restart(Exit exit = Exit::Quit);
    void Stop(Exit exit = Exit::Quit);
    bool IsRunning() const;
    Setup& CurrentSetup(); // changes apply at the next Restart
    void Minimise();       // During a match the game goes on.
    void Restore();
    // Shows one view alone (ViewStage) and returns its root, or null if it has closed itself.
    ObjectRef OpenView(const std::string& name);
    server::LocalServer& Server();
    const std::vector<std::string>& OpenedAddresses() const; // no browser is started

    // --- time
    void Run(double seconds);
    void Skip(double seconds); // in one jump
    // The machine sleeps, and the player finds the game as after a stay in the background.
    void Sleep(double seconds, const std::function<void()>& meanwhile = {});
    // From now on, each displayed frame takes this long, as on a slow computer. What happens meanwhile waits
    // for the next one.
    void DrawEvery(double seconds);
    // Calls the wrapper for each frame of the game; it must call `step` once. Benchmarks draw and time there.
    using FrameWrapper = std::function<void(const std::function<void()>& step)>;
    void WrapFrames(FrameWrapper wrapper);

    // --- Input. Each waits until its path has exactly one match that the pointer can reach and use.
    void Click(const Path& path, double limit = patience);
    void DoubleClick(const Path& path);
    void Drag(const Path& from, const Path& to);
    void Drag(const Path& from, engine::Vector2 way);
    void ScrollTo(const Path& path); // turns the wheel over its list until it is in sight
    void Type(const std::string& letters);
    void Key(engine::render::Key key);
    // The parts of a gesture. Points count in units from the lower left corner.
    engine::Vector2 PointOn(const Path& path, double limit = patience);
    engine::Vector2 MiddleOf(const Path& path); // it need not take input
    void Press(engine::Vector2 point);
    void MoveTo(engine::Vector2 point);
    void Release();
    void Wheel(engine::Vector2 point, float notches);

    // --- Waiting and reading. A star in a text stands for any letters.
    ObjectRef Wait(const Path& path, double limit = patience); // until a match is in sight
    ObjectRef Wait(const Path& path, const std::string& text, double limit = patience);
    void WaitGone(const Path& path, double limit = patience);
    void WaitUntil(const std::function<bool()>& condition, const std::string& what, double limit = patience);
    ObjectRef Find(const Path& path);   // waits for exactly one match, in sight or scrolled away
    std::string Text(const Path& path); // of that match; several labels give a line each
    bool IsVisible(const Path& path) const;
    bool CanClick(const Path& path) const;
    int Count(const Path& path) const; // in sight or scrolled away
    std::string Dump() const;

    // --- Checks. What they find does not stop the run: it is collected in Problems.
    void Screenshot(const std::string& name); // also checks the labels
    void CheckLabels(const std::string& occasion);
    // Errors on the console that contain this text are no problem, but there must be at least one.
    void ExpectError(std::string part);
    void IgnoreErrors(std::string part);
    std::vector<std::string> TakeProblems();
    std::string Log() const; // the console so far
    void ClearLog();

private:
    struct Parts;
    // Returns an empty text on success, or else what stands in the way.
    using Attempt = std::function<std::string()>;

    void Launch();
    bool HasFrames() const;
    void Step();
    void Notify(engine::render::WindowEvent::Kind kind);
    void Await(const Path& path, const std::string& action, double limit, const Attempt& attempt);
    [[noreturn]] void Fail(const std::string& message);
    void AwaitRest(const ObjectRef& object);
    void Tap(engine::Vector2 point);
    void Slide(engine::Vector2 from, engine::Vector2 to);
    std::string Save(const std::string& name);

    std::unique_ptr<Parts> m_parts;
};

}
