/*
 * Fetches the image and label components from child nodes found by name, so renamed nodes are
 * passed over without an error.
 */
#include "dormant/cardGames/table/PromoView.h"

#include "common/base/FindDeepChild.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(PromoView, Init)

void PromoView::Init()
{
    if (const auto image = FindDeepChild(Object(), "Image"))
        bgImage = image->Get<ui::Image>();
    if (const auto text = FindDeepChild(Object(), "Text"))
        this->text = text->Get<ui::LabelBase>();
}

}
