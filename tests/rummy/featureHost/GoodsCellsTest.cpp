/*
 * Checks how PopulateGoods sizes the cells of a prize in several view templates. Each container is
 * filled with the first one, two and then three goods of a parsed list, laid out, and measured.
 * One or two cells must keep the usual side for that place, three must be smaller, and the cells
 * must stay in order inside the container without overlapping.
 */
#include "rummy/featureHost/GoodsCells.h"

#include "engine/ui/UiTest.h"

#include "engine/ui/Layout.h"
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/host/TollgroveBaseFeature.h"
#include "support/TestModels.h"

using namespace engine;

namespace rummy {

using features::GoodsPrize;

class GoodsCellsTest : public UiTest {
protected:
    GoodsCellsTest()
    {
        SceneObject::Make("Models")->Add<testModels::Models>()->SetUser(
            std::make_shared<testModels::Player>());
    }

    Ref<SceneObject> m_screen = Make("<object anchor='fill'><Canvas/></object>");
};

// How many goods a prize has is up to the server.
TEST_F(GoodsCellsTest, GoodsBecomeSmallerWhereTheyWouldNotFit)
{
    constexpr float tolerance = 0.01F;
    const struct {
        const char* view;
        const char* place;
        GoodsPrize prize;
        float usualSide;
    } cases[] = {
        {"bingo/parts/Card", "Body/Prize/Goods", GoodsPrize::Tier, 100},
        {"bingo/parts/Card", "Body/Collect/Goods", GoodsPrize::TierCollection, 200},
        {"monopoly/Tier", "Panel/Goods", GoodsPrize::Tier, 100},
        {"race/Racer", "Prize", GoodsPrize::Tier, 100},
        {"race/Leaderboard", "Race/Prize", GoodsPrize::Tier, 100},
    };
    const auto goods = features::TollgroveGoodsJsonParser::ParseGoodsList(data::Json::Parse(
        R"([{"gTe":"C","quy":500},{"gTe":"G","id":1,"quy":2},{"gTe":"K","id":3,"quy":1,"cQy":3,"cMRy":2}])"));
    for (const auto& [view, place, prize, usualSide] : cases) {
        SCOPED_TRACE(std::string(view) + " " + place);
        const auto container = Template::Find(view)->Make(m_screen)->Need(place);
        const Rect room = container->Rectangle();
        for (size_t count = 1; count <= goods.goods.size(); ++count) {
            PopulateGoods({.goods = {goods.goods.begin(), goods.goods.begin() + ptrdiff_t(count)}}, container,
                          {}, NameOf(prize));
            // The layout is brought up to date by hand, because the widths and positions are read
            // right away.
            ui::Layout::Update(*container);
            const auto cells = container->Children();
            ASSERT_EQ(cells.size(), count);
            for (size_t i = 0; i < count; ++i) {
                const float side = cells[i]->Width();
                EXPECT_TRUE(count == 3 ? side < usualSide : side == usualSide) << side;
                const float left = cells[i]->LocalPosition().x - side / 2;
                // The position is a cell's middle, so half a side leads to its edge. The first
                // cell is held by the container's left edge, each later one by the right edge of
                // its neighbour: with sides of 100 and a neighbour at 50, left must be at least
                // 99.99.
                EXPECT_GE(left, (i > 0 ? cells[i - 1]->LocalPosition().x + side / 2 : room.x) - tolerance);
                EXPECT_LE(left + side, room.Right() + tolerance);
            }
        }
    }
}

}
