/*
 * Plays a board game on tiles read from JSON, from the throw of the die to the goods of the tile.
 * OnFirstFrame builds the data and hands the game to the lounge; the views must have entered
 * themselves as board, character and delivery before OnLoungeFinish and the turns use them. Throw
 * lets one turn run at a time, and PlayTurn moves on, pays out and doubles or halves the coins,
 * awaiting the views at each step.
 */
#include "kits/boardKit/BoardKitGame.h"

#include "engine/content/Assets.h"
#include "engine/data/Random.h"
#include "engine/scene/SceneLoader.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/views/AnimatorExtensions.h"
#include "features/framework/views/world/FeatureWorld.h"
#include "rummy/featureHost/RummyAdapter.h"

namespace kits {

REGISTER_COMPONENT(BoardKitGame, m_tilesJson, m_sounds, m_dieAnim, m_die, m_faces, m_guide, m_awardedRolls,
                   AwardRolls, Throw, ExitFeature)
REGISTER_COMPONENT(BoardKitLounge)

void BoardKitGame::OnFirstFrame()
{
    m_baseFeature = std::make_unique<TollgroveBaseFeature>(RummyAdapter::Instance()->All());
    const auto skin = std::make_shared<features::FeatureSkin>();
    skin->sounds.insert(m_sounds.begin(), m_sounds.end());
    m_baseFeature->skin = skin;
    // A tile without "next" gets -1 and leads nowhere.
    for (const Json& tile : Json::Parse(engine::content::ReadAsset(m_tilesJson).value_or("")))
        m_tiles.push_back(
            {features::TollgroveGoodsJsonParser::ParseGoodsList(tile["gLt"]), tile["next"].Int(-1)});
    Need<BoardKitLounge>("")->Init(this);
}

void BoardKitGame::OnLoungeFinish()
{
    board->Initialize();
    character->UpdateView();
    Camera()->CutToPanCamera();
}

void BoardKitGame::ExitFeature()
{
    engine::SceneLoader::Load("Loader");
}

Ref<features::CameraViewWithFollowZoomAndPan> BoardKitGame::Camera() const
{
    // Found through the root of the board's object, so it needs the board to be set.
    return features::FeatureWorld::RootOf(board->Object())->Get<features::CameraViewWithFollowZoomAndPan>();
}

void BoardKitGame::AwardRolls()
{
    // The wave over the tiles belongs to the guide; once that is hidden below, later awards skip
    // it.
    if (m_guide->IsActive())
        board->PlayTilesAnimation("passed", {.waitBetweenTiles = 0.02});
    m_guide->SetActive(false);
    m_rolls += m_awardedRolls;
    OnRollsAwarded.Raise();
}

Task<> BoardKitGame::Throw(int number)
{
    if (m_isInTurn)
        co_return;
    // With no rolls left, the throw only brings new ones and starts no turn.
    if (m_rolls < 1)
        co_return AwardRolls();
    // Set before the first wait, so that a second call during the turn returns above.
    m_isInTurn = true;
    --m_rolls;
    OnRollsChanged.Raise();
    Camera()->OnTurnStart();
    // A given number is played as it stands, so it must not exceed the number of faces.
    co_await PlayTurn(number > 0 ? number : engine::data::Random::Shared().Next(1, 7));
    Camera()->OnTurnEnd();
    // Cleared before OnTurnEnd, so that its listeners already find the game ready for another
    // throw.
    m_isInTurn = false;
    OnTurnEnd.Raise();
}

Task<> BoardKitGame::PlayTurn(int die)
{
    m_baseFeature->PlaySound("roll");
    m_die->SetSprite(m_faces[size_t(die - 1)]);
    co_await features::AnimatorExtensions::PlaySingleState(m_dieAnim, "roll");

    // Landing on the start counts as a new round too. With 42 tiles, a 4 thrown on tile 40 gives
    // 44, so the round is new and the walk ends on tile 2.
    const bool isNewRound = m_currentTile + die >= int(m_tiles.size());
    m_currentTile = (m_currentTile + die) % int(m_tiles.size());
    std::vector<int> stops{m_currentTile};
    const Tile& tile = m_tiles[size_t(m_currentTile)];
    // The character stops on the tile of the throw first and then moves on. From here
    // m_currentTile is the end of the move, while tile is still the one that was thrown.
    if (tile.next >= 0)
        stops.push_back(m_currentTile = tile.next);
    // A tile that leads on brings no goods, and neither does the one it leads to.
    const bool hasGoods = tile.next < 0 && !tile.goods.GetGood<features::GoodFake>();
    co_await character->MoveCharacter(stops, hasGoods);

    if (hasGoods) {
        m_baseFeature->PlaySound("goods");
        co_await delivery->OnTileGoodsReceived(tile.goods);
        for (const auto& rolls : tile.goods.GetGoodsOfType<features::GoodMonopolyRoll>())
            m_rolls += int(rolls->quantity);
        OnRollsChanged.Raise();
    }
    // Checked on the final tile and after the payout, so a turn that passes the start still brings
    // the doubled coins.
    const bool doubles = board->TryGetTile(m_currentTile)->TileType() == TileTypes::doublePrize;
    if (doubles || isNewRound)
        co_await SetDoubled(doubles);
}

// The rosette doubles the coins until the walker passes the start.
Task<> BoardKitGame::SetDoubled(bool isDoubled)
{
    // Stops here if nothing changes, or a second rosette would double the coins again.
    if (std::exchange(m_isDoubled, isDoubled) == isDoubled)
        co_return;
    // Halving takes back exactly what doubling did: 250 becomes 500 and then 250 again.
    for (const Tile& tile : m_tiles)
        if (const auto coins = tile.goods.GetGood<features::GoodCoins>())
            coins->quantity = isDoubled ? coins->quantity * 2 : coins->quantity / 2;
    board->OnBoardChange();
    co_await board->SetTilesAnimationBool("double", isDoubled, {.waitBetweenTiles = 0.03}, m_currentTile);
}

}
