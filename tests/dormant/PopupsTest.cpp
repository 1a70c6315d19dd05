// The popups that no flow of the game opens.
#include "common/popups/PopupTest.h"

#include "dormant/cardGames/account/RummyCensorshipPopupView.h"
#include "dormant/cardGames/store/ItemPurchaseConfirmationPopup.h"
#include "dormant/cardGames/store/SuccessfulDepositpopup.h"
#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"

namespace {

using common::Callback;

class DormantPopups : public PopupTest {
protected:
    void Press(const char* button)
    {
        manager->GetOpenPopup()->Object()->Find(button)->Get<engine::ui::Button>()->Click();
        world.Run(1);
    }
};

TEST_F(DormantPopups, ADepositNamesItsCoins)
{
    manager->AddPopupToQueue<cardGames::SuccessfulDepositpopup>(
        "SuccessfulDepositpopup", AddMode::ShowAndRemove, {},
        [](cardGames::SuccessfulDepositpopup& popup) { popup.SetAmount(1'250'000); });
    world.Run(1);
    const auto amount = manager->GetOpenPopup()->Object()->Find("Amount");
    EXPECT_NE(amount->GetBelow<engine::ui::LabelBase>()->Text().find("1,250,000"), std::string::npos);
    Press("OK");
    EXPECT_FALSE(manager->IsPopupShown());
}

TEST_F(DormantPopups, OpenByType)
{
    manager->Show<cardGames::RummyCensorshipPopupView>(AddMode::ShowAndRemove);
    EXPECT_TRUE(Open<cardGames::RummyCensorshipPopupView>());
    manager->Show<cardGames::ItemPurchaseConfirmationPopup>(AddMode::ShowAndRemove, {}, false, Callback<>());
    world.Run(1);
    EXPECT_TRUE(Open<cardGames::ItemPurchaseConfirmationPopup>());
}

}
