/*
 * Reads a price out of a product id, and gives 0 for a foreign prefix, an unreadable number or one
 * above the limit.
 */
#include "server/services/Products.h"

#include "engine/data/Numbers.h"

namespace server {

double PriceOf(const std::string& product)
{
    constexpr std::string_view prefix = "com.vantrellgames.marrowfell.";
    constexpr double highest = 999.99; // that a store accepts
    if (!product.starts_with(prefix))
        return 0;
    const std::string_view rest = std::string_view(product).substr(prefix.size());
    // "4.99_coins_3" gives "4.99"; without an underscore the whole rest is parsed.
    const double price = engine::data::ParseNumber<double>(rest.substr(0, rest.find('_'))).value_or(0);
    return price <= highest ? price : 0;
}

}
