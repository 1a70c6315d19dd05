/*
 * Draws a marketing gift in the layout that its version selects and runs the zone's action when
 * the button is pressed. The old layouts share one button and choose a panel by the mix of goods,
 * while version 3 has a button inside the panel. A flag stops repeated presses until the popup is
 * in front again.
 */
#include "cardGames/marketing/offers/IMSBonusPopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "common/base/FindDeepChild.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"

namespace cardGames {

REGISTER_COMPONENT(IMSBonusPopup)
REGISTER_COMPONENT(IMSBundlePopup)

static const OfferPopup<IMSBonusPopup> gift("BO");

void IMSBonusPopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    ReadVersion();
    // The notice that the server can't save lets the popup come back, and the player may try again.
    PopupManager::Instance()->OnPopupShown.Add(this,
                                               [this] { m_idempotency = m_idempotency && !IsInFront(); });
    const auto claim = [this] { OnClick(0); };
    const bool isOldLayout = m_version == 1 || m_version == 2;
    // Wired before the check for content, so in the old layouts a zone without entries can still
    // be claimed.
    if (isOldLayout)
        WireButton(FindDeepChild(Object(), "actionBtn"), claim);
    if (m_iZone->dynamicContent.content.empty())
        return;

    m_dynamicContentPO = OfferParser::ParsePODynamicContent(m_iZone->dynamicContent.content.front());
    // A version other than 1, 2 or 3 draws no goods and gets no button here.
    if (isOldLayout) {
        HandlePanels(FindDeepChild(Object(), "Panels"));
    } else if (m_version == 3) {
        m_dynamicContentPOs.push_back(m_dynamicContentPO);
        if (const auto panel = ShowPanelFor(*m_dynamicContentPO.imsGoodsList, Object())) {
            HandleGoods(*m_dynamicContentPO.imsGoodsList, panel);
            WireButton(FindDeepChild(panel, "Button"), claim);
        }
    }
}

void IMSBonusPopup::OnClick(int index)
{
    // The first press finds false and goes on; the next finds true and is dropped.
    if (std::exchange(m_idempotency, true))
        return;
    IMSController::Instance()->ExecuteAction(m_iZone, index);
}

void IMSBundlePopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    WireButton(FindDeepChild(Object(), "actionBtn"), [this] { OnClick(0); });
}

void IMSBundlePopup::OnClick(int index)
{
    IMSController::Instance()->ExecuteAction(m_iZone, index);
}

}
