#pragma once

#include "engine/render/Painter.h"

#include <memory>
#include <vector>

namespace engine::render {

// Large textures (pages) that small images share, so that a screen is drawn in few calls. Images are packed
// in rows, and their space is reclaimed only with the whole page.
class Atlas {
public:
    // Creating a larger page would take most of a frame.
    static constexpr int pageSize = 1024;

    struct Page {
        TexturePointer texture;
        int regions = 0;
        int usedPixels = 0;

    private:
        friend class Atlas;
        struct Row {
            int top;
            int height;
            int width; // used so far
        };
        std::vector<Row> m_rows;
    };

    struct Place {
        Page* page = nullptr; // null if the image is too large to share a page
        TexturePointer texture;
        PixelRect part;
    };

    explicit Atlas(Painter& painter) : m_painter(painter) {}

    Place Add(const Pixels& pixels);
    void Remove(const Place& place);
    // Creates the texture of one future page, unless so many are ready. Returns whether it has.
    bool Reserve(size_t pages);
    // Returns the first page. Every page has a white block of 4 x 4 pixels in its upper left corner.
    const Page& FirstPage();
    // Returns the pages that are mostly unused, whose images should be moved.
    std::vector<const Page*> SparsePages() const;
    int PageCount() const { return int(m_pages.size()); }

private:
    Page& AddPage();
    static bool FindRoom(Page& page, int width, int height, PixelRect& part);

    Painter& m_painter;
    std::vector<std::unique_ptr<Page>> m_pages;
    std::vector<TexturePointer> m_reserved;
};

}
