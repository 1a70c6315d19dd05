/*
 * Runs the buttons that follow a match. Init wires them to the controller's rematch events, and
 * Show reveals them and keeps their prices current. The lobby and new match buttons lock before
 * they hand over to EndGameController, while a rematch locks only from the callback it passes
 * along. A timer or a refused rematch gives back the two ways of leaving, but not the rematch
 * button.
 */
#include "cardGames/endGame/EndGameUserControls.h"

#include "cardGames/endGame/EndGameController.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/CardGamesVoucherController.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/social/SocialSharerViewBase.h"
#include "engine/ui/EnterKey.h"

namespace cardGames {

REGISTER_COMPONENT(EndGameUserControls, m_newMatchButton, m_lobbyButton, m_rematchPlace, m_rematchButton,
                   m_playAgainTooltip, m_cover, m_pricedCaptions, m_riskText, m_preventClickTime,
                   OnNewMatchClick, ReturnToLobby, OnRematch)

void EndGameUserControls::Init(bool rematchEnabled)
{
    const auto controller = EndGameController::Instance();
    const bool showsHint = controller->ShowsPlayAgainHint();
    m_playAgainTooltip->SetActive(showsHint);
    m_rematchPlace->SetActive(rematchEnabled);
    m_rematchButton->Object()->SetActive(!showsHint);
    // While its place is free, the other two lie in the middle.
    constexpr float halfOfPlace = 186;
    const auto row = Need("Buttons");
    row->SetAnchoredPosition({rematchEnabled && showsHint ? halfOfPlace : 0, row->AnchoredPosition().y});
    controller->OnRematchVerdict.Add(this, &EndGameUserControls::OnVerdict);
    // Whoever is asked can answer, beginners too.
    controller->OnRematchAnswer.Add(this, [=, this](int position, bool accepts) {
        if (!rematchEnabled || !accepts)
            return;
        // Seat 0 is the player, whose own acceptance uses up the button. An acceptance from the
        // other seat swaps the hint for the button instead, so that there is something to answer
        // with.
        if (position == 0)
            return DisableRematchButton();
        m_playAgainTooltip->SetActive(false);
        m_rematchButton->Object()->SetActive(true);
    });

    // The sharers are made ready but stay hidden, because no app takes stories on this platform.
    const User& user = *ModelManager::Instance()->user;
    Need<SocialSharerViewBase>("Buttons/ShareStrip")
        ->Init(std::to_string(user.userId), user.GetReferralCode());
}

void EndGameUserControls::Show()
{
    if (const auto vouchers = CardGamesVoucherController::Instance())
        vouchers->OnVouchersAdded.Add(this, &EndGameUserControls::FollowVouchers);
    // Called directly as well, so that the prices are filled in before the buttons appear, even
    // without a voucher controller.
    FollowVouchers();
    Object()->SetActive(true);
    motion::Fade(Object(), 1, 0.25).From(0.F);
}

// One may be won or end while the results are open.
void EndGameUserControls::FollowVouchers()
{
    for (const auto& group : ModelManager::Instance()->vouchers) {
        // This runs again whenever vouchers are added, so the handler is removed first. Otherwise
        // a group that was there before would call ShowPrice twice.
        group->OnVoucherUpdate.Remove(this, &EndGameUserControls::ShowPrice);
        group->OnVoucherUpdate.Add(this, &EndGameUserControls::ShowPrice);
    }
    ShowPrice();
}

void EndGameUserControls::ShowPrice()
{
    const auto [price, risk] = EndGameController::Instance()->PriceOfNextMatch();
    // The text is built from the pattern and not from what is on show, so a changed price can be
    // filled in again.
    for (const auto& caption : m_pricedCaptions)
        caption->SetText(Format(caption->Pattern(), price));
    m_riskText->SetText(risk);
}

void EndGameUserControls::OnBack()
{
    ui::EnterKey::PressIfInReach(m_lobbyButton);
}

void EndGameUserControls::OnNewMatchClick()
{
    LockButtons();
    CardGamesSoundsController::Instance()->playNewGameButton();
    EndGameController::Instance()->NewMatch();
}

void EndGameUserControls::ReturnToLobby()
{
    LockButtons();
    CardGamesSoundsController::Instance()->playQuitButton();
    EndGameController::Instance()->ReturnToLobby();
}

// Nothing is locked if the request cannot go out, as for lack of coins.
void EndGameUserControls::OnRematch()
{
    EndGameController::Instance()->OnRematch({this, [this] {
                                                  m_cover->SetActive(true);
                                                  LockButtons();
                                              }});
}

void EndGameUserControls::OnVerdict(bool isAccepted)
{
    // A refusal takes the cover away too, or it would go on catching clicks.
    m_cover->SetActive(isAccepted); // until the deal
    if (isAccepted)
        LockButtons();
    else
        AllowOnlyLeaving();
}

void EndGameUserControls::LockButtons()
{
    DisableRematchButton();
    SetLeavingAllowed(false);
    // Kept in a member so that AllowOnlyLeaving can stop the wait.
    m_lock = UnlockLater();
}

void EndGameUserControls::AllowOnlyLeaving()
{
    m_lock.Stop();
    DisableRematchButton();
    SetLeavingAllowed(true);
}

// In case the answer or the deal does not come.
Routine EndGameUserControls::UnlockLater()
{
    // This is 6 seconds unless the scene sets another time. The rematch button stays disabled
    // afterwards.
    co_await Seconds(m_preventClickTime);
    SetLeavingAllowed(true);
}

void EndGameUserControls::SetLeavingAllowed(bool isAllowed)
{
    m_newMatchButton->SetInteractable(isAllowed);
    m_lobbyButton->SetInteractable(isAllowed);
}

}
