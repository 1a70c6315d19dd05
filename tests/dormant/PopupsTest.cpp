// The popups that no flow of the game opens.
#include "common/popups/PopupTest.h"

#include "dormant/cardGames/account/RummyCensorshipPopupView.h"
#include "dormant/cardGames/rewards/ActiveBoostersPopup.h"
#include "dormant/cardGames/store/ItemPurchaseConfirmationPopup.h"
#include "dormant/cardGames/store/SuccessfulDepositPopup.h"
#include "dormant/common/popups/BetweenRoundsPopup.h"
#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"

namespace {

using common::Callback;

class DormantPopups : public PopupTest {
protected:
    void Press(const char* button)
    {
        // Finds the button by name in whichever popup is open now, so the right one must be open
        // first. The second afterwards gives a popup time to close or to make room for another.
        m_manager->GetOpenPopup()->Object()->Find(button)->Get<engine::ui::Button>()->Click();
        m_world.Run(1);
    }
};

TEST_F(DormantPopups, ADepositNamesItsCoins)
{
    // The queue creates the popup, so the amount is handed over in a callback that receives it.
    m_manager->AddPopupToQueue<cardGames::SuccessfulDepositPopup>(
        "SuccessfulDepositPopup", AddMode::ShowAndRemove, {},
        [](cardGames::SuccessfulDepositPopup& popup) { popup.SetAmount(1'250'000); });
    m_world.Run(1);
    const auto amount = m_manager->GetOpenPopup()->Object()->Find("Amount");
    // The label may hold more than the number, so the amount is searched for in its text.
    EXPECT_NE(amount->GetBelow<engine::ui::LabelBase>()->Text().find("1,250,000"), std::string::npos);
    Press("OK");
    EXPECT_FALSE(m_manager->IsPopupShown());
}

TEST_F(DormantPopups, OpenByType)
{
    // Nothing else is open, so this popup is there at once. The later ones replace an open popup
    // and need a second of running time before they can be checked.
    m_manager->Show<cardGames::RummyCensorshipPopupView>(AddMode::ShowAndRemove);
    EXPECT_TRUE(Open<cardGames::RummyCensorshipPopupView>());
    m_manager->Show<cardGames::ItemPurchaseConfirmationPopup>(AddMode::ShowAndRemove, {}, false,
                                                              Callback<>());
    m_world.Run(1);
    EXPECT_TRUE(Open<cardGames::ItemPurchaseConfirmationPopup>());
    m_manager->Show<cardGames::ActiveBoostersPopup>(AddMode::ShowAndRemove);
    m_world.Run(1);
    Press("Info");
    // Info opens a popup of its own, so the open popup is no longer the one whose button was
    // pressed.
    EXPECT_EQ(m_manager->GetOpenPopup()->Object()->Name(), "ActiveBoostersInfoPopup");
}

TEST_F(DormantPopups, CountDownToTheNextRound)
{
    // Seconds are rounded down: 2.9 reads as 2, and a second later 1.9 reads as 1, with the
    // singular word.
    m_manager->AddPopupToQueue<common::BetweenRoundsPopup>(
        "BetweenRoundsPopup", {}, {}, [](common::BetweenRoundsPopup& popup) { popup.Init(2.9F); });
    // Kept from the start, because the checks go on while this popup is closing.
    const auto popup = m_manager->GetOpenPopup();
    const auto message = popup->Object()->Find("Message")->GetBelow<engine::ui::LabelBase>();
    EXPECT_EQ(message->Text(), "The next round begins in 2 seconds.");
    m_world.Run(1);
    EXPECT_EQ(message->Text(), "The next round begins in 1 second.");
    // One step short of two seconds a little more than 0.9 is left, and the popup still stands.
    // The next step reaches 0.9 and closes it, so the message never gets to 0 seconds.
    m_world.Run(1 - engine::Clock::step);
    EXPECT_FALSE(popup->IsClosing());
    m_world.Step();
    EXPECT_TRUE(popup->IsClosing());
    EXPECT_EQ(message->Text(), "The next round begins in 1 second.");
}

}
