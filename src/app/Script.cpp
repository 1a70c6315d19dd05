/*
 * Plays a text of timed actions into the game's input. The constructor parses the whole text at
 * once, so a malformed line fails before anything is played. Act then performs the lines that are
 * due, and is meant to be called again and again with a growing time. A "wait" line holds the
 * script until its object is shown, and the delay is added to the times of the lines after it.
 */
#include "app/Script.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/data/Numbers.h"
#include "engine/scene/SceneObject.h"

#include <map>
#include <sstream>

namespace app {

using engine::Error;
using engine::Ref;
using engine::SceneObject;
using engine::data::ParseNumber;
using engine::ui::Spot;

namespace {

constexpr double patience = 30; // seconds

// The first name of the path may be anywhere in the scene. Null if no such object is shown.
Ref<SceneObject> FindShown(const std::vector<Ref<SceneObject>>& among, const std::string& path)
{
    // "Shop/Buy" looks for an object named "Shop" and asks it for "Buy". For "Shop" alone the rest
    // is empty; the min keeps substr from starting past the end, which would throw.
    const std::string name = path.substr(0, path.find('/'));
    for (const auto& object : among) {
        // A hidden object is passed over together with its children.
        if (!object->IsShown())
            continue;
        const auto found = object->Name() == name
                               ? object->Find(path.substr(std::min(name.size() + 1, path.size())))
                               : nullptr;
        // If the rest of the path is missing or hidden here, the search goes on below this object
        // and then among its siblings.
        if (found && found->IsShown())
            return found;
        if (const auto below = FindShown(object->Children(), path))
            return below;
    }
    return {};
}

// The words of a line's place: "960 540" from the lower left corner, or the path of an object.
Spot ReadSpot(const std::vector<std::string>& words, size_t& next)
{
    // Both words have to be numbers. Otherwise the first is read as a path, and next moves by one
    // instead of two.
    if (next + 1 < words.size()) {
        const auto x = ParseNumber<float>(words[next]);
        const auto y = ParseNumber<float>(words[next + 1]);
        if (x && y) {
            next += 2;
            return engine::Vector2{*x, *y};
        }
    }
    if (next == words.size())
        throw Error("a place is missing");
    const std::string& path = words[next++];
    if (const auto object = FindShown(engine::AllRoots(), path))
        return object;
    throw Error("nothing called \"" + path + "\" is shown");
}

engine::render::Key ReadKey(const std::string& name)
{
    using engine::render::Key;
    static const std::map<std::string, Key> keys{
        {"back", Key::Back},     {"enter", Key::Enter}, {"tab", Key::Tab},     {"backspace", Key::Backspace},
        {"delete", Key::Delete}, {"left", Key::Left},   {"right", Key::Right}, {"up", Key::Up},
        {"down", Key::Down},     {"home", Key::Home},   {"end", Key::End}};
    const auto found = keys.find(name);
    if (found == keys.end())
        throw Error("no key is called \"" + name + "\"");
    return found->second;
}

}

Script::Script(std::string_view text)
{
    std::istringstream lines{std::string(text)};
    std::string content;
    for (int number = 1; std::getline(lines, content); ++number) {
        std::istringstream words(content);
        std::string time;
        Line line{0, {}, {}, number};
        // Empty lines and comments are skipped, but they still count, so that the number in an
        // error fits the text.
        if (!(words >> time) || time.starts_with('#'))
            continue;
        const auto seconds = ParseNumber<double>(time);
        if (!seconds || !(words >> line.verb))
            throw Error("script line " + std::to_string(number) + " is not: seconds, action, ...");
        line.time = *seconds;
        for (std::string word; words >> word;)
            line.words.push_back(word);
        m_lines.push_back(std::move(line));
    }
}

void Script::Act(double now, engine::ui::Input& input, const Save& save)
{
    // m_next moves on after a line has succeeded. A wait that returns early leaves it in place,
    // and the next call tries the same line again.
    for (; !IsOver() && m_lines[m_next].time + m_waited <= now + engine::Clock::Slack; ++m_next) {
        const Line& line = m_lines[m_next];
        const std::string first = line.words.empty() ? "" : line.words[0];
        size_t next = 0;
        try {
            if (line.verb == "press")
                input.Press(ReadSpot(line.words, next));
            else if (line.verb == "move")
                input.MoveTo(ReadSpot(line.words, next));
            else if (line.verb == "release")
                input.Release();
            else if (line.verb == "click")
                input.Click(ReadSpot(line.words, next));
            else if (line.verb == "wheel")
                input.TurnWheel(ReadSpot(line.words, next),
                                {0, ParseNumber<float>(line.words.back()).value_or(-1)});
            else if (line.verb == "type")
                input.Type(first);
            else if (line.verb == "key")
                input.PressKey(ReadKey(first));
            else if (line.verb == "save")
                save(first);
            else if (line.verb == "wait" && !HasCome(first, now - line.time))
                return;
            else if (line.verb != "wait" && line.verb != "end")
                throw Error("unknown action \"" + line.verb + "\"");
        } catch (const Error& error) {
            // Errors of the search, of the keys and of a wait that took too long all get the
            // line's number here.
            throw Error("script line " + std::to_string(line.number) + ": " + error.what());
        }
    }
}

// What is waited for takes its time, such as an answer from the network. All that follows comes so much
// later.
bool Script::HasCome(const std::string& path, double waited)
{
    // The delay is a total. If a wait at 5 is met at 8, m_waited becomes 3, and a line at 6 is due
    // at 9. A second wait at 7 is first tried at 10, where waited is 3 again, so its patience
    // starts from 0.
    m_isWaiting = !FindShown(engine::AllRoots(), path);
    if (m_isWaiting && waited - m_waited > patience)
        throw Error("\"" + path + "\" is still not shown");
    if (!m_isWaiting)
        m_waited = waited;
    return !m_isWaiting;
}

}
