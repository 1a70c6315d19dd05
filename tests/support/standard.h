// The precompiled header of the tests.
#pragma once

#include "common/base/Prelude.h"

#include <gtest/gtest.h>

// The folders of the shipped assets and of those that the build makes.
extern const char* const assetsFolder;
extern const char* const madeAssetsFolder;
