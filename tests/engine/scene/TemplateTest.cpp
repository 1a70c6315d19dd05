#include "engine/WorldTest.h"

#include "engine/data/Xml.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace templateTest {

enum class Mood { Calm, Merry };
ENUM_NAMES(Mood, Calm, Merry)

struct Row {
    int count = 7;
    Ref<SceneObject> holder;
    static void Describe(Members<Row>& members)
    {
        members.Field("count", &Row::count).Field("holder", &Row::holder);
    }
};

class Knob : public Component {
    COMPONENT(Knob)

public:
    Event<> OnClick;
    Event<double> OnValue;
    std::string text = "plain";
};
REGISTER_COMPONENT(Knob)
void Knob::Describe(Members<Knob>& members)
{
    members.Event("click", &Knob::OnClick).Event("value", &Knob::OnValue).Field("text", &Knob::text);
}
const NodeKind knobKind("knob", "Knob");

class PanelBase : public Component {
    COMPONENT(PanelBase)

public:
    virtual void Press() { log += "base "; }
    std::string log;
    int inherited = 0;
};
REGISTER_COMPONENT(PanelBase)
void PanelBase::Describe(Members<PanelBase>& members)
{
    members.Field("inherited", &PanelBase::inherited).Operation("Press", &PanelBase::Press);
}

class Panel final : public PanelBase {
    COMPONENT(Panel)

public:
    void Press() override { log += "press "; }
    void Choose(int index) { log += std::to_string(index) + " "; }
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
REGISTER_COMPONENT(Panel)
void Panel::Describe(Members<Panel>& members)
{
    members.Field("knob", &Panel::knob)
        .Field("outer", &Panel::outer)
        .Field("holders", &Panel::holders)
        .Field("rows", &Panel::rows)
        .Field("prices", &Panel::prices)
        .Field("mood", &Panel::mood)
        .Field("colour", &Panel::colour)
        .Field("note", &Panel::note)
        .Operation("Choose", &Panel::Choose)
        .Operation("Sent", &Panel::Sent)
        .Operation("Turned", &Panel::Turned);
}

const char* panel = R"(
<object name="Panel" anchor="top-right" at="-36 -20" size="400 300">
  <Panel knob="Box/First" holders="Box; Box/First" mood="Merry" colour="#FF000080" inherited="3">
    <rows><item count="2" holder="Box"/><item/></rows>
    <prices small="5" large="9"/>
  </Panel>
  <object name="Box" anchor="fill" inset="10 20 30 40">
    <knob name="First" text="one" click="Panel.Press; Panel.Choose(4); PanelBase.Press; Panel.Sent" value="Panel.Turned"/>
    <knob name="Second" active="false"/>
  </object>
</object>)";

class TemplateTest : public WorldTest {
protected:
    TemplatePointer Prepare(const char* text)
    {
        const auto root = data::ParseXml(text, "panel.xml");
        return std::make_shared<const Template>("panel", Template::ReadDraft(root, problems), problems);
    }
    std::vector<std::string> problems;
};

TEST_F(TemplateTest, FieldsAndPlaces)
{
    const auto made = Prepare(panel);
    EXPECT_TRUE(problems.empty()) << problems.front();
    EXPECT_TRUE(made->Carries<PanelBase>());
    EXPECT_FALSE(made->Carries<InstanceSlot>());

    auto object = made->Make();
    EXPECT_EQ(object->LocalPosition().Flat(), (Vector2{960 - 36 - 400 + 400, 540 - 20}));
    auto box = object->Find("Box");
    EXPECT_EQ(box->Size(), (Vector2{360, 240}));
    EXPECT_EQ(box->OffsetMin(), (Vector2{10, 40}));
    auto fields = object->Get<Panel>();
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
    auto fields = Prepare(panel)->Make()->Get<Panel>();
    fields->knob->OnClick();
    EXPECT_EQ(fields->log, "press 4 press one ");
    fields->log.clear();
    fields->knob->OnValue(12);
    EXPECT_EQ(fields->log, "12 ");
    fields->log.clear();
    fields->knob->OnClick.Clear();
    fields->knob->OnClick();
    EXPECT_EQ(fields->log, "press 4 press one ");
}

TEST_F(TemplateTest, CopiesOfLiveObjects)
{
    auto outside = SceneObject::Make("outside");
    auto original = Prepare(panel)->Make()->Get<Panel>();
    original->outer = outside;
    original->knob->text = "changed";
    int byCode = 0;
    original->knob->OnClick.Add(original.Get(), [&] { ++byCode; });

    auto copy = Copy(*original->Object())->Get<Panel>();
    EXPECT_NE(copy->knob, original->knob);
    EXPECT_TRUE(copy->knob->Object()->IsBelow(copy->Object()));
    EXPECT_EQ(copy->outer, outside);
    EXPECT_EQ(copy->rows[0].holder, copy->Object()->Find("Box"));
    EXPECT_EQ(copy->Object()->Name(), "Panel");
    copy->knob->OnClick();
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
        {"<object><Panel nothing=\"1\"/></object>", "no field \"nothing\""},
        {"<object><Panel knob=\"Far\"/></object>", "no node \"Far\""},
        {"<object><Panel inherited=\"x\"/></object>", "\"x\" is no such value"},
        {"<object><Panel mood=\"Sad\"/></object>", "Panel: mood: \"Sad\" is none of its values"},
        {"<object><knob click=\"Panel.Press\"/></object>", "no Panel there"},
        {"<object><Panel/><knob click=\"Panel.Jump\"/></object>", "no operation \"Panel.Jump\""},
        {"<object wide=\"1\"/>", "no \"wide\""},
        {"<object><strange/></object>", "unknown element <strange>"},
        {"<object anchor=\"up\"/>", "\"up\" is no such value"},
    };
    for (const auto& [text, problem] : cases) {
        problems.clear();
        EXPECT_TRUE(Prepare(text)->Make());
        ASSERT_EQ(problems.size(), 1u) << text;
        EXPECT_NE(problems[0].find(problem), std::string::npos) << problems[0];
    }
    EXPECT_FALSE(Template::Make("no/such/template"));
    EXPECT_TRUE(Logged("no/such/template"));
}

TEST_F(TemplateTest, ChangedBeforeTheCopy)
{
    const auto made = Prepare(panel);
    const auto changed = made->With("Box/First", "text", "two");
    EXPECT_EQ(changed->Make()->Get<Panel>()->knob->text, "two");
    EXPECT_EQ(made->Make()->Get<Panel>()->knob->text, "one");
    EXPECT_FALSE(made->MakeHidden()->IsShown());
}

}
