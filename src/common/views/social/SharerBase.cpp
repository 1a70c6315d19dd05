/*
 * Registers the base component of the sharers, which publishes no members.
 */
#include "common/views/social/SharerBase.h"

#include "engine/scene/Members.h"

namespace common::views::social {

REGISTER_COMPONENT(SharerBase)

void SharerBase::Describe(engine::Members<SharerBase>&) {}

}
