#pragma once

#include "engine/render/Painter.h"

#include <memory>
#include <vector>

namespace engine::render {

// Large textures that small pictures share, so that a screen is drawn in few calls.
// Pictures stand in rows; the room of those that are gone is won back with the whole page.
class Atlas {
public:
    // Creating a larger page would take most of a frame.
    static constexpr int pageSize = 1024;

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

    explicit Atlas(Painter& painter) : m_painter(painter) {}

    Place Add(const Pixels& pixels);
    void Remove(const Place& place);
    // Creates the texture of one future page, unless so many are ready. Returns whether it has.
    bool Reserve(size_t pages);
    // A page with a white block of 4 x 4 pixels in its upper left corner; all have one.
    const Page& FirstPage();
    // Pages that are mostly holes: their pictures had better move.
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
