/*
 * Shows a referral prize and collects it. The popup has two modes: Init with an award shows one
 * that is already paid, while Init without arguments shows the invite bonus, which has yet to be
 * claimed. Collect remembers the clicked button and either claims or goes straight on with the
 * paid award; once the coins have landed, that button decides whether the invite page follows.
 */
#include "cardGames/social/ReferRedeemBonusPopup.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/social/SocialController.h"
#include "cardGames/social/SocialPopup.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

REGISTER_COMPONENT(ReferRedeemBonusPopup, m_collectButton, m_inviteButton, m_closeButton, m_goods,
                   m_titleText, m_descriptionText, m_goodsSubtext, m_descriptionPerFriendsText, OnCollect,
                   OnInvite, ExitPopup)

void ReferRedeemBonusPopup::Init(const Award& paid, bool isInvitedByLink)
{
    // Kept because Collect hands it to OnBonusClaimed in place of a server's answer.
    m_shown = paid;
    m_goods->SetData(m_shown->goodsList, true, true, false);
    // A player who came by a link is left with the collect button alone.
    m_closeButton->Object()->SetActive(!isInvitedByLink);
    m_inviteButton->Object()->SetActive(!isInvitedByLink);
    m_titleText->SetText(isInvitedByLink ? "Welcome to the inn" : "Code accepted");
    m_descriptionText->SetText(std::string(isInvitedByLink ? "It is good to see you. This is for joining."
                                                           : "This is for the code of your friend.") +
                               "\nRemember to thank your friend.");
}

void ReferRedeemBonusPopup::Init()
{
    m_isUnclaimed = true;
    const auto bonus =
        std::dynamic_pointer_cast<InviteBonus>(ModelManager::Instance()->FindBonus(BonusTypes::Invite, 0));
    // Without an invite bonus the goods stay as they are, and the text below speaks of one friend.
    if (bonus && bonus->goodsList)
        m_goods->SetData(bonus->goodsList, true, true, false);
    const size_t friends = bonus ? bonus->inviters.size() : 0;
    m_titleText->SetText("Thank you");
    // Three inviters give "3 friends have joined the game."; one or none gives the singular
    // sentence.
    m_descriptionText->SetText(friends > 1 ? Format("{0} friends have joined the game.", friends)
                                           : "Your friend has joined the game.");
    m_descriptionPerFriendsText->SetActive(true);
    // The label's own text is the pattern and is overwritten by the result, so the placeholder is
    // there only for the first call.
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
        sounds->playBonusReceived();
}

void ReferRedeemBonusPopup::OnClose()
{
    // Closing without a click counts as leaving by the close button, provided that the button is
    // offered. After a click the collection is already under way.
    if (m_closeButton->Object()->IsActive() && !m_clicked)
        ExitPopup();
}

void ReferRedeemBonusPopup::Collect(const Ref<ui::Button>& clicked)
{
    m_clicked = clicked;
    // All three are disabled, so that the prize can't be collected twice or left halfway.
    for (const auto& button : {m_closeButton, m_collectButton, m_inviteButton})
        button->SetInteractable(false);
    ShowWorking(clicked);

    if (m_isUnclaimed)
        BonusController::Instance()->ClaimBonus({.type = BonusTypes::Invite},
                                                {this, &ReferRedeemBonusPopup::OnBonusClaimed});
    else
        OnBonusClaimed(m_shown);
}

void ReferRedeemBonusPopup::OnCoinsLanded()
{
    // The invite page opens only if no other popup has come in front meanwhile.
    if (m_clicked == m_inviteButton && IsInFront())
        SocialController::Instance()->ShowSocialPopup(PopupManager::AddMode::ShowAndRemove,
                                                      SocialTab::Invite);
    HideWhenInFront();
}

}
