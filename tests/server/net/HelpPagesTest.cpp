/*
 * Follows the links of the help page and checks that they lead somewhere and that the rules of
 * both games are linked once each.
 */
#include "server/net/HelpPages.h"

#include <algorithm>
#include <regex>

namespace server {

TEST(HelpPages, HaveTheRulesOfBothGamesAndNoDeadLink)
{
    const std::string help = HelpPageAt("/help").body;
    // Group 1 is the address and group 2 the title.
    const std::regex link("<a href='([^']+)'>([^<]+)</a>");
    std::vector<std::string> titles;
    for (std::sregex_iterator each(help.begin(), help.end(), link), end; each != end; ++each) {
        EXPECT_EQ(HelpPageAt((*each)[1]).status, 200) << (*each)[1];
        titles.push_back((*each)[2]);
    }
    EXPECT_EQ(std::ranges::count(titles, "The rules of gin rummy"), 1);
    EXPECT_EQ(std::ranges::count(titles, "The rules of Rummy 51"), 1);
}

}
