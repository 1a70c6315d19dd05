/*
 * Draws the marks that TableMarks yields for an offer and fits them into the room of the table's
 * reward strip. TableIconsView keeps one item per feature, named after it, and passes each item
 * the mark for the offer. MatchRewardsView combines the album packs with the badges and calls
 * Arrange after either changes, because both share one width. Widths are settled from the inside
 * out: the item, then the badge row, then the strip.
 */
#include "cardGames/lobby/TableMarkViews.h"

#include "engine/ui/LineGroup.h"

namespace cardGames {

REGISTER_COMPONENT(MultimetaRewardViewItem, feature, m_icon, m_backdrop, m_amount)
REGISTER_COMPONENT(TableIconsView, m_mark)
REGISTER_COMPONENT(MultimetaRewardView)
REGISTER_COMPONENT(MatchRewardsView, m_strip, m_collectibleTableView, m_multimetaRewardView,
                   m_noRewardsGraphics)

namespace {

// Gives a row the width of its shown children at once, and returns it.
float FitRow(SceneObject& row)
{
    row.SetWidth(row.Get<ui::LineGroup>()->PreferredSize().x);
    return row.Width();
}

}

bool MultimetaRewardViewItem::UpdateDisplay(const std::optional<TableMark>& mark)
{
    Object()->SetActive(mark.has_value());
    if (m_ownView)
        m_ownView->Destroy();
    if (!mark)
        return false;
    m_icon->Object()->SetActive(!mark->view);
    // Remembered so that ShowAmount, which is called for whole strips, cannot bring up the label
    // of a mark without a factor.
    m_hasAmount = m_amount && !mark->view && mark->amount > 0;
    if (m_amount)
        m_amount->Object()->SetActive(m_hasAmount);
    if (mark->view) {
        if (m_backdrop)
            m_backdrop->Object()->SetActive(false);
        m_ownView = mark->view->Make(Object());
        mark->show(m_ownView);
        Object()->SetWidth(m_ownView->Width());
        return true;
    }
    m_icon->SetSprite(mark->icon);
    if (m_backdrop) {
        m_backdrop->SetSprite(mark->backdrop);
        m_backdrop->Object()->SetActive(bool(mark->backdrop));
    }
    if (m_amount) {
        m_amount->SetText(Format(m_amount->Pattern(), mark->amount));
        ShowAmount(true);
    }
    return true;
}

void MultimetaRewardViewItem::ShowAmount(bool isShown)
{
    if (!m_amount || m_ownView)
        return;
    m_amount->Object()->SetActive(isShown && m_hasAmount);
    // The item ends where its text ends. With a label that begins at 60 and a text 35 wide it is
    // 95 wide, and 60 once the amount is hidden.
    Object()->SetWidth(m_amount->Object()->OffsetMin().x +
                       (isShown && m_hasAmount ? m_amount->PreferredWidth() : 0));
}

void TableIconsView::AddNewFeatures()
{
    const auto features = TableMarks::DrawnWith(m_mark);
    const auto isNew = [this](const auto& each) { return !Object()->Find(each.first); };
    if (std::ranges::none_of(features, isNew))
        return;
    for (const auto& each : features) {
        if (isNew(each)) {
            const auto item = Template::Make<MultimetaRewardViewItem>(m_mark, Object());
            item->Object()->SetName(each.first);
            item->feature = each.first;
        }
        // Moving each feature to the end in turn sorts them all: if A and C exist and B is new,
        // the result is A, B, C.
        Object()->Need(each.first)->SetLastSibling();
    }
}

bool TableIconsView::UpdateIcons(const Match& offer)
{
    AddNewFeatures();
    bool isAnyShown = false;
    // Hidden items are included, since one without a mark for the last offer may have one now. The
    // |= updates every item even after one is shown.
    for (const auto& item : Object()->GetAllBelow<MultimetaRewardViewItem>(true))
        isAnyShown |= item->UpdateDisplay(TableMarks::Of(item->feature, offer));
    return isAnyShown;
}

bool MultimetaRewardView::UpdateMultiMetaData(const Match& offer)
{
    Object()->SetActive(UpdateIcons(offer));
    FitRow(*Object());
    return Object()->IsActive();
}

void MatchRewardsView::ShowPacks(const std::optional<TableMark>& packs)
{
    m_guaranteedPacks = packs ? packs->guaranteedPacks : 0;
    m_collectibleTableView->UpdateDisplay(packs);
    Arrange();
}

void MatchRewardsView::UpdateMultiMetaData(const Match& offer)
{
    m_multimetaRewardView->UpdateMultiMetaData(offer);
    Arrange();
}

void MatchRewardsView::ShowAmounts(bool areShown)
{
    for (const auto& mark : m_strip->GetAllBelow<MultimetaRewardViewItem>(true)) // also in a hidden room
        mark->ShowAmount(areShown);
    // The items have changed their widths, so the row has to be measured again before the strip
    // around it.
    if (m_multimetaRewardView->Object()->IsActive())
        FitRow(*m_multimetaRewardView->Object());
}

void MatchRewardsView::Arrange()
{
    const bool hasRewards =
        m_collectibleTableView->Object()->IsActive() || m_multimetaRewardView->Object()->IsActive();
    m_strip->SetActive(hasRewards);
    m_noRewardsGraphics->Object()->SetActive(!hasRewards);
    if (!hasRewards)
        return;
    // Icons that can be told apart are worth more than factors that nobody can read.
    ShowAmounts(true);
    if (FitRow(*m_strip) > Object()->Width())
        ShowAmounts(false);
    // Measured again, as the amounts may be gone by now. A strip of 360 in a room of 300 is scaled
    // to 0.83; one that fits goes back to 1.
    m_strip->SetLocalScale(std::min(1.0F, Object()->Width() / FitRow(*m_strip)));
}

}
