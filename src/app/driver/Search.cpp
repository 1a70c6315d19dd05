/*
 * Finds scene objects by path and judges whether a player could see, read or press them. A path is
 * parsed into steps, and Finder narrows the scene from its roots, one step after the other. Sight
 * depends on masks, scale and the screen's edges, and fading is tested apart from it; reach also
 * asks which element lies under sample points of the object. DescribeScreen combines these tests
 * into a listing. Everything is judged as it stands at the moment of the call, without waiting.
 */
#include "app/driver/Search.h"

#include "engine/Aliases.h"
#include "engine/scene/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/LabelChecks.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Toggle.h"

#include <algorithm>
#include <span>

namespace app {

using namespace engine::aliases;
using engine::Screen;

namespace {

constexpr float invisible = 0.02F; // alpha

// --- paths

// One part of a path: a name, and in brackets an index or a text.
struct Step {
    std::string name;
    // Counts from 0, or from the end if negative. ParsePath fills either this or the text, not
    // both.
    std::optional<int> index{};
    std::optional<std::string> text{};
};

// "Shop/Card[2]/[Buy*]" gives three steps: the name Shop, the name Card with index 2, and a step
// without a name whose text is Buy*. A slash at the very end is ignored.
std::vector<Step> ParsePath(std::string_view path)
{
    std::vector<Step> steps;
    // Runs at least once, so an empty path fails below for want of a name, and Follow can rely on
    // a first step.
    for (std::string_view rest = path; !rest.empty() || steps.empty();) {
        const size_t nameEnd = std::min(rest.find_first_of("/["), rest.size());
        Step step{std::string(rest.substr(0, nameEnd))};
        rest.remove_prefix(nameEnd);
        if (rest.starts_with('[')) {
            // Only a bracket before a slash or at the end of the path closes, so a text may itself
            // contain slashes and brackets: [1/2] is the text 1/2.
            const size_t close = std::min(rest.find("]/"), rest.size() - 1);
            if (rest[close] != ']')
                throw Error("a bracket is not closed in the path " + std::string(path));
            const std::string_view choice = rest.substr(1, close - 1);
            // Quotes turn digits into a text: [12] picks the thirteenth match, ['12'] the matches
            // that show 12.
            if (choice.size() >= 2 && choice.starts_with('\'') && choice.ends_with('\''))
                step.text = choice.substr(1, choice.size() - 2);
            else if (step.index = engine::data::ParseNumber<int>(choice); !step.index)
                step.text = choice;
            rest.remove_prefix(close + 1);
        }
        if (step.name.empty() && !step.text)
            throw Error("a name is missing in the path \"" + std::string(path) + "\"");
        rest.remove_prefix(rest.starts_with('/') ? 1 : 0);
        steps.push_back(std::move(step));
    }
    return steps;
}

bool IsFadedOut(const SceneObject& object)
{
    float alpha = 1;
    for (const SceneObject* each = &object; each; each = each->Parent().Get()) {
        const auto group = each->Get<ui::CanvasGroup>();
        if (!group || !group->IsRunning())
            continue;
        alpha *= group->Alpha();
        if (group->IgnoresParents())
            break;
    }
    return alpha < invisible;
}

bool IsReadable(const ui::LabelBase& label)
{
    return label.IsRunning() && label.Alpha() >= invisible && !label.Text().empty() &&
           !IsFadedOut(*label.Object());
}

class Finder {
public:
    explicit Finder(Among among) : m_among(among) {}

    // The first step may match at any depth. Each later one searches below all matches of the step
    // before, taken together, so "Row/Cell[0]" gives one cell in all and not one for each row.
    Objects Follow(const std::vector<Step>& steps) const
    {
        Objects found = Choose(steps.front(), engine::AllRoots(), Depth::Any);
        for (const Step& step : std::span(steps).subspan(1)) {
            Objects children;
            for (const ObjectRef& parent : found)
                std::ranges::copy(parent->Children(), std::back_inserter(children));
            found = Choose(step, children, Depth::ChildrenFirst);
        }
        return found;
    }

private:
    enum class Depth { Any, ChildrenFirst };
    using Predicate = std::function<bool(const SceneObject&)>;

    // Tries the readings of a name in turn and keeps the first that matches anything: direct
    // children of that name (after the first step), then objects of that name at any depth, then
    // objects with a component of that class. Text and index are applied only afterwards, so a
    // direct child with the wrong text still keeps deeper namesakes from being found.
    Objects Choose(const Step& step, const Objects& starts, Depth depth) const
    {
        const Predicate hasName = [&](const SceneObject& object) {
            return Matches(object.Name(), step.name);
        };
        const Predicate isLabel = [](const SceneObject& object) { return bool(object.Get<ui::LabelBase>()); };

        Objects found;
        if (step.name.empty())
            found = Collect(starts, isLabel, true);
        else if (depth == Depth::ChildrenFirst)
            found = Collect(starts, hasName, false);
        if (found.empty() && !step.name.empty())
            found = Collect(starts, hasName, true);
        if (const auto* type = found.empty() ? engine::ClassInfo::Find(step.name) : nullptr)
            found = Collect(starts, HasComponent(*type), true);

        if (step.text)
            std::erase_if(found, [&](const ObjectRef& object) {
                // TextsOf leaves out faded labels, so a text in a path does not find them even
                // with Among::All.
                return std::ranges::none_of(TextsOf(*object),
                                            [&](const auto& text) { return Matches(text, *step.text); });
            });
        if (!step.index)
            return found;
        // With three matches, -1 becomes 2, the last one. -4 becomes -1, which is out of range and
        // gives no match instead of an error.
        const int index = *step.index < 0 ? int(found.size()) + *step.index : *step.index;
        return index >= 0 && index < int(found.size()) ? Objects{found[size_t(index)]} : Objects{};
    }

    static Predicate HasComponent(const engine::ClassInfo& wanted)
    {
        // Gathers the matching classes once, so that the predicate only compares pointers for each
        // object. The predicate holds its own copy of the list because it outlives this call.
        std::vector<const engine::ClassInfo*> classes = engine::ClassInfo::All();
        std::erase_if(classes, [&](const auto* each) { return !each->IsA(*wanted.type); });
        return [classes](const SceneObject& object) {
            return std::ranges::any_of(object.ComponentList(), [&](const auto& each) {
                return std::ranges::count(classes, &each->Class()) > 0;
            });
        };
    }

    Objects Collect(const Objects& starts, const Predicate& predicate, bool deep) const
    {
        Objects found;
        for (const ObjectRef& start : starts)
            Visit(*start, predicate, deep, found);
        return found;
    }

    void Visit(SceneObject& object, const Predicate& predicate, bool deep, Objects& found) const
    {
        // An object that is not shown hides its whole branch. A faded one is only left out itself,
        // since a group further down may ignore its parents and be visible.
        if (m_among == Among::Shown && !object.IsShown())
            return;
        // Starting points may lie inside each other, so a deep search can meet the same object
        // twice; it is kept once, or counts and indices would be wrong.
        if (predicate(object) && (m_among == Among::All || !IsFadedOut(object)) &&
            std::ranges::find(found, ObjectRef(&object)) == found.end())
            found.push_back(&object);
        if (deep)
            for (const auto& child : object.ChildList())
                Visit(*child, predicate, deep, found);
    }

    Among m_among;
};

// --- sight and reach

bool Touch(const Rect& a, const Rect& b)
{
    // Edges count as touching, so that a rectangle without size works as a point, as ReachFor
    // needs it.
    return a.x <= b.Right() && b.x <= a.Right() && a.y <= b.Top() && b.y <= a.Top();
}

// Names what keeps an area of the object out of sight, or returns an empty text.
std::string WhatHides(const SceneObject& object, const Rect& area)
{
    // Begins at the parent, so the object's own mask does not matter. A partial overlap with each
    // mask is enough.
    for (auto above = object.Parent(); above; above = above->Parent()) {
        const auto mask = above->Get<ui::Mask>();
        if (mask && mask->IsRunning() && !Touch(area, Screen::BoundsOf(*above)))
            return "it is scrolled out of " + ui::PathOf(*above);
    }
    return Touch(area, {0, 0, Screen::Size().x, Screen::Size().y}) ? "" : "it is outside the screen";
}

ObjectRef ReceiverOf(const ObjectRef& object)
{
    return ui::NearestWith<ui::PressReceiver, ui::ClickReceiver>(object);
}

// Whether a press that lands on `hit` counts as one on `target`.
bool Counts(const ObjectRef& hit, const ObjectRef& target)
{
    const ObjectRef receiver = ReceiverOf(target);
    if (!receiver)
        return hit->IsBelow(target.Get());
    // A press aimed at a button's label may land on the icon beside it. Both lead to the same
    // receiver, and because that is a control, the press counts.
    if (ReceiverOf(hit) != receiver)
        return false;
    // A table takes the presses of all its cards, so there the very card has to be hit.
    return hit->IsBelow(target.Get()) || target->IsBelow(hit.Get()) || receiver->Get<ui::Control>();
}

// Points in the object's rectangle, in parts of its size, from the middle outwards.
const std::vector<Vector2>& Samples()
{
    static const std::vector<Vector2> samples = [] {
        std::vector<Vector2> points;
        // The order matters: ReachFor takes the first point that works, so a press lands in the
        // middle whenever that is free.
        for (const float y : {0.5F, 0.85F, 0.15F})
            for (const float x : {0.5F, 0.3F, 0.7F, 0.1F, 0.9F})
                points.push_back({x, y});
        return points;
    }();
    return samples;
}

std::string Place(const SceneObject& object)
{
    const Vector2 centre = Screen::BoundsOf(object).Centre();
    return Format(" at {0} {1}", int(centre.x), int(centre.y));
}

}

Objects FindObjects(std::string_view path, Among among)
{
    return Finder(among).Follow(ParsePath(path));
}

bool IsInSight(const SceneObject& object)
{
    const Vector3 scale = object.Scale();
    // An object squeezed to nothing still has bounds that can touch the screen, so its scale is
    // tested separately. Fading is left to the caller.
    return scale.x != 0 && scale.y != 0 && WhatHides(object, Screen::BoundsOf(object)).empty();
}

std::vector<std::string> TextsOf(const SceneObject& object)
{
    std::vector<std::string> texts;
    for (const auto& label : object.GetAllBelow<ui::LabelBase>())
        if (IsReadable(*label))
            texts.push_back(ui::ShownText(*label));
    return texts;
}

// Without a star, the whole text has to be equal. With one, the part before it must fit, and the
// rest of the pattern is tried at each later position: for "Level 12" and "Level*2", the
// remainders " 12" and "12" fail and "2" fits.
bool Matches(std::string_view text, std::string_view pattern)
{
    const size_t star = pattern.find('*');
    if (star == pattern.npos)
        return text == pattern;
    if (!text.starts_with(pattern.substr(0, star)))
        return false;
    // Includes the end of the text, because a star may stand for no letters: "Buy*" matches "Buy".
    for (size_t rest = star; rest <= text.size(); ++rest)
        if (Matches(text.substr(rest), pattern.substr(star + 1)))
            return true;
    return false;
}

// Returns either a point to press or an obstacle, so callers test the point. Trying several
// samples lets an object that is partly covered or scrolled away still be pressed on its free
// part.
Reach ReachFor(const ObjectRef& object)
{
    if (ui::Input::Instance()->IsBlocked())
        return {.obstacle = "all input is blocked"};
    std::string obstacle;
    const Rect area = object->Rectangle();
    for (const Vector2 part : Samples()) {
        const Vector2 point =
            Screen::FromWorld(object->ToWorld(Vector3(Vector2{area.x, area.y} + area.Size() * part)));
        std::string here = WhatHides(*object, {point.x, point.y, 0, 0});
        if (here.empty()) {
            const auto elements = ui::ElementsUnder(point);
            const ObjectRef hit = elements.empty() ? nullptr : elements.front()->Object();
            if (hit && Counts(hit, object)) {
                const ObjectRef receiver = ReceiverOf(hit);
                const auto control = receiver ? receiver->Get<ui::Control>() : nullptr;
                // Ends the search either way, since a disabled control is disabled at all its
                // points.
                return control && !control->IsUsable() ? Reach{.obstacle = "it is disabled"} : Reach{point};
            }
            // Nothing under the pointer, or only something that contains the object, means that
            // the pointer passes through it. Otherwise another object is in the way and is named.
            here = !hit || object->IsBelow(hit.Get()) ? "it takes no input"
                                                      : "the pointer meets " + ui::PathOf(*hit);
        }
        // Keeps the reason found at the first sample, the middle, as the one to report.
        if (obstacle.empty())
            obstacle = here;
    }
    return {.obstacle = obstacle};
}

// Writes a line for each readable label and each control in sight. A toggle that is on but cannot
// be used ends in ", on (it is disabled)".
std::string DescribeScreen()
{
    std::string lines;
    for (const auto& component : engine::FindAll<Component>()) {
        const auto label = component.As<ui::LabelBase>();
        const auto control = component.As<ui::Control>();
        SceneObject& object = *component->Object();
        if ((!label && !control) || IsFadedOut(object) || !IsInSight(object))
            continue;
        // An unreadable label gets no line, unless the same component is also a control.
        if (label && IsReadable(*label)) {
            lines +=
                "label " + ui::PathOf(object) + " \"" + ui::ShownText(*label) + "\"" + Place(object) + "\n";
        } else if (control) {
            lines += "control " + ui::PathOf(object) + Place(object);
            if (const auto toggle = component.As<ui::Toggle>())
                lines += toggle->IsOn() ? ", on" : ", off";
            const Reach reach = ReachFor(&object);
            lines += reach.point ? "\n" : " (" + reach.obstacle + ")\n";
        }
    }
    return lines;
}

}
