#pragma once

#include <string>

namespace server {

// Returns the dollars that the platform's store charges for a product, or 0 if the id doesn't tell. They are
// part of the id, "com.vantrellgames.marrowfell.4.99_coins_3", for which a receipt vouches.
double PriceOf(const std::string& product);

}
