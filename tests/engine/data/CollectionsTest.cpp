/*
 * Pins both sides of the list and map helpers: a lookup of something absent falls back to a
 * default, while Next and Pop throw.
 */
#include "engine/data/Collections.h"
#include "support/ErrorText.h"

using namespace engine::data;

TEST(CollectionsTest, WhatIsNotThereReadsAsTheDefault)
{
    const std::vector<int> list{5, 6};
    EXPECT_EQ(GetOrDefault(list, 1), 6);
    EXPECT_EQ(GetOrDefault(list, 2), 0);
    EXPECT_EQ(GetOrDefault(list, -1, 9), 9);
    const std::map<std::string, std::string> map{{"a", "x"}};
    EXPECT_EQ(GetOrDefault(map, "a"), "x");
    EXPECT_EQ(GetOrDefault(map, "b", "y"), "y");
}

TEST(CollectionsTest, NextAndPop)
{
    std::vector<std::string> list{"a", "b", "c"};
    EXPECT_EQ(Next(list, "a", false), "b");
    EXPECT_EQ(Next(list, "c", true), "a");
    // Without wrapping round, the last element is its own successor.
    EXPECT_EQ(Next(list, "c", false), "c");
    EXPECT_EQ(ErrorText([&] { Next(list, "x", true); }), "current:x is not a part of list:a,b,c");
    EXPECT_EQ(Pop(list, 1), "b");
    EXPECT_EQ(Join(list, "--"), "a--c");
    // One element is already gone, so index 2 now lies past the end.
    EXPECT_NE(ErrorText([&] { Pop(list, 2); }), "");
}
