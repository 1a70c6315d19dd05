#pragma once

// The canvas orders of the table, from the cloth upwards.
namespace rummy::DrawOrder {

constexpr int melds = 55;
constexpr int hand = 101;
constexpr int cardInFlight = 102;

}
