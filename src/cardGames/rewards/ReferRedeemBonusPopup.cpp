/*
 * Presents a bonus for invited friends or for a referral code and collects it. Init picks the
 * texts by the bonus it finds and notes in m_unclaimed whether a claim still has to be made.
 * Collect then claims that bonus, or passes on the shown one as it is; both ways lead to
 * OnBonusClaimed. Once the coins have landed, the button that was pressed, kept in m_clicked,
 * decides whether the invite tab opens as well.
 */
#include "cardGames/rewards/ReferRedeemBonusPopup.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/social/SocialController.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

REGISTER_COMPONENT(ReferRedeemBonusPopup)

void ReferRedeemBonusPopup::Describe(Members<ReferRedeemBonusPopup>& members)
{
    members.Field("m_collectButton", &ReferRedeemBonusPopup::m_collectButton)
        .Field("m_inviteButton", &ReferRedeemBonusPopup::m_inviteButton)
        .Field("m_closeButton", &ReferRedeemBonusPopup::m_closeButton)
        .Field("m_goods", &ReferRedeemBonusPopup::m_goods)
        .Field("m_titleText", &ReferRedeemBonusPopup::m_titleText)
        .Field("m_descriptionText", &ReferRedeemBonusPopup::m_descriptionText)
        .Field("m_goodsSubtext", &ReferRedeemBonusPopup::m_goodsSubtext)
        .Field("m_descriptionPerFriendsText", &ReferRedeemBonusPopup::m_descriptionPerFriendsText)
        .Operation("BT_Collect_Clicked", &ReferRedeemBonusPopup::BT_Collect_Clicked)
        .Operation("BT_Invite_Clicked", &ReferRedeemBonusPopup::BT_Invite_Clicked)
        .Operation("ExitPopup", &ReferRedeemBonusPopup::ExitPopup);
}

void ReferRedeemBonusPopup::Init(BonusTypes type, bool hasExitButton, bool isInvitedByLink)
{
    m_closeButton->Object()->SetActive(hasExitButton);
    const auto bonus = ModelManager::Instance()->FindBonus(type, 0);
    // The class of the bonus decides first, whatever the type says. A referral leaves m_unclaimed
    // unset, so Collect makes no claim for it. For another kind the texts stay as they are.
    if (const auto invite = std::dynamic_pointer_cast<InviteBonus>(bonus)) {
        ShowInvite(*invite);
    } else if (bonus && type == BonusTypes::Redeem) {
        ShowReferral(*bonus, isInvitedByLink);
    } else if (bonus) {
        m_unclaimed = type;
    }
    // Set last, because ShowInvite and ShowReferral may change the list in m_shown. m_shown must
    // exist by now, also when no bonus was found.
    m_goods->SetData(m_shown->goodsList, true, true, false);
}

void ReferRedeemBonusPopup::ShowReferral(const Bonus& bonus, bool isInvitedByLink)
{
    // Just the coins are taken over; the rest of the shown list stays.
    m_shown->goodsList->SetCoinsValue(bonus.iMSGoodsList->CoinsValue());
    m_inviteButton->Object()->SetActive(!isInvitedByLink);
    m_titleText->SetText(isInvitedByLink ? "WELCOME!" : "CONGRATULATIONS");
    m_descriptionText->SetText(std::string(isInvitedByLink
                                               ? "We're so happy to see you!\nHere's a bonus for joining."
                                               : "You've entered your friend referral code.") +
                               "\nDon't forget to thank your awesome friend!");
}

void ReferRedeemBonusPopup::ShowInvite(const InviteBonus& bonus)
{
    m_unclaimed = BonusTypes::Invite;
    if (bonus.goodsList)
        m_shown->goodsList = bonus.goodsList;
    const size_t friends = bonus.m_inviters.size();
    m_titleText->SetText("GOOD JOB!");
    // Three friends give "3 friends joined the game!"; none or one gives the singular.
    m_descriptionText->SetText(friends > 1 ? Format("{0} friends joined the game!", friends)
                                           : "Your friend joined the game!");
    m_descriptionPerFriendsText->SetActive(true);
    // The label's own text is the pattern into which the number goes, so filling it a second time
    // would find no placeholder.
    m_goodsSubtext->SetText(
        Format(m_goodsSubtext->Text(), LocalDataController::Instance()->GetSetting("MaxInvite", "10")));
    m_goodsSubtext->Object()->SetActive(true);

    // One button both collects and leads on to more invitations.
    m_collectButton->Object()->SetActive(false);
    m_inviteButton->SetStyle("primary");
    m_inviteButton->Need<ui::LabelBase>("Caption")->SetText("Collect");
}

void ReferRedeemBonusPopup::Show(PopupManager* manager)
{
    BonusPopup::Show(manager);
    if (const auto sounds = CardGamesSoundsController::Instance())
        sounds->PlayBonusReceived();
}

void ReferRedeemBonusPopup::CloseButtonClicked()
{
    if (m_closeButton->Object()->IsActive() && !m_clicked)
        ExitPopup();
}

void ReferRedeemBonusPopup::Collect(const Ref<ui::Button>& clicked)
{
    m_clicked = clicked;
    // All three are disabled, so that a second click can't claim again while the answer is on its
    // way.
    for (const auto& button : {m_closeButton, m_collectButton, m_inviteButton})
        button->SetInteractable(false);
    ShowWorking(clicked);

    if (m_unclaimed)
        BonusController::Instance()->ClaimBonus({.type = *m_unclaimed},
                                                {this, &ReferRedeemBonusPopup::OnBonusClaimed});
    else
        OnBonusClaimed(m_shown);
}

void ReferRedeemBonusPopup::OnCoinsLanded()
{
    // The invite tab opens if this popup is still in front; otherwise it would disturb what has
    // come up since. HideWhenInFront follows in either case.
    if (m_clicked == m_inviteButton && IsInFront())
        SocialController::Instance()->ShowSocialPopup(PopupManager::AddMode::ShowAndRemove,
                                                      CardGamesPopupManager::SocialTab::Invite);
    HideWhenInFront();
}

}
