/*
 * Adapts the shared award summary and level-up popup for rummy. The summary wraps the base class's
 * Init and OnFadedIn, changing what they get to see and then replacing some of their texts.
 */
#include "dormant/rummy/endGame/RummySummaryViews.h"

#include "cardGames/table/TableViewBase.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(RummyAwardingSummaryView)

void RummyAwardingSummaryView::Init(const EndGameAwards& awards, const std::string&)
{
    // A copy, because the awards are const and a tie has to reach the base class as TieLose.
    EndGameAwards shown = awards;
    if (IsTie(shown.endAs))
        shown.endAs = EndAs::TieLose;
    // Kept across the base class's Init, so that the title from before stays whatever that call
    // writes.
    const std::string title = m_gameSummaryTitle->Text();
    AwardingSummaryView::Init(shown, {});

    m_gameSummaryTitle->SetText(title);
    m_xpPayout->SetText(wording::Amount(awards.xpPayout));
    if (m_c4pAmount)
        m_c4pPayout->SetText((m_won ? PrefixOfWinnings() : "") + wording::Amount(*m_c4pAmount));
}

void RummyAwardingSummaryView::OnFadedIn()
{
    // Cleared before the base class runs, so it finds no amount after a loss.
    if (!m_won)
        m_c4pAmount.reset();
    AwardingSummaryView::OnFadedIn();
}

REGISTER_COMPONENT(RummyLevelUpSubPopup, m_tableBackground, m_tableIcon)

void RummyLevelUpSubPopup::OnCreated()
{
    // Without a table, both images keep the sprites they have.
    if (const auto table = TableViewBase::Instance()) {
        m_tableBackground->SetSprite(table->GetTableBG());
        m_tableIcon->SetSprite(table->GetTableIcon());
    }
}

}
