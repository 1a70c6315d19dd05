/*
 * Shows a single table offer and reports clicks on it through a callback. Setup stores the offer,
 * its index and the action, then fills the texts; UpdateMarks draws rewards and icons, both from
 * Setup and whenever the table marks change.
 */
#include "rummy/lobby/rooms/OpenTableView.h"

#include "cardGames/lobby/TableMarkViews.h"
#include "foundation/Wording.h"
#include "rummy/models/TableTexts.h"

namespace rummy {

REGISTER_COMPONENT(OpenTableView, m_content, m_title, m_betAmount, m_targetPoints, m_rewards, m_icons,
                   OnClick)

void OpenTableView::OnCreated()
{
    TableMarks::Changed.Add(this, &OpenTableView::UpdateMarks);
}

void OpenTableView::Setup(std::shared_ptr<RummySitAndGoMatch> match, int imsIndex,
                          std::function<void(int)> openTableAction)
{
    if (!match)
        return;
    m_match = std::move(match);
    m_imsIndex = imsIndex;
    m_openTableAction = std::move(openTableAction);

    m_content->SetActive(true);
    m_title->SetText(GameTitle(*m_match));
    m_betAmount->SetText(wording::ShortCoins(m_match->buyIn));
    m_targetPoints->SetText(WithStars(GoalText(*m_match), m_match->MaxMultiplier()));
    UpdateMarks();
}

void OpenTableView::UpdateMarks()
{
    // Marks can change before Setup has supplied an offer.
    if (!m_match)
        return;
    m_rewards->UpdateCollectibleData(*m_match);
    m_rewards->UpdateMultiMetaData(*m_match);
    m_icons->UpdateIcons(*m_match);
}

void OpenTableView::OnClick()
{
    // Calls a copy, so the running function survives if the action sets this view up anew or
    // destroys it. An empty action is skipped.
    if (const auto action = m_openTableAction)
        action(m_imsIndex);
}

}
