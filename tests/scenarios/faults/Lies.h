#pragma once

#include "engine/data/Random.h"
#include "server/net/Faults.h"

#include <vector>

// A fault policy under which the server can't be trusted. It changes single values of replies and messages,
// also inside packed data, and loses, repeats and reorders messages:
//
//     Lies lies(seed);
//     game.Server().SetFaultPolicy(std::ref(lies));
class Lies {
public:
    explicit Lies(uint64_t seed) : m_random(seed) {}

    std::optional<server::Fault> operator()(std::string_view where, std::string_view text);

    int oneIn = 8;                 // replies and messages
    std::vector<std::string> told; // what was done, in order, for the report of a failure

private:
    engine::data::Random m_random;
};

// Returns the reply or message with another value in one place.
std::string WithOneLie(const std::string& text, engine::data::Random& random);

// Returns the reply with another value in each chosen place. A place is a path such as "/plr/cBe", in which
// the items of a list share one name, "*".
std::string WithLiesIn(const std::string& reply,
                       const std::function<bool(const std::string& place)>& isChosen,
                       engine::data::Random& random);
