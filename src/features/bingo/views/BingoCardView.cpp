/*
 * Builds one card from its model and plays what happens to it: marks, melted ice, bombs, magnets,
 * completed lines and the prize. The controller's progress holds the state, and the card itself
 * remembers which lines it has shown, so that each is celebrated once. For a draw, MarkCard shows
 * the changed tiles, and UpdateNewBingoes then plays the new lines and moves the dial. A completed
 * card goes on to SetAsReadyToCollect, and a click on its prize asks the controller to collect it.
 */
#include "features/bingo/views/BingoCardView.h"

#include "engine/data/Random.h"
#include "features/bingo/views/BingoLounge.h"
#include "foundation/Wording.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoElevatorView, m_dial, m_elevatorFill, m_progressText, m_scaleMarksParent,
                   m_scaleMarkTemplate)
REGISTER_COMPONENT(BingoCardView, m_requiredBingos, m_plate, m_tilesContainer, m_tileTemplate,
                   m_particleTemplate, m_goodsContainer, m_prize, m_anim, OnCollect)
REGISTER_COMPONENT(BingoTierPrizeView, m_icon, m_amount, m_goodsContainer)

namespace {

using engine::data::Random;

constexpr int turningLayer = 1; // of the card's animator
constexpr Vector2 tileDistance{86, 86};

// In seconds.
constexpr double dialRotateDuration = 0.6;
constexpr double waitDurationAfterMarkingTiles = 0.6;
constexpr double waitForExplosion = 1;
constexpr double waitBetweenTileMarkBingo = 0.1;
constexpr double waitAtBingoMarkEnd = 0.4;
constexpr float magnetPulseDelayMin = 6;
constexpr float magnetPulseDelayMax = 10;

constexpr float dialSpan = 180; // degrees, from the left to the right

// Light and dark colours alternate, so that the pairs of a card differ for colour-blind players too.
std::vector<Colour> GetColorPalette()
{
    std::vector<Colour> palette;
    std::vector<const char*> groups[] = {{"spade", "rowan", "tarn", "heather", "club"},
                                         {"amber", "diamond", "moss"}};
    // The groups take turns until the one whose turn it is has run out. Five and three colours
    // give seven: four of the first group and three of the second, so one of the first stays
    // unused.
    for (size_t turn = 0; !groups[turn % 2].empty(); ++turn) {
        auto& group = groups[turn % 2];
        const auto chosen = group.begin() + Random::Shared().Next(int(group.size()));
        palette.push_back(ui::Theme::GetColour(*chosen));
        group.erase(chosen);
    }
    return palette;
}

}

// --- the dial

void BingoElevatorView::Init(int balance, int cap)
{
    // A cap of at least 1 keeps AngleOf from dividing by zero, and the limited balance keeps the
    // needle from passing the end of the scale.
    m_cap = std::max(1, cap);
    m_balance = std::min(balance, m_cap);
    for (const auto& mark : m_scaleMarksParent->Children())
        mark->Destroy();
    // Marks stand between the steps, not at the ends: a cap of 4 gives three, at -45, -90 and -135
    // degrees.
    for (int i = 1; i < m_cap; ++i)
        m_scaleMarkTemplate->Make(m_scaleMarksParent)->SetLocalRotation({0, 0, AngleOf(i)});
    m_dial->SetLocalRotation({0, 0, AngleOf(m_balance)});
    m_elevatorFill->SetFill(FilledPart());
    m_progressText->SetText(wording::Progress(m_balance, m_cap));
}

// The needle points to the left at first.
float BingoElevatorView::AngleOf(int balance) const
{
    return -dialSpan * float(balance) / float(m_cap);
}

Task<> BingoElevatorView::UpdateView(int balance)
{
    balance = std::min(balance, m_cap);
    // Compares after limiting, so a balance that grows beyond the cap doesn't move a full dial
    // again.
    if (balance == std::exchange(m_balance, balance))
        co_return;
    m_progressText->SetText(wording::Progress(m_balance, m_cap));
    // Fill and needle move together over the same time; waiting for the needle covers both.
    motion::Fill(m_elevatorFill, FilledPart(), dialRotateDuration);
    co_await motion::Rotate(m_dial, AngleOf(m_balance), dialRotateDuration).Ease(motion::Ease::OutBack);
}

// --- the prize

void BingoTierPrizeView::Show(BaseBingoController& controller, const TollgroveGoodsList& goods)
{
    // A picture of its own is possible for a single item only. Several items, or one without a
    // sprite, are shown as an ordinary goods list instead.
    const auto sprite =
        goods.goods.size() == 1
            ? controller.GetSprite("prize_" + BingoGoodsExtension::ResolveGoodsAssetKey(goods))
            : nullptr;
    m_icon->Object()->SetActive(bool(sprite));
    m_amount->Object()->SetActive(bool(sprite));
    if (!sprite)
        return controller.BaseFeature()->PopulateGoods(m_goodsContainer, goods, GoodsPrize::Tier);
    m_icon->SetSprite(sprite);
    m_amount->SetText(wording::ShortAmount(goods.goods[0]->quantity));
}

// --- the card

const BingoTierModel& BingoCardView::Model() const
{
    return m_bingo->Progress().tiers[size_t(m_tierIndex)];
}

void BingoCardView::Initialize(const Ref<BaseBingoController>& controller, int tierIndex)
{
    m_bingo = controller;
    m_tierIndex = tierIndex;
    const BingoTierModel& model = Model();
    if (const auto plate = m_bingo->GetSprite(Format("card-{0}", tierIndex + 1)))
        m_plate->SetSprite(plate);
    m_lines = CardGridLayout{cardSide, cardSide}.Lines();
    m_shownLines.resize(m_lines.size());
    // Records the lines that are complete already and drops the result, so they aren't celebrated
    // as new later. It has to come before CreateTiles, which leaves out the stars in recorded
    // lines.
    TakeNewBingos();
    CreateTiles();
    m_requiredBingos->Init(model.currentBingos, model.requiredBingos);
    m_prize->Show(*m_bingo, model.jackpot);
    if (model.state == completed)
        m_bingo->BaseFeature()->PopulateGoods(m_goodsContainer, model.jackpot, GoodsPrize::TierCollection);
    m_anim->Play(model.state == completed   ? "ready_to_collect_idle"
                 : model.state == collected ? "collected_idle"
                                            : "idle",
                 0);
    PulseMagnets();
}

void BingoCardView::CreateTiles()
{
    const BingoTierModel& model = Model();
    const int count = int(model.numberedTiles.size());
    const CardGridLayout grid{cardSide, cardSide};
    for (int i = 0; i < count; ++i) {
        const auto tile = m_tileTemplate->Make(m_tilesContainer)->Need<BingoTileView>("");
        m_tiles.push_back(tile);
        tile->Object()->SetName("Tile " + std::to_string(i)); // Each is a thing of its own to the hand.
        tile->Object()->SetAnchoredPosition(grid.PositionOf(i, count, tileDistance));
        tile->Init(m_bingo, model.numberedTiles[size_t(i)]);
        tile->OnClick.Add(this, [this, i] { m_bingo->OnTileClick(m_tierIndex, i); });
        tile->SetMark(model.markedTiles[size_t(i)]);
        tile->SetCrateGoods(model.cratedTiles[size_t(i)]);
        if (const auto& bomb = model.bombedTiles[size_t(i)]; bomb && bomb->IsActive())
            tile->SetBomb(bomb->id);
        if (model.blockedTiles[size_t(i)])
            tile->SetIce();
        if (model.starTiles[size_t(i)] && !IsInShownLine(i))
            tile->SetStar();
    }
    // Waits until every tile exists, because a tile's partner may have a higher index.
    ShowMagnets();
}

// The star of such a tile has counted already.
bool BingoCardView::IsInShownLine(int tile) const
{
    for (size_t i = 0; i < m_lines.size(); ++i)
        if (m_shownLines[i] && std::ranges::find(m_lines[i], tile) != m_lines[i].end())
            return true;
    return false;
}

void BingoCardView::ShowMagnets()
{
    const std::vector<int>& partners = Model().magnetizedTiles;
    for (int i = 0; i < int(partners.size()); ++i) {
        // Partners name each other, so a pair is taken at its lower index only. For tiles 3 and 7
        // it is handled at 3 and skipped at 7; otherwise it would be coloured twice and use up two
        // colours.
        if (partners[size_t(i)] <= i)
            continue;
        const Colour colour = GetColor();
        Tile(i)->SetMagnet(colour);
        Tile(partners[size_t(i)])->SetMagnet(colour);
    }
}

void BingoCardView::SetFront(bool isInFront, bool isTurning)
{
    // Flips on a layer of its own, so the state on layer 0, such as a prize ready to collect,
    // plays on undisturbed.
    m_anim->Play(isTurning ? (isInFront ? "go_front" : "go_back") : (isInFront ? "idle_front" : "idle_back"),
                 turningLayer);
}

void BingoCardView::SetBoosterSelectionState(bool isSelecting)
{
    // With isSelecting false the controller isn't asked, and every tile loses its highlight.
    for (int i = 0; i < int(m_tiles.size()); ++i)
        Tile(i)->SetSelectable(isSelecting && m_bingo->IsTileValidForBoosterClick(m_tierIndex, i));
}

// --- draws

BingoTileView::TileHitType BingoCardView::HitTypeOf(int tile, const TierUpdateDataModel& update) const
{
    using enum BingoTileView::TileHitType;
    const auto reaches = [&](const BombedTile& bomb) {
        return std::ranges::find(bomb.pattern, tile) != bomb.pattern.end();
    };
    // The order decides between overlapping causes: the bomb's own tile comes first, then tiles
    // that any bomb reaches, then magnets. A magnetized tile inside a pattern is therefore hit as
    // BombPattern.
    if (std::ranges::find(update.explodedBombs, tile, &BombedTile::index) != update.explodedBombs.end())
        return Bomb;
    if (std::ranges::any_of(update.explodedBombs, reaches))
        return BombPattern;
    return Model().magnetizedTiles[size_t(tile)] != noTile ? Magnet : Normal;
}

Task<> BingoCardView::MarkCard(TierUpdateDataModel update)
{
    for (const int tile : update.daubedTiles)
        Tile(tile)->MarkTile(HitTypeOf(tile, update));
    // Follows the marking, because tiles that are marked by now don't play the breaking ice.
    for (const int tile : update.meltedTiles)
        if (!Tile(tile)->IsMarked())
            Tile(tile)->BreakIce();
    const auto delivery = Object()->GetAbove<BingoLounge>()->delivery;
    // These flights aren't awaited, so the draw goes on while the goods travel; the delivery view
    // counts them.
    for (const auto& [tile, crate] : update.openedCrates)
        delivery->DeliverCrateGoods(crate, Tile(tile)->Object()->Position());
    for (const BombedTile& bomb : update.explodedBombs)
        m_bingo->OnBombExplode.Raise(m_tierIndex, bomb.index);
    co_await engine::Seconds(waitDurationAfterMarkingTiles);
    // An explosion extends the pause from 0.6 to 1.6 seconds. New bombs are placed after it, so
    // they don't appear in the middle of the blast.
    if (!update.explodedBombs.empty())
        co_await engine::Seconds(waitForExplosion);
    for (const BombedTile& bomb : update.bombTiles)
        Tile(bomb.index)->SetBomb(bomb.id);
}

std::vector<int> BingoCardView::TakeNewBingos()
{
    const std::vector<bool>& marked = Model().markedTiles;
    // A tile beyond the end of the list counts as unmarked, so a short or empty list completes no
    // line.
    const auto isMarked = [&](int tile) { return size_t(tile) < marked.size() && marked[size_t(tile)]; };
    std::vector<int> added;
    for (int i = 0; i < int(m_lines.size()); ++i) {
        if (m_shownLines[size_t(i)] || !std::ranges::all_of(m_lines[size_t(i)], isMarked))
            continue;
        // Recorded at once, so a line is returned by one call only, whether or not its animation
        // has been played.
        m_shownLines[size_t(i)] = true;
        added.push_back(i);
    }
    return added;
}

Task<> BingoCardView::UpdateNewBingoes()
{
    const std::vector<int> added = TakeNewBingos();
    // Lines play one after another, while the sound of the dial comes once for all of them. The
    // dial is brought up to date even without a new line.
    for (const int line : added)
        co_await DoBingoAnimation(line);
    if (!added.empty())
        m_bingo->BaseFeature()->PlaySound("bingo_elevator_progress");
    co_await m_requiredBingos->UpdateView(Model().currentBingos);
}

Task<> BingoCardView::DoBingoAnimation(int line)
{
    m_bingo->BaseFeature()->PlaySound("bingo_bingo");
    for (const int tile : m_lines[size_t(line)]) {
        Tile(tile)->StartBingoAnimation();
        co_await engine::Seconds(waitBetweenTileMarkBingo);
    }
    co_await engine::Seconds(waitAtBingoMarkEnd);
}

// --- magnets

Colour BingoCardView::GetColor()
{
    // Colours are used up one by one, so pairs differ until the palette is empty; from then on a
    // new palette may repeat them.
    if (m_colors.empty())
        m_colors = GetColorPalette();
    const Colour colour = m_colors.back();
    m_colors.pop_back();
    return colour;
}

Task<> BingoCardView::MagnetizeTiles(int tileIndex1, int tileIndex2)
{
    const Colour colour = GetColor();
    // Starts without being awaited, so both tiles change together and the wait for the second
    // stands for the pair.
    Tile(tileIndex1)->Magnetize(colour);
    co_await Tile(tileIndex2)->Magnetize(colour);
}

// Now and then a pair shows that it belongs together.
Routine BingoCardView::PulseMagnets()
{
    for (size_t turn = 0;; ++turn) {
        co_await engine::Seconds(Random::Shared().Between(magnetPulseDelayMin, magnetPulseDelayMax));
        std::vector<std::pair<int, int>> pairs;
        // Read after the wait, since a draw or a new magnet may have changed the pairs in the
        // meantime.
        const std::vector<int>& partners = Model().magnetizedTiles;
        for (int i = 0; i < int(partners.size()); ++i)
            if (partners[size_t(i)] > i)
                pairs.emplace_back(i, partners[size_t(i)]);
        if (pairs.empty())
            continue;
        // The turn number walks through the pairs: with two of them it shows the first, the second
        // and the first again. The check above keeps the remainder from dividing by zero.
        const auto [first, second] = pairs[turn % pairs.size()];
        Tile(first)->PulseMagnet();
        Tile(second)->PulseMagnet();
    }
}

// --- the prize

Task<> BingoCardView::SetAsReadyToCollect(TollgroveGoodsList goods)
{
    m_bingo->BaseFeature()->PlaySound("bingo_elevator_complete");
    m_anim->Play("ready_to_collect", 0);
    // The prize is filled in only after the blast has run, and then revealed by the last
    // animation.
    co_await BlastRandomTiles();
    m_bingo->BaseFeature()->PopulateGoods(m_goodsContainer, goods, GoodsPrize::TierCollection);
    m_bingo->BaseFeature()->PlaySound("bingo_complete_tier_received");
    co_await PlayState(m_anim, "show_collect");
}

void BingoCardView::OnCollect()
{
    if (!m_bingo->IsInteractable())
        return;
    m_bingo->BaseFeature()->PlaySound("bingo_button_press");
    m_bingo->CollectTier(m_tierIndex);
}

Task<> BingoCardView::Collect(TollgroveGoodsList goods)
{
    // Started before the animation, so the goods leave the container while the card plays its
    // collection; the task ends when they have arrived.
    const auto delivery = m_bingo->BaseFeature()->DeliverGoods(m_goodsContainer, goods);
    m_anim->Play("collect", 0);
    co_await delivery;
}

}
