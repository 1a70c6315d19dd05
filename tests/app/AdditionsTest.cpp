// What the server adds to the protocol is declared on both sides, and described for whoever writes another.
#include "foundation/Addition.h"
#include "server/Addition.h"
#include "server/Files.h"

#include <set>
#include <sstream>

namespace {

using foundation::Addition;

// Rebuilds each table row from the declaration and compares whole lines, so a changed purpose or
// order of parts fails as well as a missing row. The order of the rows is free, because both sides
// are sets.
TEST(AdditionsTest, TheDocumentationListsAllOfThem)
{
    std::set<std::string> declared;
    for (const Addition* addition : Addition::All()) {
        std::string row = "| `" + addition->name + "` |";
        // The first part, known by its address, takes no comma before it.
        for (const std::string& part : addition->parts)
            row += (&part == &addition->parts.front() ? " `" : ", `") + part + "`";
        declared.insert(row + " | " + addition->purpose + " |");
    }
    std::set<std::string> listed;
    std::istringstream page(server::ReadFile(std::string(assetsFolder) + "/../docs/servers.md"));
    for (std::string line; std::getline(page, line);)
        if (line.starts_with("| `"))
            listed.insert(line);
    EXPECT_EQ(listed, declared);
}

// Equal sets mean that neither side has a name the other lacks.
TEST(AdditionsTest, TheLocalServerHasAllOfThem)
{
    std::set<std::string> ofClient, ofServer;
    for (const Addition* addition : Addition::All())
        ofClient.insert(addition->name);
    for (const server::Json& name : server::Addition::Names())
        ofServer.insert(name.Text());
    EXPECT_EQ(ofServer, ofClient);
}

}
