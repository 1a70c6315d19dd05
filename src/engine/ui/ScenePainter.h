#pragma once

#include "engine/render/PictureStore.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/ui/ElementList.h"

#include <filesystem>

namespace engine::render {
class Window;
}

namespace engine::ui {

// Draws the scenes into a window.
class ScenePainter {
public:
    // Drawn art is kept in the folder; without one it is drawn at each start.
    ScenePainter(render::Window& window, const std::filesystem::path& cache);

    // Shows the present frame; does nothing while nothing visible changes.
    void Draw();
    // Draws the present frame and reads it back.
    render::Pixels Read();
    // Frees pictures that are no longer shown.
    void ReleaseUnused();

private:
    void Paint();
    void Prepare();
    bool PrepareGraphic(const Element& element);
    void Place(const Element& element);

    render::Window& m_window;
    render::PictureStore m_pictures;
    text::GlyphAtlas m_glyphs;
    ElementList m_elements;
    uint64_t m_drawnChanges = ~uint64_t(0);
    int m_generation = 0;
    bool m_unsettled = false;
    render::Mesh m_placed;
};

}
