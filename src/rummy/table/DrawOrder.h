#pragma once

// The canvas orders of the table, from the cloth upwards.
namespace rummy::DrawOrder {

constexpr int Melds = 55;
constexpr int Hand = 101;
constexpr int CardInFlight = 102;

}
