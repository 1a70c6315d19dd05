#pragma once

#include "features/framework/content/FeatureSkin.h"

namespace features::framework {

// Makes a skin of the art, views and sounds that ship in a feature's folder, such as "picker", for plans that
// bring none.
FeatureSkinPointer ShippedSkin(const std::string& folder);

}
