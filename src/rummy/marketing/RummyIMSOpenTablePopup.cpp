#include "rummy/marketing/RummyIMSOpenTablePopup.h"

#include "common/base/FindDeepChild.h"
#include "common/base/OrLeaveOut.h"
#include "rummy/marketing/OfferedTableMarks.h"
#include "rummy/models/RummyModelParser.h"

namespace rummy {

REGISTER_COMPONENT(RummyIMSOpenTablePopup)

namespace {

constexpr float firstVersionWithPanels = 2;

}

void RummyIMSOpenTablePopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    m_version = LayoutVersion().value_or(0);
    // One bundle may serve several games.
    SetDeepActive(Object(), "OT_Spades", false);
    m_openTableContainer = FindDeepChild(Object(), "OT_Rummy");
    if (m_openTableContainer)
        m_openTableContainer->SetActive(true);
    else
        m_openTableContainer = m_prefabInstance;

    const auto& entries = m_iZone->dynamicContent.content;
    for (size_t i = 0; i < entries.size(); ++i)
        OrLeaveOut("table offer", [&] { AddTable(RummyModelParser::ParseRummyMatch(entries[i]), int(i)); });
    size_t unused = m_rummySitAndGoMatch.size() + 1;
    while (SetDeepActive(m_openTableContainer, Format("Item_{0}", unused), false))
        ++unused;

    if (m_version < firstVersionWithPanels)
        FillFlatTables(m_openTableContainer, m_rummySitAndGoMatch);
    FillTableLogos(m_openTableContainer, m_rummySitAndGoMatch);
    OfferedVouchers::Attach(m_openTableContainer, m_rummySitAndGoMatch);
    OfferedTableMarks::Attach(m_openTableContainer, m_rummySitAndGoMatch, m_iZone->templateId);
}

// The table takes the next free item, whose number differs from its entry's after an unreadable entry.
void RummyIMSOpenTablePopup::AddTable(std::shared_ptr<RummySitAndGoMatch> table, int entry)
{
    m_rummySitAndGoMatch.push_back(table);
    const size_t number = m_rummySitAndGoMatch.size();
    const auto item = FindDeepChild(m_openTableContainer, Format("Item_{0}", number));
    if (m_version < firstVersionWithPanels) {
        FillCoinsForPoints(item, *table);
    } else {
        FillTablePanel(item, *table);
        if (!table->IsStarsMatch() && table->Coins4PointsFactor == 0)
            SetDeepActive(item, "Bet", true);
    }
    WireButton(FindDeepChild(m_openTableContainer, Format("Button_{0}", number)),
               [this, entry] { ButtonClicked(entry); });
}

}
