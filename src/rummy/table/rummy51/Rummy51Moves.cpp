// The part of TableAnimationsViewRummy51 that makes moves on the table, and takes them back.
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

#include "common/popups/ToastManager.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/hand/Rummy51HandView.h"
#include "rummy/table/rummy51/ButtonsSpinView.h"
#include "rummy/table/rummy51/ContractIndicationPanelView.h"
#include "rummy/table/rummy51/Rummy51GoingOut.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"
#include "rummy/table/rummy51/TableContentsViewRummy51.h"

namespace rummy {

using enum RummyGameState;

namespace {

using Builder = RummyCommandsBuilder;

// This is 0.2 seconds longer than the joker's flight below, so the queue stays locked until the
// joker of an opponent's switch has landed and is gone.
constexpr double opponentsMoveTime = 0.7;
constexpr double jokerFlightTime = 0.5;

// The lock is taken by value because the coroutine goes on after its caller has returned. A
// reference to the caller's lock could dangle after the first wait.
Routine HoldWhileShown(TableAnimationsViewRummy51&, QueueLock opponentsMove)
{
    co_await RealSeconds(opponentsMoveTime);
    opponentsMove.Release();
}

int ScoreOf(const Meld& meld)
{
    return Rummy51Melds::FindMeldScore(meld, meld.type);
}

// Returns a view of the card and removes it from the list, or returns null.
Ref<CardView> TakeView(CardViews& views, Card card)
{
    // Cards are matched by face, not by identity. If two views show the same face, the first one
    // is returned, and because it leaves the list, the next call finds the second.
    const auto found = std::ranges::find(views, card, [](const auto& view) { return view->cardModel; });
    if (found == views.end())
        return nullptr;
    // The reference is copied first, because erasing invalidates the iterator.
    const auto view = *found;
    views.erase(found);
    return view;
}

}

// --- the player's moves

TableAnimationsViewRummy51::TakenCards TableAnimationsViewRummy51::WithIndices(const CardViews& handCards)
{
    // Call this while the cards are still in their places in the hand. The indices are what
    // MoveCardsBackToHandView uses later, so reading them after a card has moved to a meld would
    // record the wrong place.
    TakenCards taken{handCards};
    for (const auto& card : handCards)
        taken.indices.push_back(card->Object()->SiblingIndex());
    return taken;
}

// Resolves a drop or a tap on the meld area.
void TableAnimationsViewRummy51::AddMeldOnTableV2(const TakenCards& taken, const Pointer& event)
{
    // A slot under the pointer wins over everything else. The cards need not form a meld of their
    // own then, but AddToMeld uses just the first of them.
    if (const auto slot = SlotUnder(event))
        return AddToMeld(taken, *slot);
    // True for a hand card that is not being laid. With a hand of three cards that are one meld,
    // none stays, so the meld is refused although it is valid.
    const auto staysInHand = [&](const auto& card) { return std::ranges::count(taken.cards, card) == 0; };
    const bool isMeld = Rummy51SelectedCardController::IsCardsAreAMeld(taken.cards);
    if (isMeld && std::ranges::any_of(m_hand->Cards(), staysInHand))
        return AddNewMeldOnTable(taken);

    // The cards return before the reason is worked out, so that melds have been detected in the
    // whole hand when WhyNotLaid reads `meldList`.
    MoveCardsBackToHandView(taken);
    const std::string reason =
        isMeld ? "Keep one card to discard" : WhyNotLaid(taken.cards, GetCurrentMeldOver(event));
    if (!reason.empty())
        ToastManager::Instance()->ShowInstantToast(reason);
}

// Goes from the general obstacle to the special one: several cards at once, an unmet contract, no
// meld under the pointer, a full set, and at last the rules of melds. `cards` must not be empty.
// `meldId` may be, which counts as no meld. An empty answer means that no toast is shown.
std::string TableAnimationsViewRummy51::WhyNotLaid(const CardViews& cards, const std::string& meldId) const
{
    CardsList faces = Rummy51MeldManager::GetCardListFromCurrentlySelectedView(cards);
    const Meld* meld = Rummy51MeldManager::GetMeld(meldId);
    // Several cards that are no meld may still be good one by one. For 8 and 9 dropped on 5-6-7,
    // the 8 alone fits on the right, so the hint is to add them singly. Before the contract is met
    // this hint would mislead, and the cards are judged as a new meld instead.
    if (cards.size() > 1) {
        const bool fits = meld && std::ranges::any_of(faces, [&](Card card) {
                              return Rummy51MeldManager::MeldCreatedFromAddingOnLeft({card}, *meld) ||
                                     Rummy51MeldManager::MeldCreatedFromAddingOnRight({card}, *meld);
                          });
        return fits && IsContractMet() ? "Add one card at a time" : Rummy51MeldManager::WhyNoMeld(faces);
    }
    if (!IsContractMet()) {
        const auto holds = [&](const Meld& each) { return each.Contains(faces.front()); };
        const bool isOfOwnMeld = std::ranges::any_of(m_hand->meldList, holds);
        // Melds still in the hand count too. With a contract value of 20 and held melds worth 25,
        // `points` is 45. If the contract asks for more, the toast names both numbers. Otherwise
        // the points suffice, and the hint is about how to lay this card.
        const int points =
            m_tableContentsView->playerContractValue + Rummy51Melds::CalcMeldsPoints(m_hand->meldList);
        return points >= ContractIndicationPanelView::ContractValue()
                   ? (isOfOwnMeld ? "Hold a card until its meld rises, then drag the meld"
                      : meld      ? "Open with your own melds first"
                                  : "This card belongs to no meld yet")
                   : Format("Lay melds worth {0} together to open. Yours are worth {1}.",
                            ContractIndicationPanelView::ContractValue(), points);
    }
    // A single card let go away from every meld just returns to the hand, with no message.
    if (!meld)
        return {};
    // A full set is caught first, because no card could extend it. In other cases the card is put
    // in front of the meld's cards, and the whole list is judged as if it were one meld.
    return meld->type == Meld::SET && meld->size() == Meld::maxSetSize
               ? "This set is complete"
               : Rummy51MeldManager::WhyNoMeld(faces += *meld);
}

// The cards must form a meld. For others AddMeldOnTable returns an empty id, and the null meld
// would be dereferenced in the command. The command is built from the meld on the table, not from
// `taken`, because laying can reverse the order of the cards.
void TableAnimationsViewRummy51::AddNewMeldOnTable(const TakenCards& taken)
{
    const std::string id = m_melds->AddMeldOnTable(taken.cards, true);
    BeginMove({Move::Meld, taken, id}, Builder::BuildSimpleMeldCommand(m_melds->GetMeld(id)->ToString()));
}

void TableAnimationsViewRummy51::AddToMeld(const TakenCards& taken, const Rummy51Highlight& slot)
{
    // The move is remembered under the table's id, which TakeBackPendingMove needs, while the
    // commands name the meld by the server's id.
    const std::string id = slot.meldId;
    const std::string serverId = m_melds->GetMeldIDByRummy51Id(id);
    const auto card = taken.cards.front();
    const std::string code = card->cardModel.ToString();
    if (slot.mode != AddToMeldMode::TakeJoker) {
        const bool isLeft = slot.mode == AddToMeldMode::LEFT;
        isLeft ? m_melds->AddOnLeftOfMeld({card}, id) : m_melds->AddOnRightOfMeld({card}, id);
        BeginMove({Move::Add, taken, id}, Builder::BuildSimpleAddToMeldCommand(code, serverId, isLeft));
        return OnCardAdd.Raise();
    }
    // The joker takes the card's place in the hand.
    const auto joker = m_melds->ReplaceJokerV2(card, id, slot.jokerIndex, m_hand->AuxiliaryHand());
    m_melds->EnableJokerHighlightAfterSwitch(joker);
    // The joker gets the index the card had. A card taken from index 4 is replaced by a joker at
    // index 4, and the same index serves for the card if the move is refused.
    MoveCardsBackToHandView({{joker}, taken.indices});
    // The joker and its index are kept because putting the joker back at that index is what
    // returns the card.
    BeginMove({Move::Switch, taken, id, joker, slot.jokerIndex},
              Builder::BuildSimpleSwitchCommand(code, serverId));
    OnPlayerSwitch.Raise();
}

// The table already shows the move when this is called. The move is stored before the message goes
// out, so that the answer finds it. There is room for one move, so a new one overwrites a move
// that still waits for its answer.
void TableAnimationsViewRummy51::BeginMove(PendingMove move, const MMessage& message)
{
    m_pending = std::move(move);
    m_selection->ClearCurrSelectedCards();
    HideHighlights();
    m_hand->ArrangeHand();
    Sounds().playMeldDrop();
    Moves().SendMove(message);
}

void TableAnimationsViewRummy51::Discard(const TakenCards& taken)
{
    // ThrowCard records the index that the card has at the moment of the throw. The caller's
    // record replaces it, so that a refused discard returns to the place noted there.
    ThrowCard(taken.cards.front(), true);
    if (m_pending)
        m_pending->taken = taken;
}

void TableAnimationsViewRummy51::ThrowCard(const Ref<CardView>& card, bool sendDiscardCommand,
                                           Action onLanded)
{
    // The index is read before the base class moves the card.
    const TakenCards taken = WithIndices({card});
    m_selection->ClearCurrSelectedCards();
    HideHighlights();
    BaseTableAnimationView::ThrowCard(card, sendDiscardCommand, std::move(onLanded));
    // If the base class has not put this card in transit, nothing was thrown, and there is no move
    // to remember.
    if (cardInTransit != card->Object())
        return;
    m_pending = {Move::Discard, taken};
    // The button is hidden directly, because EnableUndoBtn(false) would also remove the undo marks
    // from the table.
    m_btnUndo->SetActive(false);
}

void TableAnimationsViewRummy51::SendUndoCommand()
{
    if (!AcceptsInput() || !IsIn(PlayerTurnDiscard))
        return;
    // This hides the button and removes the marks. The pending undo carries no cards, so a refusal
    // has nothing to move back.
    EnableUndoBtn(false);
    BeginMove({Move::Undo}, Builder::BuildSimpleUndoCommand());
}

// --- accepted moves

void TableAnimationsViewRummy51::UpdateMeldID(const std::string& id, const std::string& cards)
{
    m_melds->UpdateMeldID(id, CardsList(cards));
}

void TableAnimationsViewRummy51::OnMeldAddedOnTable(bool isAdded)
{
    // The move has been on the table since it was made, so acceptance needs no more card movement,
    // and just a refusal has to change the table.
    if (!isAdded)
        return TakeBackPendingMove();
    // Emptying `m_pending` also lets a running hunt lay its next meld. An answer that finds no
    // pending move is ignored.
    const auto move = std::exchange(m_pending, std::nullopt);
    if (!move)
        return;
    m_hasTableMoves = true;
    // Only a new meld is counted here. The value of a card added to a meld is set by
    // SetSingleCardValue.
    if (move->kind == Move::Meld)
        m_contractIndicationPanel->SetMeldValue(ScoreOf(*m_melds->GetMeld(move->meldId)));
    // A hunt raises no event for its melds. When one card is left in the hand, its last meld has
    // been accepted, and the burst and the shake mark that.
    if (!IsHuntWorking()) {
        OnMeldAdded.Raise();
    } else if (m_hand->NumOfCardsInHand() == 1) {
        m_melds->GetMeldViewByMeldId(move->meldId)->PlayBurst();
        Get<motion::Animator>()->SetTrigger("ScreenShake");
    }
    m_goingOut->CheckPlayerLastCard();
}

void TableAnimationsViewRummy51::SetSingleCardValue(const std::string& id, const std::string& cardPos)
{
    const Meld* meld = m_melds->GetMeld(m_melds->GetRummy51IdByMeldID(id));
    if (!meld)
        return;
    // A card's worth can depend on its place, as with an Ace or a joker, so it is found as a
    // difference. If a run scores 26 with its last card and 18 without it, the card is worth 8.
    // The card must already be in the meld. The copy keeps the meld's type and leaves the table's
    // own meld untouched. Position "0" means the first card, any other the last.
    Meld without = *meld;
    without.erase(cardPos == "0" ? without.begin() : without.end() - 1);
    m_contractIndicationPanel->SetMeldValue(ScoreOf(*meld) - ScoreOf(without));
}

void TableAnimationsViewRummy51::CheckCardsAddedOnTable(const std::string& cards, int remainingCardsCount)
{
    // Just the numbers are compared. A different count means that the hand no longer matches the
    // server's, and it is fetched again rather than corrected here.
    if (remainingCardsCount == m_hand->NumOfCardsInHand())
        return;
    LogWarning("the hand differs from the server's after the meld " + cards);
    Reconnecting().ReconnectForRefresh(false);
}

void TableAnimationsViewRummy51::EnableUndoBtn(bool show)
{
    // `show` is a request. Without an accepted move, or during a hunt or the going-out animation,
    // the button stays hidden even for true. The marks are removed only for false.
    m_btnUndo->SetActive(show && m_hasTableMoves && !IsHuntWorking() && !IsGoingOutWorking());
    if (!show)
        m_melds->RemoveUndoMeldView();
}

void TableAnimationsViewRummy51::UpdateUndoMeldViews(const std::string& id, const std::string& cards)
{
    // A hunt can't be undone meld by meld, as the button is hidden meanwhile, so its cards get no
    // marks.
    if (!IsHuntWorking())
        m_melds->UpdateUndoMeldViews(id, CardsList(cards));
}

// --- refused moves

void TableAnimationsViewRummy51::ReturnLastDiscard()
{
    // The last card of a round has left with the going-out animation, so the table has to be laid again.
    if (m_goingOut->HasBegun()) {
        m_goingOut->isRefused = true;
        return Reconnecting().ReconnectForRefresh(false);
    }
    TakeBackPendingMove();
}

// Reverses the move from its record. For a switch, the joker goes back into the meld and the
// player's card comes out. For a meld or an addition, the cards are taken off the table. A discard
// needs just the return to the hand, and an undo has no cards to return.
void TableAnimationsViewRummy51::TakeBackPendingMove()
{
    const auto move = std::exchange(m_pending, std::nullopt);
    if (!move)
        return;
    const auto holder = m_hand->AuxiliaryHand();
    if (move->kind == Move::Switch)
        m_melds->ReplaceJokerV2(move->joker, move->meldId, move->jokerIndex, holder);
    else if (move->kind == Move::Meld || move->kind == Move::Add)
        m_melds->RemoveCardsFromMeld(move->taken.cards, move->meldId, holder);
    MoveCardsBackToHandView(move->taken);

    // One refused meld ends the whole hunt. What Hunt and its routine locked and hid is restored
    // here. The routine has to stop first, because EnableUndoBtn shows nothing while a hunt is
    // working.
    if (IsHuntWorking()) {
        m_huntRoutine.Stop();
        m_hand->UnlockHand();
        m_tableContentsView->ResetSortButton();
        m_contractIndicationPanel->Init();
        EnableUndoBtn(true);
    }
}

void TableAnimationsViewRummy51::MoveCardsBackToHandView(const TakenCards& taken)
{
    m_selection->ClearCurrSelectedCards();
    HideHighlights();
    // Each card needs an index in the same position of `indices`. Ascending indices restore the
    // old order: for cards from 2 and 5, the first fills place 2 again, so that 5 is right for the
    // second.
    for (size_t i = 0; i < taken.cards.size(); ++i) {
        const Ref card = taken.cards[i]->Object();
        card->SetParent(m_hand->HandTransform());
        // The hand may have become shorter since the index was noted. With four cards in it, an
        // index of 6 becomes 3. The count is read again for each card because the hand grows
        // during the loop.
        card->SetSiblingIndex(std::min(taken.indices[i], m_hand->NumOfCardsInHand() - 1));
        // Laying a card on a meld switches its raycasting off and can mark it as in flight.
        // Without these two calls, it could come back untouchable or still marked.
        taken.cards[i]->EnableRaycasting(true);
        taken.cards[i]->SetInFlight(false);
    }
    m_hand->ArrangeHand();
    m_hand->DetectMelds();
}

// --- the hunt

void TableAnimationsViewRummy51::SetHuntButton(bool show)
{
    if (!draggedCard && !IsHuntWorking())
        m_tableContentsView->GetButtonsSpinView()->SetHuntButton(show);
}

void TableAnimationsViewRummy51::Hunt()
{
    if (IsHuntWorking())
        return;
    // Eight cards with melds of 4 and 3 leave one over, and the hunt can start. Seven cards with
    // the same melds leave none, so the 4 gives up its last card. If the first meld has no card to
    // spare, `leftOver` stays 0 and the hunt is refused below.
    std::vector<CardViews> melds = m_hand->HighlightedMelds();
    int leftOver = m_hand->NumOfCardsInHand();
    for (const CardViews& meld : melds)
        leftOver -= int(meld.size());
    // One card has to stay for the discard. The longest meld of a full hand has one to spare.
    if (leftOver == 0 && !melds.empty() && melds.front().size() > Meld::minMatchedSize) {
        melds.front().pop_back();
        ++leftOver;
    }
    if (!AcceptsInput() || melds.empty() || leftOver != 1)
        return m_tableContentsView->ResetSortButton();
    m_hand->LockHand();
    m_huntRoutine = LayMeldsOfHunt(std::move(melds));
}

// Nothing but the server's answers delays a meld, because the player's time may be nearly over.
Routine TableAnimationsViewRummy51::LayMeldsOfHunt(std::vector<CardViews> melds)
{
    // A meld is laid only after the previous one has been answered, since there is room for one
    // pending move.
    const auto mayLay = [this] { return !m_pending && IsIn(PlayerTurnDiscard) && IsConnected(); };
    co_await NextFrame(); // The hunt counts as working when the routine has been stored.
    m_contractIndicationPanel->ShowHide(false);
    for (const CardViews& meld : melds) {
        co_await Until(mayLay);
        // The indices are read just before each meld is laid, when the earlier melds have already
        // left the hand.
        AddNewMeldOnTable(WithIndices(meld));
    }
    // The hunt has to count as working until the last answer, or OnMeldAddedOnTable would treat
    // the final meld as an ordinary one.
    co_await Until([this] { return !m_pending; });
}

Routine TableAnimationsViewRummy51::ResumeHunt()
{
    co_await Until([this] { return AcceptsInput(); });
    // The turn may have passed during the wait, so the state is checked again.
    if (IsIn(PlayerTurnDiscard))
        Hunt();
}

// --- going out

bool TableAnimationsViewRummy51::IsGoingOutWorking() const
{
    return m_goingOut->IsPlayingLastCard();
}

void TableAnimationsViewRummy51::SetHuntParameter(bool isPlayerHaveFullHand, bool isOppoHaveFullHand)
{
    // A flag that is set stays set when false is passed. ResetHuntParameters clears both.
    m_goingOut->canPlayerHunt |= isPlayerHaveFullHand;
    m_goingOut->canOppoHunt |= isOppoHaveFullHand;
}

void TableAnimationsViewRummy51::ResetHuntParameters()
{
    m_goingOut->canPlayerHunt = m_goingOut->canOppoHunt = false;
}

void TableAnimationsViewRummy51::CheckOPPOLastCard()
{
    m_goingOut->CheckOPPOLastCard();
}

void TableAnimationsViewRummy51::EndRoundAnimation(bool isPlayerLoser, const std::string& hand,
                                                   Action onAnimationComplete)
{
    // A hunt that still waits must not lay more melds into the end of the round.
    m_huntRoutine.Stop();
    m_goingOut->EndRoundAnimation(isPlayerLoser, hand, std::move(onAnimationComplete));
}

void TableAnimationsViewRummy51::HideLoserHandCards()
{
    m_goingOut->HideLoserHandCards();
}

// --- laying the table again

// The cards that are on the screen are used again, so that an undo makes them fly back.
void TableAnimationsViewRummy51::RevertTableState(const std::vector<TableMeld>& melds,
                                                  const std::optional<std::string>& handCards)
{
    // The flag is used up even if the round is over, so that it can't start a hunt later.
    bool wasHunting = std::exchange(m_isHuntInterrupted, false);
    if (IsRoundOver())
        return;
    const bool isRestart = Reconnecting().isFullReconnect;
    CardViews spare = m_melds->TakeAllCards(m_hand->AuxiliaryHand());
    // This is decided before the hand's cards join the spare ones. If the table was empty, no laid
    // card has a place to fly from, and the melds appear at once.
    const bool atOnce = spare.empty();
    if (handCards)
        std::ranges::copy(m_hand->Cards(), std::back_inserter(spare));
    ResetTable();
    // The values are counted silently, and the panel comes back unless an earlier turn met the contract.
    m_contractIndicationPanel->ShowHide(false);
    // A meld of an earlier turn is marked too if this turn has changed it. Only a table that was left knows
    // more.
    if (isRestart || m_hand->NumOfCardsInHand() >= m_hand->baseHandSize)
        m_goingOut->canPlayerHunt = true;
    // Each view is used for one card at most, and a new one is made where none is left.
    // `canPlayerHunt` survives the loop only if all the player's melds can still be undone. A
    // single fixed one clears it.
    for (const auto& [serverId, codes, canUndo] : melds) {
        const CardsList cards(codes);
        CardViews views;
        for (const Card card : cards) {
            const auto view = TakeView(spare, card);
            views.push_back(view ? view : GetCardsView({card}, opponentHolder).front());
        }
        // The first character of the server's id names the seat that owns the meld.
        const bool isPlayer = LocalSeat(serverId.substr(0, 1)) == GameController::client;
        Meld* meld = m_melds->GetMeld(m_melds->AddMeldOnTable(views, isPlayer, atOnce));
        if (!meld)
            throw Error("the server has laid cards that form no meld: " + codes);
        // The server's id has to be set before UpdateUndoMeldViews looks for the meld by it.
        meld->id = serverId;
        if (isPlayer)
            m_contractIndicationPanel->SetMeldValue(ScoreOf(*meld));
        if (isPlayer && !canUndo)
            m_goingOut->canPlayerHunt = false;
        if (canUndo && IsIn(PlayerTurnDiscard)) {
            m_hasTableMoves = true;
            m_melds->UpdateUndoMeldViews(serverId, cards);
        }
    }
    if (m_goingOut->canPlayerHunt || !IsContractMet())
        m_contractIndicationPanel->Init();

    // `spare` now holds the views that no meld has used.
    ReturnCardsToHand(std::move(spare), CardsList(handCards.value_or("")));
    m_tableContentsView->ShowUIElements();
    m_goingOut->CheckPlayerLastCard();
    EnableUndoBtn(true);
    // A restarted program doesn't know whether it was laying a hunt. If the other cards form melds too, that
    // wins the round in any case.
    wasHunting |= isRestart && m_hasTableMoves && m_goingOut->canPlayerHunt;
    if (wasHunting && IsIn(PlayerTurnDiscard))
        m_huntResumption = ResumeHunt();
}

// Without a hand to restore, the spare cards are those that the opponent has taken back.
void TableAnimationsViewRummy51::ReturnCardsToHand(CardViews spare, const CardsList& hand)
{
    // The server's order gives the indices 0, 1, 2 and so on. Views that match no card of the hand
    // are destroyed. The rearrangement at the end comes last, because it needs the complete hand.
    TakenCards returned;
    for (const Card card : hand) {
        const auto view = TakeView(spare, card);
        returned.cards.push_back(view ? view : GetCardsView({card}, m_hand->AuxiliaryHand()).front());
        returned.indices.push_back(int(returned.indices.size()));
    }
    for (const auto& card : spare)
        card->Object()->Destroy();
    if (hand.empty())
        return m_hand->DetectMelds();
    MoveCardsBackToHandView(returned);
    HandArranger::Instance()->ArrangeOptimalHand();
}

// --- the opponent's moves

void TableAnimationsViewRummy51::ShowOpponentMeld(const std::string& id, const std::string& cards,
                                                  const QueueLock& lock)
{
    Meld* meld =
        m_melds->GetMeld(m_melds->AddMeldOnTable(GetCardsView(CardsList(cards), opponentHolder), false));
    if (meld)
        meld->id = id;
    EndOpponentsMove(meld != nullptr, lock);
}

void TableAnimationsViewRummy51::ShowOpponentAdd(const std::string& id, const std::string& cards, bool isLeft,
                                                 const QueueLock& lock)
{
    const CardViews views = GetCardsView(CardsList(cards), opponentHolder);
    const std::string meldId = m_melds->GetRummy51IdByMeldID(id);
    EndOpponentsMove(
        isLeft ? m_melds->AddOnLeftOfMeld(views, meldId) : m_melds->AddOnRightOfMeld(views, meldId), lock);
}

bool TableAnimationsViewRummy51::ShowOpponentSwitch(const std::string& id, const std::string& card,
                                                    const QueueLock& lock)
{
    const Meld* meld = m_melds->GetMeld(m_melds->GetRummy51IdByMeldID(id));
    // An unknown meld and a card that no joker stands for both give -1. False is returned before
    // any view is made and without using the lock, so the caller still has to deal with the move.
    const int index = meld ? m_melds->GetJokerIndex(Card(card), *meld) : -1;
    if (index < 0)
        return false;
    const auto view = GetCardsView(CardsList(card), opponentHolder).front();
    const auto joker = m_melds->ReplaceJokerV2(view, std::string(meld->rummy51ID), index, opponentHolder);
    const Ref object = joker->Object();
    // Laying out the meld may have left motions running on the joker, and they would compete with
    // the flight.
    motion::StopAllOf(object.Get());
    joker->TurnOver(false, jokerFlightTime * 1.5);
    motion::Scale(object, 1, jokerFlightTime);
    // The joker is now a child of `opponentHolder`, so the zero position is the holder itself. The
    // lambda keeps its own reference to the object until the landing.
    motion::Move(object, {}, jokerFlightTime).Ease(motion::Ease::InOutSine).Then([object] {
        object->Destroy();
    });
    EndOpponentsMove(true, lock);
    return true;
}

void TableAnimationsViewRummy51::EndOpponentsMove(bool isShown, const QueueLock& lock)
{
    if (isShown) {
        Sounds().playMeldDrop();
        HoldWhileShown(*this, lock);
        return;
    }
    LogError("the opponent's move does not fit the melds on the table");
    // Views made for a move that didn't fit are still under the holder, and would stay there if
    // they weren't destroyed before the refresh.
    for (const auto& card : CardsUnder(*opponentHolder))
        card->Object()->Destroy();
    Reconnecting().ReconnectForRefresh(false);
}

void TableAnimationsViewRummy51::UpdateOppoCurrentCardsInfo(int cardsCount)
{
    OppoHandCardsInfo::Instance()->UpdateOppoCurrentCards(cardsCount);
}

}
