#include "engine/render/RegionStore.h"

#include "engine/core/Error.h"
#include "engine/core/Parallel.h"

namespace engine::render {

namespace {

constexpr float quarter = 1.25F;
constexpr int framesToSettle = 15;
constexpr uint64_t largestCache = 100 << 20;
constexpr float mostPixelsAtOnce = 100e6F; // several times what a whole scene takes at 4K
// What covers more square units than this is a backdrop or a glow, which may be stretched.
constexpr float largestEnlargedArea = 1e6F;
constexpr float fewestPixelsForPreview = 400e3F;
constexpr float previewScale = 0.25F;
constexpr size_t mostPreviews = 6; // each has a thread

void Recolour(Pixels& pixels, SpriteEffect effect)
{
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
        const uint8_t* from = pixels.At(0, std::clamp(y - 1, 0, pixels.height - 1));
        uint8_t* to = result.At(0, y);
        size_t row = size_t(pixels.width) * 4;
        std::copy_n(from, 4, to);
        std::copy_n(from, row, to + 4);
        std::copy_n(from + row - 4, 4, to + 4 + row);
        bool outside = y == 0 || y == result.height - 1;
        for (int x = 0; x < result.width; x += outside ? 1 : result.width - 1)
            to[x * 4 + 3] = 0;
    }
    return result;
}

}

float RegionStore::Job::Area() const
{
    const Vector2 full = sprite->FullSize() * scale;
    return full.x * full.y;
}

RegionStore::RegionStore(Painter& painter, std::filesystem::path folder)
    : m_painter(painter), m_atlas(painter), m_cache(std::move(folder))
{
}

RegionStore::~RegionStore()
{
    DropJobs();
    m_cache.Trim(largestCache);
}

bool RegionStore::Follow(float pixelsPerUnit)
{
    if (pixelsPerUnit != m_nextPixelsPerUnit) {
        m_nextPixelsPerUnit = pixelsPerUnit;
        m_settledFrames = 0;
    }
    float change = std::max(pixelsPerUnit / m_pixelsPerUnit, m_pixelsPerUnit / pixelsPerUnit);
    if (change == 1 || (change <= quarter && !m_sprites.empty() && ++m_settledFrames < framesToSettle))
        return false;
    m_pixelsPerUnit = pixelsPerUnit;
    DropJobs();
    Forget([](const Drawn&) { return true; });
    return true;
}

// Sizes are rounded up in steps of 25 %. A sprite therefore has the same few sizes at every start, and the
// disk cache is reused.
int RegionStore::StepOf(const Sprite& sprite, float size)
{
    static const float width = std::log(quarter);
    constexpr float slack = 0.05F; // a 1 % enlargement is not visibly blurred
    const float area = sprite.FullSize().x * sprite.FullSize().y;
    size = std::min(size, std::max(1.F, std::sqrt(largestEnlargedArea / area) / quarter));
    return size > 0 ? std::clamp(int(std::ceil(std::log(size) / width - slack)), -12, 12) : 0;
}

float RegionStore::ScaleOf(const Sprite& sprite, int step) const
{
    Vector2 size = sprite.FullSize();
    // The ring takes two pixels, and an inexact product may be rounded up by one more.
    const int longestSide = std::min(largestImage, m_painter.LargestTexture()) - 3;
    float largest = float(longestSide) / std::max(size.x, size.y);
    return std::min(m_pixelsPerUnit * std::pow(quarter, float(step)), largest);
}

const TextureRegion* RegionStore::Find(const SpritePointer& sprite, float size, SpriteEffect effect)
{
    if (!sprite)
        return nullptr;
    Shown& shown = m_sprites[sprite.get()];
    // A new sprite may have the address of a destroyed one.
    if (shown.sprite.expired()) {
        for (const Drawn& drawn : shown.regions)
            m_atlas.Remove(drawn.place);
        shown.regions.clear();
        shown.sprite = sprite;
    }
    int step = StepOf(*sprite, size);
    for (Drawn& drawn : shown.regions) {
        if (drawn.step == step && drawn.effect == effect) {
            drawn.shown = true;
            return drawn.missing ? nullptr : &drawn.region;
        }
    }
    shown.regions.push_back({step, effect});
    m_anyMissing = true;
    return nullptr;
}

// The largest come first, so that no core is left alone with one at the end.
std::vector<RegionStore::Job> RegionStore::MissingJobs()
{
    std::vector<Job> jobs;
    float pixels = 0;
    for (auto& [key, shown] : m_sprites) {
        const auto sprite = shown.sprite.lock();
        for (Drawn& drawn : shown.regions)
            if (drawn.missing && drawn.jobs == 0 && sprite)
                pixels += jobs.emplace_back(Job{sprite, &drawn, ScaleOf(*sprite, drawn.step)}).Area();
    }
    // A downloaded view can show hundreds of sprites, each enlarged without reason.
    if (pixels > mostPixelsAtOnce)
        for (Job& job : jobs)
            job.scale *= std::sqrt(mostPixelsAtOnce / pixels);
    std::ranges::sort(jobs, std::greater(), &Job::Area);
    return jobs;
}

bool RegionStore::DrawMissing(Large large, Time deadline)
{
    if (m_making.empty() && m_made.empty())
        BeginMissing(large);
    if (m_making.empty() && m_made.empty()) // or their sprites are gone already
        return false;
    TakeMade(deadline);
    if (m_error)
        std::rethrow_exception(std::exchange(m_error, nullptr));
    return true;
}

void RegionStore::BeginMissing(Large large)
{
    if (!std::exchange(m_anyMissing, false))
        return;
    // Downloaded views have new sprites at each opening.
    Forget([](const Drawn&) { return false; });
    const auto draw = [this](Job job) {
        Draw(job);
        return job;
    };
    for (Job& job : MissingJobs()) {
        // A preview of an image would take no less work.
        const bool isArt = job.sprite->Fingerprint() != 0;
        if (isArt && large == Large::PreviewFirst && job.Area() >= fewestPixelsForPreview &&
            m_pending.size() < mostPreviews) {
            m_pending.push_back(std::async(std::launch::async, draw, job));
            ++job.drawn->jobs;
            job.scale *= previewScale;
        }
        ++job.drawn->jobs;
        // It keeps no sprite alive once it has ended.
        const auto drawOnce = [draw, job]() mutable { return draw(std::move(job)); };
        const auto task = std::make_shared<std::packaged_task<Job()>>(drawOnce);
        m_making.push_back(task->get_future());
        InParallel([task] { (*task)(); });
    }
}

// Creates textures only when all art is there. The tallest comes first, because it defines a row of an atlas.
void RegionStore::TakeMade(Time deadline)
{
    while (!m_making.empty()) {
        std::future<Job>& making = m_making.front();
        if (deadline != Time::max() && making.wait_until(deadline) != std::future_status::ready)
            return;
        m_made.push_back(making.get());
        m_making.pop_front();
        if (m_making.empty())
            std::ranges::sort(m_made, {}, [](const Job& job) { return job.size.y; });
    }
    do {
        Job& job = m_made.back();
        Place(job);
        --job.drawn->jobs;
        if (job.error)
            m_error = job.error;
        m_made.pop_back();
    } while (!m_made.empty() && std::chrono::steady_clock::now() < deadline);
}

// The jobs point to regions that are about to be forgotten.
void RegionStore::DropJobs()
{
    for (auto& making : m_making)
        making.wait();
    m_making.clear();
    m_made.clear();
    m_pending.clear();
}

bool RegionStore::ReplaceReadyPreview()
{
    const auto ready = std::ranges::find_if(m_pending, [](const std::future<Job>& pending) {
        return pending.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    if (ready == m_pending.end())
        return false;
    ReplacePreview(ready);
    return true;
}

bool RegionStore::ReplaceAllPreviews()
{
    const bool hasAny = !m_pending.empty();
    while (!m_pending.empty())
        ReplacePreview(m_pending.begin());
    return hasAny;
}

void RegionStore::ReplacePreview(std::list<std::future<Job>>::iterator pending)
{
    while (!m_making.empty() || !m_made.empty()) // The preview itself may be among them.
        TakeMade(Time::max());
    Job job = pending->get();
    m_pending.erase(pending);
    --job.drawn->jobs;
    if (job.error) // Damaged art was reported when its preview failed.
        return;
    const Atlas::Place preview = job.drawn->place;
    Place(job);
    m_atlas.Remove(preview);
}

// Runs on any thread.
void RegionStore::Draw(Job& job) const
{
    try {
        job.size = job.sprite->FullSize() * job.scale;
        const uint64_t fingerprint = job.sprite->Fingerprint();
        if (fingerprint == 0) {
            const Pixels pixels = job.sprite->Draw(job.scale, m_painter.LargestTexture() - 2);
            job.size = {float(pixels.width), float(pixels.height)};
            job.pixels = WithRing(pixels);
        } else {
            const Vector2 whole{std::ceil(job.size.x), std::ceil(job.size.y)};
            auto art = m_cache.Read(fingerprint, int(whole.x) + 2, int(whole.y) + 2);
            if (!art) {
                art = WithRing(job.sprite->Draw(job.scale));
                m_cache.Write(fingerprint, *art);
            }
            job.pixels = *std::move(art);
            // Art is scaled up to whole pixels along the axis that needs less.
            job.size = job.size * std::min(whole.x / job.size.x, whole.y / job.size.y);
        }
        Recolour(job.pixels, job.drawn->effect);
    } catch (...) {
        job.error = std::current_exception();
        job.pixels = Pixels(3, 3);
        job.size = {1, 1};
    }
}

void RegionStore::Place(Job& job)
{
    Drawn& drawn = *job.drawn;
    drawn.place = m_atlas.Add(job.pixels);
    drawn.missing = false;

    Vector2 pixel{1 / float(drawn.place.texture->Width()), 1 / float(drawn.place.texture->Height())};
    Vector2 topLeft{float(drawn.place.part.x + 1), float(drawn.place.part.y + 1)};
    drawn.region.texture = drawn.place.texture;
    drawn.region.topLeft = topLeft * pixel;
    drawn.region.bottomRight = (topLeft + job.size) * pixel;
    // Half a pixel reaches the centre of the transparent border.
    if (!m_painter.IsSoftware())
        drawn.region.ring = {0.5F / job.size.x, 0.5F / job.size.y};
}

TextureRegion RegionStore::Plain()
{
    const TexturePointer& texture = m_atlas.FirstPage().texture;
    const float middle = 2 / float(texture->Width());
    return {texture, {middle, middle}, {middle, middle}, {}};
}

template <typename Test>
void RegionStore::Forget(Test&& unused)
{
    for (auto& [key, shown] : m_sprites) {
        shown.regions.remove_if([&](const Drawn& drawn) {
            bool forget = shown.sprite.expired() || unused(drawn);
            if (forget)
                m_atlas.Remove(drawn.place);
            return forget;
        });
    }
    std::erase_if(m_sprites, [](const auto& shown) { return shown.second.regions.empty(); });
}

void RegionStore::ReleaseUnused()
{
    Forget([](const Drawn& drawn) { return !drawn.shown && drawn.jobs == 0; });
    auto sparse = m_atlas.SparsePages();
    Forget([&](const Drawn& drawn) {
        return drawn.jobs == 0 && std::ranges::find(sparse, drawn.place.page) != sparse.end();
    });
    for (auto& [key, shown] : m_sprites) {
        for (Drawn& drawn : shown.regions)
            drawn.shown = false;
    }
}

}
