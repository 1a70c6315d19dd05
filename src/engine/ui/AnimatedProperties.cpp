// Tells the motion module which properties of the UI components tweens and clips can change.

#include "engine/motion/ComponentProperty.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

namespace engine::ui {

using motion::ComponentProperty;
using motion::PropertyBinding;

// A group fades everything below it, so it takes precedence over an image on the same object.
static const PropertyBinding groupAlpha(ComponentProperty::Alpha, &CanvasGroup::Alpha,
                                        &CanvasGroup::SetAlpha);
static const PropertyBinding alpha(ComponentProperty::Alpha, &Graphic::Alpha, &Graphic::SetAlpha);
static const PropertyBinding colour(ComponentProperty::Colour, &Graphic::GetColour, &Graphic::SetColour);
// A bar's value takes precedence over the image of its track.
static const PropertyBinding value(ComponentProperty::Fill, &Slider::Value, &Slider::SetValue);
static const PropertyBinding fill(ComponentProperty::Fill, &Image::Fill, &Image::SetFill);
static const PropertyBinding scrollX(ComponentProperty::ScrollX, &ScrollView::HorizontalPosition,
                                     &ScrollView::SetHorizontalPosition);
static const PropertyBinding scrollY(ComponentProperty::ScrollY, &ScrollView::VerticalPosition,
                                     &ScrollView::SetVerticalPosition);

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
