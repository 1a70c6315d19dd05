// The small parts of the features' screens, and what testers use there.
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Singleton.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "features/framework/util/CheatClass.h"
#include "features/framework/util/FeatureUtils.h"
#include "features/framework/views/BaseCheatsView.h"
#include "features/framework/views/FeatureInfoPagesView.h"
#include "features/framework/views/SlidingMaskProgressBar.h"
#include "features/framework/views/SmallWidgets.h"
#include "foundation/TestTools.h"
#include "support/ReadTemplate.h"

namespace features::widgetsTest {

enum class Booster { Joker, Magnet };
// These names are the options a tester picks from and the texts that a call is matched against.
ENUM_NAMES(Booster, Joker, Magnet)

class Tester final : public Component, public engine::Singleton<Tester> {
    COMPONENT(Tester)

public:
    void Open() { calls += "open;"; }
    void Draw(std::string numbers) { calls += Format("draw {0};", numbers); }
    void SetBooster(Booster booster, int amount)
    {
        calls += Format("{0} {1};", engine::NameOf(booster), amount);
    }

    // Each operation adds its name or arguments here, so one comparison shows order, values and
    // calls that were held back.
    std::string calls;
};
REGISTER_COMPONENT(Tester)
const CheatClass cheats("Fair", {{"Open", &Tester::Open},
                                 {"Draw", &Tester::Draw, {"numbers"}},
                                 {"SetBooster", &Tester::SetBooster, {"booster", "amount"}}});

class CheatsView final : public BaseCheatsView {
    COMPONENT(CheatsView)

public:
    std::string calls;

protected:
    // Both buttons read the same amount field, so a text that is no number must hold back both.
    void OnCreated() override
    {
        const auto amount = Need<ui::InputField>("Amount");
        IntCheatCommand(Need<ui::Button>("Int"), amount,
                        [this](int number) { calls += Format("{0};", number); });
        // kind is the position in the dropdown, counted from 0, and not the option's text.
        IntCheatCommandThatRequiresID(
            Need<ui::Button>("Both"), Need<ui::Dropdown>("Kind"), amount,
            [this](int kind, int number) { calls += Format("{0}:{1};", kind, number); });
    }
};
REGISTER_COMPONENT(CheatsView)

class Notes final : public Component {
    COMPONENT(Notes)

public:
    void Note(std::string text) { notes += text + ";"; }
    std::string notes;
};
// Naming Note here lets a template call it by text, as in Notes.Note(awake).
REGISTER_COMPONENT(Notes, Note)

class WidgetsTest : public WorldTest {
protected:
    WidgetsTest() { engine::content::SetAssetsFolder(assetsFolder); }
    static Ref<SceneObject> Make(const char* xml) { return ReadTemplate(xml)->Make(); }
};

TEST_F(WidgetsTest, TurnsThePagesOfAnExplanation)
{
    const auto info = Make(R"(
        <object>
          <FeatureInfoPagesView pages="First; Second; Third" backBtn="Back" nextBtn="Next" dots="Dots"/>
          <object name="First"/><object name="Second"/><object name="Third"/>
          <button name="Back"/><button name="Next"/><dots name="Dots"/>
        </object>)");
    // Lists the visible children and the number of the page, so First Next 0 also tells that Back
    // is hidden on the first page.
    const auto shown = [&] {
        std::string names;
        for (const auto& child : info->Children())
            names += child->IsActive() && child->Name() != "Dots" ? child->Name() + " " : "";
        return names + Format("{0}", info->Need<ui::PageDots>("Dots")->Value());
    };
    const auto next = info->Need<ui::Button>("Next");
    EXPECT_EQ(shown(), "First Next 0");
    next->Click();
    EXPECT_EQ(shown(), "Second Back Next 1");
    next->Click();
    EXPECT_EQ(shown(), "Third Back 2");
    // The dots also steer: setting their value turns the page.
    info->Need<ui::PageDots>("Dots")->SetValue(1);
    EXPECT_EQ(shown(), "Second Back Next 1");
    // Coming back into view starts again at the first page.
    info->SetActive(false);
    info->SetActive(true);
    EXPECT_EQ(shown(), "First Next 0");
}

TEST_F(WidgetsTest, ListensForOneClick)
{
    const auto button = Make("<button/>")->Get<ui::Button>();
    int clicks = 0;
    FeatureUtils::AddSingleUseListener(button, [&] { ++clicks; });
    // Only 0.1 of the 5 seconds pass below, so it is the click that ends this wait.
    const auto early = FeatureUtils::WaitForClick(button->OnClick, 5);
    button->Click();
    button->Click();
    EXPECT_EQ(clicks, 1);
    m_world.Run(0.1);
    EXPECT_TRUE(early.IsDone());

    const auto late = FeatureUtils::WaitForClick(button->OnClick, 1);
    // No click can come any more, yet the wait must end at its limit of one second: open after
    // 0.9, done after 1.1.
    button->Object()->Destroy();
    m_world.Run(0.9);
    EXPECT_FALSE(late.IsDone());
    m_world.Run(0.2);
    EXPECT_TRUE(late.IsDone());
}

TEST_F(WidgetsTest, HidesAHintAtTheNextTouch)
{
    ui::Input input(m_world);
    const auto hint = Make("<object><TouchToClosePseudoButton/></object>");
    // A press this soon after the hint appears does not close it, nor does letting go later. It
    // takes a new touch.
    input.Press(Vector2{3, 3});
    m_world.Run(0.4);
    EXPECT_TRUE(hint->IsActive()) << "it has just appeared";
    input.Release();
    m_world.Run(3);
    EXPECT_TRUE(hint->IsActive());
    input.Click(Vector2{3, 3});
    m_world.Run(0.1);
    EXPECT_FALSE(hint->IsActive());
}

TEST_F(WidgetsTest, TellsHowMuchIsOnTheScreen)
{
    const auto object = Make(R"(<object size="200 100"><VisibleOnScreen/></object>)");
    const Vector2 screen = engine::Screen::Size();
    // The object is 200 by 100. With its centre on the left edge half of it is left on the screen,
    // and on the corner a quarter.
    const struct {
        Vector2 centre;
        float share;
    } cases[] = {{screen * 0.5F, 1}, {{0, screen.y / 2}, 0.5F}, {{0, 0}, 0.25F}, {{-300, -300}, 0}};
    for (const auto& [centre, share] : cases) {
        object->SetPosition(engine::Screen::ToWorld(centre));
        EXPECT_FLOAT_EQ(object->Get<VisibleOnScreen>()->VisibilityOnScreen(), share);
        // IsVisible asks for the whole object, so half of it is not enough.
        EXPECT_EQ(object->Get<VisibleOnScreen>()->IsVisible(), share == 1);
    }
}

// Awake and start come once, with the first enable between them. Switching the object off and on
// again adds only off and on.
TEST_F(WidgetsTest, CallsOperationsWhenAnObjectAppearsOrDisappears)
{
    const auto object = Make(R"xml(
        <object><Notes/>
          <EventTriggerer awakeEvents="Notes.Note(awake)" startEvents="Notes.Note(start)"
                          enableEvents="Notes.Note(on)" disableEvents="Notes.Note(off)"/>
        </object>)xml");
    m_world.Run(0.1);
    object->SetActive(false);
    object->SetActive(true);
    EXPECT_EQ(object->Get<Notes>()->notes, "awake;on;start;off;on;");
}

TEST_F(WidgetsTest, LiftsAControlWhileItIsExplained)
{
    const auto button = Make("<button/>");
    {
        // The lift lasts as long as this variable: after the closing brace the canvas is gone
        // again.
        const auto lift = FeatureUtils::PullUIForFtue(button);
        EXPECT_EQ(button->Get<ui::Canvas>()->Order(), 32767);
    }
    EXPECT_FALSE(button->Get<ui::Canvas>());
}

TEST_F(WidgetsTest, FillsABarSegmentBySegment)
{
    const auto root = Make(R"(
        <object><SlidingMaskProgressBar progressFill="Fill"/><image name="Fill" size="10 10"/></object>)");
    const auto bar = root->Get<SlidingMaskProgressBar>();
    const auto fill = root->Find("Fill");
    // The stops cut the 400 wide bar into parts of 100, 100 and 200.
    bar->Setup(400, 0, {0, 0.25F, 0.5F, 1});
    const auto filling = bar->StartProgress(0.75F, 1);
    // The bar takes about a second to each stop, and the last one is 0.75 of 400. The tolerance
    // takes up what the extra 0.05 seconds already fill of the next part.
    for (const float width : {100, 200, 300}) {
        m_world.Run(1.05);
        EXPECT_NEAR(fill->Width(), width, 25);
    }
    m_world.Run(0.1);
    EXPECT_TRUE(filling.IsDone());
    EXPECT_EQ(fill->Width(), 300);

    // A newer one begins where the bar is.
    const auto replaced = bar->StartProgress(1, 1);
    m_world.Run(0.5);
    // Takes over before the last filling is through. The bar shrinks to its end within about a
    // second, without a pause at each stop, and the wait for the replaced filling ends too.
    bar->StartProgress(0, 1);
    m_world.Run(1.1);
    EXPECT_TRUE(replaced.IsDone());
    EXPECT_EQ(fill->Width(), 20) << "never quite empty";
}

TEST_F(WidgetsTest, OffersTheOperationsOfATester)
{
    TestTools::SwitchOn();
    // The test adds nothing to this list: creating the cheats constant above put Fair into it.
    const auto& classes = CheatClass::All();
    const auto& methods = (*std::ranges::find(classes, "Fair", &CheatClass::folderName))->methods;
    EXPECT_EQ(methods[2].parameters[0].options, (std::vector<std::string>{"Joker", "Magnet"}));
    // Being switched on is not enough: until Confirm, the call is dropped.
    methods[0].call({});
    EXPECT_EQ(Tester::Instance()->calls, "") << "the server has not confirmed the tester";
    TestTools::Confirm(true);
    methods[0].call({});
    // The comma is part of the text and does not split it into two arguments. Below, a space
    // before a number is let through, while x is no number and Hammer no Booster, so those two
    // calls do nothing.
    methods[1].call({"1,2"});
    methods[2].call({"Magnet", " 5"});
    methods[2].call({"Magnet", "x"});
    methods[2].call({"Hammer", "5"});
    EXPECT_EQ(Tester::Instance()->calls, "open;draw 1,2;Magnet 5;");
}

TEST_F(WidgetsTest, RunsCheatsWithWhatTheControlsHold)
{
    const auto root = Make(R"(
        <object><CheatsView/><field name="Amount"/><dropdown name="Kind" options="Joker; Magnet"/>
          <button name="Int"/><button name="Both"/>
        </object>)");
    const auto amount = root->Need<ui::InputField>("Amount");
    // 4x2 must not be read as 4 or 42 and reaches neither callback. Spaces around a number are
    // dropped.
    for (const char* text : {"4x2", " 42 "}) {
        amount->SetText(text);
        root->Need<ui::Dropdown>("Kind")->SetValue(1);
        root->Need<ui::Button>("Int")->Click();
        root->Need<ui::Button>("Both")->Click();
    }
    EXPECT_EQ(root->Get<CheatsView>()->calls, "42;1:42;");
}

}
