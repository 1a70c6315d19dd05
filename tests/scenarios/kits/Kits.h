#pragma once

#include "support/Scenario.h"

// The suite of the slot kit and of the board kit, each with a file of its own.
using Kits = Scenario;
