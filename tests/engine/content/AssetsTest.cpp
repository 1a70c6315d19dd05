/*
 * Checks that an asset is read from the shipped folder first and from the made one only when
 * missing there.
 */
#include "support/TemporaryFolder.h"

#include "engine/content/Assets.h"

#include <fstream>

using namespace engine;

TEST(AssetsTest, WhatTheBuildMakesStandsInForWhatIsNotShipped)
{
    const TemporaryFolder shipped, made;
    const auto write = [](const TemporaryFolder& folder, const char* name, const char* text) {
        std::ofstream(folder.path + "/" + name) << text;
    };
    write(shipped, "both", "shipped");
    write(made, "both", "made");
    write(made, "one", "made");
    content::SetAssetsFolder(shipped.path);
    content::SetMadeAssetsFolder(made.path);
    EXPECT_EQ(content::ReadAsset("both"), "shipped");
    EXPECT_EQ(content::ReadAsset("one"), "made");
    EXPECT_FALSE(content::ReadAsset("none"));
    // Both folders are global settings, so later tests in this process need the usual ones back.
    content::SetAssetsFolder(assetsFolder);
    content::SetMadeAssetsFolder(madeAssetsFolder);
}
