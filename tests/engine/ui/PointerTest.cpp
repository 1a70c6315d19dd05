/*
 * Feeds presses, moves and raw window events into an Input and checks which scene objects hear of
 * them, in which order and with which click count. The fixture places boxes around the centre of
 * the screen and lets listeners append lines such as "table down" to one shared list. The tests
 * look at the results only after the world has stepped; Heard takes that step, hands over the list
 * and empties it, so an expectation covers what has happened since the one before. Pauses matter
 * too, because they decide about double clicks and about presses that come too soon after a
 * change.
 */
#include "engine/WorldTest.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selection.h"

using namespace engine;
using namespace engine::ui;

namespace pointerTest {

class PointerTest : public WorldTest {
protected:
    // Creates a rectangle that takes hits, at an offset from the centre of the screen.
    Ref<SceneObject> Box(std::string name, SceneObject* parent = nullptr, Vector2 place = {},
                         Vector2 size = {100, 100})
    {
        // A box of the default size reaches 50 units to each side of its place, which decides in
        // the tests below whether a moved pointer is still on it.
        auto box = SceneObject::Make(std::move(name), parent);
        box->SetSize(size);
        box->SetAnchoredPosition(place);
        box->Add<Image>();
        return box;
    }

    // Records the events of one kind that an object receives: "table down".
    template <class Events>
    void Listen(const Ref<SceneObject>& object)
    {
        auto events = object->Add<Events>();
        // The inner listener outlives this call, so it keeps its own copy of the finished line and
        // captures nothing else but the fixture. The name is read now; renaming the object later
        // doesn't change what is recorded.
        const auto on = [&](Event<>& event, const std::string& word) {
            event.Add(events.Get(), [this, line = object->Name() + " " + word] { m_heard.push_back(line); });
        };
        // The branch is chosen at compile time because the members differ from type to type. A
        // type not named here lands in the last branch and has to offer OnEnter and OnExit, as
        // HoverEvents does.
        if constexpr (std::is_same_v<Events, PressEvents>) {
            on(events->OnDown, "down");
            on(events->OnUp, "up");
        } else if constexpr (std::is_same_v<Events, ClickEvents>) {
            on(events->OnClick, "click");
        } else if constexpr (std::is_same_v<Events, DragEvents>) {
            on(events->OnBegin, "begin");
            on(events->OnEnd, "end");
        } else {
            on(events->OnEnter, "enter");
            on(events->OnExit, "exit");
        }
    }

    std::vector<std::string> Heard()
    {
        // The step comes before the exchange, so input given just before the call is already in
        // the result. It also lets one frame of time pass, even when a test only expects silence.
        m_world.Step();
        return std::exchange(m_heard, {});
    }
    using Lines = std::vector<std::string>;

    // It refers to the world of the base class, which is built before this member and destroyed
    // after it.
    Input m_input{m_world};
    std::vector<std::string> m_heard;
};

constexpr Vector2 middle{960, 540};

TEST_F(PointerTest, AnObjectThatTakesAllHearsThemInOrder)
{
    auto table = Box("table");
    Listen<PressEvents>(table);
    Listen<ClickEvents>(table);
    Listen<DragEvents>(table);
    // 30 units are enough to begin a drag, although the pointer is still on the box. A drag that
    // has begun rules out the click, and the release is heard before the end of the drag.
    m_input.Drag(middle, middle + Vector2{30, 0});
    EXPECT_EQ(Heard(), (Lines{"table down", "table begin", "table up", "table end"}));
    // 9 units still count as a hand that isn't quite steady: no drag begins, and the click comes
    // after the release.
    m_input.Drag(middle, middle + Vector2{9, 0});
    EXPECT_EQ(Heard(), (Lines{"table down", "table up", "table click"}));
    // The release goes to the object that took the press; the click doesn't.
    m_input.Drag(middle, middle + Vector2{300, 0});
    EXPECT_EQ(Heard(), (Lines{"table down", "table begin", "table up", "table end"}));
}

TEST_F(PointerTest, ADragOfTheListTakesThePressFromItsButton)
{
    auto list = Box("list", nullptr, {}, {400, 400});
    Listen<DragEvents>(list);
    auto button = Box("button", list.Get());
    button->Add<Button>()->OnClick.Add(button.Get(), [this] { m_heard.push_back("clicked"); });
    Listen<PressEvents>(button);
    m_input.Press(button);
    // 45 units are still within the button, whose edge is at 50, so it is the drag of the list and
    // not leaving the button that takes the press away. The button hears its release at once,
    // which keeps it from staying pressed.
    m_input.MoveTo(middle + Vector2{45, 0});
    EXPECT_EQ(Heard(), (Lines{"button down", "button up", "list begin"}));
    m_input.MoveTo(middle);
    // The pointer is back on the button when it lets go, yet neither "button up" nor "clicked" may
    // come: the press has belonged to the list since the drag began.
    m_input.Release();
    EXPECT_EQ(Heard(), (Lines{"list end"}));
    m_input.Click(button);
    EXPECT_EQ(Heard(), (Lines{"button down", "button up", "clicked"}));
}

TEST_F(PointerTest, AClickThatSlidesIsADragOnlyWhereSomethingScrolls)
{
    auto list = Box("list", nullptr, {}, {400, 400});
    auto content = Box("content", list.Get(), {}, {400, 300});
    auto button = Box("button", content.Get());
    Listen<ClickEvents>(button);
    list->Add<ScrollView>()->SetContent(content);
    // Returns whether the button was clicked in spite of the slide. The second that passes first
    // separates the attempts from each other, and the spot is worked out after it, when the
    // content has come to its place.
    const auto slide = [&](float way) {
        m_world.Run(1);
        const Spot spot(button);
        m_input.Drag(spot, spot.screen + Vector2{0, way});
        return !Heard().empty();
    };
    // The content is 300 high in a list of 400, so there is nothing to scroll and even 45 units
    // remain a click.
    EXPECT_TRUE(slide(45));
    // From here the content is higher than the list. A slide of 30 still clicks, which is more
    // than the box in the first test allows with its own drag listener; 45 becomes a drag of the
    // list.
    content->SetHeight(700);
    EXPECT_TRUE(slide(30));
    EXPECT_FALSE(slide(45));
}

// Receives presses directly, not through PressEvents, and keeps what it was told. The name of the
// hit is noted before the replacement is written into the event, so the receiver's own record
// shows what reached it and only later receivers see the change.
class Counter final : public Component, public PressReceiver {
    COMPONENT(Counter)

public:
    void OnPointerDown(const PointerEventPointer& event) override
    {
        // Counts and names are copied out because the event object lives on and changes with the
        // gesture, as the kept pointer in last shows.
        counts.push_back(event->clickCount);
        hits.push_back(event->hit ? event->hit->Name() : "");
        if (replacement)
            event->hit = replacement;
        last = event;
    }

    std::vector<int> counts;
    std::vector<std::string> hits;
    Ref<SceneObject> replacement;
    PointerEventPointer last;
};
REGISTER_COMPONENT(Counter)

TEST_F(PointerTest, ATableThatTakesPressesGetsTheTapsOnItsCards)
{
    // The counter sits on the parent, while the card listens only for clicks. Since the table
    // takes the press, the card stays silent, but the event still names the card as its hit.
    auto table = Box("table", nullptr, {}, {400, 400});
    auto counter = table->Add<Counter>();
    auto card = Box("card", table.Get());
    Listen<ClickEvents>(card);
    m_input.Click(card);
    // After 0.45 seconds the second click still counts as 2. After the 0.6 seconds further down
    // the series has ended and the count starts at 1 again.
    m_world.Run(0.45); // A slow hand takes its time.
    m_input.Click(card);
    EXPECT_EQ(Heard(), Lines());
    m_world.Run(0.6);
    m_input.Click(card);
    EXPECT_EQ(Heard(), Lines());
    // Two cards one after the other are no double tap.
    auto other = Box("other", table.Get(), {150, 0});
    Listen<ClickEvents>(other);
    m_input.Click(other);
    EXPECT_EQ(Heard(), Lines());
    // The exchange empties the counts for the finger taps below; the hits are left as they are.
    EXPECT_EQ(std::exchange(counter->counts, {}), (std::vector{1, 2, 1, 1}));
    EXPECT_EQ(counter->hits, (Lines{"card", "card", "card", "other"}));
    // Fingers tap twice as well.
    for (int tap = 0; tap < 2; ++tap) {
        m_input.Press(card, 1);
        m_input.Release(1);
        m_world.Run(0.1);
    }
    // The first tap gives 1 because the click before it was on the other card. The second follows
    // after 0.1 seconds on the same card and gives 2.
    EXPECT_EQ(counter->counts, (std::vector{1, 2}));
}

TEST_F(PointerTest, ClicksKeepTheirTimeInASlowFrame)
{
    auto counter = Box("table")->Add<Counter>();
    // Builds a press and its release at the same place and with the same age, which is how many
    // seconds ago they happened when the input takes them.
    const auto click = [](double age) {
        std::vector<render::WindowEvent> events(2);
        events[0].kind = render::WindowEvent::Kind::PointerDown;
        events[1].kind = render::WindowEvent::Kind::PointerUp;
        for (auto& event : events) {
            event.position = middle;
            event.age = age;
        }
        return events;
    };
    // The game has stood still for a second, while the player clicked on two cards one after the other.
    m_input.Take(click(0.8));
    // Both clicks arrive in one frame, but they lie 0.8 - 0.1 = 0.7 seconds apart, too far for a
    // double click. Going by the time of arrival would give the counts 1 and 2.
    m_input.Take(click(0.1));
    m_world.Step(1);
    // The halves of a double click fall into two slow frames.
    m_world.Step(2);
    // This click happened 0.1 seconds before the frame of one second, the next one 0.8 seconds
    // before its end, thus 0.2 seconds into it. They are 0.3 seconds apart and count as 1 and 2,
    // although a whole second lies between their arrivals.
    m_input.Take(click(0.1));
    m_world.Step(1);
    m_input.Take(click(0.8));
    m_world.Step(1);
    EXPECT_EQ(counter->counts, (std::vector{1, 1, 1, 2}));
}

TEST_F(PointerTest, APressThatMayEndUnseenIsCancelledEvenInItsOwnFrame)
{
    auto table = Box("table");
    Listen<PressEvents>(table);
    Listen<ClickEvents>(table);
    render::WindowEvent lost;
    lost.kind = render::WindowEvent::Kind::PointersLost;
    // Press, loss and release are all given before the world steps. The table still has to hear a
    // release for its press, but no click, and no touch may be left over.
    m_input.Press(middle);
    m_input.Take({&lost, 1});
    m_input.Release();
    EXPECT_EQ(Heard(), (Lines{"table down", "table up"}));
    EXPECT_EQ(m_input.TouchCount(), 0);
}

TEST_F(PointerTest, ADoubleClickReachesNothingBehindOrInAPopup)
{
    // Describes a popup that opens or closes, the pause before the press and whether the press
    // should count. Soon after such a change the player may still be aiming at the old picture.
    struct Case {
        const char* what;
        bool comes;
        double pause; // after it has come or gone
        bool counts;
    };
    // 0.2 seconds after the change the press is ignored, whichever layer is in front; after 0.6
    // seconds it reaches the front one.
    for (const auto& [what, comes, pause, counts] :
         {Case{"it closes", false, 0.2, false}, Case{"it has closed", false, 0.6, true},
          Case{"it opens", true, 0.2, false}, Case{"it has opened", true, 0.6, true}})
        for (const int finger : {0, 1}) {
            SCOPED_TRACE(std::string(what) + ", pointer " + std::to_string(finger));
            const auto lobby = Box("lobby", nullptr, {}, {1920, 1080});
            lobby->Add<Canvas>();
            Listen<ClickEvents>(Box("table", lobby.Get()));
            const auto popup = Box("popup", nullptr, {}, {1920, 1080});
            popup->Add<Canvas>()->SetOrder(5);
            Listen<ClickEvents>(Box("offer", popup.Get()));
            // The popup first spends three seconds in the opposite state, so that the switch below
            // is the only recent change when the press comes.
            popup->SetActive(!comes);
            m_world.Run(3);
            popup->SetActive(comes);
            m_world.Run(pause);
            m_input.Press(middle, finger);
            m_input.Release(finger);
            EXPECT_EQ(Heard(), counts ? Lines{comes ? "offer click" : "table click"} : Lines());
            // Both layers go at the end of a round. Otherwise those of the last round would still
            // lie under the pointer in the next one.
            popup->Destroy();
            lobby->Destroy();
        }
}

TEST_F(PointerTest, QuickClicksCountUnlessTheScreenHasChanged)
{
    Ref<SceneObject> button;
    // The handler destroys the button that is being clicked and builds its successor through this
    // same function, so build has to be a variable that lives until the last click. The listener
    // is added with the input and not with the button, because the input outlives each button.
    const std::function<void()> build = [&] {
        if (button)
            button->Destroy();
        button = Box("collect");
        button->Add<Button>()->OnClick.Add(&m_input, [&] {
            m_heard.push_back("collected");
            build();
        });
    };
    build();
    // Replacing one button by another doesn't make the next press hasty: all three clicks count,
    // though they are only 0.1 seconds apart.
    for (int click = 0; click < 3; ++click) {
        m_input.Click(middle);
        m_world.Run(0.1);
    }
    EXPECT_EQ(Heard(), (Lines{"collected", "collected", "collected"}));
    Input::IgnoreHastyPresses(); // The next one is another question.
    m_input.Click(middle);
    EXPECT_EQ(Heard(), Lines());
}

TEST_F(PointerTest, AReceiverMayReplaceTheHitForTheNext)
{
    auto table = Box("table");
    auto first = table->Add<Counter>();
    auto second = table->Add<Counter>();
    // The receivers are called in the order in which they were added, so the second one finds the
    // replacement in place of the table.
    first->replacement = Box("other", nullptr, {500, 0});
    m_input.Press(table);
    m_world.Step();
    EXPECT_EQ(second->hits, (Lines{"other"}));

    // One event object serves the whole gesture, also for a receiver that keeps it.
    EXPECT_EQ(first->last, second->last);
    m_input.MoveTo(middle + Vector2{20, 5});
    m_world.Step();
    EXPECT_EQ(first->last->position, middle + Vector2(20, 5));
    EXPECT_EQ(first->last->movement, Vector2(20, 5));
    m_input.Release();
    m_world.Step();
    // The gesture ended with the release. This move no longer belongs to it, so the kept event
    // must stay at the last position.
    m_input.MoveTo(middle);
    m_world.Step();
    EXPECT_EQ(first->last->position, middle + Vector2(20, 5));
}

TEST_F(PointerTest, EnterAndExit)
{
    auto panel = Box("panel", nullptr, {}, {400, 400});
    auto child = Box("child", panel.Get());
    auto other = Box("other", nullptr, {500, 0});
    for (const auto& each : {panel, child, other})
        Listen<HoverEvents>(each);
    // 150 is on the panel, which reaches to 200, but beside the child, which ends at 50.
    m_input.MoveTo(middle + Vector2{150, 0});
    EXPECT_EQ(Heard(), (Lines{"panel enter"}));
    // The child lies inside the panel, so the panel isn't left when the pointer moves on to the
    // child. On the way out both are left, the inner one first.
    m_input.MoveTo(child);
    EXPECT_EQ(Heard(), (Lines{"child enter"}));
    m_input.MoveTo(other);
    EXPECT_EQ(Heard(), (Lines{"child exit", "panel exit", "other enter"}));
    // Objects that appear and disappear under a resting pointer are noticed too.
    auto cover = Box("cover", nullptr, {500, 0});
    EXPECT_EQ(Heard(), (Lines{"other exit"}));
    cover->Destroy();
    EXPECT_EQ(Heard(), (Lines{"other enter"}));

    Listen<PressEvents>(panel);
    Listen<ClickEvents>(panel);
    // A finger enters only by pressing and is gone once it lifts, so enter and exit enclose the
    // press. The first pointer still rests on the other box, which therefore hears nothing.
    m_input.Press(panel, 1);
    m_input.Release(1);
    EXPECT_EQ(Heard(), (Lines{"child enter", "panel enter", "panel down", "panel up", "panel click",
                              "child exit", "panel exit"}));
}

TEST_F(PointerTest, WhatIsOnTopTakesTheClick)
{
    const auto layer = [&](std::string name, int order) {
        auto box = Box(std::move(name));
        auto canvas = box->Add<Canvas>();
        canvas->SetOrder(order);
        Listen<ClickEvents>(box);
        return box;
    };
    // The second before the click keeps it from being ignored as hasty after a canvas has
    // appeared.
    const auto click = [this] {
        m_world.Run(1);
        m_input.Click(middle);
        return Heard();
    };
    auto popup = layer("popup", 32001);
    // The lobby is made later, yet its order of 5 keeps it below the popup with 32001.
    layer("lobby", 5);
    EXPECT_EQ(click(), (Lines{"popup click"}));
    popup->Get<Canvas>()->SetTestsHits(false);
    EXPECT_EQ(click(), (Lines{"lobby click"}));
    popup->Get<Canvas>()->SetTestsHits(true);
    // A transparent image catches clicks too, unless its hit flag or its group prevents it.
    popup->Get<Image>()->SetAlpha(0);
    EXPECT_EQ(click(), (Lines{"popup click"}));
    popup->Add<CanvasGroup>()->SetTakesInput(false);
    EXPECT_EQ(click(), (Lines{"lobby click"}));
}

// Selects its object as soon as it is enabled and notes, when the selection is lost, whether a
// pointer was over it. The note is only right if the enter event comes before the loss of the
// selection.
class Panel final : public Component, public HoverReceiver, public SelectionReceiver {
    COMPONENT(Panel)

public:
    void OnPointerEnter(const PointerEventPointer&) override { over = true; }
    void OnPointerExit(const PointerEventPointer&) override { over = false; }
    void OnDeselected() override { log += over ? "over " : "outside "; }
    void OnEnabled() override { Selection::Select(Object()); }

    bool over = false;
    std::string log;
};
REGISTER_COMPONENT(Panel)

TEST_F(PointerTest, ASelectedPanelHearsOfPressesElsewhere)
{
    auto panel = Box("panel", nullptr, {}, {400, 400});
    auto child = Box("child", panel.Get());
    auto closer = panel->Add<Panel>();
    EXPECT_EQ(Selection::Selected(), panel);
    // This corner is far outside the panel, so the selection is lost while nothing is over it.
    m_input.Press(Vector2{10, 10}, 1);
    m_input.Release(1);
    m_world.Step();
    EXPECT_EQ(closer->log, "outside ");
    Selection::Select(panel);
    // The child is not the selected object, so pressing it deselects the panel too. The log says
    // "over" because the finger has entered before that.
    m_input.Press(child, 1);
    m_world.Step();
    EXPECT_EQ(closer->log, "outside over ");
    EXPECT_FALSE(Selection::Selected());
}

TEST_F(PointerTest, BackKeyReachesAllOldestFirst)
{
    auto older = SceneObject::Make("older");
    auto newer = SceneObject::Make("newer");
    m_input.OnBack.Add(older.Get(), [this] { m_heard.push_back("older"); });
    m_input.OnBack.Add(newer.Get(), [this] { m_heard.push_back("newer"); });
    m_input.PressKey(render::Key::Back);
    EXPECT_EQ(Heard(), (Lines{"older", "newer"}));
    // The key counts as gone down during the frame that Heard has stepped, and one step later no
    // more.
    EXPECT_TRUE(m_input.WentDown());
    m_world.Step();
    EXPECT_FALSE(m_input.WentDown());
}

TEST_F(PointerTest, BlockedInputLetsGoWithoutAClick)
{
    auto table = Box("table");
    Listen<PressEvents>(table);
    Listen<ClickEvents>(table);
    Listen<DragEvents>(table);
    m_input.Press(table);
    m_input.MoveTo(middle + Vector2{20, 0});
    EXPECT_EQ(Heard(), (Lines{"table down", "table begin"}));
    // Blocking ends the press and the drag that are under way, so that the table isn't left
    // waiting, but it makes no click of them. The release and the whole click that follow fall
    // into the blocked time and are lost.
    m_input.Block(0.5);
    EXPECT_EQ(Heard(), (Lines{"table up", "table end"}));
    m_input.Release();
    m_input.Click(table);
    EXPECT_EQ(Heard(), Lines());
    m_world.Run(0.5);
    m_input.Click(table);
    EXPECT_EQ(Heard(), (Lines{"table down", "table up", "table click"}));
}

TEST_F(PointerTest, AFastMouseIsHeardOnceAFrame)
{
    auto table = Box("table");
    int moves = 0;
    table->Add<DragEvents>()->OnMove.Add(table.Get(), [&] { ++moves; });
    std::vector<render::WindowEvent> events(10);
    for (size_t i = 0; i < events.size(); ++i) {
        events[i].kind = render::WindowEvent::Kind::PointerMove;
        events[i].position = middle + Vector2{float(i) * 5, 0};
    }
    // The first event becomes the press at the centre; the other nine are moves up to 9 * 5 = 45
    // units. One frame hears a single move, at the last position.
    events[0].kind = render::WindowEvent::Kind::PointerDown;
    m_input.Take(events);
    m_world.Step();
    EXPECT_EQ(moves, 1);
    EXPECT_EQ(m_input.FirstTouch(), middle + Vector2(45, 0));
}

TEST_F(PointerTest, SeveralFingers)
{
    auto left = Box("left", nullptr, {-200, 0});
    auto right = Box("right", nullptr, {200, 0});
    Listen<ClickEvents>(left);
    Listen<ClickEvents>(right);
    m_input.Press(left, 1);
    m_input.Press(right, 2);
    m_world.Step();
    EXPECT_EQ(m_input.TouchCount(), 2);
    EXPECT_EQ(m_input.FirstTouch(), middle + Vector2(-200, 0));
    // The second finger lifts first, so the right box is clicked first: the order follows the
    // releases, not the presses.
    m_input.Release(2);
    m_input.Release(1);
    EXPECT_EQ(Heard(), (Lines{"right click", "left click"}));
    EXPECT_EQ(m_input.FirstTouch(), Vector2());

    // With a single touch allowed, the second finger is ignored while the first is down, and its
    // release must not disturb the first.
    m_input.AllowSeveralTouches(false);
    m_input.Press(left, 1);
    m_input.Press(right, 2);
    m_input.Release(2);
    m_input.Release(1);
    EXPECT_EQ(Heard(), (Lines{"left click"}));
}

}
