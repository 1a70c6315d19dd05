// The pixel operations from which a shared image is composed. Coordinates count from the lower left corner,
// as on the screen.
#pragma once

#include "engine/render/Pixels.h"

#include <optional>

namespace common {

using engine::render::Pixels;

// Rescales an image in place. The rows are spread over all processor cores, and the call waits for them.
class TextureScale {
public:
    static void Point(Pixels& tex, int newWidth, int newHeight)
    {
        ThreadedScale(tex, newWidth, newHeight, false);
    }
    static void Bilinear(Pixels& tex, int newWidth, int newHeight)
    {
        ThreadedScale(tex, newWidth, newHeight, true);
    }
    static void ThreadedScale(Pixels& tex, int newWidth, int newHeight, bool useBilinear);
};

// Rotates an image without blurring its edges: it samples an eightfold upscale that rounds off pixel stairs.
class ImageRotator {
public:
    // Returns a square that holds the image at any angle. Positive angles turn anticlockwise.
    static Pixels SetRotate(const Pixels& source, float degrees);
};

// A size below 1 or beyond the source's means the whole source, and the rectangle is moved to lie inside it.
Pixels CropImage(const Pixels& source, int width, int height, int xOffset, int yOffset);

// Where and how large one image is laid over another.
struct OverlayPlacement {
    enum class Horizontal { Left, Middle, Right };
    enum class Vertical { Top, Middle, Bottom };
    struct Size {
        int width;
        int height;
    };

    Horizontal horizontal = Horizontal::Middle;
    Vertical vertical = Vertical::Middle;
    int topMargin = 0;
    int bottomMargin = 0;
    int leftMargin = 0;
    int rightMargin = 0;
    std::optional<Size> overlaySize{};
    bool fitsBaseToOverlay = false; // the base is resized to the overlay's width and the margins
};

// A pixel of the overlay replaces the base's if it is more than half opaque; nothing is blended.
Pixels Overlay(Pixels base, Pixels overlay, const OverlayPlacement& placement);

}
