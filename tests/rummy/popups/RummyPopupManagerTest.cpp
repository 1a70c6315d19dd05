#include "rummy/popups/RummyPopupManager.h"
#include "rummy/comm/RummyCommManager.h"

#include "common/popups/PopupTest.h"

#include "common/popups/DisconnectPopup.h"
#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"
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
        popups->OnLoginAgain.Add(nullptr, [this] { asked += "login "; });
    }

    std::string Text(const char* path) const
    {
        return TextOf(*manager->GetOpenPopup()->Object()->Find(path));
    }
    static std::string TextOf(const SceneObject& object) { return object.GetBelow<ui::LabelBase>()->Text(); }
    // The one button of several that is shown.
    Ref<ui::Button> Button() const
    {
        const auto buttons = manager->GetOpenPopup()->Object()->Find("Buttons");
        for (const auto* name : {"Red", "Green"})
            if (buttons->Find(name)->IsShown())
                return buttons->Find(name)->Get<ui::Button>();
        return {};
    }

    Ref<RummyPopupManager> popups = RummyPopupManager::Instance();
    Ref<rummy::RummyModelManager> models = SceneObject::Make("Models")->Add<rummy::RummyModelManager>();
    std::string asked;
};

TEST_F(RummyPopupsTest, EachLostSessionHasItsWayBack)
{
    const std::tuple<Reason, const char*, const char*, const char*> reasons[] = {
        {Reason::ConnectedFromAnotherDevice, "Playing elsewhere", "Reconnect", "login "},
        {Reason::SGD_FullMaintenance, "Back soon", "Try again", "login "},
        {Reason::SGD_PartialMaintenance, "Something went wrong", "Sign in", "login "},
        {Reason::SessionTimeOut, "Playing elsewhere", "Reconnect", "login "},
        {Reason::SocketDisconnected, "No connection", "Reconnect", ""},
        {Reason::SocketDisconnectedWhileSearchingGame, "No connection", "Reconnect", "login "},
        {Reason::S2SErrorDisconnected, "Something went wrong", "Sign in", "login "},
    };
    for (const auto& [reason, title, button, wayBack] : reasons) {
        popups->ShowWaitingIndication(true, 0);
        popups->ShowForceDisconnectedPopup(reason);
        world.Run(1);
        ASSERT_TRUE(Open<DisconnectPopup>()) << NameOf(reason);
        EXPECT_FALSE(popups->IsWaitingIndicationOn()) << "it would cover the popup";
        EXPECT_EQ(Text("Title/Text"), title) << NameOf(reason);
        EXPECT_EQ(TextOf(*Button()->Object()), button) << NameOf(reason);
        asked.clear();
        Button()->OnClick.Raise();
        EXPECT_EQ(asked, wayBack) << NameOf(reason);
    }
}

TEST_F(RummyPopupsTest, TheEndOfARoundDoesNotHideALostConnection)
{
    manager->ShowMessagePopup("first", AddMode::ShowAndRemove);
    popups->ShowForceDisconnectedPopup(Reason::SocketDisconnected); // queued while the message closes
    SceneObject::Make("Match")->Add<rummy::MatchEnding>();
    int completions = 0;
    rummy::OverlayEndRound::Present({.OnEndRoundAnimationCompleted = [&] { ++completions; }});
    world.Run(1);
    EXPECT_TRUE(Open<DisconnectPopup>());
    EXPECT_EQ(completions, 1);
}

TEST_F(RummyPopupsTest, ALoginLeavesOnlyWhatThePlayerMayHaveOpened)
{
    manager->ShowMessagePopup("stays", AddMode::ShowAndRemove);
    manager->AddPopupToQueue("SimplePopup", AddMode::DontShowIfPopupShown);
    manager->ShowMessagePopup("waits", AddMode::DontShowIfPopupShown);
    popups->OnLogin();
    EXPECT_EQ(Text("Message"), "stays");
    manager->HidePopup();
    world.Run(1);
    EXPECT_EQ(Text("Message"), "waits");
}

TEST_F(RummyPopupsTest, DecksAreChosenOnlyDuringPlay)
{
    engine::SceneObject::Make("Backend")->Add<rummy::RummyCommManager>();
    const auto asksForDecks = [&](RummyGameState state, bool isNew) {
        popups->RemoveAllPopups();
        world.Run(1);
        const auto table = std::make_shared<RummyTable>();
        table->SetState(state);
        models->m_table = table;
        popups->ShowCardDeckSelectionPopup(AddMode::ShowAndRemove,
                                           isNew ? std::make_shared<common::CardDeckModel>() : nullptr);
        return popups->IsPopupShown();
    };
    EXPECT_TRUE(asksForDecks(RummyGameState::PlayerTurnDraw, false));
    EXPECT_FALSE(asksForDecks(RummyGameState::Deal, false));
    EXPECT_TRUE(asksForDecks(RummyGameState::Deal, true));
}

}
