#include "engine/WorldTest.h"
#include "support/ReadTemplate.h"

#include "dormant/cardGames/endGame/PartnerAgainView.h"

namespace partnerAgainTest {

using namespace cardGames;

// Counts the questions and keeps the view's callback, so that a test can answer at the moment it
// chooses. The answer has to be set before InitPartnerAgain to decide how the view begins.
class Partner final : public engine::Owner, public IPartnerAgain {
public:
    void PartnerAgainClicked() override { ++questions; }
    PartnerAgainState PartnerAgainResponse() const override { return answer; }
    void SubscribeToPartnerReply(Callback<bool> onReply) override { reply = std::move(onReply); }

    Callback<bool> reply;
    PartnerAgainState answer = PartnerAgainState::NoAnswer;
    int questions = 0;
};

class PartnerAgainTest : public WorldTest {
protected:
    // What both say, and the button.
    std::string Shown() const
    {
        // Hidden bubbles are left out. A partner who has asked gives "Let's partner again!|Accept
        // 3", and a button that can't be pressed adds " (off)".
        std::string text;
        for (const char* bubble : {"Player", "Partner"})
            if (const auto object = m_view->Find(bubble); object->IsActive())
                text += object->Need<ui::LabelBase>("Text")->Text() + "|";
        const auto button = m_view->Need<ui::Button>("Button");
        return text + button->Object()->Need<ui::LabelBase>("Text")->Text() +
               (button->IsInteractable() ? "" : " (off)");
    }

    Ref<SceneObject> m_view = ReadTemplate(R"(
        <object>
          <PartnerAgainView button="Button" buttonText="Button/Text" playerText="Player/Text" partnerText="Partner/Text"/>
          <button name="Button" click="PartnerAgainView.OnClick"><label name="Text" text="Partner again"/></button>
          <object name="Player" active="false"><label name="Text"/></object>
          <object name="Partner" active="false"><label name="Text"/></object>
        </object>)")
                                  ->Make();
    // Looked up in m_view, so it must be declared after it: members are initialised in this order.
    Ref<PartnerAgainView> m_again = m_view->Get<PartnerAgainView>();
    Partner m_partner;
};

TEST_F(PartnerAgainTest, ThePlayerAsksAndThePartnerDeclines)
{
    m_again->InitPartnerAgain(&m_partner);
    m_view->Need<ui::Button>("Button")->Click();
    // The question shows at once and the button is off before a reply arrives, so the player can't
    // ask twice.
    EXPECT_EQ(Shown(), "Let's partner again!|Partner again (off)");
    EXPECT_EQ(m_partner.questions, 1);
    m_partner.reply(false);
    EXPECT_EQ(Shown(), "Sorry, gotta go!|Declined (off)");
}

TEST_F(PartnerAgainTest, ThePartnerAsksAndWaitsForAWhile)
{
    m_partner.answer = PartnerAgainState::Accept;
    m_again->InitPartnerAgain(&m_partner);
    m_again->StartPartnerAgainTimer(3);
    EXPECT_EQ(Shown(), "Let's partner again!|Accept 3");
    m_world.Run(1.5);
    // Seconds are rounded up: after 1.5 of 3 seconds, 1.5 are left and the button says 2.
    EXPECT_EQ(Shown(), "Let's partner again!|Accept 2");
    m_view->Need<ui::Button>("Button")->Click();
    // Longer than the time that was left. The count must stay at 2, since accepting ends the wait
    // and no refusal may follow.
    m_world.Run(5);
    EXPECT_EQ(Shown(), "OK!|Let's partner again!|Accept 2 (off)");

    m_again->StartPartnerAgainTimer(1);
    // Just past the whole second. Time that runs out counts as a refusal.
    m_world.Run(1.1);
    EXPECT_EQ(Shown(), "Sorry, gotta go!|Declined (off)");
}

}
