#include "features/framework/util/FormatUtilsExtension.h"

namespace features::framework {

std::string FormatUtilsExtension::FormatAmount(int64_t amount)
{
    if (amount == 0)
        return "0";
    return Format(amount < 10'000 ? "{0:#,#}" : amount < 1'000'000 ? "{0:#,#,K}" : "{0:#,#,,.##M}", amount);
}

}
