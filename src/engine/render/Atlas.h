#pragma once

#include "engine/render/Painter.h"

#include <memory>
#include <vector>

namespace engine::render {

// Large textures that small pictures share, so that a screen is drawn in few calls.
// Pictures stand in rows; the room of those that are gone is won back with the whole page.
class Atlas {
public:
    static constexpr int pageSize = 2048;

    struct Page {
        TexturePointer texture;
        int pictures = 0;
        int usedPixels = 0;

    private:
        friend class Atlas;
        struct Row {
            int top;
            int height;
            int width; // taken so far
        };
        std::vector<Row> rows;
    };

    struct Place {
        Page* page = nullptr; // null if the picture is too large to share
        TexturePointer texture;
        PixelRect part;
    };

    // The first page may be smaller: a large texture takes its time to make. Each further one is twice as
    // large, up to the full size.
    explicit Atlas(Painter& painter, int firstSize = pageSize) : m_painter(painter), m_nextSize(firstSize) {}

    Place Add(const Pixels& pixels);
    void Remove(const Place& place);
    // A page with a white block of 4 x 4 pixels in its upper left corner; all have one.
    const Page& FirstPage();
    // Pages that are mostly holes: their pictures had better move.
    std::vector<const Page*> SparsePages() const;
    int PageCount() const { return int(m_pages.size()); }

private:
    Page& AddPage(int leastSize = 0);
    static bool FindRoom(Page& page, int width, int height, PixelRect& part);

    Painter& m_painter;
    int m_nextSize;
    std::vector<std::unique_ptr<Page>> m_pages;
};

}
