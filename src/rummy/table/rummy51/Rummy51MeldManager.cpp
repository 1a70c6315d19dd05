/*
 * Keeps the table's melds in two forms, card lists in the model and views in the area, joined by a
 * local id. A new meld enters the model first, and its view is created under the id the model
 * returns. Later changes go the other way: cards move in the view, and CopyViewToModel writes the
 * result back. The checks try a move on copies, so a refused one changes neither form. Highlights
 * and undo marks are remembered in lists so that they can be taken off again.
 */
#include "rummy/table/rummy51/Rummy51MeldManager.h"

#include "rummy/models/OnTableMeldsModel.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/rummy51/Rummy51EntireMeldView.h"

namespace rummy {

namespace {

OnTableMeldsModel& Model()
{
    return OnTableMeldsModel::Instance();
}

}

REGISTER_COMPONENT(Rummy51MeldManager, m_area)

void Rummy51MeldManager::OnDestroyed()
{
    // The model is shared and not owned by this component, so its melds would otherwise remain.
    Model().Clear();
}

// --- what is allowed

CardsList Rummy51MeldManager::GetCardListFromCurrentlySelectedView(const CardViews& cardViews)
{
    CardsList cards;
    for (const auto& view : cardViews)
        cards.push_back(view->cardModel);
    return cards;
}

std::optional<Meld> Rummy51MeldManager::ValidateSelectedCardsForMeld(const CardsList& cards)
{
    if (cards.size() < Meld::minMatchedSize)
        return std::nullopt;
    Meld meld(cards, Meld::RUN);
    return Rummy51Melds::IsMeldValid(meld) ? std::optional(std::move(meld)) : std::nullopt;
}

std::optional<Meld> Rummy51MeldManager::IsCurrentSelectedCardsFormMeld(const CardViews& cardViews)
{
    return Rummy51Melds::FormMeld(GetCardListFromCurrentlySelectedView(cardViews));
}

std::optional<Meld> Rummy51MeldManager::MeldCreatedFromAddingOnLeft(const CardsList& cards, const Meld& meld)
{
    CardsList extended = cards;
    // A set has no order to extend on the left, so it grows only on the right. For a run the new
    // cards go in front: 4 and 5-6-7 are tried as 4-5-6-7.
    return meld.type == Meld::SET ? std::nullopt : ValidateSelectedCardsForMeld(extended += meld);
}

std::optional<Meld> Rummy51MeldManager::MeldCreatedFromAddingOnRight(const CardsList& cards, const Meld& meld)
{
    // A card that fits a set with a joker takes the joker's place instead.
    if (meld.type == Meld::SET && meld.CountSuit(Card::Joker) > 0)
        return std::nullopt;
    CardsList extended = meld;
    return ValidateSelectedCardsForMeld(extended += cards);
}

int Rummy51MeldManager::GetJokerIndex(Card card, const Meld& meld)
{
    // A joker never takes a joker's place: the condition fails before the first step, and the
    // result is -1.
    for (int index = 0; index < std::ssize(meld) && !card.IsJoker(); ++index) {
        CardsList switched = meld;
        // The exchange puts the card in and hands back the old one, so the rules are asked only
        // where a joker stood. For the run 5, joker, 7 and the 6 of its suit, index 1 gives 5-6-7
        // and is returned. The first joker that fits wins.
        if (std::exchange(switched[size_t(index)], card).IsJoker() &&
            (meld.type == Meld::SET ? Rummy51Melds::IsSet(switched) : Rummy51Melds::IsRun(switched)))
            return index;
    }
    return -1;
}

// Two packs hold every card twice, but a set may show each suit only once.
std::string Rummy51MeldManager::WhyNoMeld(CardsList cards)
{
    // Jokers would spoil the comparison of ranks. If nothing else was selected the list is empty,
    // so front() is not called, there are no twins, and the general message is given.
    std::erase_if(cards, [](Card card) { return card.IsJoker(); });
    // Sorting puts equal cards side by side, as adjacent_find compares only neighbours. For 7 of
    // hearts, 7 of spades, 7 of hearts, the two hearts meet and the message about suits is chosen.
    cards.SortHighToLowSuitFirst();
    const bool hasOneRank =
        std::ranges::all_of(cards, [&](Card card) { return card.rank == cards.front().rank; });
    const bool hasTwins = std::ranges::adjacent_find(cards) != cards.end();
    return hasOneRank && hasTwins ? "A set needs different suits" : "These cards are no meld";
}

// --- finding melds

Meld* Rummy51MeldManager::GetMeld(const std::string& id)
{
    return Model().GetMeldById(id);
}

Ref<Rummy51MeldView> Rummy51MeldManager::GetMeldViewByMeldId(const std::string& id) const
{
    for (const auto& view : m_area->GetAllMeldViews())
        if (view->meldId == id)
            return view;
    return nullptr;
}

std::string Rummy51MeldManager::GetMeldIDByRummy51Id(const std::string& id)
{
    return Model().GetMeldIDByRummy51Id(id);
}

std::string Rummy51MeldManager::GetRummy51IdByMeldID(const std::string& serverId)
{
    return Model().GetRummy51IdByMeldID(serverId);
}

// --- changing the table

std::string Rummy51MeldManager::AddMeldOnTable(CardViews cardViews, bool isPlayer, bool atOnce)
{
    // Without a meld the empty id tells the caller so, and the table stays as it was.
    const auto meld = IsCurrentSelectedCardsFormMeld(cardViews);
    if (!meld)
        return {};
    // The views follow the meld's order and not the order of selection: for 5-6-7, views selected
    // as 7, 5, 6 have the indexes 2, 0, 1 and are sorted to 5, 6, 7.
    std::ranges::sort(cardViews, {}, [&](const auto& card) { return meld->IndexOf(card->cardModel); });
    DisableAllHighlights();
    std::string id = Model().AddMeld(*meld);
    m_area->CreateMeld(cardViews, id, meld->type, isPlayer, atOnce);
    return id;
}

bool Rummy51MeldManager::AddOnLeftOfMeld(const CardViews& cardViews, const std::string& id)
{
    const Meld* meld = GetMeld(id);
    if (!meld || !MeldCreatedFromAddingOnLeft(GetCardListFromCurrentlySelectedView(cardViews), *meld))
        return false;
    GetMeldViewByMeldId(id)->InsertCards(cardViews, 0);
    CopyViewToModel(id);
    return true;
}

bool Rummy51MeldManager::AddOnRightOfMeld(const CardViews& cardViews, const std::string& id)
{
    const Meld* meld = GetMeld(id);
    if (!meld || !MeldCreatedFromAddingOnRight(GetCardListFromCurrentlySelectedView(cardViews), *meld))
        return false;
    // The model still has its old size here, so this index is just past the last card. It must be
    // read before CopyViewToModel.
    GetMeldViewByMeldId(id)->InsertCards(cardViews, int(meld->size()));
    CopyViewToModel(id);
    return true;
}

Ref<CardView> Rummy51MeldManager::ReplaceJokerV2(const Ref<CardView>& card, const std::string& id,
                                                 int jokerIndex, const Ref<SceneObject>& holder)
{
    const auto view = GetMeldViewByMeldId(id);
    const Ref<CardView> joker = view->Cards().at(size_t(jokerIndex));
    // The joker leaves first, so that its index is free for the card that replaces it.
    joker->Object()->SetParent(holder);
    view->InsertCards({card}, jokerIndex);
    CopyViewToModel(id);
    return joker;
}

void Rummy51MeldManager::RemoveCardsFromMeld(const CardViews& cardViews, const std::string& id,
                                             const Ref<SceneObject>& holder)
{
    if (!GetMeld(id))
        throw Error("No meld found in the model");
    for (const auto& card : cardViews)
        card->Object()->SetParent(holder);
    // The cards must have left the view by now, because the model is rebuilt from what remains
    // there.
    CopyViewToModel(id);
}

void Rummy51MeldManager::CopyViewToModel(const std::string& id)
{
    const CardsList cards = GetCardListFromCurrentlySelectedView(GetMeldViewByMeldId(id)->Cards());
    // A meld that has lost its last card is removed from the model, so no empty meld stays behind.
    if (cards.empty())
        Model().RemoveMeldById(id);
    else
        GetMeld(id)->assign(cards.begin(), cards.end());
    // The slots were worked out for the old cards, so they no longer hold after a change.
    DisableAllHighlights();
    m_area->RepositionMeld();
}

void Rummy51MeldManager::UpdateMeldID(const std::string& serverId, const CardsList& cards)
{
    auto& melds = Model().onTableMelds;
    // Only melds still without a server id are considered, and the order of cards does not matter.
    // If two melds hold the same cards, the first call names one and the second call the other.
    const auto meld = std::ranges::find_if(
        melds, [&](const Meld& each) { return each.id.empty() && std::ranges::is_permutation(each, cards); });
    if (meld != melds.end())
        meld->id = serverId;
}

CardViews Rummy51MeldManager::TakeAllCards(const Ref<SceneObject>& holder)
{
    CardViews cards;
    for (const auto& meld : m_area->GetAllMeldViews())
        for (const auto& card : meld->Cards())
            cards.emplace_back(card)->Object()->SetParent(holder);
    // By now the cards belong to the holder, so destroying the meld views does not take them
    // along.
    ClearExistingMelds();
    return cards;
}

void Rummy51MeldManager::ClearExistingMelds()
{
    // Marks and slots are switched off while their cards and views still exist; the views are
    // destroyed last.
    RemoveUndoMeldView();
    DisableAllHighlights();
    Model().Clear();
    m_area->DestroyAllMelds();
}

// --- drop slots

void Rummy51MeldManager::HighlightAllMelds(Card card)
{
    using enum AddToMeldMode;
    DisableAllHighlights();
    for (const auto& view : m_area->GetAllMeldViews()) {
        const Meld& meld = *GetMeld(view->meldId);
        // The three tests are independent, so one meld can show several slots for the same card.
        if (MeldCreatedFromAddingOnLeft({card}, meld))
            view->ShowSlot(LEFT, -1);
        if (MeldCreatedFromAddingOnRight({card}, meld))
            view->ShowSlot(Right, -1);
        if (const int index = GetJokerIndex(card, meld); index >= 0)
            view->ShowSlot(TakeJoker, index);
        // Collected after the slots are shown, so DisableAllHighlights finds the ones switched on
        // here.
        std::ranges::copy_if(view->Slots(), std::back_inserter(m_highlights), &Rummy51Highlight::IsOn);
    }
}

void Rummy51MeldManager::DisableAllHighlights()
{
    for (const auto& slot : std::exchange(m_highlights, {}))
        slot->Object()->SetActive(false);
}

// --- undo marks

void Rummy51MeldManager::UpdateUndoMeldViews(const std::string& serverId, const CardsList& cards)
{
    if (serverId.empty())
        throw Error("no meld ID supplied to highlight melds valid for Undo");
    // An id with no view on the table marks nothing, while an empty one is an error of the caller.
    if (const auto view = GetMeldViewByMeldId(GetRummy51IdByMeldID(serverId)))
        for (const auto& card : view->Cards())
            if (cards.Contains(card->cardModel))
                MarkForUndo(card);
}

void Rummy51MeldManager::MarkForUndo(const Ref<CardView>& card)
{
    m_undoCard.push_back(card);
    card->ShowMeldIndication(true, m_area->undoHighlighter);
}

SpritePointer Rummy51MeldManager::UndoMarkOf(const Ref<CardView>& card) const
{
    // Gives null for a card that is not marked.
    return std::ranges::count(m_undoCard, card) > 0 ? m_area->undoHighlighter : nullptr;
}

void Rummy51MeldManager::RemoveUndoMeldView()
{
    // Since it was marked, a card may have gone or been given another indication, so only a mark
    // that is still the undo one is taken off.
    for (const auto& card : std::exchange(m_undoCard, {}))
        if (card && card->MeldIndication() == m_area->undoHighlighter)
            card->ShowMeldIndication(false);
}

}
