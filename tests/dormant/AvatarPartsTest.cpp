/*
 * Checks the parts that show around an avatar: its face, its speech bubbles and the order in which
 * it is drawn. The fixture supplies the models and the avatar controller these parts look up, and
 * the tests build the parts from small templates or by adding a component to an empty object. Much
 * of it depends on time or on being active, so the world is stepped between a change and its
 * check.
 */
#include "engine/WorldTest.h"
#include "support/TestModels.h"

#include "cardGames/avatars/MAvatarController.h"
#include "dormant/cardGames/avatars/AvatarChatView.h"
#include "dormant/cardGames/avatars/AvatarSorting.h"
#include "dormant/cardGames/avatars/MAvatarFaceView.h"
#include "dormant/cardGames/avatars/MAvatarLayerSetter.h"
#include "dormant/cardGames/avatars/TextBubbleView.h"
#include "engine/content/Assets.h"
#include "engine/ui/Emitter.h"
#include "support/ReadTemplate.h"

namespace avatarPartsTest {

using namespace cardGames;
using Gender = MAvatarTypes::GenderType;

class AvatarParts : public WorldTest {
protected:
    AvatarParts() { engine::content::SetAssetsFolder(assetsFolder); }

    // These are created before the constructor's body runs, in this order, so neither of them may
    // need the assets folder while it is being added.
    Ref<testModels::Models> m_hub = SceneObject::Make("Hub")->Add<testModels::Models>();
    Ref<MAvatarController> m_controller = SceneObject::Make("Avatars")->Add<MAvatarController>();
};

TEST_F(AvatarParts, AFaceIsReadWhenItIsFirstShown)
{
    const auto read = [&](Gender gender) {
        const auto face = SceneObject::Make("Face")->Add<MAvatarFaceView>();
        // The object is hidden before it gets its data, so SetData only notes what to show. The
        // texture is read once the object is active.
        face->Object()->SetActive(false);
        face->SetData({}, gender);
        EXPECT_TRUE(face->Texture().bytes.empty());
        face->Object()->SetActive(true);
        m_world.Step();
        EXPECT_EQ(face->Object()->ChildCount(), 0) << "it draws nothing";
        return face->Texture().bytes;
    };
    const auto his = read(Gender::Male);
    EXPECT_FALSE(his.empty());
    // The data is empty, so the gender alone decides which face is read.
    EXPECT_NE(his, read(Gender::Female));
}

TEST_F(AvatarParts, ABubbleTakesTheSizeOfAMessageUntilItCloses)
{
    const auto root = ReadTemplate(R"(
        <object>
          <TextBubbleView speechBubbleText="Bubble/Text" bubbleTransform="Bubble"/>
          <object name="Bubble" size="200 80"><label name="Text"/></object>
        </object>)")
                          ->Make();
    const auto view = root->Get<TextBubbleView>();
    std::string told;
    view->AddChatBubbleOpenListener({&*view, [&] { told += "lost "; }});
    // A second open listener replaces the first, so "lost " must not turn up in the text.
    view->AddChatBubbleOpenListener({&*view, [&] { told += "opened "; }});
    // The width is read inside the listener: the bubble must be back at its own 200 before the
    // listener is told, not after.
    view->AddChatBubbleCloseListener(
        {&*view, [&] { told += Format("closed at {0}", root->Find("Bubble")->Width()); }});

    view->InvokeChatBubbleClosed();
    EXPECT_EQ(std::exchange(told, ""), "closed at 200") << "there was no message";
    view->SetMessageData("Well played!", {420, 120});
    // The size of 420 by 120 is checked only after opening; closing then returns the bubble to the
    // size from its template.
    view->InvokeChatBubbleOpened();
    EXPECT_EQ(root->Find("Bubble")->Size(), Vector2(420, 120));
    EXPECT_EQ(root->Need<ui::LabelBase>("Bubble/Text")->Text(), "Well played!");
    view->InvokeChatBubbleClosed();
    EXPECT_EQ(told, "opened closed at 200");
}

TEST_F(AvatarParts, ANewChatBubbleReplacesTheOldOneAndGetsItsOwnTime)
{
    const auto view = SceneObject::Make("Avatar")->Add<AvatarChatView>();
    const auto bubbles = [&] { return view->Object()->GetAllBelow<ChatBubbleView>(); };
    // From 20 characters on a bubble is taller, so 19 and 20 lie on either side of the limit.
    view->ShowChat(std::string(19, 'a'));
    const float smallHeight = bubbles().front()->Object()->Height();
    m_world.Run(2);
    view->ShowChat(std::string(20, 'a'));
    m_world.Run(2);
    // Four seconds after the first message its time is over, yet the second bubble, two seconds
    // old, must still be there. At 3.1 seconds it has gone too.
    ASSERT_EQ(bubbles().size(), 1U);
    EXPECT_GT(bubbles().front()->Object()->Height(), smallHeight);
    m_world.Run(1.1);
    EXPECT_TRUE(bubbles().empty());
}

TEST_F(AvatarParts, AnAvatarMovesAboveOrBelowOtherOrders)
{
    const auto avatar = Template::Make("avatars/Avatar")->Get<MAvatarView>();
    const auto canvas = avatar->Object()->Add<ui::Canvas>();
    AvatarSorting::OffsetSortingLayersToMinimum(*avatar, 40);
    EXPECT_EQ(canvas->Order(), 40);
    // The added canvas lands exactly on the given number both times, so the second call moves it
    // down by 33, from 40 to 7.
    AvatarSorting::OffsetSortingLayersToMaximum(*avatar, 7);
    EXPECT_EQ(canvas->Order(), 7);
}

TEST_F(AvatarParts, PartsOfEachKindMoveToOneLayer)
{
    // Targets are named in one text, separated by semicolons. Head has a canvas and Sparks an
    // emitter; Plain has neither, which is logged and does not stop the calls.
    const auto root = ReadTemplate(R"(
        <object>
          <MAvatarLayerSetter canvasObjectTargets="Head; Sparks; Plain" chosenLayer="Rewards"
                              chosenOrderNumberInLayer="12"/>
          <object name="Head"><Canvas/></object>
          <object name="Sparks"><Emitter/></object>
          <object name="Plain"/>
        </object>)")
                          ->Make();
    const auto setter = root->Get<MAvatarLayerSetter>();
    setter->SetChosenLayer();
    setter->SetOrderInLayer();
    EXPECT_EQ(root->Need<ui::Canvas>("Head")->GetLayer(), ui::Layer::Rewards);
    EXPECT_EQ(root->Need<ui::Canvas>("Head")->Order(), 12);
    EXPECT_EQ(root->Need<ui::Emitter>("Sparks")->layer, ui::Layer::Rewards);
    EXPECT_EQ(root->Need<ui::Emitter>("Sparks")->order, 12);
    EXPECT_TRUE(Logged("belongs to the object Plain"));
}

}
