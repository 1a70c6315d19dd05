/*
 * Runs the two referral pages: one shows the invite prize, the player's own code and the channels,
 * the other accepts a friend's code. Typed text passes through OnRedeemInputFieldValueChanged,
 * which keeps the last valid text; RedeemCodeEntered claims with that text, and AfterClaimRedeem
 * either raises OnRedeemed or explains the failure. Init puts either page back to its starting
 * state.
 */
#include "cardGames/social/InviteSocialView.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/RedeemCodePopup.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/social/SocialController.h"
#include "common/base/LowerCase.h"
#include "common/goods/GoodsText.h"
#include "common/services/LocalDataController.h"
#include "common/social/Inviters.h"
#include "engine/device/Machine.h"
#include "engine/ui/InputField.h"
#include "foundation/Wording.h"

#include <algorithm>

namespace cardGames {

namespace {

constexpr double waitingSeconds = 3;
constexpr const char* wrongUsageOfReferralCodeMsg = "This is your own code.\nIt is for your friends.";

// A bonus with an empty goods list counts as none, so callers need to test only for null.
GoodsPointer PrizeOf(Bonus::BonusTypes type)
{
    const auto bonus = ModelManager::Instance()->FindBonus(type, 0);
    return bonus && !bonus->imsGoodsList->IsEmpty() ? bonus->imsGoodsList : nullptr;
}

bool IsLetter(char letter)
{
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
}

}

// --- inviting

REGISTER_COMPONENT(InviteSocialView, CopyReferralCodeToClipboard)

void InviteSocialView::Init()
{
    ShowBonus();
    const Invitation invitation = SocialController::PlayersInvitation();
    Need("Share/OwnCode")->SetActive(!invitation.referralCode.empty()); // Not every server has such codes.
    Need<ui::Label>("Share/OwnCode/Code/Text")->SetText(UpperCase(invitation.referralCode));
    Need("Share/OwnCode/Copied")->SetActive(false);
    for (const auto& inviter : Object()->GetAllBelow<InviterBase>(true)) {
        inviter->Init(invitation);
        // Removing first keeps a repeated Init from subscribing the page twice.
        inviter->ChannelOpens.Remove(this, &InviteSocialView::WaitForChannel);
        inviter->ChannelOpens.Add(this, &InviteSocialView::WaitForChannel);
    }
}

void InviteSocialView::ShowBonus()
{
    const auto prize = PrizeOf(Bonus::BonusTypes::Invite);
    Need("Bonus")->SetActive(prize != nullptr);
    Need("NoBonus")->SetActive(!prize);
    if (!prize)
        return;
    const bool hasCode = !SocialController::PlayersInvitation().referralCode.empty();
    const int64_t coins = prize->CoinsValue();
    // A prize without coins gets the gift picture instead of the coins.
    Need<ui::Image>("Bonus/Thing")->SetSprite(coins > 0 ? "goods/coins-5" : "thing/gift");
    Need<ui::LabelBase>("Bonus/Heading")
        ->SetText(GoodsText::OfPrize(*prize, wording::ShortAmount(coins) + " free coins"));
    Need<ui::Label>("Bonus/Text")
        ->SetText(Format(
            "for each friend who joins{0}, up to {1} friends. Your prize comes with your next visit.",
            hasCode ? " with your code" : "", LocalDataController::Instance()->GetSetting("MaxInvite", "5")));
}

void InviteSocialView::CopyReferralCodeToClipboard()
{
    CardGamesSoundsController::Instance()->tabsSFX();
    // Copies what the label shows, so the code reaches the clipboard in upper case.
    engine::device::Machine::SetClipboard(Need<ui::Label>("Share/OwnCode/Code/Text")->Text());
    Need("Share/OwnCode/Copied")->SetActive(true);
}

void InviteSocialView::WaitForChannel()
{
    // Each opening of a channel begins a new wait of 3 seconds in place of the one held before.
    m_waiting = Waiting::Begin(waitingSeconds);
}

// --- redeeming

REGISTER_COMPONENT(RedeemReferralView, OnRedeemInputFieldValueChanged, RedeemCodeEntered)

void RedeemReferralView::Init()
{
    const auto prize = PrizeOf(Bonus::BonusTypes::Redeem);
    Need<ui::LabelBase>("Bonus/Heading")
        ->SetText(prize ? GoodsText::OfPrize(*prize) + " for you" : "A gift for you");
    const auto field = Need<ui::InputField>("Form/Code");
    field->SetSilently("");
    if (Object()->IsActive())
        field->Focus();
    // The field was cleared silently, so the handler is called by hand. The empty text counts as
    // valid, which resets the remembered text and the error and disables the button.
    OnRedeemInputFieldValueChanged("");
}

void RedeemReferralView::OnRedeemInputFieldValueChanged(std::string text)
{
    // Typing "abc1" after "abc" fails here: the field goes back to "abc", the error appears, and
    // the button is judged by the 3 letters that remain.
    const bool isValid = std::ranges::all_of(text, IsLetter);
    if (isValid)
        m_lastValidRedeemText = std::move(text);
    else
        Need<ui::InputField>("Form/Code")->SetSilently(m_lastValidRedeemText);
    ShowError(isValid ? "" : "The code has letters only.");
    // Longer texts are accepted as typed, but only exactly 6 letters enable the button.
    Need<ui::Button>("Form/Redeem")->SetInteractable(m_lastValidRedeemText.size() == codeLength);
}

void RedeemReferralView::RedeemCodeEntered()
{
    // Disabled before anything else, so that a second click can't send another claim while the
    // first is unanswered. After the player's own code it stays so until the text changes.
    Need<ui::Button>("Form/Redeem")->SetInteractable(false);
    // Only the typed side is lowered, so this relies on GetReferralCode returning lower case.
    if (LowerCase(m_lastValidRedeemText) == ModelManager::Instance()->user->GetReferralCode()) {
        Need<ui::InputField>("Form/Code")->Focus();
        return ShowError(wrongUsageOfReferralCodeMsg);
    }
    SocialController::Instance()->ClaimRedeemCode(m_lastValidRedeemText, false,
                                                  {this, &RedeemReferralView::AfterClaimRedeem});
}

void RedeemReferralView::AfterClaimRedeem(const BonusOutcome& outcome)
{
    if (outcome)
        return OnRedeemed.Raise();
    ShowError(RedeemCodePopup::Explain(outcome));
    // After an outcome that has nothing the same code can't be sent again, and the button waits
    // for a change of the text. Other failures allow another try at once.
    Need<ui::Button>("Form/Redeem")->SetInteractable(!outcome.HasNothing());
    Need<ui::InputField>("Form/Code")->Focus();
}

void RedeemReferralView::ShowError(const std::string& message)
{
    Need<ui::Label>("Form/Error")->SetText(message);
}

}
