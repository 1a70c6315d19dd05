/*
 * Shows the packs by rarity and plays the opening of one. A click goes from the pack's item to
 * OpenPack, the controller's reply arrives in OnPackOpened, and PlayOpenPackSequence tears the
 * pack, deals the cards and sends them to their sets or to the gift. Three flags lock the page
 * meanwhile: m_isRequested until the reply, m_isOpening until the cards are gone, and
 * m_isDistributing until the closing animation is done. ResetView brings the page back to rest,
 * and UpdatePacksView fills in the album's numbers.
 */
#include "cardGames/albums/CollectiblesPacksView.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesAlbumView.h"
#include "cardGames/albums/CollectiblesSetView.h"
#include "cardGames/albums/CollectiblesView.h"
#include "common/base/Log.h"
#include "engine/data/Random.h"
#include "engine/ui/Badge.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesPackItemView, m_rarity, m_animator, OnClick)
REGISTER_COMPONENT(CollectiblesPacksView, m_cardPrefab, m_cardsContainer, m_giftPosition, m_openingPosition,
                   m_cardsCounter, m_message, m_closeBtn, m_bingoContainer, m_bingoReward, m_animator,
                   SetAnimationSequenceDone, Hurry)

namespace {

// In seconds.
constexpr double glowDuration = 0.6;
constexpr double packFlySpeed = 0.3;
constexpr double tearDuration = 0.35;
constexpr double betweenCards = 0.14;
constexpr double cardFlyDuration = 0.5;
constexpr double timeToLook = 1.6;
constexpr double cardFlyToIconDuration = 0.6;
// Each card waits for a random part of this time, so that they do not leave in one block.
constexpr double cardFlyMaxRandom = 0.25;
constexpr double fadeDuration = 0.3;

constexpr float openingRotation = 6;
constexpr float columnWidth = 320;
constexpr float rowHeight = 420;
constexpr float cardScale = 1.24F; // fills four fifths of a column
constexpr float landedScale = 0.3F;

// Widens the grid when there are few cards. The sequence multiplies the cards' scale by the same
// factor, so the proportions stay: three cards get 1.24 * 1.4 = 1.736.
float SpreadOf(int total)
{
    return total <= 5 ? 1.4F : total <= 10 ? 1.1F : 1;
}
// A row takes at most five cards: 12 cards make 3 rows of 4 columns, and 10 make 2 rows of 5. Five
// would fit into one row but are split into 3 and 2.
int ColumnsFor(int total)
{
    const int rows = total == 5 ? 2 : (total + 4) / 5;
    return (total + rows - 1) / std::max(rows, 1);
}

}

// --- the packs of a rarity

void CollectiblesPackItemView::OnCreated()
{
    // Read before a flight can move the pack, since Reset returns it to this place.
    m_originalPos = Object()->AnchoredPosition();
}

void CollectiblesPackItemView::UpdateView(const CollectiblesAlbumModel& album)
{
    int count = 0;
    int withBingo = 0;
    bool hasCardBoom = false;
    bool hasRarityMania = false;
    for (const CollectiblesPackModel& pack : album.Packs()) {
        // Jokers belong to no item, and UpdatePacksView leaves them out of its message as well.
        // Other packs count where the rarity is exactly the same.
        if (pack.isJoker || pack.maxRarity != m_rarity)
            continue;
        ++count;
        withBingo += pack.containsBingoItems;
        hasCardBoom |= pack.numberOfBonusCards > 0;
        hasRarityMania |= pack.rarityManiaBonus > 0;
    }
    Need<ui::Image>("Pack")->SetColour(count > 0 ? Colour() : Colour{0.35F, 0.35F, 0.35F, 1});
    Need<ui::Badge>("Count")->SetCount(count);
    Need("CardBoom")->SetActive(hasCardBoom);
    // Gives way to the card boom, so that one of the two marks shows at most.
    Need("RarityMania")->SetActive(hasRarityMania && !hasCardBoom);
    Need("Sparks")->SetActive(count > 0);
    Need<ui::Badge>("Bingo/Count")->SetCount(withBingo);
    Need("Bingo")->SetActive(withBingo > 0 && CardGamesCollectiblesController::Instance()->IsBingoActive());
    Get<ui::Button>()->SetInteractable(count > 0);
}

void CollectiblesPackItemView::OnClick()
{
    Object()->GetAbove<CollectiblesPacksView>()->OpenPack(this);
}

void CollectiblesPackItemView::TearOpen()
{
    Need<ui::Image>("Pack")->SetSprite(Format("goods/pack-{0}-torn", m_rarity));
    Need<ui::Image>("Pack/Strip")->SetSprite(Format("goods/pack-{0}-strip", m_rarity));
    m_animator->Play("tear", 0);
}

void CollectiblesPackItemView::Glow()
{
    for (const char* part : {"Count", "Sparks", "Bingo"})
        Need(part)->SetActive(false);
    m_animator->Play("glow", 0);
}

void CollectiblesPackItemView::Pulse()
{
    m_animator->Play("pulse", 0);
}

void CollectiblesPackItemView::FadeOut(double seconds)
{
    Need("Sparks")->SetActive(false);
    // A faded pack is still an active object, so its input is turned off until Reset.
    Get<ui::CanvasGroup>()->SetTakesInput(false);
    motion::Fade(Object(), 0, seconds);
}

void CollectiblesPackItemView::Reset()
{
    // Stopped first, since a running motion would overwrite the values that are set below.
    motion::StopAllOf(Object());
    Get<ui::CanvasGroup>()->SetAlpha(1);
    Get<ui::CanvasGroup>()->SetTakesInput(true);
    Object()->SetAnchoredPosition(m_originalPos);
    Object()->SetLocalRotation({});
    Object()->SetLocalScale(1);
    // Brings back the whole pack after TearOpen has changed its sprite.
    Need<ui::Image>("Pack")->SetSprite(Format("goods/pack-{0}", m_rarity));
    m_animator->Play("none");
}

// --- the page

CollectiblesView& CollectiblesPacksView::View() const
{
    return *Object()->GetAbove<CollectiblesView>();
}

void CollectiblesPacksView::OnEnabled()
{
    ResetView();
}

// The model has changed already, so that nothing is lost in the middle of an animation.
void CollectiblesPacksView::OnDisabled()
{
    // m_isRequested stays as it is, so OpenPack refuses another pack until the outstanding reply
    // has come.
    m_isOpening = m_isDistributing = false;
}

void CollectiblesPacksView::ResetView()
{
    // A card's view may be gone by now, hence the check. The list is emptied at the same time, so
    // no later reset meets these cards again.
    for (const DrawnCard& card : std::exchange(m_cards, {}))
        if (card.view)
            card.view->Destroy();
    for (const auto& pack : Object()->GetAllBelow<CollectiblesPackItemView>(true))
        pack->Reset();
    m_cardsCounter->Object()->Parent()->SetActive(false);
    m_bingoReward->Object()->Parent()->SetActive(false);
    // At the end of a sequence m_isDistributing is still set, and the message waits for
    // SetAnimationSequenceDone.
    m_message->Object()->SetActive(!m_isDistributing);
    ShowButtons(true);
}

void CollectiblesPacksView::ShowButtons(bool areShown)
{
    m_closeBtn->Object()->SetActive(areShown);
    m_bingoContainer->SetActive(areShown && CardGamesCollectiblesController::Instance()->IsBingoActive());
}

void CollectiblesPacksView::UpdatePacksView()
{
    const CollectiblesAlbumModel& album = *View().Album();
    for (const auto& pack : Object()->GetAllBelow<CollectiblesPackItemView>(true))
        pack->UpdateView(album);
    m_message->SetText(album.GetNonJokerPacksCount() == 0 ? "Matches bring packs of cards."
                                                          : "Click a pack to open it");
}

void CollectiblesPacksView::OpenPack(const Ref<CollectiblesPackItemView>& pack)
{
    if (m_isRequested || m_isOpening || m_isDistributing)
        return Log(Format("A pack of rarity {0} was clicked while another one opens", pack->Rarity()));
    // Set before the request goes out, so that a further click is turned away from here on.
    m_isRequested = m_isOpening = m_isDistributing = true;
    m_selectedPack = pack;
    m_message->Object()->SetActive(false);
    ShowButtons(false);
    AlbumSounds::packClicked();
    CardGamesCollectiblesController::Instance()->OpenPack(View().Album(), pack->Rarity(),
                                                          {this, &CollectiblesPacksView::OnPackOpened});
}

// Lifts the last lock after a sequence that stays on the page, and shows the message that
// ResetView held back.
void CollectiblesPacksView::SetAnimationSequenceDone()
{
    m_isDistributing = false;
    m_message->Object()->SetActive(true);
}

void CollectiblesPacksView::OnPackOpened(std::shared_ptr<OpenedPack> opened)
{
    m_isRequested = false;
    if (!Object()->IsShown()) { // The player has left the page meanwhile.
        View().UpdateViews();
        return View().CheckForCompletedPopups();
    }
    if (opened) {
        m_isOpening = m_isDistributing = true; // The player may have left the page and come back.
        ShowButtons(false);
        m_sequence = PlayOpenPackSequence(std::move(opened));
        return;
    }
    // The flags fall before ResetView, which would otherwise keep the message hidden.
    m_isOpening = m_isDistributing = false;
    ResetView();
    UpdatePacksView();
}

Task<> CollectiblesPacksView::Pause(double seconds)
{
    m_isHurried = false;
    for (const double end = Clock::Now() + seconds; Clock::Now() < end && !m_isHurried;)
        co_await NextFrame();
}

Routine CollectiblesPacksView::PlayOpenPackSequence(std::shared_ptr<OpenedPack> opened)
{
    m_message->Object()->SetActive(false);
    m_animator->Play("packOpening", 0);
    for (const auto& pack : Object()->GetAllBelow<CollectiblesPackItemView>()) {
        pack->Get<ui::Button>()->SetInteractable(false);
        if (pack != m_selectedPack)
            pack->FadeOut(fadeDuration);
    }
    m_selectedPack->Object()->SetLastSibling();
    m_selectedPack->Glow();
    AlbumSounds::packGlows();
    co_await Pause(glowDuration);

    AlbumSounds::packMoves();
    const auto pack = Ref<SceneObject>(m_selectedPack->Object());
    motion::MoveInWorld(pack, m_openingPosition->Position(), packFlySpeed).Ease(motion::Ease::InSine);
    motion::Rotate(pack, openingRotation, packFlySpeed).Ease(motion::Ease::InSine);
    // The flight and the tear are waited for with Seconds, which m_isHurried does not cut short,
    // so the pack arrives before it opens.
    co_await Seconds(packFlySpeed);

    // Refers into the opened pack, which the coroutine keeps alive through its parameter over all
    // the waits.
    const auto& drawings = opened->result.collectiblesDrawingsData;
    const int total = int(drawings.size());
    m_cardsCounter->SetText(std::to_string(total));
    m_cardsCounter->Object()->Parent()->SetActive(true);
    AlbumSounds::packTears();
    m_selectedPack->TearOpen();
    co_await Seconds(tearDuration);

    const std::vector<Vector2> places = GetCardPositions(total);
    const float scale = cardScale * SpreadOf(total);
    // A hurry from before the dealing is dropped. One during it leaves out the sound and the wait,
    // so the remaining cards are dealt at once.
    m_isHurried = false;
    for (size_t i = 0; i < places.size(); ++i) {
        m_cards.push_back(Draw(*opened, i, places[i], scale));
        m_selectedPack->Pulse();
        // Counts the cards still in the pack: with five it shows 4, 3, 2 and 1, and it is hidden
        // with the last card.
        m_cardsCounter->SetText(std::to_string(total - 1 - int(i)));
        m_cardsCounter->Object()->Parent()->SetActive(int(i) + 1 < total);
        if (m_isHurried)
            continue;
        AlbumSounds::cardRevealed();
        co_await Seconds(betweenCards);
    }
    // Gives the last card time to land. Pause clears the flag again, so a hurry during the dealing
    // does not also cut the time to look.
    co_await Pause(cardFlyDuration);
    m_cardsCounter->Object()->Parent()->SetActive(false);
    m_selectedPack->FadeOut(fadeDuration);
    ShowBingoReward(opened->result.BingoItems());
    co_await Pause(timeToLook);

    // The duplicates leave first, and then the new cards, set by set.
    m_animator->Play("cardsDistributionOpen", 0);
    // False sorts before true, and duplicates share the key 0. A new card of set 7, a duplicate
    // and a new card of set 3 become the duplicate, set 3 and set 7; equal keys keep the order of
    // the draw.
    std::ranges::stable_sort(m_cards, {}, [](const DrawnCard& card) {
        return std::pair(card.data.isNew, card.data.isNew ? card.data.setId : 0);
    });
    for (const DrawnCard& card : m_cards)
        RandomWaitAndFly(card);
    // The slowest card needs 0.25 + 0.6 = 0.85 seconds, and this waits 1.05, so ResetView destroys
    // the cards after they have landed.
    co_await Seconds(cardFlyMaxRandom + cardFlyToIconDuration + 0.2);

    m_isOpening = false;
    ResetView();
    View().UpdateViews();
    // The exchange stands first, so the flag is cleared even when no packs are left.
    if (std::exchange(returnsToAlbum, false) || View().Album()->GetNonJokerPacksCount() == 0) {
        m_isDistributing = false;
        View().ClosePacksView();
        co_return;
    }
    // Packs are left, so the page stays open; m_isDistributing remains set until
    // SetAnimationSequenceDone.
    m_animator->SetTrigger("CardsDelt");
    View().CheckForCompletedPopups();
}

CollectiblesPacksView::DrawnCard CollectiblesPacksView::Draw(const OpenedPack& opened, size_t index,
                                                             Vector2 place, float scale)
{
    const CollectiblesDrawingData& data = opened.result.collectiblesDrawingsData[index];
    const auto card = m_cardPrefab->Make(m_cardsContainer);
    const CollectiblesSetModel* set = View().Album()->GetSet(data.setId);
    if (const CollectiblesCardModel* model = set ? set->GetCard(data.cardId) : nullptr) {
        // A copy, so that the mark for a new card goes to the view and not into the album.
        CollectiblesCardModel drawn = *model;
        drawn.isNew = data.isNew;
        // Bonus cards follow the first card: with two of them, the indices 1 and 2 are marked, and
        // index 0 never is.
        const bool isBonus = int(index) >= 1 && int(index) <= opened.pack.numberOfBonusCards;
        card->Get<CollectiblesCardItemView>()->Init(View(), *set, drawn, isBonus);
    }
    // The pack's place is a world position, while the card is placed and moved within its
    // container.
    const Vector3 start = m_cardsContainer->ToLocal(m_selectedPack->Object()->Position());
    card->SetLocalPosition(start);
    card->SetLocalRotation({0, 0, openingRotation});
    motion::Move(card, {place.x, place.y, 0}, cardFlyDuration).Ease(motion::Ease::OutCubic);
    motion::Rotate(card, 0, cardFlyDuration);
    motion::Scale(card, scale, cardFlyDuration).From(0.3F).Ease(motion::Ease::OutBack);
    if (data.isNew)
        card->Get<motion::Animator>()->Play("reveal");
    return {card, data};
}

// It lies where the pack was.
void CollectiblesPacksView::ShowBingoReward(int balls)
{
    if (balls == 0 || !CardGamesCollectiblesController::Instance()->IsBingoActive())
        return;
    const auto reward = m_bingoReward->Object()->Parent();
    m_bingoReward->SetText(Format("+{0}", balls));
    reward->SetActive(true);
    motion::Scale(reward, 1, 0.4).From(0.3F).Ease(motion::Ease::OutBack);
}

// Takes the card by value, since it runs on beside the sequence, which empties m_cards in
// ResetView.
Routine CollectiblesPacksView::RandomWaitAndFly(DrawnCard card)
{
    co_await Seconds(engine::data::Random::Shared().Fraction() * cardFlyMaxRandom);
    if (!card.view)
        co_return;
    const auto tile = View().AlbumView()->SetTile(card.data.setId);
    // A new card flies to the tile of its set. Duplicates, and new cards whose set has no tile, go
    // to the gift.
    const auto target = card.data.isNew && tile ? Ref<SceneObject>(tile->Object()) : m_giftPosition;
    motion::MoveInWorld(card.view, target->Position(), cardFlyToIconDuration).Ease(motion::Ease::InOutSine);
    motion::Scale(card.view, landedScale, cardFlyToIconDuration).Ease(motion::Ease::InQuad);
    card.view->Get<motion::Animator>()->Play("disappearAll", 0);
    co_await Seconds(cardFlyToIconDuration);
    if (card.data.isNew && tile)
        tile->CardHasLanded();
    if (card.view)
        card.view->SetActive(false);
}

std::vector<Vector2> CollectiblesPacksView::GetCardPositions(int total)
{
    // Without cards there would be no columns to divide by below.
    if (total == 0)
        return {};
    const int columns = ColumnsFor(total);
    const int rows = (total + columns - 1) / columns;
    const float spread = SpreadOf(total);
    std::vector<Vector2> places;
    for (int i = 0; i < total; ++i) {
        const int row = i / columns;
        const float missing = row == rows - 1 ? float(rows * columns - total) / 2 : 0; // in a short last row
        // Centres the grid on 0 and begins at the greatest x. Five cards have 3 columns and a step
        // of 320 * 1.4 = 448: the first row lies at 448, 0 and -448. The second lacks one card, so
        // missing is 0.5 and its two lie at 224 and -224.
        places.push_back({columnWidth * spread * (float(columns - 1) / 2 - float(i % columns) - missing),
                          rowHeight * spread * (float(rows - 1) / 2 - float(row))});
    }
    return places;
}

}
