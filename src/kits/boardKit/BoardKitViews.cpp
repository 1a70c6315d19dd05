/*
 * Builds the board that the player sees from the tiles of the game and ties its views to that
 * game. Each SetModel keeps the game, and the board, the walker and the delivery also enter
 * themselves there. GenerateBoard lays the tiles along the path and then draws the links between
 * them, and OnLateFrame tells the board which height of the world is in view.
 */
#include "kits/boardKit/BoardKitViews.h"

#include "engine/scene/Screen.h"
#include "features/framework/views/world/FeatureWorld.h"

namespace kits {

using features::FeatureWorld;
using features::MultiImage;

REGISTER_COMPONENT(BoardKitTile, m_content, m_way)
REGISTER_COMPONENT(BoardKitBoard, m_tile, m_links, m_linksContainer, m_columns, m_pitch)
REGISTER_COMPONENT(BoardKitCharacter)
REGISTER_COMPONENT(BoardKitDelivery)
REGISTER_COMPONENT(BoardKitRollButton)

namespace {

constexpr float degrees = 180 / std::numbers::pi_v<float>;

}

// --- a tile

void BoardKitTile::SetGoods(TollgroveGoodsList goods)
{
    // Stored first, because TileType() is derived from these goods.
    m_goods = std::move(goods);
    const auto icon = TileIcon()->Get<MultiImage>();
    // A type without a sprite keeps the icon of the template.
    if (icon->GetSprite(TileType()))
        icon->SetSprite(TileType());
}

void BoardKitTile::PointTo(Vector2 way)
{
    // The arrow sits halfway to the next tile and must point right when it is not rotated. For a
    // way of (0, 2) it lies at (0, 1) and turns by 90 degrees.
    m_way->SetLocalPosition(Vector3(way * 0.5F));
    m_way->SetLocalRotation({0, 0, std::atan2(way.y, way.x) * degrees});
}

void BoardKitTile::OnTileContentGenerated(const Ref<SceneObject>& contentInstance)
{
    const std::string type = TileType();
    // The list must not be empty. Only the first good is shown.
    const auto& good = *m_goods.goods.front();
    // A real good has a picture of its own; the other tiles are drawn by their type.
    const std::string thing = type == TileTypes::realGood ? good.GoodName() : type;
    const auto image = contentInstance->Need<MultiImage>("NC_MainImage");
    if (image->GetSprite(thing))
        image->SetSprite(thing);
    else
        image->Object()->SetActive(false);

    // A single item shows no number, and neither does a tile whose type is not a real good.
    const bool hasAmount = type == TileTypes::realGood && good.quantity > 1;
    contentInstance->Need<SceneObject>("NC_ContentQuantity")->SetActive(hasAmount);
    contentInstance->Need<ui::Label>("NC_ContentQuantity/NC_ContentQuantityText")
        ->SetText(Format("{0:#,0}", good.quantity));
}

// --- the board

void BoardKitBoard::SetModel(const Ref<BoardKitGame>& game)
{
    m_game = game;
    game->board = this;
}

std::vector<Ref<BaseTileView>> BoardKitBoard::GenerateBoard()
{
    std::vector<Ref<BaseTileView>> tiles;
    for (const BoardKitGame::Tile& content : m_game->Tiles()) {
        const auto tile = m_tile->Make<BoardKitTile>(Object());
        const int index = int(tiles.size());
        tile->Object()->SetName(Format("Tile{0}", index));
        tile->Object()->SetLocalPosition(Vector3(PlaceOf(index)));
        // The remainder makes the last tile point back to the first.
        tile->PointTo(PlaceOf((index + 1) % int(m_game->Tiles().size())) - PlaceOf(index));
        // The goods come before Init, since the content and the type of the tile are read from
        // them.
        tile->SetGoods(content.goods);
        tile->Init(index);
        tiles.push_back(tile);
    }
    // A second pass, because a link may lead to a tile that the first one had not made yet.
    for (const auto& tile : tiles)
        if (const int next = m_game->Tiles()[size_t(tile->Index())].next; next >= 0)
            Connect(*tile, *tiles[size_t(next)]);
    return tiles;
}

Vector2 BoardKitBoard::PlaceOf(int index) const
{
    // The first row fills all columns, the others leave the left one free for the way back. The
    // path closes without a gap if the tiles fill an even number of whole rows. With 42 tiles in 7
    // columns, tile 15 is in row 2, column 3; tiles 37 to 41 come back through column 0 from row 5
    // to row 1.
    const int inner = m_columns - 1; // the way back takes a column
    const int rows = int(m_game->Tiles().size()) / m_columns;
    int column = index;
    int row = 0;
    if (index >= m_columns + inner * (rows - 1)) {
        column = 0;
        row = int(m_game->Tiles().size()) - index;
    } else if (index >= m_columns) {
        const int step = (index - m_columns) % inner;
        row = 1 + (index - m_columns) / inner;
        // Odd rows run to the left and even ones to the right, so each begins beside the end of
        // the one before.
        column = row % 2 ? inner - step : 1 + step;
    }
    // Measured from the middle of the board: in 7 columns, column 3 is at 0.
    return Vector2{float(column) - float(m_columns - 1) / 2, float(row) - float(rows - 1) / 2} * m_pitch;
}

void BoardKitBoard::Connect(const BaseTileView& from, const BaseTileView& to)
{
    // Types without a template here get no line, even if they lead on.
    const auto link = m_links.find(from.TileType());
    if (link == m_links.end())
        return;
    // A ladder starts at its low end, anything else at its high end. The ends are the same icons
    // between which the movement handlers for ladders and snakes take the character.
    const bool goesUp = from.TileType() == TileTypes::ladder;
    const Vector2 low = FeatureWorld::PositionOf((goesUp ? from : to).TopIcon()).Flat();
    const Vector2 high = FeatureWorld::PositionOf((goesUp ? to : from).BottomIcon()).Flat();
    const Vector2 way = high - low;
    const auto image = link->second->Make(m_linksContainer);
    image->SetHeight(way.Length());
    FeatureWorld::SetPositionOf(image, Vector3((low + high) * 0.5F));
    // The image stands upright when not rotated, so the angle counts from the vertical axis. A way
    // of (3, 4) has length 5 and leans about 37 degrees to the right.
    image->SetLocalRotation({0, 0, -std::atan2(way.x, way.y) * degrees});
}

void BoardKitBoard::OnLateFrame()
{
    const auto camera = FeatureWorld::RootOf(Object())->Get<features::BaseFeatureCameraView>();
    const float half = engine::Screen::Size().y / 2;
    const float top = camera->GetWorldPositionFromUIPosition({0, half}).y;
    const float bottom = camera->GetWorldPositionFromUIPosition({0, -half}).y;
    // Half a pitch is added so that a tile whose centre has just left the view is not hidden while
    // its edge still shows. With the view from -6 to 10 and a pitch of 2, the middle is 2 and the
    // reach 9.
    DoCullingYAxis((top + bottom) / 2, (top - bottom) / 2 + m_pitch.y / 2);
}

// --- the walker and the controls

void BoardKitCharacter::SetModel(const Ref<BoardKitGame>& game)
{
    m_game = game;
    game->character = this;
}

void BoardKitDelivery::SetModel(const Ref<BoardKitGame>& game)
{
    m_game = game;
    game->delivery = this;
}

void BoardKitRollButton::SetModel(const Ref<BoardKitGame>& game)
{
    m_game = game;
    game->OnRollsChanged.Add(this, [this] {
        UpdateDiceAmount(false);
        SetFtueHand(false);
    });
    game->OnRollsAwarded.Add(this, &BoardKitRollButton::AwardDice);
    game->OnTurnEnd.Add(this, &BoardKitRollButton::TryAutoRoll);
    // Shows the rolls at the start, before any event has told of them.
    UpdateDiceAmount(false);
}

}
