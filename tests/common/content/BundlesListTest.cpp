/*
 * Checks how the server's list is merged over the shipped one, where an entry counts only if its
 * version is higher.
 */
#include "common/content/BundlesList.h"

using common::BundlesList;
using engine::data::Json;

TEST(BundlesListTest, TheServerRaisesVersionsAndNeverLowersThem)
{
    BundlesList bundles;
    bundles.AddShipped(Json::Parse(R"([
        {"id": "album_1", "version": "9", "imageVersion": "1"},
        {"id": "album_2", "version": "4", "imageVersion": "1"},
        {"id": "album_3", "version": "4", "imageVersion": "1"}])"));
    // Versions are compared as numbers, since "10" as text would come before "9". For album_2 the
    // version is equal, so its new imageVersion is ignored too.
    bundles.Merge(Json::Parse(R"([
        {"id": "album_1", "version": "10", "imageVersion": "2", "action": "replace"},
        {"id": "album_2", "version": "4", "imageVersion": "2", "action": "add"},
        {"id": "album_3", "version": "soon", "imageVersion": "2", "action": "add"},
        {"id": "album_4", "version": "1", "imageVersion": "3", "action": "add"}])"));

    // The word "shipped" marks a bundle that is still local; album_1 loses it once the server's
    // version has replaced it.
    const auto tell = [&](const char* id) {
        const auto* bundle = bundles.Find(id);
        return !bundle ? "none"
                       : bundle->version + " " + bundle->imageVersion + (bundle->local ? " shipped" : "");
    };
    EXPECT_EQ(tell("album_1"), "10 2");
    EXPECT_EQ(tell("album_2"), "4 1 shipped");
    EXPECT_EQ(tell("album_3"), "4 1 shipped") << "an entry that makes no sense ends only itself";
    EXPECT_EQ(tell("album_4"), "1 3");
    EXPECT_EQ(tell("album_5"), "none");
}
