/*
 * Packs images into rows on shared page textures. Add takes the first page with room and otherwise
 * starts a new one from the reserve; an image that is too large gets a texture of its own. Space
 * in a row is not reused after Remove: a page goes as a whole with its last region.
 */
#include "engine/render/Atlas.h"

namespace engine::render {

namespace {

constexpr int plainSize = 4;
// An image of this height just fits below the white row of a new page, so Add needn't check its
// second FindRoom.
constexpr int largestSide = Atlas::pageSize - plainSize;
constexpr int largestArea = Atlas::pageSize * Atlas::pageSize / 4;

}

Atlas::Place Atlas::Add(const Pixels& pixels)
{
    int area = pixels.width * pixels.height;
    if (std::max(pixels.width, pixels.height) > largestSide || area > largestArea)
        return {nullptr, m_painter.MakeTexture(pixels), {0, 0, pixels.width, pixels.height}};

    Page* page = nullptr;
    PixelRect part;
    for (auto& candidate : m_pages) {
        if (FindRoom(*candidate, pixels.width, pixels.height, part)) {
            page = candidate.get();
            break;
        }
    }
    if (!page) {
        page = &AddPage();
        FindRoom(*page, pixels.width, pixels.height, part);
    }
    m_painter.Update(*page->texture, part.x, part.y, pixels);
    ++page->regions;
    page->usedPixels += area;
    return {page, page->texture, part};
}

void Atlas::Remove(const Place& place)
{
    // An image with its own texture has no page to account for.
    if (!place.page)
        return;
    place.page->usedPixels -= place.part.width * place.part.height;
    if (--place.page->regions == 0)
        std::erase_if(m_pages, [&](const auto& page) { return page.get() == place.page; });
}

// Makes at most one texture per call: with one in stock, Reserve(3) needs two calls that return
// true.
bool Atlas::Reserve(size_t pages)
{
    if (m_reserved.size() >= pages)
        return false;
    m_reserved.push_back(m_painter.MakeTexture(pageSize, pageSize));
    return true;
}

const Atlas::Page& Atlas::FirstPage()
{
    return m_pages.empty() ? AddPage() : *m_pages.front();
}

std::vector<const Atlas::Page*> Atlas::SparsePages() const
{
    std::vector<const Page*> sparse;
    for (const auto& page : m_pages) {
        int filled = page->m_rows.back().top + page->m_rows.back().height;
        // Sparse means filled beyond half its height, with less than a quarter of that filled area
        // in use.
        if (filled > pageSize / 2 && page->usedPixels < filled * pageSize / 4)
            sparse.push_back(page.get());
    }
    return sparse;
}

Atlas::Page& Atlas::AddPage()
{
    Pixels white(plainSize, plainSize);
    std::fill(white.bytes.begin(), white.bytes.end(), uint8_t(255));
    Reserve(1);
    auto& page = m_pages.emplace_back(std::make_unique<Page>());
    page->texture = std::move(m_reserved.back());
    m_reserved.pop_back();
    // The row counts as full, so no image lands beside the white pixels, and m_rows is never
    // empty.
    page->m_rows.push_back({0, plainSize, pageSize});
    m_painter.Update(*page->texture, 0, 0, white);
    return *page;
}

bool Atlas::FindRoom(Page& page, int width, int height, PixelRect& part)
{
    // Use the shortest row that is tall enough. If it is much too tall, start a new row while there is space.
    Page::Row* best = nullptr;
    for (auto& row : page.m_rows) {
        if (row.height >= height && row.width + width <= pageSize && (!best || row.height < best->height))
            best = &row;
    }
    int bottom = page.m_rows.back().top + page.m_rows.back().height;
    // For a height of 20, a row of 25 is accepted, but one of 26 is used only if no new row fits.
    if ((!best || best->height > height * 5 / 4) && bottom + height <= pageSize)
        best = &page.m_rows.emplace_back(Page::Row{bottom, height, 0});
    if (!best)
        return false;
    part = {best->width, best->top, width, height};
    best->width += width;
    return true;
}

}
