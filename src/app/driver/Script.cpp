/*
 * Plays a script against a Driver, line by line. PlayScript cuts each line into words and hands
 * them to one Player, which looks up the verb: setup lines change the stored Setup, while actions
 * call the driver or change scene objects directly. The first action starts the game with the
 * setup gathered so far, so setup lines have to come before it. Handlers take their words from the
 * front of the line, and words that remain afterwards are an error.
 */
#include "app/driver/Script.h"

#include "engine/data/Collections.h"
#include "engine/data/Text.h"
#include "server/LocalServer.h"
#include "server/World.h"

#include <ostream>

namespace app {

using namespace engine::aliases;
using engine::data::ParseNumber;
using engine::render::Key;

namespace {

// The words of a line. Blanks inside quotes or brackets do not end a word.
class Words {
public:
    // Quotes are dropped, while brackets stay for the path parser. The line: expect Title[Big
    // Shop] "a  b" gives three words: expect, then Title[Big Shop], then a  b with both blanks. An
    // empty pair of quotes still makes an empty word, and a quote left open runs to the end of the
    // line.
    explicit Words(std::string_view line)
    {
        char closer = 0;
        bool isInWord = false;
        for (const char letter : line) {
            if (!closer && std::isspace(uint8_t(letter))) {
                isInWord = false;
                continue;
            }
            if (!std::exchange(isInWord, true))
                m_words.emplace_back();
            if (letter != '"')
                m_words.back() += letter;
            // While one closer is awaited, other openers change nothing, so quotes and brackets do
            // not nest.
            if (letter == closer)
                closer = 0;
            else if (!closer && (letter == '"' || letter == '['))
                closer = letter == '"' ? '"' : ']';
        }
    }

    bool IsEmpty() const { return m_words.empty(); }
    // Looks at the first word without taking it. Quotes are gone by now, so an object named 12 is
    // read as a number even if the script quotes it.
    bool StartWithNumber() const { return !IsEmpty() && ParseNumber<double>(m_words.front()); }

    std::string Next()
    {
        if (IsEmpty())
            throw Error("a word is missing");
        const std::string word = m_words.front();
        m_words.pop_front();
        return word;
    }
    // Empties the line, so that Play finds nothing left over. One blank joins the words; wider
    // gaps survive only inside quotes.
    std::string Rest() { return engine::data::Join(std::exchange(m_words, {}), " "); }
    // The empty location replaces the default one, which would name this line of C++ and not the
    // script's. PlayScript adds the script's line number.
    Path NextPath() { return {Next(), {}}; }
    double Limit() { return IsEmpty() ? Driver::patience : Number(); }

    template <class T = double>
    T Number()
    {
        const std::string word = Next();
        if (const auto number = ParseNumber<T>(word))
            return *number;
        throw Error("\"" + word + "\" is not a number");
    }
    // Braces evaluate from left to right, so x is taken before y.
    Vector2 Point() { return {Number<float>(), Number<float>()}; }

private:
    std::deque<std::string> m_words;
};

// Returns a reference into the table, which therefore has to outlive its use; the tables here are
// static.
template <class Table>
auto& Choose(const Table& table, const std::string& name)
{
    if (const auto found = table.find(name); found != table.end())
        return found->second;
    std::string known;
    for (const auto& each : table)
        known += " " + each.first;
    throw Error("\"" + name + "\" is not one of:" + known);
}

using SetupLine = void (*)(Setup&, Words&);
const std::map<std::string, SetupLine> playerFacts{
    {"new", [](Setup& setup, Words&) { setup.isNew = true; }},
    {"tester", [](Setup& setup, Words&) { setup.isTester = setup.testTools = true; }},
    {"level", [](Setup& setup, Words& words) { setup.level = words.Number<int>(); }},
    {"coins", [](Setup& setup, Words& words) { setup.coins = words.Number<int64_t>(); }},
    {"gems", [](Setup& setup, Words& words) { setup.gems = words.Number<int64_t>(); }},
    {"games", [](Setup& setup, Words& words) { setup.games = words.Number<int>(); }},
    {"introductions", [](Setup& setup, Words&) { setup.seesIntroductions = true; }},
};
const std::map<std::string, SetupLine> setupLines{
    {"player",
     [](Setup& setup, Words& words) {
         // One line may hold several facts, each of which takes its own words: "player level 12
         // coins 5000 tester" makes three rounds.
         while (!words.IsEmpty())
             Choose(playerFacts, words.Next())(setup, words);
     }},
    {"setting",
     [](Setup& setup, Words& words) {
         // Needs a statement of its own: an assignment evaluates its right side first, so Rest
         // would swallow the key.
         const std::string key = words.Next();
         setup.settings[key] = words.Rest();
     }},
    {"feature", [](Setup& setup, Words& words) { setup.features.push_back(words.Next()); }},
    {"campaign", [](Setup& setup, Words& words) { setup.campaigns.push_back(words.Next()); }},
    {"experiment",
     [](Setup& setup, Words& words) {
         const std::string id = words.Next();
         setup.experiments[id] = words.Number<int>();
     }},
};

const std::map<std::string, Key> keys{
    {"back", Key::Back},     {"enter", Key::Enter}, {"tab", Key::Tab},     {"backspace", Key::Backspace},
    {"delete", Key::Delete}, {"left", Key::Left},   {"right", Key::Right}, {"up", Key::Up},
    {"down", Key::Down},     {"home", Key::Home},   {"end", Key::End}};

class Player {
public:
    Player(Driver& driver, Setup setup, std::ostream& output)
        : m_driver(driver), m_setup(std::move(setup)), m_output(output)
    {
    }

    void Play(Words words)
    {
        // "2.5 click Buy" lets 2.5 seconds pass and then clicks. "2.5" alone falls back to the
        // verb "end", which does nothing after the delay.
        const double delay = words.StartWithNumber() ? words.Number() : 0;
        const std::string verb = words.IsEmpty() ? "end" : words.Next();
        if (setupLines.contains(verb)) {
            if (m_hasStarted)
                throw Error("\"" + verb + "\" belongs before the first action");
            Choose(setupLines, verb)(m_setup, words);
        } else {
            // Looked up before the start, so that an unknown verb fails without launching the
            // game.
            const Action action = Choose(Actions(), verb);
            // A view that comes first needs no scene behind it, so only the services start.
            if (verb == "view" && !m_hasStarted)
                m_setup.scene.clear();
            // Every action gets here, so even "end" starts the game.
            if (!std::exchange(m_hasStarted, true))
                m_driver.Start(m_setup);
            m_driver.Run(delay);
            action(*this, m_driver, words);
        }
        // Checked after the action, which has already taken effect when this throws.
        if (!words.IsEmpty())
            throw Error("\"" + words.Rest() + "\" is left over");
    }

private:
    using Action = void (*)(Player&, Driver&, Words&);

    // Lambdas without captures turn into plain function pointers, so the handlers receive all they
    // need as arguments. The Player is passed for those that write to its output.
    static const std::map<std::string, Action>& Actions()
    {
        static const std::map<std::string, Action> actions{
            {"click", [](Player&, Driver& game, Words& words) { Click(game, words); }},
            {"double-click", [](Player&, Driver& game, Words& words) { game.DoubleClick(words.NextPath()); }},
            {"drag", [](Player&, Driver& game, Words& words) { Drag(game, words); }},
            {"press",
             [](Player&, Driver& game, Words& words) {
                 // A point is pressed at once, whereas a path is first waited for until the
                 // pointer can reach it.
                 game.Press(words.StartWithNumber() ? words.Point() : game.PointOn(words.NextPath()));
             }},
            {"move", [](Player&, Driver& game, Words& words) { game.MoveTo(Place(game, words)); }},
            {"release", [](Player&, Driver& game, Words&) { game.Release(); }},
            {"wheel", [](Player&, Driver& game, Words& words) { Wheel(game, words); }},
            {"scroll", [](Player&, Driver& game, Words& words) { game.ScrollTo(words.NextPath()); }},
            {"type", [](Player&, Driver& game, Words& words) { game.Type(words.Rest()); }},
            {"key", [](Player&, Driver& game, Words& words) { game.Key(Choose(keys, words.Next())); }},

            {"wait",
             [](Player&, Driver& game, Words& words) {
                 // Path and limit are taken in two statements, because C++ does not fix the order
                 // in which a call's arguments are evaluated.
                 const Path path = words.NextPath();
                 game.Wait(path, words.Limit());
             }},
            {"gone",
             [](Player&, Driver& game, Words& words) {
                 const Path path = words.NextPath();
                 game.WaitGone(path, words.Limit());
             }},
            {"expect",
             [](Player&, Driver& game, Words& words) {
                 const Path path = words.NextPath();
                 game.Wait(path, words.Rest());
             }},
            {"error", [](Player&, Driver& game, Words& words) { game.ExpectError(words.Rest()); }},
            {"save", [](Player&, Driver& game, Words& words) { game.Screenshot(words.Next()); }},
            {"dump", [](Player& player, Driver& game, Words&) { player.m_output << game.Dump(); }},
            {"log", [](Player& player, Driver& game, Words&) { player.m_output << game.Log(); }},

            {"view", [](Player&, Driver& game, Words& words) { game.OpenView(words.Next()); }},
            {"set", [](Player&, Driver&, Words& words) { SetText(words); }},
            {"show", [](Player&, Driver&, Words& words) { SetActive(words, true); }},
            {"hide", [](Player&, Driver&, Words& words) { SetActive(words, false); }},

            {"skip", [](Player&, Driver& game, Words& words) { game.Skip(words.Number()); }},
            {"sleep", [](Player&, Driver& game, Words& words) { game.Sleep(words.Number()); }},
            {"minimise", [](Player&, Driver& game, Words&) { game.Minimise(); }},
            {"restore", [](Player&, Driver& game, Words&) { game.Restore(); }},
            {"restart", [](Player&, Driver& game, Words&) { game.Restart(); }},
            {"kill", [](Player&, Driver& game, Words&) { game.Restart(Driver::Exit::Kill); }},
            {"end", [](Player&, Driver&, Words&) {}},
        };
        return actions;
    }

    static Vector2 Place(Driver& game, Words& words)
    {
        return words.StartWithNumber() ? words.Point() : game.MiddleOf(words.NextPath());
    }

    static void Click(Driver& game, Words& words)
    {
        if (words.StartWithNumber()) {
            game.Press(words.Point());
            game.Release();
        } else {
            const Path path = words.NextPath();
            game.Click(path, words.Limit());
        }
    }

    static void Drag(Driver& game, Words& words)
    {
        const Path from = words.NextPath();
        // Two numbers here are the way to drag, not the point to drag to, unlike the numbers after
        // "click" or "move".
        if (words.StartWithNumber())
            game.Drag(from, words.Point());
        else
            game.Drag(from, words.NextPath());
    }

    static void Wheel(Driver& game, Words& words)
    {
        const Vector2 place = Place(game, words);
        game.Wheel(place, words.Number<float>());
    }

    // Looks once, without waiting, so a line may need a delay in front. Hidden and faded objects
    // are included; otherwise "show" could not find what it has to bring back.
    static Objects AllMatches(const std::string& path)
    {
        const Objects found = FindObjects(path, Among::All);
        if (found.empty())
            throw Error("nothing matches " + path);
        return found;
    }

    static void SetText(Words& words)
    {
        const Objects found = AllMatches(words.Next());
        // A script line cannot contain a line break, so a backslash followed by n stands for one.
        const std::string text = engine::data::Join(engine::data::Split(words.Rest(), "\\n"), "\n");
        // All matches are changed, not just one. A match without a label ends the line, with the
        // earlier ones already changed.
        for (const ObjectRef& object : found) {
            const auto label = object->GetBelow<ui::LabelBase>(true);
            if (!label)
                throw Error(object->Name() + " has no label");
            label->SetText(text);
        }
    }

    static void SetActive(Words& words, bool active)
    {
        for (const ObjectRef& object : AllMatches(words.Next()))
            object->SetActive(active);
    }

    Driver& m_driver;
    Setup m_setup;
    std::ostream& m_output;
    bool m_hasStarted = false;
};

}

// The Player lives through the whole script, since it carries the setup and the started state from
// line to line. A script without any action does not start the game.
void PlayScript(std::string_view script, Driver& driver, Setup setup, std::ostream& output)
{
    Player player(driver, std::move(setup), output);
    int number = 0;
    for (const std::string& content : engine::data::Split(script, "\n")) {
        // Blank lines and comments count too, so that the number in a message is the line's place
        // in the script.
        ++number;
        const std::string line = engine::data::Trim(content);
        try {
            // Only a # at the start makes a comment; later in a line it is an ordinary letter.
            if (!line.empty() && !line.starts_with('#'))
                player.Play(Words(line));
        } catch (const std::runtime_error& error) {
            throw DriverFailure(Format("script line {0}: {1}", number, error.what()));
        }
    }
}

}
