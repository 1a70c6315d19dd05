/*
 * Checks the meshes that sprites, fills, clips, holes and bands of light are made of, without
 * drawing them. The tests build a mesh, change it in place and ask At what it shows at a point,
 * which also fails the test where triangles overlap. Shapes count y upwards and textures
 * downwards, so the top of a picture has texture y = 0.
 */
#include "engine/render/Shapes.h"

#include "engine/render/RegionStore.h"

using namespace engine;
using namespace engine::render;

namespace {

// Covers x from 100 to 180 and y from 200 to 240. A sprite of 80 by 40 fits it without stretching,
// so one unit is 1/80 of the texture across and 1/40 down.
const Rect area{100, 200, 80, 40};
const TextureRegion wholeTexture;

float Cross(Vector2 a, Vector2 b)
{
    return a.x * b.y - a.y * b.x;
}

// Returns what a mesh shows at a point, or nullopt if no triangle covers it. Overlapping triangles fail the
// test.
std::optional<Vertex> At(const Mesh& mesh, Vector2 point)
{
    std::optional<Vertex> found;
    for (size_t at = 0; at < mesh.indices.size(); at += 3) {
        const Vertex& a = mesh.vertices[size_t(mesh.indices[at])];
        const Vertex& b = mesh.vertices[size_t(mesh.indices[at + 1])];
        const Vertex& c = mesh.vertices[size_t(mesh.indices[at + 2])];
        // Twice the signed area of the triangle. Dividing by it gives the weights of the corners
        // in either winding.
        float whole = Cross(b.position - a.position, c.position - a.position);
        float partB = Cross(point - a.position, c.position - a.position) / whole;
        float partC = Cross(b.position - a.position, point - a.position) / whole;
        // Points on an edge belong to no triangle, hence the odd fractions in many tests. Written
        // as a negation, the condition also skips triangles without area, whose weights are not
        // finite numbers.
        if (!(partB > 0 && partC > 0 && partB + partC < 1))
            continue;
        EXPECT_FALSE(found) << "drawn twice at " << point.x << ", " << point.y;
        float partA = 1 - partB - partC;
        found = Vertex{point, {}, a.texture * partA + b.texture * partB + c.texture * partC};
        found->tint.a =
            uint8_t(std::lround(float(a.tint.a) * partA + float(b.tint.a) * partB + float(c.tint.a) * partC));
    }
    return found;
}

int AlphaAt(const Mesh& mesh, Vector2 point)
{
    auto found = At(mesh, point);
    // A point that nothing covers counts as fully transparent, so the caller cannot tell the two
    // apart.
    return found ? found->tint.a : 0;
}

Sprite Framed(const SpriteFrame& frame)
{
    Sprite sprite("test", Pixels(10, 10));
    sprite.SetFrame(frame);
    return sprite;
}

Mesh Whole()
{
    Mesh mesh;
    AddSprite(mesh, Framed({{80, 40}, {}, {}}), wholeTexture, area);
    return mesh;
}

}

TEST(Shapes, PictureWithoutBorderStretchesWithItsMargin)
{
    // 100 x 50 of art, of which 10 on the left and 5 below are shadow, shown twice as large.
    Mesh mesh;
    AddSprite(mesh, Framed({{90, 45}, {10, 0, 0, 5}, {}}), wholeTexture, {0, 0, 180, 90});

    // The scale is 2, so the picture starts 20 to the left and 10 below. One unit from the left
    // edge is 1/200 = 0.005, and y = -9 is 99 of 100 units from the top.
    EXPECT_NEAR(At(mesh, {-19, 45})->texture.x, 0.005F, 1e-4);
    EXPECT_NEAR(At(mesh, {90.5F, -9})->texture.y, 0.99F, 1e-4);
    EXPECT_FALSE(At(mesh, {90, -11}));
    EXPECT_FALSE(At(mesh, {181, 45}));
}

TEST(Shapes, AStretchedCapsuleHasAPixelOfArtInItsCentre)
{
    Mesh mesh;
    AddSprite(mesh, Framed({{40, 40}, {}, {20, 20, 20, 20}}), wholeTexture, {0, 0, 100, 100});

    // The borders of 20 use up all 40 pixels of the art. Had the centre none, both points would
    // read 0.5; instead more than one pixel of art lies between them.
    EXPECT_GT(At(mesh, {50.5F, 20})->texture.y - At(mesh, {50.5F, 80})->texture.y, 1.0F / 40);
}

TEST(Shapes, CornersKeepTheirSizeAndTheCentreIsFilled)
{
    // 100 x 100 of art with a margin of 10 and corners of 20.
    Sprite sprite = Framed({{80, 80}, {10, 10, 10, 10}, {20, 20, 20, 20}});
    Mesh mesh;
    AddSprite(mesh, sprite, wholeTexture, {0, 0, 400, 300});

    auto texture = [&](float x, float y) { return At(mesh, {x, y})->texture; };
    // With its margin the picture runs from -10 to 410 and from -10 to 310, and corners show one
    // unit of art per unit. So x = -5 reads 5/100, x = 390 is 20 from the right edge and reads
    // 0.80, and y = 5 is 15 from the lower edge and reads 0.85.
    EXPECT_NEAR(texture(-5, 300).x, 0.05F, 1e-4);
    EXPECT_NEAR(texture(-5, 300).y, 0.1F, 1e-4);
    EXPECT_NEAR(texture(390, 5).x, 0.80F, 1e-4);
    EXPECT_NEAR(texture(390, 5).y, 0.85F, 1e-4);
    EXPECT_NEAR(texture(200.5F, 150).x, 0.5F, 1e-3);

    Mesh small;
    AddSprite(small, sprite, wholeTexture, {0, 0, 20, 300});
    // Two corners of 20 do not fit into a width of 20, so each is squeezed into 10. The left one
    // ends at (10 + 20) / 100 = 0.3 and the right one starts at 0.7.
    EXPECT_NEAR(At(small, {9.99F, 150})->texture.x, 0.3F, 1e-3) << "corners meet in the middle";
    EXPECT_NEAR(At(small, {10.01F, 150})->texture.x, 0.7F, 1e-3);
}

TEST(Shapes, RingIsDrawnOutsideThePicture)
{
    TextureRegion region;
    region.topLeft = {0.1F, 0.1F};
    region.bottomRight = {0.5F, 0.5F};
    region.ring = {0.05F, 0.05F};
    Mesh mesh;
    AddSprite(mesh, Framed({{100, 100}, {}, {}}), region, {0, 0, 100, 100});

    // 100 units show 0.4 of the texture, so 4.99 units outside read 0.1 - 0.02 = 0.08. The picture
    // ends before 5.1, although the ring in the texture would reach further.
    EXPECT_NEAR(At(mesh, {-4.99F, 50})->texture.x, 0.08F, 1e-3);
    EXPECT_NEAR(At(mesh, {0.01F, 50})->texture.x, 0.1F, 1e-3);
    EXPECT_FALSE(At(mesh, {-5.1F, 50}));
}

TEST(Shapes, KeepsThePartThatIsFilled)
{
    struct Case {
        Fill fill;
        float part;
        bool reversed;
        Vector2 inside; // as a fraction of the area
        Vector2 outside;
    };
    // Radial parts start at the top and run clockwise, or the other way when reversed: a quarter
    // covers the upper right or the upper left. The points lie close to both sides of a cut.
    const Case cases[] = {
        {Fill::Horizontal, 0.3F, false, {0.29F, 0.9F}, {0.31F, 0.1F}},
        {Fill::Horizontal, 0.3F, true, {0.71F, 0.9F}, {0.69F, 0.1F}},
        {Fill::Vertical, 0.3F, false, {0.1F, 0.29F}, {0.9F, 0.31F}},
        {Fill::Vertical, 0.3F, true, {0.1F, 0.71F}, {0.9F, 0.69F}},
        {Fill::Radial, 0.25F, false, {0.9F, 0.51F}, {0.9F, 0.49F}},
        {Fill::Radial, 0.25F, false, {0.51F, 0.9F}, {0.49F, 0.9F}},
        {Fill::Radial, 0.5F, false, {0.51F, 0.1F}, {0.49F, 0.1F}},
        {Fill::Radial, 0.75F, false, {0.1F, 0.49F}, {0.1F, 0.51F}},
        {Fill::Radial, 0.75F, false, {0.9F, 0.3F}, {0.4F, 0.9F}},
        {Fill::Radial, 0.25F, true, {0.1F, 0.51F}, {0.1F, 0.49F}},
        {Fill::Radial, 0.75F, true, {0.9F, 0.49F}, {0.9F, 0.51F}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << int(c.fill) << " " << c.part << (c.reversed ? " reversed" : ""));
        Mesh mesh = Whole();
        KeepPart(mesh, area, c.fill, c.part, c.reversed);
        EXPECT_TRUE(At(mesh, Vector2{area.x, area.y} + c.inside * area.Size()));
        EXPECT_FALSE(At(mesh, Vector2{area.x, area.y} + c.outside * area.Size()));
    }
    // Comparisons with NaN are false, so it needs the same care as zero and negative parts.
    for (float nothing : {std::nanf(""), 0.0F, -1.0F}) {
        Mesh mesh = Whole();
        KeepPart(mesh, area, Fill::Radial, nothing);
        EXPECT_TRUE(mesh.indices.empty()) << nothing;
    }
}

TEST(Shapes, MirroredPictureStaysInItsPlace)
{
    Mesh mesh = Whole();
    Mirror(mesh, area, true, false);
    // x = 101 now shows what was at 179, which is 79 of 80, while y keeps its place.
    EXPECT_NEAR(At(mesh, {101, 210.5F})->texture.x, 79.0F / 80, 1e-4);
    EXPECT_NEAR(At(mesh, {101, 210.5F})->texture.y, 29.5F / 40, 1e-4);
}

TEST(Shapes, ClipFadesTowardsSoftEdges)
{
    Mesh mesh = Whole();
    // Keeps x from 110 to 170. Over 20 units at each side alpha grows with the distance from the
    // edge: 10/20 gives 128 at x = 120 and 5/20 gives 64 at x = 165. Upper and lower edges are cut
    // hard.
    Clip(mesh, {110, 205, 60, 30}, {20, 0});
    EXPECT_EQ(AlphaAt(mesh, {109, 220}), 0);
    EXPECT_NEAR(AlphaAt(mesh, {120, 220.5F}), 128, 2);
    EXPECT_EQ(AlphaAt(mesh, {140, 206}), 255);
    EXPECT_NEAR(AlphaAt(mesh, {165, 220.5F}), 64, 2);
    EXPECT_FALSE(At(mesh, {140, 204}));
    EXPECT_NEAR(At(mesh, {140, 220.5F})->texture.x, 0.5F, 1e-4) << "the image itself stays where it is";
}

TEST(Shapes, LayerHasASoftHoleAnywhere)
{
    const Rect layer{0, 0, 400, 300};
    const Tint dark{0, 0, 0, 200};
    // The second hole reaches beyond the layer on the left and at the top, where it must be cut
    // off.
    for (Vector2 centre : {Vector2{200, 150}, Vector2{5, 290}}) {
        Mesh mesh;
        AddLayerWithHole(mesh, wholeTexture, layer, {centre.x - 50, centre.y - 50, 100, 100}, 50, 20, dark);
        for (float y = 1.3F; y < 300; y += 7) {
            for (float x = 1.7F; x < 400; x += 7) {
                float distance = (Vector2{x, y} - centre).Length();
                // Clear up to 50 from the centre and full from 70 on, so a distance of 60 gives
                // 100.
                float alpha = 200 * std::clamp((distance - 50) / 20, 0.0F, 1.0F);
                EXPECT_NEAR(AlphaAt(mesh, {x, y}), alpha, 4) << x << ", " << y;
            }
        }
        EXPECT_FALSE(At(mesh, {-1, 250}));
    }
}

TEST(Shapes, BandOfLightRunsFromSideToSide)
{
    for (float place : {0.0F, 1.0F}) {
        Mesh mesh = Whole();
        KeepBand(mesh, area, place, 20);
        // Alpha is never negative, so a sum of 0 means that both corners are clear: the band is
        // out of sight at either end of its way.
        EXPECT_EQ(AlphaAt(mesh, {101, 201}) + AlphaAt(mesh, {179, 239}), 0);
    }
    Mesh mesh = Whole();
    KeepBand(mesh, area, 0.5F, 20);
    EXPECT_GT(AlphaAt(mesh, area.Centre() + Vector2{0.1F, 0}), 245);
    // The light fades from the middle to nothing at 10 units, half of the width, so 5 units away
    // leave half.
    EXPECT_NEAR(AlphaAt(mesh, area.Centre() + Vector2{5, 0}), 128, 3);
    EXPECT_FALSE(At(mesh, {115, 220.5F}));
    EXPECT_FALSE(At(mesh, {165, 220.5F}));
    // Near the top both points are 6 from the centre, so the brighter right one shows the slant.
    EXPECT_GT(AlphaAt(mesh, {146, 238}), AlphaAt(mesh, {134, 238})) << "it leans to the right";
}

TEST(Shapes, RefinedMeshShowsTheSame)
{
    Mesh mesh = Whole();
    Refine(mesh, 2);
    // Each of the 2 triangles is split into 4 twice, which makes 16, with 3 indices each.
    EXPECT_EQ(mesh.indices.size(), 2U * 16 * 3);
    EXPECT_NEAR(At(mesh, {123, 217})->texture.x, 23.0F / 80, 1e-4);
    EXPECT_NEAR(At(mesh, {123, 217})->texture.y, 23.0F / 40, 1e-4);
}

TEST(Shapes, AspectIsKeptInTheMiddle)
{
    // A square of 50 leaves 50 of the width, half on each side: 10 + 25 = 35.
    EXPECT_EQ(KeepAspect({10, 10, 100, 50}, {20, 20}), (Rect{35, 10, 50, 50}));
    EXPECT_EQ(KeepAspect({10, 10, 100, 50}, {400, 100}), (Rect{10, 22.5F, 100, 25}));
    // A picture without size has no aspect to keep and gets the whole area.
    EXPECT_EQ(KeepAspect({10, 10, 100, 50}, {}), (Rect{10, 10, 100, 50}));
}
