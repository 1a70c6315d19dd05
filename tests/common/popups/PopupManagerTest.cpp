/*
 * Drives the popup manager with short scripts and compares what is on the screen, and which
 * callbacks ran, after each step. In QueueTest, Act turns a line of words into a call, Ask queues
 * a popup and Screen writes the manager's children as text. Sequences runs a table of such
 * scripts, and the other tests cover what a script cannot say: events, failing popups, dying
 * owners, loading and the session. Popups take time to change, so a script has to wait before the
 * next one is seen.
 */
#include "common/popups/PopupTest.h"

#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/SimplePopups.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

#include "support/TemporaryFolder.h"

#include <fstream>
#include <sstream>

using namespace engine;
using namespace common;

namespace popupManagerTest {

// Popups are named by letters, and each step states what is on the screen after it. "M" must be read.
class QueueTest : public PopupTest {
protected:
    // The CanvasGroup is needed by Screen, which reads from it whether a popup takes input and can
    // be seen.
    static TemplatePointer Popup() { return Write("<object><Canvas/><CanvasGroup/><SimplePopup/></object>"); }

    // "remove" ends the open popup, "keep" hides it until the new one closes, "sight" leaves it
    // visible behind, and "later" waits in the queue. Prizes, news and offers wait too, in that
    // order whatever the order of asking, and outlast "clear". Any other word, or none, gives no
    // mode, and such a popup is shown only if no other is there.
    static std::optional<AddMode> ModeCalled(const std::string& word)
    {
        return word == "remove"  ? std::optional(AddMode::ShowAndRemove)
               : word == "keep"  ? std::optional(AddMode::ShowAndKeep)
               : word == "later" ? std::optional(AddMode::DontShowIfPopupShown)
               : word == "sight" ? std::optional(AddMode::ShowAndKeepVisible)
               : word == "prize" ? std::optional(AddMode::Prize)
               : word == "news"  ? std::optional(AddMode::News)
               : word == "offer" ? std::optional(AddMode::Offer)
                                 : std::nullopt;
    }

    // Queues a popup under the given name. The closing callback notes the name first and only then
    // acts on whenClosed, so the letters in m_closed follow the order of the callbacks even when
    // one of them asks for another popup that is refused at once.
    void Ask(std::string name, const std::string& mode, const std::string& whenClosed = {})
    {
        m_manager->AddPopupToQueue(Popup(), ModeCalled(mode), Unowned([this, name, whenClosed] {
                                       m_closed += name;
                                       if (!whenClosed.empty())
                                           Act(whenClosed);
                                   }),
                                   false, [name](const Ref<SceneObject>& popup) {
                                       // Runs when the popup is made, not when it is asked for;
                                       // one that never leaves the queue is never filled.
                                       popup->SetName(name);
                                       // An unread "M" comes back whenever something else closes
                                       // or replaces it, and only the back key ends it.
                                       popup->Get<SimplePopup>()->mustBeRead = name == "M";
                                   });
    }

    // Reads "verb mode rest". Any verb that is not in the list names a popup, so names are
    // capitals and verbs are small letters. "A remove D keep" asks for A with the mode "remove",
    // and keeps "D keep" as the act to carry out when A closes.
    void Act(const std::string& text)
    {
        std::istringstream words(text);
        std::string verb;
        std::string mode;
        std::string rest;
        words >> verb >> mode;
        // Skips the space before the rest. For a line of one word the stream has already failed,
        // and the rest stays empty.
        std::getline(words >> std::ws, rest);
        // "close" goes through the manager and "back" through the player's key, which matters for
        // "M". One second is enough for a change of popups to finish, while "blink" stops a tenth
        // of a second in, halfway through it.
        if (verb == "close")
            m_manager->HidePopup();
        else if (verb == "back")
            PressBack();
        else if (verb == "wait")
            m_world.Run(1);
        else if (verb == "blink")
            m_world.Run(0.1);
        else if (verb == "destroy")
            m_manager->GetOpenPopup()->Object()->Destroy(), m_world.Step();
        else if (verb == "aside")
            m_manager->PutCurrentPopupInBackground();
        else if (verb == "clear")
            m_manager->RemoveAllPopups();
        else if (verb == "session-ends")
            m_manager->EndPopups();
        else if (verb == "search" || verb == "lobby")
            common::GameServerManager::Instance()->connected = verb == "search";
        else
            Ask(verb, mode, rest);
    }

    // "B" is open, "(A)" waits out of sight, "[A]" is seen behind it. Only the open one takes input, and only
    // until it closes.
    std::string Screen() const
    {
        std::string text;
        // Children are walked in the order of siblings, so the text also tells what lies in front:
        // in "(A)B", B is drawn over A.
        for (const auto& child : m_manager->Object()->Children()) {
            const auto popup = child->Get<SimplePopup>();
            // The manager has children that are no popups, such as the shade.
            if (!popup)
                continue;
            const auto group = popup->Get<ui::CanvasGroup>();
            // An open popup must take input or be closing, but not both and not neither. The "!"
            // marks a breach and fails the step, as no expected text has one.
            if (popup == m_manager->GetOpenPopup())
                text += child->Name() + (group->TakesInput() != popup->IsClosing() ? "" : "!");
            else if (group->TakesInput())
                text += "left over: " + child->Name();
            else
                text += group->Alpha() > 0 ? "[" + child->Name() + "]" : "(" + child->Name() + ")";
        }
        const auto listener = common::AndroidBackButtonListener::Instance();
        // With no popup shown, nothing may still listen to the back button, or the key would be
        // lost to the game behind.
        EXPECT_TRUE(m_manager->IsPopupShown() || listener->BackButtonClicked.IsEmpty());
        // The dark image and the blocking of input belong together and last exactly as long as a
        // popup is shown.
        const bool isDark = m_manager->Get<ui::Image>()->IsEnabled();
        EXPECT_EQ(isDark, m_manager->IsPopupShown());
        EXPECT_EQ(m_manager->Get<ui::CanvasGroup>()->TakesInput(), m_manager->IsPopupShown());
        return text;
    }

    std::string m_closed;
};

TEST_F(QueueTest, DimsThePopupThatStaysInSight)
{
    // Lives under the manager beside the popups and is moved between them to darken the one
    // behind.
    const auto shade = m_manager->Object()->Need("Shade");
    for (const char* act : {"A", "wait", "B sight", "wait"})
        Act(act);
    EXPECT_TRUE(shade->IsShown());
    EXPECT_GT(shade->Get<ui::Image>()->GetColour().a, 0.5F);
    // The order must be base popup, shade, open popup with nothing in between; elsewhere the shade
    // would darken the wrong one.
    EXPECT_EQ(m_manager->GetOpenPopup()->Object()->SiblingIndex(), shade->SiblingIndex() + 1);
    EXPECT_EQ(m_manager->GetBasePopup()->Object()->SiblingIndex(), shade->SiblingIndex() - 1);
    Act("close");
    Act("wait");
    EXPECT_FALSE(shade->IsShown());
}

// One act and the text that Screen must give right after it, before any more time passes.
struct Step {
    std::string act;
    std::string screen;
};
// A script with its name and the letters that the closing callbacks leave in m_closed.
struct Sequence {
    const char* name;
    std::vector<Step> steps;
    std::string closed; // callbacks, in order

    // Found by GoogleTest when it prints the parameter of a failed test; otherwise it would print
    // the raw bytes.
    friend void PrintTo(const Sequence& sequence, std::ostream* out) { *out << sequence.name; }
};

class Sequences : public QueueTest, public testing::WithParamInterface<Sequence> {};

TEST_P(Sequences, ShowWhatTheyShould)
{
    // A wrong screen does not stop the script, so one run shows every step that differs. The
    // callbacks are compared at the end only.
    for (const Step& step : GetParam().steps) {
        Act(step.act);
        EXPECT_EQ(Screen(), step.screen) << "after " << step.act;
    }
    EXPECT_EQ(m_closed, GetParam().closed);
}

// Take "Keep" as an example. Right after "B keep" the screen is still "A", as A needs time to go;
// after the wait it is "(A)B". Closing B brings A back, and closing A empties the screen. The
// callbacks read "ABA", since A's runs when it makes room and again when it closes for good. A
// popup already closing is not brought back by "keep", and one that is refused or cleared from the
// queue may still have its callback called, though it was never seen.
const std::vector<Sequence> sequences{
    {"AloneWhateverTheMode", {{"A", "A"}, {"close", "A"}, {"wait", ""}, {"B later", "B"}}, "A"},
    {"WithoutModeOnlyIfNoneIsThere", {{"A", "A"}, {"B", "A"}, {"close", "A"}, {"wait", ""}}, "BA"},
    {"Later",
     {{"A", "A"},
      {"B later", "A"},
      {"C later", "A"},
      {"close", "A"},
      {"wait", "B"},
      {"close", "B"},
      {"wait", "C"}},
     "AB"},
    {"Remove", {{"A", "A"}, {"B remove", "A"}, {"wait", "B"}, {"close", "B"}, {"wait", ""}}, "AB"},
    {"RemoveBeforeThoseThatWait",
     {{"A", "A"}, {"B later", "A"}, {"C remove", "A"}, {"wait", "C"}, {"back", "C"}, {"wait", "B"}},
     "AC"},
    {"Keep",
     {{"A", "A"},
      {"B keep", "A"},
      {"wait", "(A)B"},
      {"close", "(A)B"},
      {"wait", "A"},
      {"close", "A"},
      {"wait", ""}},
     "ABA"},
    {"KeepThenLater",
     {{"A", "A"},
      {"B keep", "A"},
      {"wait", "(A)B"},
      {"C later", "(A)B"},
      {"close", "(A)B"},
      {"wait", "A"},
      {"close", "A"},
      {"wait", "C"}},
     "ABA"},
    {"KeepOverAKeptOne",
     {{"A", "A"},
      {"B keep", "A"},
      {"wait", "(A)B"},
      {"C keep", "(A)B"},
      {"wait", "(A)C"},
      {"close", "(A)C"},
      {"wait", "A"}},
     "ABC"},
    {"InSight",
     {{"A", "A"},
      {"wait", "A"},
      {"B sight", "[A]B"},
      {"wait", "[A]B"},
      {"close", "[A]B"},
      {"wait", "A"},
      {"close", "A"},
      {"wait", ""}},
     "BA"},
    {"InSightTwice",
     {{"A", "A"},
      {"wait", "A"},
      {"B sight", "[A]B"},
      {"wait", "[A]B"},
      {"C sight", "[A]B"},
      {"wait", "[A]C"},
      {"close", "[A]C"},
      {"wait", "A"}},
     "BC"},
    {"KeepHidesTheOneInSight",
     {{"A", "A"},
      {"wait", "A"},
      {"B sight", "[A]B"},
      {"C keep", "[A]B"},
      {"wait", "(A)C"},
      {"close", "(A)C"},
      {"wait", "A"}},
     "BC"},
    {"RemoveTakesTheOneInSightToo",
     {{"A", "A"},
      {"wait", "A"},
      {"B sight", "[A]B"},
      {"C remove", "[A]B"},
      {"wait", "C"},
      {"close", "C"},
      {"wait", ""}},
     "BAC"},
    {"WhatTheOneInSightAsksForComesNext",
     {{"A remove D keep", "A"},
      {"wait", "A"},
      {"B sight", "[A]B"},
      {"C remove", "[A]B"},
      {"wait", "D"},
      {"close", "D"},
      {"wait", "C"}},
     "BAD"},
    {"RemoveTakesTheKeptOneToo",
     {{"A", "A"},
      {"B keep", "A"},
      {"wait", "(A)B"},
      {"C remove", "(A)B"},
      {"wait", "C"},
      {"close", "C"},
      {"wait", ""}},
     "ABC"},
    {"InSightOverAKeptOne",
     {{"A", "A"},
      {"B keep", "A"},
      {"wait", "(A)B"},
      {"C sight", "(A)B"},
      {"wait", "(A)C"},
      {"close", "(A)C"},
      {"wait", "A"}},
     "ABC"},
    {"ReplacedUnread",
     {{"M", "M"},
      {"B remove", "M"},
      {"wait", "B(M)"},
      {"C later", "B(M)"},
      {"back", "B(M)"},
      {"wait", "C(M)"},
      {"back", "C(M)"},
      {"wait", "M"}},
     "MBC"},
    {"ReplacedUnreadOverAKeptOne",
     {{"A", "A"},
      {"M keep", "A"},
      {"wait", "(A)M"},
      {"C keep", "(A)M"},
      {"wait", "(A)C(M)"},
      {"back", "(A)C(M)"},
      {"wait", "A(M)"},
      {"back", "A(M)"},
      {"wait", "M"}},
     "AMCA"},
    {"KeptUnread",
     {{"M", "M"},
      {"B keep", "M"},
      {"wait", "(M)B"},
      {"C remove", "(M)B"},
      {"wait", "C(M)"},
      {"back", "C(M)"},
      {"wait", "M"},
      {"back", "M"},
      {"wait", ""}},
     "MBCM"},
    {"UnreadWhenWhatReplacesItIsTakenAway",
     {{"M", "M"}, {"B remove", "M"}, {"clear", "M"}, {"wait", "M"}, {"back", "M"}, {"wait", ""}},
     "MM"},
    {"UnreadWhenTheMatchBegins",
     {{"M", "M"},
      {"search", "M"},
      {"aside", "(M)"},
      {"wait", "(M)"},
      {"lobby", "(M)"},
      {"wait", "M"},
      {"back", "M"},
      {"wait", ""}},
     "M"},
    {"OnlyThePlayerClosesTheUnread",
     {{"M", "M"}, {"close", "M"}, {"wait", "M"}, {"back", "M"}, {"wait", ""}},
     "MM"},
    {"ReplacedWhenRead", {{"M", "M"}, {"back", "M"}, {"B remove", "M"}, {"wait", "B"}}, "M"},
    {"TheUnreadOutlastsTheSession",
     {{"M", "M"},
      {"B remove", "M"},
      {"wait", "B(M)"},
      {"clear", "B(M)"},
      {"wait", "M"},
      {"C later", "M"}, // is never made, so nobody hears of its end
      {"clear", "M"},
      {"wait", "M"},
      {"C later", "M"},
      {"session-ends", "M"},
      {"wait", "M"},
      {"back", "M"},
      {"wait", ""}},
     "MBMMM"},
    {"TheSessionTakesTheOneInSightAndWhatItAsksFor",
     {{"A remove C later", "A"}, {"wait", "A"}, {"B sight", "[A]B"}, {"session-ends", "B"}, {"wait", ""}},
     "AB"},
    {"ClosedTwice", {{"A", "A"}, {"close", "A"}, {"blink", "A"}, {"close", "A"}, {"wait", ""}}, "A"},
    {"BackKeyTwice", {{"A", "A"}, {"B later", "A"}, {"back", "A"}, {"back", "A"}, {"wait", "B"}}, "A"},
    {"BackKeyOnlyClosesTheFront",
     {{"A", "A"},
      {"wait", "A"},
      {"B sight", "[A]B"},
      {"back", "[A]B"},
      {"wait", "A"},
      {"back", "A"},
      {"wait", ""}},
     "BA"},
    {"KeepDoesNotBringBackWhatThePlayerClosed",
     {{"A", "A"},
      {"close", "A"},
      {"blink", "A"},
      {"B keep", "A"},
      {"wait", "B"},
      {"close", "B"},
      {"wait", ""}},
     "AB"},
    {"NorDoesInSight",
     {{"A", "A"}, {"close", "A"}, {"B sight", "A"}, {"wait", "B"}, {"close", "B"}, {"wait", ""}},
     "AB"},
    {"AskedForByTheCloseCallback",
     {{"A remove B keep", "A"}, {"close", "A"}, {"wait", "B"}, {"close", "B"}, {"wait", ""}},
     "AB"},
    {"AskedForByItWithoutMode", {{"A remove B", "A"}, {"close", "A"}, {"wait", ""}}, "AB"},
    {"AskedForByItForLater",
     {{"A remove C later", "A"},
      {"B later", "A"},
      {"close", "A"},
      {"wait", "B"},
      {"close", "B"},
      {"wait", "C"}},
     "AB"},
    {"TwoRequestsWhileOneCloses",
     {{"A", "A"}, {"B keep", "A"}, {"C remove", "A"}, {"wait", "C"}, {"close", "C"}, {"wait", "B"}},
     "AC"},
    {"DestroyedInPlaceOfClosed",
     {{"A", "A"}, {"B later", "A"}, {"destroy", "B"}, {"destroy", ""}, {"C", "C"}},
     ""},
    {"DestroyedHalfWay", {{"A", "A"}, {"B keep", "A"}, {"blink", "A"}, {"destroy", "B"}}, ""},
    {"AllTakenAway",
     {{"A", "A"}, {"B keep", "A"}, {"wait", "(A)B"}, {"C later", "(A)B"}, {"clear", "(A)B"}, {"wait", "A"}},
     "AB"},
    {"NewsWaitForTheirTurnWhateverIsTakenAway",
     {{"A", "A"},
      {"O offer", "A"},
      {"N news", "A"},
      {"P prize", "A"},
      {"clear", "A"},
      {"wait", "P"},
      {"B remove", "P"},
      {"wait", "B"},
      {"Q prize", "B"},
      {"close", "B"},
      {"wait", "Q"},
      {"close", "Q"},
      {"wait", "N"},
      {"close", "N"},
      {"wait", "O"}},
     "APBQN"},
    {"WhatWaitsIsNewsWhenThePlayerHasGoneOn",
     {{"M", "M"},
      {"A later", "M"},
      {"B remove", "M"},
      {"wait", "B(M)"},
      {"search", "B(M)"},
      {"close", "B(M)"},
      {"wait", "(M)"},
      {"lobby", "(M)"},
      {"wait", "M"},
      {"back", "M"},
      {"wait", "A"}},
     "MBM"},
    {"TakenAwayWhileOneMakesRoom", {{"A", "A"}, {"B keep", "A"}, {"clear", "A"}, {"wait", ""}}, "A"},
};
// GoogleTest makes these names part of the test names, so each must be unique and hold only
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(PopupQueue, Sequences, testing::ValuesIn(sequences),
                         [](const auto& each) { return std::string(each.param.name); });

TEST_F(QueueTest, TellsWhatHappensInOrder)
{
    std::string told;
    m_manager->OnPopupShown.Add(nullptr, [&](bool shown) { told += shown ? "shown " : "gone "; });
    m_manager->OnPopupDestroyed.Add(nullptr, [&](int left) { told += std::to_string(left) + " left "; });
    m_manager->OnLastPopupClosed.Add(nullptr, [&] { told += "last "; });
    Act("A");
    Act("B later");
    // The count includes B, which is only waiting.
    EXPECT_EQ(m_manager->ActivePopupCount(), 2);
    Act("close");
    Act("wait");
    Act("close");
    Act("wait");
    // The number is what remains: 1 while B is still there, then 0. Each is followed by a report
    // that a popup is gone, and the event for the last popup comes once, at the very end.
    EXPECT_EQ(told, "shown shown 1 left gone 0 left gone last ");
}

TEST_F(QueueTest, GoesOnWithoutAPopupThatCannotBeMade)
{
    Act("A");
    // An unknown name is logged, and its callback still runs, so a caller that waits for the popup
    // to end is not left hanging. A stays open.
    m_manager->AddPopupToQueue("NobodyKnowsThis", AddMode::ShowAndRemove,
                               Unowned([&] { m_closed += "unknown "; }));
    EXPECT_TRUE(Logged("no popup is called NobodyKnowsThis"));
    // The error comes only when the popup is filled, after A has made room. A's callback has
    // therefore run before the one of the failed popup.
    m_manager->AddPopupToQueue(Popup(), AddMode::ShowAndKeep, Unowned([&] { m_closed += " failed"; }), false,
                               [](const auto&) { throw Error("no such player"); });
    Act("B later");
    Act("wait");
    EXPECT_EQ(Screen(), "A") << "it comes back, as if the other one had closed";
    EXPECT_EQ(m_closed, "unknown A failed");
    EXPECT_TRUE(Logged("no such player"));
    // A popup that destroys itself while being filled counts as gone. A was replaced for good this
    // time, so the waiting B is next.
    m_manager->AddPopupToQueue(Popup(), AddMode::ShowAndRemove, {}, false,
                               [](const Ref<SceneObject>& popup) { popup->Destroy(); });
    Act("wait");
    EXPECT_EQ(Screen(), "B");
}

// Takes the last argument of Show through Init and uses it as its name, so the popups below appear
// on the screen as "7" and "8".
class Greeting final : public SimplePopup {
    COMPONENT(Greeting)

public:
    void Init(int64_t coins) { Object()->SetName(std::to_string(coins)); }
};
REGISTER_COMPONENT(Greeting)

TEST_F(QueueTest, OpensByTypeAndDropsTheCallbackOfADeadOwner)
{
    TemporaryFolder folder;
    // The file bears the name of the class and lies two folders deep, so opening by type has to
    // find it wherever it is under the views.
    std::filesystem::create_directories(folder.path + "/views/any/folder");
    std::ofstream(folder.path + "/views/any/folder/Greeting.xml")
        << "<object><Canvas/><CanvasGroup/><Greeting/></object>";
    // This setting outlives the test, so the usual folder is put back at the end; later tests
    // would otherwise look into the temporary one.
    content::SetMadeAssetsFolder(folder.path);

    Owner alive;
    auto dying = std::make_unique<Owner>();
    m_manager->Show<Greeting>({}, {dying.get(), [&] { m_closed += "dead"; }}, 7);
    m_manager->Show<Greeting>(AddMode::DontShowIfPopupShown, {&alive, [&] { m_closed += "alive"; }}, 8);
    // The owner dies while popup 7 is open. The popup stays and can be closed, but its callback is
    // dropped with the owner.
    dying.reset();
    for (const char* name : {"7", "8"}) {
        EXPECT_EQ(Screen(), name);
        Act("close");
        Act("wait");
    }
    EXPECT_EQ(m_closed, "alive");
    content::SetMadeAssetsFolder(madeAssetsFolder);
}

TEST_F(QueueTest, ShowsWhatAFillingPopupAsksForAfterIt)
{
    m_manager->AddPopupToQueue(Popup(), {}, {}, false, [&](const Ref<SceneObject>& popup) {
        popup->SetName("A");
        // Asked for while A is still being made. A must open first and stay, although B would
        // replace an open popup.
        Act("B remove");
    });
    EXPECT_EQ(Screen(), "A");
    Act("close");
    Act("wait");
    EXPECT_EQ(Screen(), "B");
}

TEST_F(QueueTest, LoadingGivesWayToWhatWaits)
{
    m_manager->ShowLoadingAssetPopup({}, AddMode::ShowAndRemove);
    EXPECT_TRUE(m_manager->IsPopupOfTypeShown<LoadingAssetPopup>());
    Act("A later");
    // No wait is needed: the loading popup leaves at once when something else is asked for.
    EXPECT_EQ(Screen(), "A");
    m_manager->ShowLoadingAssetPopup({}, AddMode::DontShowIfPopupShown);
    EXPECT_TRUE(m_manager->IsPopupOfTypeGoingToBeShown<LoadingAssetPopup>());
    // Here the loading popup is still in the queue, so it is taken out and only A is left.
    m_manager->CloseLoading(false);
    EXPECT_EQ(m_manager->ActivePopupCount(), 1);

    // Now loading replaces A and is itself set aside by "B keep". Closing the loading popup must
    // also cancel its return, or it would come back after B.
    m_manager->ShowLoadingAssetPopup({}, AddMode::ShowAndRemove);
    Act("wait");
    Act("B keep");
    m_manager->CloseLoading(false);
    Act("close");
    Act("wait");
    EXPECT_FALSE(m_manager->IsPopupShown()) << "the loaded thing needs no popup again";
}

TEST_F(QueueTest, TheScreenStaysDimBetweenLoadingAndWhatWasLoaded)
{
    const auto darkness = [this] { return m_manager->Get<ui::Image>()->GetColour().a; };
    // If A follows in the same step as the end of loading, the screen stays dark. With one step in
    // between it has begun to clear, and the darkness is still under one half a step after A is
    // asked for.
    for (const bool isLate : {false, true}) {
        m_manager->ShowLoadingAssetPopup({}, AddMode::ShowAndRemove);
        Act("wait");
        m_manager->CloseLoading(false);
        if (isLate)
            m_world.Step();
        Act("A");
        m_world.Step();
        EXPECT_EQ(darkness() < 0.5F, isLate);
        Act("close");
        Act("wait");
    }
}

TEST_F(QueueTest, TakesPopupsAwayByTheirClass)
{
    Act("A");
    m_manager->ShowMessagePopup("later", AddMode::DontShowIfPopupShown);
    Act("B later");
    m_manager->RemovePopupsOfTypes<PopupBase>(); // queued ones of derived classes too, but not the open one
    // The message and B are gone from the queue and only the open A counts.
    EXPECT_EQ(m_manager->ActivePopupCount(), 1);
    Act("wait");
    EXPECT_EQ(Screen(), "A");
    m_manager->ShowMessagePopup("later", AddMode::DontShowIfPopupShown);
    // A is a SimplePopup as well, but only the queue is searched, so A stays open and does not
    // begin to close.
    m_manager->RemovePopups<SimplePopup>();
    EXPECT_EQ(m_manager->ActivePopupCount(), 1);
    EXPECT_FALSE(m_manager->GetOpenPopup()->IsClosing());
}

TEST_F(QueueTest, TellsLaterWhatTheEndOfAMatchLeaves)
{
    for (const char* act : {"M", "B later"})
        Act(act);
    m_manager->ShowMessagePopup("about the match", AddMode::DontShowIfPopupShown);
    // Closes the open popup and drops the message about the match. With the class named, the
    // waiting B is kept, whereas EndPopups without a class drops what waits.
    m_manager->EndPopups<SimplePopup>();
    EXPECT_TRUE(m_manager->GetOpenPopup()->IsClosing());
    // M was closed without being read, so it comes first again, then B, then nothing.
    for (const char* name : {"M", "B", ""}) {
        Act("wait");
        EXPECT_EQ(Screen(), name);
        Act("back");
    }
}

TEST_F(QueueTest, IsEmptiedWhenTheSessionTimesOut)
{
    Act("A");
    Act("B later");
    // Ends both the open popup and the one that waits, so nothing follows after the wait.
    common::BackgroundController::Instance()->ForceSessionTimeout();
    Act("wait");
    EXPECT_EQ(Screen(), "");
}

TEST_F(QueueTest, FreesWhatNobodyHoldsAfterTheLastPopup)
{
    // A weak pointer does not keep the template alive, so it shows when the last holder lets go.
    const std::weak_ptr<const Template> unused = Template::Find("dormant/ActiveBooster");
    // The last argument asks for unused things to be freed after this popup. That is put off while
    // A still waits, and happens once no popup is left.
    m_manager->AddPopupToQueue(Popup(), {}, {}, true);
    Act("A later");
    Act("close");
    Act("wait");
    EXPECT_FALSE(unused.expired());
    Act("close");
    Act("wait");
    EXPECT_TRUE(unused.expired());
}

}
