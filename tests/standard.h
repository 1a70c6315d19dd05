// What every test file needs, compiled once.
#pragma once

#include "engine/standard.h"

#include <gtest/gtest.h>
