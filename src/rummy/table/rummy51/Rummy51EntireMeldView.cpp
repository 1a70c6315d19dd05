/*
 * Builds meld views under two row objects and lays the rows out afresh when their melds change.
 * The rows' children are the only record of the melds here: views are found by walking them, and
 * the placeholders are switched by counting them. PositionMelds measures a row through
 * MeldRowLayout and hands the result to each meld to place its cards.
 */
#include "rummy/table/rummy51/Rummy51EntireMeldView.h"

#include "rummy/table/rummy51/MeldRowLayout.h"

namespace rummy {

REGISTER_COMPONENT(Rummy51EntireMeldView, m_meldTemplate, m_linePlayer, m_lineOppo, meldAreaImg, m_gameRoom,
                   m_fiftyOneToMeld, m_glowImage, undoHighlighter)

// --- the melds

void Rummy51EntireMeldView::CreateMeld(const CardViews& cardViews, const std::string& meldId,
                                       Meld::MeldType meldType, bool isPlayer, bool atOnce)
{
    EnableMeldViewArea(true);
    const auto line = isPlayer ? m_linePlayer : m_lineOppo;
    const auto view = m_meldTemplate->Make<Rummy51MeldView>(line);
    view->Object()->SetName("Meld " + meldId);
    view->meldId = meldId;
    view->meldType = meldType;
    // The cards must be in the view before the row is laid out, because PositionMelds counts them
    // to find the meld's width.
    view->InsertCards(cardViews, 0);
    PositionMelds(line, atOnce);
}

void Rummy51EntireMeldView::RepositionMeld()
{
    for (const auto& meld : GetAllMeldViews())
        if (meld->Cards().empty())
            meld->Object()->Destroy();
    PositionMelds(m_linePlayer, false);
    PositionMelds(m_lineOppo, false);
}

void Rummy51EntireMeldView::PositionMelds(const Ref<SceneObject>& line, bool atOnce)
{
    const auto melds = line->GetAllBelow<Rummy51MeldView>(true);
    std::vector<MeldRowLayout::Entry> entries;
    for (const auto& meld : melds) {
        const CardViews cards = meld->Cards();
        const auto isJoker = [](const auto& card) { return card->cardModel.IsJoker(); };
        entries.push_back({int(cards.size()), std::ranges::any_of(cards, isJoker)});
    }
    const MeldRowLayout row(std::move(entries), line->Width());
    // Entries and views were collected in the same order, so one index names the same meld in
    // both.
    for (size_t index = 0; index < melds.size(); ++index)
        melds[index]->RepositionMeldCards(row, index, atOnce);

    m_fiftyOneToMeld->Object()->SetActive(m_linePlayer->ChildCount() == 0);
    m_gameRoom->SetActive(m_linePlayer->ChildCount() + m_lineOppo->ChildCount() == 0);
}

void Rummy51EntireMeldView::DestroyAllMelds()
{
    for (const auto& meld : GetAllMeldViews())
        meld->Object()->Destroy();
    // Needed even with no meld left to place, since PositionMelds also switches the placeholders
    // of the empty rows.
    RepositionMeld();
}

std::vector<Ref<Rummy51MeldView>> Rummy51EntireMeldView::GetAllMeldViews() const
{
    std::vector<Ref<Rummy51MeldView>> melds;
    // Each child of a row is taken to be a meld, so anything else parented there would end up in
    // this list and keep the placeholders hidden.
    for (const auto& line : {m_linePlayer, m_lineOppo})
        for (const auto& meld : line->ChildList())
            melds.push_back(meld->Get<Rummy51MeldView>());
    return melds;
}

// --- the area

void Rummy51EntireMeldView::EnableMeldViewArea(bool enable)
{
    meldAreaImg->Object()->SetActive(enable);
}

void Rummy51EntireMeldView::FadeInMeldArea(double time)
{
    motion::Fade(meldAreaImg->Get<ui::CanvasGroup>(), 1, time).From(0);
}

void Rummy51EntireMeldView::SetMeldAreaGlow(bool enable)
{
    motion::Fade(m_glowImage, enable ? 1 : 0, "hover");
}

void Rummy51EntireMeldView::Enable51ToMeldArea(int contract)
{
    // Only the text changes here; PositionMelds decides whether it is shown.
    m_fiftyOneToMeld->SetText(Format(m_fiftyOneToMeld->Pattern(), contract));
}

}
