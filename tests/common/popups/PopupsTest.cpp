/*
 * Opens popups through the manager, lets the world run for exact times, and checks what is shown,
 * which callbacks ran and which popup is open. The times depend on one another: a popup that is
 * hidden lives on for 0.25 seconds, and a run of one second is the usual way to let an opening or
 * closing finish. Queued popups are reached through GetOpenPopup, while questions and errors over
 * popups are looked up below the manager's own object. The views written as XML in the tests cover
 * cases that need special contents.
 */
#include "common/popups/GameServerGeneralErrorPopup.h"
#include "common/popups/PopupTest.h"

#include "common/base/FindDeepChild.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/AutoMessagePopup.h"
#include "common/popups/DisconnectPopup.h"
#include "common/popups/GenericMessagePopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/MessagePopup.h"
#include "common/popups/OverlayPopupBase.h"
#include "common/popups/QuestionPopup.h"
#include "common/popups/SimplePopups.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/LabelChecks.h"

using namespace engine;
using namespace common;
using common::GameServerManager;

namespace popupsTest {

// The helpers ask the manager for the open popup at each call, so they follow along when another
// popup takes over. Except for IsOpen they use the result unchecked, so a popup has to be open
// when they are called.
class PopupsTest : public PopupTest {
protected:
    // In the open popup.
    Ref<SceneObject> Part(std::string_view name) const
    {
        return common::FindDeepChild(m_manager->GetOpenPopup()->Object(), name);
    }
    std::string Text(std::string_view name) const
    {
        // The label may sit below the named object, so the name of a button gives its caption.
        return Part(name)->GetBelow<ui::LabelBase>(true)->Text();
    }
    void Click(std::string_view name)
    {
        m_input.Click(Part(name));
        m_world.Step();
    }
    // Needs a CanvasGroup on the popup's root, which is why the views written in these tests have
    // one.
    float Alpha() const { return m_manager->GetOpenPopup()->Get<ui::CanvasGroup>()->Alpha(); }
    float Scale() const { return m_manager->GetOpenPopup()->Object()->LocalScale().x; }
    bool IsOpen() const { return m_manager->IsPopupShown(); }
};

// The opening is sampled at 0.05, 0.4 and 0.55 seconds: no size yet, then opaque and larger than
// its final size, then at rest at exactly 1.
TEST_F(PopupsTest, GrowsInAndSlidesOut)
{
    m_manager->ShowMessagePopup("Hello", {});
    // This reference turns false when the popup is destroyed, so the end of the test can tell that
    // the object is gone and not merely closed.
    const auto popup = m_manager->GetOpenPopup();
    EXPECT_EQ(Alpha(), 0);
    m_world.Run(0.05);
    EXPECT_EQ(Scale(), 0);
    m_world.Run(0.35);
    EXPECT_EQ(Alpha(), 1);
    EXPECT_GT(Scale(), 1) << "it swings over";
    m_world.Run(0.15);
    EXPECT_EQ(Scale(), 1);

    m_manager->HidePopup();
    // One step short of 0.25 seconds the popup has slid down but still exists, and the single step
    // after that removes it. Together they pin the closing time to the step.
    m_world.Run(0.25 - Clock::step);
    EXPECT_TRUE(popup && IsOpen());
    EXPECT_LT(popup->Object()->LocalPosition().y, -9);
    m_world.Step();
    EXPECT_FALSE(popup || IsOpen());
}

TEST_F(PopupsTest, TheScreenDarkensOnceForARowOfPopups)
{
    // The darkness is an image on the manager's own object and not on a popup, so it can stay
    // while one popup gives way to the next.
    const auto dark = [&] { return m_manager->Get<ui::Image>()->GetColour().a; };
    m_manager->ShowMessagePopup("One", {});
    // This mode leaves the first popup open and lets the second wait for its turn.
    m_manager->ShowMessagePopup("Two", AddMode::DontShowIfPopupShown);
    m_world.Run(0.1);
    EXPECT_GT(dark(), 0.2F);
    EXPECT_LT(dark(), 0.6F);
    m_world.Run(0.2);
    EXPECT_EQ(dark(), 0.8F);
    m_manager->HidePopup();
    // The first popup is 0.2 seconds into its closing here. If the darkness followed the single
    // popup, it would already have faded.
    m_world.Run(0.2);
    EXPECT_EQ(dark(), 0.8F) << "the next one follows";
    m_world.Run(0.2);
    m_manager->HidePopup();
    // Just short of the 0.25 seconds that closing takes: with nothing left to follow, the darkness
    // is gone before the popup is.
    m_world.Run(0.24);
    EXPECT_EQ(dark(), 0);
    EXPECT_TRUE(IsOpen());
}

TEST_F(PopupsTest, EffectsPauseWhileAPopupIsAway)
{
    // Three children for three cases: an animator that runs, one that is disabled from the start,
    // and an emitter.
    m_manager->AddPopupToQueue(Write(R"(<object><Canvas/><CanvasGroup/><SimplePopup/>
        <object name="Moving"><Animator/></object><object name="Held"><Animator enabled="false"/></object>
        <emitter name="Sparks"/></object>)"));
    m_world.Run(1);
    const auto popup = m_manager->GetOpenPopup();
    // Gives one word for each child in order. A child is on when it is active and its animator, if
    // it has one, is enabled.
    const auto states = [&] {
        std::string text;
        for (const auto& child : popup->Object()->Children())
            text += child->IsActive() &&
                            (!child->Get<motion::Animator>() || child->Get<motion::Animator>()->IsEnabled())
                        ? "on "
                        : "off ";
        return text;
    };
    EXPECT_EQ(states(), "on off on ");
    m_manager->ShowMessagePopup("Over it", AddMode::ShowAndKeep);
    // No time has passed since the other popup was shown, so the effects have to stop within that
    // call.
    EXPECT_EQ(states(), "off off off ");
    popup->HideAllParticles(); // a second call must not forget them
    m_world.Run(1);
    m_manager->HidePopup();
    // The upper popup needs 0.25 seconds to leave, so the lower one has had only about as long to
    // open and is not yet at rest.
    m_world.Run(0.5);
    EXPECT_EQ(states(), "off off off ") << "until it is open";
    m_world.Run(1);
    // Held is off again because it was off before. Switching on whatever the popup contains would
    // start an animator that the view keeps disabled.
    EXPECT_EQ(states(), "on off on ");
}

TEST_F(PopupsTest, AnswersOnceAndAgainWhenItComesBack)
{
    std::string log;
    const auto ask = [&](std::function<void()> yes) {
        m_manager->ShowQuestionPopup(AddMode::ShowAndRemove, "Leave?", "The match goes on.", "Stay", "Leave",
                                     common::Unowned(yes), common::Unowned([&] { log += "no "; }));
        m_world.Run(1);
    };
    ask([&] { log += "yes "; });
    Click("Yes");
    // The first click starts a closing of 0.25 seconds, during which the buttons can still be
    // found. The two further clicks fall into that time and must not add an answer.
    Click("Yes");
    Click("No");
    m_world.Run(1);
    EXPECT_EQ(log, "yes ");
    EXPECT_FALSE(IsOpen());

    ask([&] { log += "back "; });
    // The back key gives the first answer, Stay, which runs the yes callback. The second press
    // comes while the popup closes and counts for nothing.
    PressBack();
    PressBack();
    m_world.Run(1);
    EXPECT_EQ(log, "yes back ");
    EXPECT_FALSE(IsOpen());

    // In both modes the question stays beneath the message that its own answer opens. It then
    // comes back and must accept an answer again, although it has already given one. Each round
    // ends with No, hence the two at the end of the log.
    for (const AddMode mode : {AddMode::ShowAndKeep, AddMode::ShowAndKeepVisible}) {
        ask([&] { m_manager->ShowMessagePopup("Really?", mode); });
        Click("Yes");
        m_world.Run(1);
        ASSERT_TRUE(Open<MessagePopup>()) << "what the answer opens stays open";
        Click("OK");
        m_world.Run(1);
        ASSERT_TRUE(Open<QuestionPopup>());
        Click("No");
        m_world.Run(1);
        EXPECT_FALSE(IsOpen());
    }
    EXPECT_EQ(log, "yes back no no ");
}

TEST_F(PopupsTest, NobodyAnswersAQuestionBehindAnotherPopup)
{
    int answers = 0;
    m_manager->ShowQuestionPopup({}, {}, "Stay?", "Yes", "No", common::Unowned([&] { ++answers; }), {});
    m_world.Run(1);
    // The question is replaced without having been answered, and that must not run its callback.
    m_manager->Show<common::MaintenancePopup>(AddMode::ShowAndRemove);
    m_world.Run(1);
    m_manager->ShowQuestionPopup(AddMode::ShowAndRemove, {}, "Stay?", "Yes", "No",
                                 common::Unowned([&] { ++answers; }), {});
    m_world.Run(1);
    // The question stays visible beneath the message, so the back key has two popups in front of
    // it. It may close only the upper one, after which the question is the open popup again.
    m_manager->ShowMessagePopup("No entry", AddMode::ShowAndKeepVisible);
    PressBack();
    EXPECT_EQ(answers, 0);
    m_world.Run(1);
    EXPECT_TRUE(Open<QuestionPopup>());
}

// One long caption stands between two short ones. The buttons have to share the row so that no
// label is at fault and their widths, without the gaps between them, add up to less than 850.
TEST_F(PopupsTest, GenericMessageSharesItsRowAmongLongCaptions)
{
    m_manager->ShowGenericPopup(AddMode::ShowAndRemove, "Title", "Short", {}, "OK", {},
                                "Play another round tonight", {}, "No", {});
    m_world.Run(1);
    for (const auto& fault : ui::CheckLabels())
        ADD_FAILURE() << fault.description;
    EXPECT_LT(Part("Quit")->Width() + Part("Regular")->Width() + Part("CTA")->Width(), 850);
}

TEST_F(PopupsTest, GenericMessageGrowsWithItsTextsAndLeavesOutWhatIsMissing)
{
    const auto show = [&](std::optional<std::string> title, const std::string& message,
                          const std::string& quit) {
        m_manager->ShowGenericPopup(AddMode::ShowAndRemove, std::move(title), message, {}, "", {}, "", {},
                                    quit, {});
        m_world.Run(1);
    };
    // Without a single caption the whole row of buttons is switched off, not just the buttons in
    // it.
    show("Title", "Short", "");
    const auto height = [&] { return m_manager->GetOpenPopup()->Object()->Height(); };
    EXPECT_EQ(height(), 665);
    EXPECT_FALSE(Part("Buttons")->IsActive());
    EXPECT_FALSE(Part("Subtitle")->IsActive());
    EXPECT_TRUE(Part("Title")->Get<ui::Image>()->IsEnabled());

    std::string lines = "one";
    for (int i = 0; i < 11; ++i)
        lines += "\nmore";
    show({}, lines, "Close");
    const auto message = Part("Message");
    // The popup is 665 high as long as its texts need no more than 400, and beyond that it grows
    // by the excess. A message with a preferred height of 424 needs 136 + 424 - 60 = 500, which
    // makes the popup 665 + 500 - 400 = 765 high.
    const float room = 136 + message->Get<ui::LabelBase>()->PreferredHeight() - 60;
    // Makes sure that the twelve lines really exceed the 400. With a shorter text the checks below
    // would not be about growing.
    EXPECT_GT(room, 400);
    EXPECT_NEAR(Part("Texts")->Height(), room, 0.01);
    EXPECT_NEAR(height(), 665 + room - 400, 0.01);
    EXPECT_EQ(message->OffsetMax().y, -60);
    EXPECT_FALSE(Part("Title")->Get<ui::Image>()->IsEnabled());
    EXPECT_TRUE(Part("Quit")->IsShown());
    EXPECT_FALSE(Part("Regular")->IsShown());

    // Four copies joined without a line break between them make 45 lines, enough to reach the
    // limit of the height.
    show({}, lines + lines + lines + lines, "Close");
    EXPECT_LT(height(), 1080 - 60) << "the screen has no more";
}

TEST_F(PopupsTest, APictureFillsTheRoomThatAShortTextLeaves)
{
    const std::string sentence = "The table waits a little, and then the match is given up for good. ";
    // Both kinds of popup are tried with one sentence, which leaves room for the picture, and with
    // eight, which do not.
    for (const bool isQuestion : {true, false})
        for (const int sentences : {1, 8}) {
            std::string text;
            for (int i = 0; i < sentences; ++i)
                text += sentence;
            if (isQuestion)
                m_manager->ShowQuestionPopup(AddMode::ShowAndRemove, "Leave?", text, "Stay", "Leave", {}, {});
            else
                m_manager->ShowGenericPopup(AddMode::ShowAndRemove, "Leave?", text, "Sure?", "Stay", {}, "",
                                            {}, "", {});
            m_world.Run(1);
            const auto view = Part("View");
            EXPECT_EQ(view->IsShown(), sentences == 1) << text;
            const auto label = Part(isQuestion ? "Question" : "Message");
            // The top of the first line is measured and not the top of the label, because a short
            // text can leave part of its label empty.
            const float top =
                label->Position().y + label->Get<ui::LabelBase>()->TextLayout().Lines()[0].rect.Top();
            // The lower edge of the picture has to lie above the text. A hidden picture passes, as
            // its place does not matter.
            EXPECT_TRUE(!view->IsShown() || view->Position().y + view->Rectangle().y > top) << text;
        }
}

TEST_F(PopupsTest, MessageShowsWhatItIsGiven)
{
    m_manager->ShowMessagePopup("Hello", {}, true, {}, "Fine", 32001, "Header");
    EXPECT_EQ(Text("Message") + Text("OK") + Text("Title"), "HelloFineHeader");
    EXPECT_TRUE(Part("Title")->IsShown());
    EXPECT_EQ(m_manager->GetOpenPopup()->Get<ui::Canvas>()->Order(), 32001);
    m_world.Run(1);
    Click("OK");
    // The popup can still be asked here, because it exists until its closing is over.
    EXPECT_TRUE(Open<MessagePopup>()->OkClicked());
    m_world.Run(1);
    // With false as the third argument there is no OK button, and without a header the title is
    // hidden too.
    m_manager->ShowMessagePopup("Wait", {}, false);
    EXPECT_FALSE(Part("OK")->IsShown() || Part("Title")->IsShown());
}

TEST_F(PopupsTest, AutoMessageClosesItselfAndNoOther)
{
    int closed = 0;
    m_manager->ShowAutoMessagePopup("Saved", 3.5, {}, common::Unowned([&] { ++closed; }));
    // The back key must not close this popup. The press takes one step of the 3.5 seconds, and the
    // Step further down takes another, so the run between them is two steps shorter.
    PressBack();
    m_world.Run(3.5 - 2 * Clock::step);
    EXPECT_FALSE(m_manager->GetOpenPopup()->IsClosing());
    m_world.Step();
    EXPECT_TRUE(m_manager->GetOpenPopup()->IsClosing());
    m_world.Run(0.25);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(IsOpen());

    for (const AddMode mode : {AddMode::ShowAndKeep, AddMode::ShowAndKeepVisible}) {
        m_manager->ShowAutoMessagePopup("Saved", 1, {});
        m_manager->ShowMessagePopup("The store", mode);
        // The time of the lower popup runs out after one second, while the message covers it. It
        // must neither close the message in its place nor stay open once the message has gone.
        m_world.Run(3);
        EXPECT_TRUE(Open<MessagePopup>());
        m_manager->HidePopup();
        m_world.Run(1);
        EXPECT_FALSE(IsOpen()) << "its time was over";
    }
}

TEST_F(PopupsTest, LoadingShowsItsProgressAndAWayOut)
{
    int cancelled = 0;
    const auto cancel = [&] {
        ++cancelled;
        m_manager->ShowMessagePopup("Cancelled", AddMode::ShowAndRemove);
    };
    m_manager->ShowLoadingAssetPopup(common::Unowned(cancel), {});
    EXPECT_TRUE(Part("Spinner")->IsShown() && !Part("Progress")->IsShown());
    // This popup is opaque from the start, whereas a message popup begins at an alpha of 0.
    EXPECT_EQ(Alpha(), 1);
    // The way out appears after exactly 8 seconds: one step earlier it is still hidden.
    m_world.Run(8 - Clock::step);
    EXPECT_FALSE(Part("Cancel")->IsShown());
    m_world.Step();
    EXPECT_TRUE(Part("Cancel")->IsShown());
    // The callback opens a message during the click, and the same click closes the loading popup.
    // The closing has to hit the popup that was clicked and not whichever is open by then.
    Click("Cancel");
    EXPECT_EQ(cancelled, 1);
    EXPECT_TRUE(Open<MessagePopup>()) << "the click closes the loading popup alone";
    m_world.Run(1);
    EXPECT_TRUE(Open<MessagePopup>());

    Ref<LoadingAssetPopup> loading;
    m_manager->ShowLoadingAssetPopup({}, AddMode::ShowAndRemove, {},
                                     [&](LoadingAssetPopup& popup) { loading = &popup; });
    // No cancel callback is given this time, and the button must appear all the same.
    m_world.Run(9);
    EXPECT_TRUE(Part("Cancel")->IsShown()) << "on a slow line it takes minutes";
    loading->UpdateProgress(0.45F);
    EXPECT_EQ(Text("Percent"), "45%");
    // The bar is moved and not stretched. At 0.45 it stands at 326.7 - 726 = -399.3, and at 1 it
    // would reach 0.
    EXPECT_NEAR(Part("Fill")->LocalPosition().x, 726 * 0.45 - 726, 0.01);
    loading->ClosePopup();
    // ClosePopup takes effect at once, with no time for a closing movement.
    EXPECT_FALSE(loading || IsOpen());

    // Here the popup is closed from within the callback that receives it, before the world has
    // made a step.
    m_manager->ShowLoadingAssetPopup({}, {}, {}, [](LoadingAssetPopup& popup) { popup.ClosePopup(); });
    m_world.Step();
    EXPECT_FALSE(IsOpen()) << "it was there already";
}

TEST_F(PopupsTest, AShortWaitCoversTheScreenUnseen)
{
    const auto cover = m_manager->Object()->Need("Waiting");
    // The second turn shows that the wait begins anew: the cover is hidden again and starts out
    // transparent, with nothing left over from the first turn.
    for (const char* turn : {"first", "second"}) {
        m_world.Step();
        ASSERT_FALSE(cover->IsShown());
        // The cover is shown for as long as this object lives. It ends with the turn of the loop,
        // and the step at the top of the next one lets the cover go.
        const auto waiting = foundation::Waiting::ForServer();
        // The times add up, so the checks come at 0, 0.2 and 0.7 seconds. The cover is there from
        // the first, but can be seen only at the last.
        for (const double seconds : {0.0, 0.2, 0.5}) {
            m_world.Run(seconds);
            EXPECT_TRUE(cover->IsShown());
            EXPECT_EQ(cover->Get<ui::CanvasGroup>()->Alpha(), seconds == 0.5 ? 1 : 0) << turn;
        }
    }
}

TEST_F(PopupsTest, DisconnectClosesWhenTheServerIsBack)
{
    const auto server = GameServerManager::Instance();
    int clicks = 0;
    const auto show = [&](bool isRed) {
        m_manager->AddPopupToQueue<DisconnectPopup>(
            "DisconnectPopup", AddMode::ShowAndRemove, {}, [&](DisconnectPopup& popup) {
                popup.Init("Lost", "Sorry", "Again", [&] { ++clicks; }, isRed, true, false);
            });
        m_world.Run(1);
    };
    show(false);
    EXPECT_FALSE(Part("Red")->IsShown() || Part("Support")->IsShown());
    EXPECT_EQ(Text("Green"), "Again");
    // The back key does nothing here: only the click on the button is counted below.
    PressBack();
    Click("Green");
    m_world.Run(1);
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(IsOpen()) << "the caller takes it away";

    server->SocketReconnectedEvent.Raise(); // but still not connected
    // The popup gives up its handler at the first event, even though it stays open because the
    // server is not connected.
    EXPECT_TRUE(server->SocketReconnectedEvent.IsEmpty());
    m_world.Run(1);
    EXPECT_TRUE(IsOpen());

    const auto reconnect = [&] {
        server->connected = true;
        server->SocketReconnectedEvent.Raise();
        // The flag is true only while the event is raised, so the popup has to read it inside its
        // handler. A look in a later step would find no connection.
        server->connected = false; // as in the lobby
        m_world.Run(1);
    };
    show(true);
    // The popup that waits for the server now lies beneath another one. The event has to end it
    // there without closing the store, and it must not come back when the store is hidden.
    m_manager->ShowMessagePopup("The store", AddMode::ShowAndKeepVisible);
    reconnect();
    EXPECT_TRUE(Open<MessagePopup>());
    m_manager->HidePopup();
    m_world.Run(1);
    EXPECT_FALSE(IsOpen());

    show(true);
    // The popup is destroyed without being closed first. The event raised afterwards must not
    // close the popup that has taken its place.
    m_manager->GetOpenPopup()->Object()->Destroy();
    m_manager->ShowMessagePopup("The store", {});
    reconnect();
    EXPECT_TRUE(Open<MessagePopup>());
}

TEST_F(PopupsTest, ServerErrorTellsItsCode)
{
    m_manager->Show<common::GameServerGeneralErrorPopup>(AddMode::ShowAndRemove, {}, "17");
    EXPECT_TRUE(Text("MessageText").ends_with("\n(Number 17)"));
    // Replaces the popup with the number before that one has finished opening.
    m_manager->Show<common::GameServerGeneralErrorPopup>(AddMode::ShowAndRemove, {}, "");
    m_world.Run(1);
    EXPECT_EQ(Text("MessageText").find("code"), std::string::npos);
    Click("OK");
    m_world.Run(1);
    EXPECT_FALSE(IsOpen());

    m_manager->Show<common::GameServerGeneralErrorPopup>(AddMode::ShowAndRemove, {}, "17");
    m_world.Run(1);
    // Support closes the popup just as OK does, which needs a second popup because the first click
    // ended the other.
    Click("Support");
    m_world.Run(1);
    EXPECT_FALSE(IsOpen());
}

TEST_F(PopupsTest, OverlaysCloseByAClickAnywhere)
{
    const auto open = [&](std::string_view fields) {
        m_manager->AddPopupToQueue(
            Write("<image name='Overlay' anchor='fill'><Canvas/><CanvasGroup/><OverlayPopupBase " +
                  std::string(fields) + "/></image>"),
            {}, {}, false,
            [](const auto& popup) { popup->template Get<OverlayPopupBase>()->onShow = [] {}; });
        EXPECT_EQ(Alpha(), 1) << "at once";
        m_world.Run(1);
        // A point near the corner, which the overlay covers because it is anchored to fill the
        // screen.
        m_input.Click(Vector2{30, 30});
        m_world.Run(1);
    };
    open("clickToClose='false'");
    EXPECT_TRUE(IsOpen());
    // The click has left this overlay open, so it is taken away by hand before the next one is
    // tried.
    m_manager->HidePopup();
    m_world.Run(1);
    open("");
    EXPECT_FALSE(IsOpen());
}

TEST_F(PopupsTest, QuestionsOverPopupsAndErrorsCoverWhatIsBeneath)
{
    // This overlay closes at a click anywhere, so it shows at once whether a click gets through
    // what lies above it.
    m_manager->AddPopupToQueue(
        Write("<image name='Overlay' anchor='fill'><Canvas/><CanvasGroup/><OverlayPopupBase/></image>"), {},
        {}, false, [](const auto& popup) { popup->template Get<OverlayPopupBase>()->onShow = [] {}; });
    const auto clickBeside = [&] {
        m_world.Run(1);
        m_input.Click(Vector2{30, 30});
        m_world.Run(1);
    };
    m_manager->ShowQuestionOverPopups({}, "Sure?", "Yes", "No", {}, {}, 32110);
    clickBeside();
    EXPECT_TRUE(IsOpen());
    m_manager->HideQuestionOverPopups();
    m_manager->ShowErrorMessagePopup("Error", "Stack");
    clickBeside();
    EXPECT_TRUE(IsOpen());
    // The error is found by its path below the manager, since Part searches only the open popup.
    m_input.Click(m_manager->Object()->Find("ErrorMessagePopup/Panel/OK"));
    // With the error gone the same click reaches the overlay and closes it. This proves that the
    // earlier clicks were held back by what covered it.
    clickBeside();
    EXPECT_FALSE(IsOpen());
}

TEST_F(PopupsTest, TheBackKeyClosesAQuestionOverPopupsFirst)
{
    std::string log;
    m_manager->ShowMessagePopup("Profile", {});
    m_world.Run(1);
    const auto answer = [&](const char* text) { return common::Unowned([&log, text] { log += text; }); };
    m_manager->ShowQuestionOverPopups({}, "Save?", "Yes", "No", answer("save"), answer("discard"), 32110);
    PressBack();
    const auto coins = std::make_shared<IMSGoodsList>();
    coins->SetCoinsValue(100);
    // The second question replaces the first right after the back key was pressed. The log shows
    // that the first one gives no answer then, and that the back key gives the second answer of
    // the other, leave.
    m_manager->ShowQuestionWithGoodsOverPopups({}, "Sure?", "Stay", "Leave", answer("stay"), answer("leave"),
                                               coins, 32110);
    PressBack();
    m_world.Run(1);
    EXPECT_EQ(log, "leave");
    EXPECT_FALSE(m_manager->IsQuestionPopupOn());
    EXPECT_TRUE(IsOpen());
    // Only now, with no question above it, does the back key reach the message.
    PressBack();
    m_world.Run(1);
    EXPECT_FALSE(IsOpen());
}

TEST_F(PopupsTest, QuestionsOverPopupsLeaveTheQueueAlone)
{
    std::string log;
    m_manager->ShowMessagePopup("Profile", {});
    m_world.Run(1);
    m_manager->ShowQuestionOverPopups({}, "Save?", "Yes", "No", common::Unowned([&] { log += "yes"; }), {},
                                      32110);
    EXPECT_TRUE(m_manager->IsQuestionPopupOn());
    // The question does not belong to the queue, so it is sought below the manager and not through
    // GetOpenPopup.
    const auto question = common::FindDeepChild(m_manager->Object(), "QuestionPopup");
    m_world.Run(0.5); // until the player has seen it
    m_input.Click(common::FindDeepChild(question, "Yes"));
    m_world.Run(1);
    EXPECT_EQ(log, "yes");
    // The object of an answered question is kept, and the message in the queue is still open
    // beneath it.
    EXPECT_TRUE(question && Open<MessagePopup>());
    m_manager->ShowQuestionOverPopups({}, "Sure?", "Yes", "No", {}, {}, 32110);
    EXPECT_FALSE(question) << "the next one takes its place";
    m_manager->HideQuestionOverPopups();
    // No step has passed since the call, so hiding has to remove the question at once.
    EXPECT_FALSE(common::FindDeepChild(m_manager->Object(), "QuestionPopup") ||
                 m_manager->IsQuestionPopupOn());
}

}
