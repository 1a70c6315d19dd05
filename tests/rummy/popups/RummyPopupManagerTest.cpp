/*
 * Checks which popup the player ends up seeing when a session is lost, a round ends, a login
 * succeeds or a deck is chosen. The tests ask for popups through m_popups and m_manager, let time
 * pass with m_world.Run and read the labels and buttons of the popup that is open. A popup that
 * waits for another one to close needs such a run before it can be read. Callbacks write words
 * into m_asked, so one string shows which of them ran and in what order.
 */
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/comm/RummyCommManager.h"

#include "common/popups/PopupTest.h"

#include "common/popups/DisconnectPopup.h"
#include "common/popups/ViewManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"
#include "foundation/SignIn.h"
#include "foundation/Waiting.h"
#include "rummy/decks/RummyDeckController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/table/hud/OverlayEndRound.h"

using namespace engine;
using common::DisconnectPopup;
using rummy::RummyGameState;
using rummy::RummyPopupManager;
using rummy::RummyTable;
using Reason = RummyPopupManager::Reason;

namespace rummyPopupManagerTest {

class RummyPopupsTest : public PopupTest {
protected:
    RummyPopupsTest()
    {
        // Member initializers run before the constructor's body, so m_popups is already set here
        // although it is declared further down. The handler appends instead of assigning, so a
        // second call would show as a second word.
        m_popups->OnLoginAgain.Add(nullptr, [this] { m_asked += "login "; });
    }

    std::string Text(const char* path) const
    {
        // Precondition: a popup is open and has an object at this path.
        return TextOf(*m_manager->GetOpenPopup()->Object()->Find(path));
    }
    static std::string TextOf(const SceneObject& object) { return object.GetBelow<ui::LabelBase>()->Text(); }
    // The one button of several that is shown.
    Ref<ui::Button> Button() const
    {
        const auto buttons = m_manager->GetOpenPopup()->Object()->Find("Buttons");
        // Red is looked at first, so it wins if both are shown. With neither shown the Ref comes
        // back empty.
        for (const auto* name : {"Red", "Green"})
            if (buttons->Find(name)->IsShown())
                return buttons->Find(name)->Get<ui::Button>();
        return {};
    }

    Ref<RummyPopupManager> m_popups = RummyPopupManager::Instance();
    Ref<rummy::RummyModelManager> m_models = SceneObject::Make("Models")->Add<rummy::RummyModelManager>();
    std::string m_asked;
};

TEST_F(RummyPopupsTest, EachLostSessionHasItsWayBack)
{
    // Reason, title, button label, and the words that a click must leave in m_asked. Reasons can
    // share a wording: ConnectedFromAnotherDevice and SessionTimeOut expect the same popup.
    const std::tuple<Reason, const char*, const char*, const char*> reasons[] = {
        {Reason::ConnectedFromAnotherDevice, "Playing elsewhere", "Reconnect", "login "},
        {Reason::SGDFullMaintenance, "Back soon", "Try again", "login "},
        {Reason::SGDPartialMaintenance, "Something went wrong", "Sign in", "login "},
        {Reason::SessionTimeOut, "Playing elsewhere", "Reconnect", "login "},
        {Reason::SocketDisconnected, "No connection", "Reconnect", ""},
        {Reason::SocketDisconnectedWhileSearchingGame, "No opponent", "Back to the lobby", "login "},
        {Reason::S2SErrorDisconnected, "Something went wrong", "Sign in", "login "},
    };
    for (const auto& [reason, title, button, wayBack] : reasons) {
        // Held until the end of this pass, so the wait for the server is still going on when the
        // indication is checked below.
        const auto waiting = foundation::Waiting::ForServer();
        m_popups->ShowForceDisconnectedPopup(reason);
        m_world.Run(1);
        // An ASSERT, because the lines below dereference the open popup.
        ASSERT_TRUE(Open<DisconnectPopup>()) << NameOf(reason);
        EXPECT_FALSE(m_popups->IsWaitingIndicationOn()) << "it would cover the popup";
        EXPECT_EQ(Text("Title/Text"), title) << NameOf(reason);
        EXPECT_EQ(TextOf(*Button()->Object()), button) << NameOf(reason);
        // Drops what earlier passes left, so the comparison below sees this click alone.
        m_asked.clear();
        Button()->OnClick.Raise();
        EXPECT_EQ(m_asked, wayBack) << NameOf(reason);
    }
}

TEST_F(RummyPopupsTest, ALostSessionIsToldOnceAndBeforeAllElse)
{
    m_manager->ShowMessagePopup("offer", AddMode::ShowAndRemove);
    m_world.Run(1);
    // Two servers tell it twice in one frame, while the offer closes, and again later.
    for (const double pause : {0.0, 0.0, 1.0}) {
        // The first two passes let no time go by, the third lets a second pass. Together they make
        // six reports of the same loss and ask for three prizes.
        m_world.Run(pause);
        m_popups->ShowConnectedOnAnotherDevicePopup();
        m_popups->ShowForceDisconnectedPopup(Reason::ConnectedFromAnotherDevice);
        m_manager->ShowMessagePopup("prize", AddMode::ShowAndKeep);
    }
    SceneObject::Make("Views")->Add<common::ViewManager>()->ShowNetworkError([this] { m_asked += "again "; },
                                                                             "no answer", "Try again");
    m_world.Run(1);
    ASSERT_TRUE(Open<DisconnectPopup>());
    // The callback of the network error is held back while the disconnect popup is open; it runs
    // once, after the sign-in below.
    EXPECT_EQ(m_asked, "");
    m_manager->HidePopup();
    foundation::SignIn::Begin(1);
    m_world.Run(1);
    // One HidePopup is enough to reach a prize. Had the six reports queued a second disconnect
    // popup, that one would be open here.
    EXPECT_EQ(Text("Message"), "prize");
    EXPECT_EQ(m_asked, "again ");
}

TEST_F(RummyPopupsTest, TheEndOfARoundDoesNotHideALostConnection)
{
    m_manager->ShowMessagePopup("first", AddMode::ShowAndRemove);
    m_popups->ShowForceDisconnectedPopup(Reason::SocketDisconnected); // queued while the message closes
    SceneObject::Make("Match")->Add<rummy::MatchEnding>();
    // A count and not a flag, so that a completion raised twice would show.
    int completions = 0;
    rummy::OverlayEndRound::Present({.onEndRoundAnimationCompleted = [&] { ++completions; }});
    m_world.Run(1);
    EXPECT_TRUE(Open<DisconnectPopup>());
    EXPECT_EQ(completions, 1);
}

TEST_F(RummyPopupsTest, ALoginLeavesOnlyWhatThePlayerMayHaveOpened)
{
    m_manager->ShowMessagePopup("stays", AddMode::ShowAndRemove);
    // This popup is queued before "waits" and in the same mode. Reading "waits" at the end
    // therefore means that the login dropped the first and kept the second.
    m_manager->AddPopupToQueue("SimplePopup", AddMode::DontShowIfPopupShown);
    m_manager->ShowMessagePopup("waits", AddMode::DontShowIfPopupShown);
    m_popups->OnLogin();
    EXPECT_EQ(Text("Message"), "stays");
    m_manager->HidePopup();
    m_world.Run(1);
    EXPECT_EQ(Text("Message"), "waits");
}

TEST_F(RummyPopupsTest, DecksAreChosenOnlyDuringPlay)
{
    engine::SceneObject::Make("Backend")->Add<rummy::RummyCommManager>();
    const auto decks = engine::SceneObject::Make("Decks")->Add<rummy::RummyDeckController>();
    const auto asksForDecks = [&](RummyGameState state, bool isNew) {
        // Clears what the previous call opened and lets it close, so that the result tells about
        // this call alone.
        m_popups->RemoveAllPopups();
        m_world.Run(1);
        const auto table = std::make_shared<RummyTable>();
        table->SetState(state);
        m_models->table = table;
        decks->ShowSelection(AddMode::ShowAndRemove,
                             isNew ? std::make_shared<common::CardDeckModel>() : nullptr);
        return m_popups->IsPopupShown();
    };
    // Without a new deck the selection opens in PlayerTurnDraw and stays shut in Deal. With a
    // CardDeckModel passed in, it opens in Deal too.
    EXPECT_TRUE(asksForDecks(RummyGameState::PlayerTurnDraw, false));
    EXPECT_FALSE(asksForDecks(RummyGameState::Deal, false));
    EXPECT_TRUE(asksForDecks(RummyGameState::Deal, true));
}

}
