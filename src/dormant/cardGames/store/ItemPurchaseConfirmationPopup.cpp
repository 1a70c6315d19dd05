/*
 * Runs the accept callback once the player confirms, or by itself three seconds after being shown.
 * Init must come before Show, which reads the auto-accept flag to choose between the two.
 */
#include "dormant/cardGames/store/ItemPurchaseConfirmationPopup.h"

namespace cardGames {

REGISTER_COMPONENT(ItemPurchaseConfirmationPopup, m_descText, m_footer, OnAccept)

void ItemPurchaseConfirmationPopup::Init(bool autoAccept, Callback<> onAccept)
{
    m_autoAccept = autoAccept;
    m_onAccept = std::move(onAccept);
}

void ItemPurchaseConfirmationPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    if (!m_autoAccept)
        return;
    m_descText->SetText("Processing purchase, please wait...");
    m_descText->Object()->SetAnchoredPosition({});
    // Without the footer the popup is only a note while the delay runs.
    m_footer->SetActive(false);
    Object()->SetSize({1050, 400});
    AcceptLater();
}

Routine ItemPurchaseConfirmationPopup::AcceptLater()
{
    co_await RealSeconds(3);
    OnAccept();
}

void ItemPurchaseConfirmationPopup::OnAccept()
{
    HideWhenInFront();
    // The member is emptied before the callback runs, so code that the callback triggers finds it
    // already cleared.
    std::exchange(m_onAccept, {})();
}

void ItemPurchaseConfirmationPopup::OnClose()
{
    // A request to close is ignored while another popup covers this one, and the callback is kept.
    if (!IsInFront())
        return;
    m_onAccept = {};
    HideThis();
}

}
