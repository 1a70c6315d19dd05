/*
 * Publishes an item's four picture references under fixed names, so that they can be filled in
 * from outside the code.
 */
#include "common/views/ItemView.h"

#include "engine/scene/Members.h"

namespace common::views {

REGISTER_COMPONENT(ItemView)

void ItemView::Describe(engine::Members<ItemView>& members)
{
    members.Field("shopImage", &ItemView::shopImage)
        .Field("mainImage", &ItemView::mainImage)
        .Field("mainImageMale", &ItemView::mainImageMale)
        .Field("mainImageFemale", &ItemView::mainImageFemale);
}

}
