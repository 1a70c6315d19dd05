// What tweens and clips can change in the components of this room.

#include "engine/motion/Looks.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

namespace engine::ui {

using motion::Look;
using motion::LookKind;

// A group fades all that stands below, so it goes before the picture beside it.
static const LookKind groupAlpha(Look::Alpha, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha);
static const LookKind alpha(Look::Alpha, &Graphic::Alpha, &Graphic::SetAlpha);
static const LookKind colour(Look::Colour, &Graphic::GetColour, &Graphic::SetColour);
// A bar's value, not the picture of its track.
static const LookKind value(Look::Fill, &Slider::Value, &Slider::SetValue);
static const LookKind fill(Look::Fill, &Image::Fill, &Image::SetFill);
static const LookKind scrollX(Look::ScrollX, &ScrollView::HorizontalPosition,
                              &ScrollView::SetHorizontalPosition);
static const LookKind scrollY(Look::ScrollY, &ScrollView::VerticalPosition, &ScrollView::SetVerticalPosition);

static const bool sprites = [] {
    motion::SetSpriteChanger([](SceneObject& object, const std::string& name) {
        const auto image = object.Get<Image>();
        if (image)
            image->SetSprite(FieldKind<render::SpritePointer>::Read({name}));
        return bool(image);
    });
    return true;
}();

}
