/*
 * Turns sprites into textures in a shared atlas, at the size in which they appear. Find notes what
 * is asked for and returns null while it is missing. DrawMissing makes jobs of these requests,
 * draws them on several threads and places the results on the calling thread. Follow discards
 * everything once the scale of the canvas has changed, and ReleaseUnused drops what Find was not
 * asked for since the last call. They share m_sprites, which is keyed by address and holds a weak
 * pointer to tell whether the sprite still lives.
 */
#include "engine/render/PictureStore.h"

#include "engine/core/Error.h"

#include <atomic>
#include <exception>
#include <thread>

namespace engine::render {

namespace {

constexpr float quarter = 1.25F;
constexpr int framesToSettle = 15;
constexpr uint64_t largestCache = 100 << 20;
constexpr float mostPixelsAtOnce = 100e6F; // several times what a whole scene takes at 4K

void Recolour(Pixels& pixels, SpriteEffect effect)
{
    // Plain ends the loop at once. Other effects fill three bytes of each pixel and leave alpha as
    // it is, so the shape stays.
    for (size_t at = 0; at < pixels.bytes.size() && effect != SpriteEffect::Plain; at += 4) {
        uint8_t* pixel = pixels.bytes.data() + at;
        int light = effect == SpriteEffect::White ? 255 : Luminance(pixel[0], pixel[1], pixel[2]);
        std::fill_n(pixel, 3, uint8_t(light));
    }
}

// Adds a transparent one-pixel border. Each pixel has its neighbour's colour, because filtering blends the
// two.
Pixels WithRing(const Pixels& pixels)
{
    Pixels result(pixels.width + 2, pixels.height + 2);
    for (int y = 0; y < result.height; ++y) {
        // The clamp repeats the outer rows in the border: with a height of 10, y = 0 and y = 1
        // both read row 0, and y = 11 reads row 9. The image needs at least one pixel.
        const uint8_t* from = pixels.At(0, std::clamp(y - 1, 0, pixels.height - 1));
        uint8_t* to = result.At(0, y);
        size_t row = size_t(pixels.width) * 4;
        std::copy_n(from, 4, to);
        std::copy_n(from, row, to + 4);
        std::copy_n(from + row - 4, 4, to + 4 + row);
        bool outside = y == 0 || y == result.height - 1;
        // The top and bottom rows are cleared pixel by pixel. The others step by the width less
        // one, which touches just their first and last pixel.
        for (int x = 0; x < result.width; x += outside ? 1 : result.width - 1)
            to[x * 4 + 3] = 0;
    }
    return result;
}

}

struct PictureStore::Job {
    SpritePointer sprite;
    // Points into a list in m_sprites, so that entry must stay until Place has filled it.
    Drawn* drawn;
    Vector2 size; // in pixels, possibly fractional
    float scale;
    Pixels pixels;
    std::exception_ptr error;
};

PictureStore::PictureStore(Painter& painter, std::filesystem::path folder)
    : m_painter(painter), m_atlas(painter), m_cache(std::move(folder))
{
}

PictureStore::~PictureStore()
{
    m_cache.Trim(largestCache);
}

bool PictureStore::Follow(float pixelsPerUnit)
{
    if (pixelsPerUnit != m_nextPixelsPerUnit) {
        m_nextPixelsPerUnit = pixelsPerUnit;
        m_settledFrames = 0;
    }
    float change = std::max(pixelsPerUnit / m_pixelsPerUnit, m_pixelsPerUnit / pixelsPerUnit);
    // A change from 1 to 1.2 is below the quarter and takes effect at the 15th call in a row with
    // that value. A change to 1.5 takes effect at once, and so does a small one while there are no
    // sprites.
    if (change == 1 || (change <= quarter && !m_sprites.empty() && ++m_settledFrames < framesToSettle))
        return false;
    m_pixelsPerUnit = pixelsPerUnit;
    // Pointers that Find returned earlier are invalid from here on.
    Forget([](const Drawn&) { return true; });
    return true;
}

// Sizes are rounded up in steps of 25 %. A sprite therefore has the same few sizes at every start, and the
// disk cache is reused.
int PictureStore::StepOf(float size)
{
    static const float width = std::log(quarter);
    constexpr float slack = 0.05F; // a 1 % enlargement is not visibly blurred
    // A size of 2 gives log(2) / log(1.25) - 0.05 = 3.06 and thus step 4, which is drawn 2.44
    // times as large. A size of 1.01 stays at step 0. Zero and negative sizes have no logarithm
    // and take step 0 as well.
    return size > 0 ? std::clamp(int(std::ceil(std::log(size) / width - slack)), -12, 12) : 0;
}

float PictureStore::ScaleOf(const Sprite& sprite, int step) const
{
    Vector2 size = sprite.FullSize();
    // The two pixels kept back are for the border that WithRing adds. The limit applies to both
    // axes alike, so the proportions stay.
    float largest = float(largestPicture - 2) / std::max(size.x, size.y);
    return std::min(m_pixelsPerUnit * std::pow(quarter, float(step)), largest);
}

const Picture* PictureStore::Find(const SpritePointer& sprite, float size, SpriteEffect effect)
{
    if (!sprite)
        return nullptr;
    // A new key gets an empty entry whose weak pointer counts as expired, so a first request also
    // runs through the next branch.
    Shown& shown = m_sprites[sprite.get()];
    // A new sprite may have the address of a destroyed one.
    if (shown.sprite.expired()) {
        for (const Drawn& drawn : shown.pictures)
            m_atlas.Remove(drawn.place);
        shown.pictures.clear();
        shown.sprite = sprite;
    }
    int step = StepOf(size);
    for (Drawn& drawn : shown.pictures) {
        if (drawn.step == step && drawn.effect == effect) {
            drawn.shown = true;
            return drawn.missing ? nullptr : &drawn.picture;
        }
    }
    // The entry is added while still missing, so a second request in the same frame finds it and
    // the picture is drawn once.
    shown.pictures.push_back({step, effect, true, true, {}, {}});
    m_anyMissing = true;
    return nullptr;
}

bool PictureStore::DrawMissing()
{
    if (!m_anyMissing)
        return false;
    m_anyMissing = false;
    std::vector<Job> jobs;
    for (auto& [key, shown] : m_sprites) {
        // The lock keeps the sprite alive, and the job holds on to it while other threads draw.
        auto sprite = shown.sprite.lock();
        for (Drawn& drawn : shown.pictures) {
            if (drawn.missing && sprite) {
                float scale = ScaleOf(*sprite, drawn.step);
                jobs.push_back({sprite, &drawn, sprite->FullSize() * scale, scale, {}, nullptr});
            }
        }
    }

    if (jobs.empty()) // their sprites are gone already
        return false;

    // A downloaded view can show hundreds of sprites, each enlarged without reason.
    float pixels = 0;
    for (const Job& job : jobs)
        pixels += job.size.x * job.size.y;
    if (pixels > mostPixelsAtOnce) {
        for (Job& job : jobs) {
            // The root spreads the reduction over both sides: 400 million pixels give a factor of
            // sqrt(100 / 400) = 0.5 for each scale.
            job.scale *= std::sqrt(mostPixelsAtOnce / pixels);
            job.size = job.sprite->FullSize() * job.scale;
        }
    }

    // Start with the largest, so that no core is left working alone at the end.
    std::sort(jobs.begin(), jobs.end(),
              [](const Job& a, const Job& b) { return a.size.x * a.size.y > b.size.x * b.size.y; });
    std::atomic<size_t> next = 0;
    auto work = [&] {
        // Each index is handed out once, so no two threads touch the same job and no lock is
        // needed.
        for (size_t i = next++; i < jobs.size(); i = next++)
            Draw(jobs[i]);
    };
    {
        // The calling thread works too, hence one helper less. The number of cores may be reported
        // as 0, which the clamp raises to 1. The helpers are joined at the end of this block,
        // before the jobs are sorted again.
        size_t threads = std::clamp<size_t>(std::thread::hardware_concurrency(), 1, jobs.size());
        std::vector<std::jthread> helpers(threads - 1);
        for (auto& helper : helpers)
            helper = std::jthread(work);
        work();
    }

    // Pack the tallest first, because they define the rows of an atlas.
    std::sort(jobs.begin(), jobs.end(), [](const Job& a, const Job& b) { return a.size.y > b.size.y; });
    std::exception_ptr error;
    // Failed jobs are placed as well, so that they no longer count as missing. Of several errors
    // the last one is thrown, after all pictures are in place.
    for (Job& job : jobs) {
        Place(job);
        if (job.error)
            error = job.error;
    }
    if (error)
        std::rethrow_exception(error);
    return true;
}

// Runs on any thread.
void PictureStore::Draw(Job& job) const
{
    try {
        const uint64_t fingerprint = job.sprite->Fingerprint();
        if (fingerprint == 0) {
            const Pixels pixels = job.sprite->Draw(job.scale);
            job.size = {float(pixels.width), float(pixels.height)};
            job.pixels = WithRing(pixels);
        } else {
            const Vector2 whole{std::ceil(job.size.x), std::ceil(job.size.y)};
            // The stored art includes the border, which adds two pixels to each side length.
            auto art = m_cache.Read(fingerprint, int(whole.x) + 2, int(whole.y) + 2);
            if (!art) {
                art = WithRing(job.sprite->Draw(job.scale));
                m_cache.Write(fingerprint, *art);
            }
            // A size of 10.5 by 20.2 is drawn into 11 by 21 pixels. The smaller factor is 21 /
            // 20.2 = 1.04, so the art then measures about 10.9 by 21.
            job.pixels = *std::move(art);
            // Art is scaled up to whole pixels along the axis that needs less.
            job.size = job.size * std::min(whole.x / job.size.x, whole.y / job.size.y);
        }
        // This comes after the cache was written, so the disk holds the art without effects and
        // one entry serves them all.
        Recolour(job.pixels, job.drawn->effect);
    } catch (...) {
        // An exception that left a helper thread would end the program, so it travels in the job.
        // The picture becomes one transparent pixel with its ring.
        job.error = std::current_exception();
        job.pixels = Pixels(3, 3);
        job.size = {1, 1};
    }
}

void PictureStore::Place(Job& job)
{
    Drawn& drawn = *job.drawn;
    drawn.place = m_atlas.Add(job.pixels);
    drawn.missing = false;

    // Texture coordinates run from 0 to 1: in a texture 256 wide, a part at x = 10 begins at 11 /
    // 256 without its ring.
    Vector2 pixel{1 / float(drawn.place.texture->Width()), 1 / float(drawn.place.texture->Height())};
    Vector2 topLeft{float(drawn.place.part.x + 1), float(drawn.place.part.y + 1)};
    drawn.picture.texture = drawn.place.texture;
    drawn.picture.topLeft = topLeft * pixel;
    drawn.picture.bottomRight = (topLeft + job.size) * pixel;
    // Half a pixel reaches the centre of the transparent border.
    if (!m_painter.IsSoftware())
        drawn.picture.ring = {0.5F / job.size.x, 0.5F / job.size.y};
}

Picture PictureStore::Plain()
{
    const TexturePointer& texture = m_atlas.FirstPage().texture;
    const float middle = 2 / float(texture->Width());
    // Both corners are the same point, so an area of any size takes a single colour.
    return {texture, {middle, middle}, {middle, middle}, {}};
}

template <typename Test>
void PictureStore::Forget(Test&& unused)
{
    for (auto& [key, shown] : m_sprites) {
        shown.pictures.remove_if([&](const Drawn& drawn) {
            // Pictures of destroyed sprites go whatever the test says.
            bool forget = shown.sprite.expired() || unused(drawn);
            if (forget)
                m_atlas.Remove(drawn.place);
            return forget;
        });
    }
    std::erase_if(m_sprites, [](const auto& shown) { return shown.second.pictures.empty(); });
}

void PictureStore::ReleaseUnused()
{
    // This goes first, because it can leave pages sparse. Pictures on sparse pages are then
    // dropped even if they are in use; the next Find asks for them again. Clearing the marks at
    // the end starts a new period.
    Forget([](const Drawn& drawn) { return !drawn.shown; });
    auto sparse = m_atlas.SparsePages();
    Forget([&](const Drawn& drawn) {
        return std::find(sparse.begin(), sparse.end(), drawn.place.page) != sparse.end();
    });
    for (auto& [key, shown] : m_sprites) {
        for (Drawn& drawn : shown.pictures)
            drawn.shown = false;
    }
}

}
