/*
 * Checks how XML becomes a template and a template becomes live objects. Prepare parses a text and
 * collects the problems found on the way, and Make then builds objects with their fields,
 * references and event bindings filled in. Most tests share one panel, in which a Board refers to
 * knobs below it and the knobs call back into the Board. Further tests copy live objects and
 * change a template before it is made.
 */
#include "engine/WorldTest.h"

#include "engine/data/Xml.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace templateTest {

enum class Mood { Calm, Merry };
ENUM_NAMES(Mood, Calm, Merry)

struct Row {
    // The default differs from 0, so a row without a count shows that the default was kept.
    int count = 7;
    Ref<SceneObject> holder;
    static const MemberLists& Members();
};
REGISTER_RECORD(Row, count, holder)

class Knob : public Component {
    COMPONENT(Knob)

public:
    Event<> OnClick;
    Event<double> OnValue;
    std::string text = "plain";
};
REGISTER_COMPONENT(Knob, OnClick, OnValue, text)
const NodeKind knobKind("knob", "Knob");
// Fails on every use, to show that an error thrown while a node is read becomes a problem with its
// line.
const NodeKind brokenKnobKind("broken-knob", "Knob", [](NodeDraft&) { throw Error("it is broken"); });

class BoardBase : public Component {
    COMPONENT(BoardBase)

public:
    // Overridden in Board, and the binding "BoardBase.Press" in the panel must reach the override.
    virtual void Press() { log += "base "; }
    std::string log;
    int inherited = 0;
};
REGISTER_COMPONENT(BoardBase, inherited, Press)

class Board final : public BoardBase {
    COMPONENT(Board)

public:
    void Press() override { log += "press "; }
    void Choose(int index) { log += std::to_string(index) + " "; }
    // Bound without an argument in the panel, it receives the knob whose event was raised.
    void Sent(Ref<Knob> sender) { log += sender->text + " "; }
    void Turned(double value) { log += std::to_string(int(value)) + " "; }

    Ref<Knob> knob;
    Ref<SceneObject> outer;
    std::vector<Ref<SceneObject>> holders;
    std::vector<Row> rows;
    std::map<std::string, int> prices;
    Mood mood = Mood::Calm;
    Colour colour;
    std::optional<std::string> note;
};
REGISTER_COMPONENT(Board, knob, outer, holders, rows, prices, mood, colour, note, Choose, Sent, Turned)

// Two classes that share their short name.
namespace first {
struct Twin : Component {
    COMPONENT(Twin)
public:
    std::string text;
};
REGISTER_COMPONENT(Twin, text)
}
namespace second {
struct Twin : Component {
    COMPONENT(Twin)
};
REGISTER_COMPONENT(Twin)
}

// Covers the ways to fill a field: plain attributes, lists separated by semicolons, child elements
// for records and maps, and paths to other nodes. The first click calls four operations in the
// order written.
const char* panel = R"(
<object name="Board" anchor="top-right" at="-36 -20" size="400 300">
  <Board knob="Box/First" holders="Box; Box/First" mood="Merry" colour="#FF000080" inherited="3">
    <rows><item count="2" holder="Box"/><item/></rows>
    <prices small="5" large="9"/>
  </Board>
  <object name="Box" anchor="fill" inset="10 20 30 40">
    <knob name="First" text="one" click="Board.Press; Board.Choose(4); BoardBase.Press; Board.Sent" value="Board.Turned"/>
    <knob name="Second" click="Board.Choose" active="false"/>
  </object>
</object>)";

class TemplateTest : public WorldTest {
protected:
    // Reading the draft and building the template add to the same list, which is not emptied here,
    // so a test that prepares several texts has to clear it in between.
    TemplatePointer Prepare(const char* text)
    {
        const auto root = data::ParseXml(text, "panel.xml");
        return std::make_shared<const Template>("panel", Template::ReadDraft(root, m_problems), m_problems);
    }
    std::vector<std::string> m_problems;
};

TEST_F(TemplateTest, FieldsAndPlaces)
{
    const auto made = Prepare(panel);
    // The message is put together only when the check fails, so front is not called on an empty
    // list.
    EXPECT_TRUE(m_problems.empty()) << m_problems.front();
    EXPECT_TRUE(made->Carries<BoardBase>());
    EXPECT_FALSE(made->Carries<InstanceSlot>());

    auto object = made->Make();
    // The screen's top right corner lies at 960, 540 from its centre, and the offsets of -36 and
    // -20 lead to 924, 520.
    EXPECT_EQ(object->LocalPosition().Flat(), (Vector2{960 - 36 - 400 + 400, 540 - 20}));
    auto box = object->Find("Box");
    // The insets count from the left, top, right and bottom: 400 - 10 - 30 = 360 and 300 - 20 - 40
    // = 240.
    EXPECT_EQ(box->Size(), (Vector2{360, 240}));
    EXPECT_EQ(box->OffsetMin(), (Vector2{10, 40}));
    auto fields = object->Get<Board>();
    EXPECT_EQ(fields->knob->text, "one");
    EXPECT_EQ(fields->holders, (std::vector<Ref<SceneObject>>{box, fields->knob->Object()}));
    ASSERT_EQ(fields->rows.size(), 2u);
    EXPECT_EQ(fields->rows[0].count, 2);
    EXPECT_EQ(fields->rows[0].holder, box);
    EXPECT_EQ(fields->rows[1].count, 7);
    EXPECT_EQ(fields->prices["large"], 9);
    EXPECT_EQ(fields->mood, Mood::Merry);
    EXPECT_EQ(fields->colour.r, 1);
    EXPECT_FALSE(fields->note);
    EXPECT_EQ(fields->inherited, 3);
    EXPECT_FALSE(box->Find("Second")->IsShown());
}

TEST_F(TemplateTest, Bindings)
{
    auto fields = Prepare(panel)->Make()->Get<Board>();
    fields->knob->OnClick.Raise();
    EXPECT_EQ(fields->log, "press 4 press one ");
    fields->log.clear();
    fields->knob->OnValue.Raise(12);
    EXPECT_EQ(fields->log, "12 ");
    fields->log.clear();
    fields->Object()->Find("Box/Second")->Get<Knob>()->OnClick.Raise();
    // The click carries no value and the binding names none, so Choose gets 0. The knob being
    // hidden does not matter.
    EXPECT_EQ(fields->log, "0 ");
    fields->log.clear();
    fields->knob->OnClick.Clear();
    fields->knob->OnClick.Raise();
    // Clear leaves the bindings that came from the template in place.
    EXPECT_EQ(fields->log, "press 4 press one ");
}

TEST_F(TemplateTest, CopiesOfLiveObjects)
{
    auto outside = SceneObject::Make("outside");
    auto original = Prepare(panel)->Make()->Get<Board>();
    original->outer = outside;
    original->knob->text = "changed";
    int byCode = 0;
    original->knob->OnClick.Add(original.Get(), [&] { ++byCode; });

    auto copy = Copy(*original->Object())->Get<Board>();
    // References to objects inside the copied tree now lead to their copies, also those within
    // records, while the one to an outside object stays as it was.
    EXPECT_NE(copy->knob, original->knob);
    EXPECT_TRUE(copy->knob->Object()->IsBelow(copy->Object()));
    EXPECT_EQ(copy->outer, outside);
    EXPECT_EQ(copy->rows[0].holder, copy->Object()->Find("Box"));
    EXPECT_EQ(copy->Object()->Name(), "Board");
    copy->knob->OnClick.Raise();
    // Listeners added by code are not copied. The bindings are, and they act on the copy's own
    // Board, so the original's log stays empty.
    EXPECT_EQ(byCode, 0);
    EXPECT_EQ(copy->log, "press 4 press changed ");
    EXPECT_EQ(original->log, "");
}

TEST_F(TemplateTest, ProblemsNameTheirPlace)
{
    const struct {
        const char* text;
        const char* problem;
    } cases[] = {
        {"<object>\n<Nobody/></object>", "panel.xml:2: no class \"Nobody\""},
        {"<object><Board nothing=\"1\"/></object>", "no field \"nothing\""},
        {"<object><Board knob=\"Far\"/></object>", "no node \"Far\""},
        {"<object><Board inherited=\"x\"/></object>", "\"x\" is no such value"},
        {"<object><Board mood=\"Sad\"/></object>", "Board: mood: \"Sad\" is none of its values"},
        {"<object><knob click=\"Plank.Press\"/></object>", "no Plank there"},
        {"<object><knob click=\"/:Board.Press\"/></object>", "no Board there"},
        {"<object><Board/><knob click=\"Board.Jump\"/></object>", "no operation \"Board.Jump\""},
        {"<object wide=\"1\"/>", "no \"wide\""},
        {"<object>\n<broken-knob/></object>", "panel.xml:2: it is broken"},
        {"<object><strange/></object>", "unknown element <strange>"},
        {"<object anchor=\"up\"/>", "\"up\" is no such value"},
    };
    // Each faulty text must yield exactly one problem and still make an object, so a mistake in
    // one node does not cost the whole template.
    for (const auto& [text, problem] : cases) {
        m_problems.clear();
        EXPECT_TRUE(Prepare(text)->Make());
        ASSERT_EQ(m_problems.size(), 1u) << text;
        EXPECT_NE(m_problems[0].find(problem), std::string::npos) << m_problems[0];
    }
    EXPECT_FALSE(Template::Make("no/such/template"));
    EXPECT_TRUE(Logged("no/such/template"));
}

TEST_F(TemplateTest, FullNamesTellClassesApart)
{
    const std::string first = FullName(typeid(first::Twin));
    const std::string second = FullName(typeid(second::Twin));
    // The short name Twin would fit both classes, so the elements use full names. The third
    // repeats a class and must set the text of the component already there instead of adding
    // another.
    const std::string text =
        "<object><" + first + "/><" + second + "/><" + first + " text=\"again\"/></object>";
    const auto object = Prepare(text.c_str())->Make();
    EXPECT_EQ(m_problems, std::vector<std::string>());
    EXPECT_TRUE(object->Get<second::Twin>());
    ASSERT_EQ(object->GetAll<first::Twin>().size(), 1u);
    EXPECT_EQ(object->Get<first::Twin>()->text, "again");
}

TEST_F(TemplateTest, ChangedBeforeTheCopy)
{
    const auto made = Prepare(panel);
    // With leaves the template it is called on unchanged and returns a changed one, so both can be
    // used side by side.
    const auto changed = made->With("Box/First", "text", "two");
    EXPECT_EQ(changed->Make()->Get<Board>()->knob->text, "two");
    EXPECT_EQ(made->Make()->Get<Board>()->knob->text, "one");
    EXPECT_FALSE(made->MakeHidden()->IsShown());
}

}
