#include "dormant/cardGames/table/PromoView.h"

#include "common/base/FindDeepChild.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(PromoView, Init)

void PromoView::Init()
{
    if (const auto image = FindDeepChild(Object(), "Image"))
        Bg_image = image->Get<ui::Image>();
    if (const auto text = FindDeepChild(Object(), "Text"))
        Text = text->Get<ui::LabelBase>();
}

}
