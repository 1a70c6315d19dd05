#include "dormant/cardGames/store/ItemPurchaseConfirmationPopup.h"

namespace cardGames {

REGISTER_COMPONENT(ItemPurchaseConfirmationPopup, m_desc_text, m_footer, OnAcceptClick)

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
    m_desc_text->SetText("Processing purchase, please wait...");
    m_desc_text->Object()->SetAnchoredPosition({});
    m_footer->SetActive(false);
    Object()->SetSize({1050, 400});
    AcceptLater();
}

Routine ItemPurchaseConfirmationPopup::AcceptLater()
{
    co_await RealSeconds(3);
    OnAcceptClick();
}

void ItemPurchaseConfirmationPopup::OnAcceptClick()
{
    HideWhenInFront();
    std::exchange(m_onAccept, {})();
}

void ItemPurchaseConfirmationPopup::CloseButtonClicked()
{
    if (!IsInFront())
        return;
    m_onAccept = {};
    HideThis();
}

}
