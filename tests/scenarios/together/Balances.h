#pragma once

#include "scenarios/faults/PatientPlayer.h"

// Compares the balances that the lobby shows with those of the server's account: the header and the badges of
// the features.
void ExpectTheServersBalances(app::Driver& game);
// Also visits the screen of each running feature. It begins and ends in the lobby.
void ExpectTheServersBalancesEverywhere(app::Driver& game, PatientPlayer& player);
