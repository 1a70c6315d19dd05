#pragma once

#include <string>

namespace server {

// Returns what is sold for money and can be worth less than what the store gives for the same price: the
// packages of all campaigns, an empty piggy bank, and a pass at the end of its season.
std::string PoorSales();

}
