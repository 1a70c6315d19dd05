/*
 * Drives the framework's views as a player would: they are built from inline XML, buttons are
 * clicked, and m_world is run so that animations, deliveries and waits move on between the checks.
 * Small classes act as the feature and the translation source, and their notes or texts show what
 * they were asked for. The running times are picked to fall inside or after a step, so a changed
 * duration can break a test.
 */
#include "dormant/features/framework/util/Frames.h"
#include "dormant/features/framework/views/FeatureMessageContainerView.h"
#include "dormant/features/framework/views/FeaturePurchaseSuccessfulView.h"
#include "dormant/features/framework/views/SmallWidgets.h"
#include "dormant/features/framework/views/TollgroveLocalize.h"
#include "engine/WorldTest.h"
#include "engine/ui/Input.h"
#include "features/framework/util/FeatureUtils.h"
#include "support/ReadTemplate.h"

namespace features::frameworkWidgetsTest {

class Translations final : public Component, public TollgroveLocalizationController {
    COMPONENT(Translations)

public:
    void LoadLocalizationFromCache() override {}
    void UpdateLocalizationFromRemote() override {}
    std::vector<std::string> GetAllLanguages() const override { return {"English", "German"}; }
    std::vector<std::string> GetAllTermKeys() const override { return {}; }
    std::string GetTranslation(const std::string& key, int language) const override
    {
        // Joins key and language name, so a label's text shows both the key that was asked for and
        // the current language. at() throws for an index other than 0 or 1.
        return key + GetAllLanguages().at(size_t(language));
    }
};
REGISTER_COMPONENT(Translations)

class FrameworkWidgets : public WorldTest {
protected:
    static Ref<SceneObject> Make(const char* xml) { return ReadTemplate(xml)->Make(); }
};

TEST_F(FrameworkWidgets, ClosesAMessageWithTheLatestAction)
{
    const auto root = Make(R"(
        <object><object name="Message" active="false">
          <FeatureMessageContainerView messageText="Text" closeBtn="Close"/>
          <label name="Text"/><button name="Close"/>
        </object></object>)");
    const auto dialog = root->Need<FeatureMessageContainerView>("Message");
    std::string closed;
    dialog->ShowDialog("", "One", [&] { closed += "one "; });
    // Opened again before it was closed: the second call replaces text and action, and the first
    // action is dropped without being called.
    dialog->ShowDialog("", "Two", [&] { closed += "two "; });
    EXPECT_EQ(root->Need<ui::LabelBase>("Message/Text")->Text(), "Two");
    root->Need<ui::Button>("Message/Close")->Click();
    EXPECT_EQ(closed, "two ");
    EXPECT_FALSE(dialog->Object()->IsActive());
}

TEST_F(FrameworkWidgets, DeliversAPurchaseOnce)
{
    class Feature final : public TollgroveBaseFeature {
    public:
        Feature() : TollgroveBaseFeature({}) {}
        void PopulateGoods(const Ref<SceneObject>&, const TollgroveGoodsList&,
                           const std::string& place) override
        {
            calls += place + ";";
        }
        Task<> DeliverGoods(Ref<SceneObject>, TollgroveGoodsList) override
        {
            calls += "deliver;";
            co_await engine::Seconds(1);
        }
        std::string calls;
    } feature;
    const auto root = Make(R"(
        <object><FeaturePurchaseSuccessfulView container="Panel" goodsContainer="Panel/Goods"
                                                accept="Panel/Accept"/>
          <object name="Panel" active="false"><object name="Goods"/><button name="Accept"/></object>
        </object>)");
    const auto accept = root->Need<ui::Button>("Panel/Accept");
    const auto purchase = root->Get<FeaturePurchaseSuccessfulView>()->OnPurchaseSuccessful({}, &feature);
    m_world.Run(3);
    EXPECT_TRUE(accept->Object()->IsShown());
    accept->Click();
    m_world.Run(0.5);
    // Half a second after the first click the one-second delivery is still running; this click
    // must not start another, as the single "deliver" below shows.
    accept->Click();
    m_world.Run(1);
    EXPECT_TRUE(purchase.IsDone());
    EXPECT_FALSE(accept->Object()->IsShown());
    EXPECT_EQ(feature.calls, "purchaseSuccessful;deliver;");
}

TEST_F(FrameworkWidgets, FollowsTheChosenLanguage)
{
    const char* xml = R"(<label text="Roll"><TollgroveLocalize termKey="roll"/></label>)";
    EXPECT_EQ(Make(xml)->Get<ui::LabelBase>()->Text(), "Roll") << "there is no translation";

    const auto translations = SceneObject::Make("Translations")->Add<Translations>();
    const auto label = Make(xml);
    const auto text = [&] { return label->Get<ui::LabelBase>()->Text(); };
    EXPECT_EQ(text(), "rollEnglish");
    translations->ChangeLanguage(1);
    EXPECT_EQ(text(), "rollGerman");
    label->SetActive(false);
    // The label is off and misses the change to English, so it has to look up its text again when
    // it is turned on.
    translations->ChangeLanguage(0);
    EXPECT_EQ(text(), "rollGerman");
    label->SetActive(true);
    EXPECT_EQ(text(), "rollEnglish");

    // Keys are built from the prefix and the place in texts, counted from 1, so B asks for info_2.
    const auto pages = Make(R"(
        <object><FeatureLocalizationView prefix="info" texts="A; B"/><label name="A"/><label name="B"/></object>)");
    pages->Get<FeatureLocalizationView>()->SetBaseFeature(nullptr);
    EXPECT_EQ(pages->Need<ui::LabelBase>("B")->Text(), "info_2English");
}

TEST_F(FrameworkWidgets, AViewComesInAndLeavesByTurns)
{
    const auto view = Make(R"(<object><ToggledView anim="."/><Animator/></object>)");
    const auto animator = view->Get<engine::motion::Animator>();
    animator->SetClip(std::make_shared<const engine::motion::Clip>(
        "test.xml", R"(<clip><state name="Enter" length="2"/><state name="Exit" length="1"/></clip>)"));
    // The view counts as shown at first, so the first toggle plays Exit and the next one Enter.
    // Half a second lies inside both states, and the 2 seconds after it outlast even Enter, the
    // longer one.
    for (const char* state : {"Exit", "Enter"}) {
        const auto change = view->Get<ToggledView>()->ToggleAnimation();
        m_world.Run(0.5);
        EXPECT_EQ(animator->CurrentState(), state);
        EXPECT_FALSE(change.IsDone());
        m_world.Run(2);
        EXPECT_TRUE(change.IsDone());
    }
    EXPECT_TRUE(AnimatorStates::TryPlayAnimation(animator, "Exit"));
    m_world.Run(0.25);
    // Of Exit's one second 0.75 is left after a quarter; the tolerance allows for the length of a
    // frame.
    EXPECT_NEAR(AnimatorStates::GetCurrentStateRemainingAnimationTime(animator), 0.75, 0.05);
    EXPECT_FALSE(AnimatorStates::TryPlayAnimation(animator, "Leave"));
}

TEST_F(FrameworkWidgets, HearsPressesAnywhere)
{
    ui::Input input(m_world);
    const auto press = [&](double pause) {
        input.Click(Vector2{3, 3});
        m_world.Run(pause);
    };
    const auto one = FeatureUtils::WaitForClick(AppTools::OnStageClick(), 5);
    const auto two = AppTools::WaitForDoubleTap(5);
    press(0.7);
    EXPECT_TRUE(one.IsDone());
    // The presses fall at 0, 0.7 and 1.0 seconds. A gap of 0.7 is too long for a double tap, but
    // this press begins a new pair, which the next one completes 0.3 seconds later.
    press(0.3);
    EXPECT_FALSE(two.IsDone());
    press(0.1);
    EXPECT_TRUE(two.IsDone());
}

}
