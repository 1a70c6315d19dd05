#include "common/widgets/ItemView.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(ItemView)

void ItemView::Describe(Members<ItemView>& members)
{
    members.Field("shopImage", &ItemView::shopImage)
        .Field("mainImage", &ItemView::mainImage)
        .Field("mainImageMale", &ItemView::mainImageMale)
        .Field("mainImageFemale", &ItemView::mainImageFemale);
}

}
