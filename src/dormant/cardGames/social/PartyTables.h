#pragma once

namespace cardGames {

// Lets marketing open the tables for parties, in a game that has private tables among friends.
class PartyTables : public Owner {
public:
    PartyTables();
};

}
