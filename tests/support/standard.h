// The precompiled header of the tests.
#pragma once

#include "common/base/Prelude.h"

#include <gtest/gtest.h>

// The folders of the shipped assets and of those that the build makes.
extern const char* const AssetsFolder;
extern const char* const MadeAssetsFolder;
