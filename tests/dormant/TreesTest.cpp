/*
 * Checks three ways to walk one small tree, given as a map from a node to its children.
 */
#include "dormant/engine/data/Trees.h"
#include "engine/data/Collections.h"

using namespace engine::data;

TEST(TreesTest, Orders)
{
    const std::map<std::string, std::vector<std::string>> tree{
        {"A", {"B", "C"}}, {"B", {"D", "E"}}, {"D", {"G"}}, {"C", {"F"}}};
    const auto children = [&](const std::string& node) { return GetOrDefault(tree, node); };
    const std::string head = "A";
    EXPECT_EQ(Join(AsDFS(head, children), ""), "ABDGECF");
    EXPECT_EQ(Join(AsBFS(head, children), ""), "ABCDEFG");
    // Siblings come together before their children: B and C, then D and E below B, then G, then F.
    EXPECT_EQ(Join(Descendants(head, children), ""), "BCDEGF");
    EXPECT_EQ(Join(AsBFS(std::string("G"), children), ""), "G");
}
