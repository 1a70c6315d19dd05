/*
 * Registers the component with its references to art parts as members.
 */
#include "common/widgets/ItemView.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(ItemView, shopImage, mainImage, mainImageMale, mainImageFemale)

}
