/*
 * Turns the lobby's JSON into typed offers that can be looked up by id. The constructor reads the
 * data, hashes it into the edition and passes each table to Add, which parses it with FromJson. A
 * missing id or a duplicate throws, so no lobby is built from such data.
 */
#include "server/match/Rooms.h"

#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "server/Files.h"

#include <algorithm>

namespace server {

namespace {

// An empty list allows every letter.
bool Allows(const Json& letters, char letter)
{
    return letters.IsEmpty() ||
           std::ranges::any_of(letters, [&](const Json& item) { return item.Text() == std::string{letter}; });
}

}

TableOffer TableOffer::FromJson(const Json& json)
{
    // P drops the limit on rounds and R the target of points, while another value keeps both.
    const std::string wonBy = json["wTe"].Text("P");
    TableOffer offer{
        .id = json.Need<int>("tId"),
        .isRummy51 = json["gId"].Text() == "C",
        .variant = json["gVt"].Text("R")[0],
        .subVariant = json["sGVt"].Text("R")[0],
        .minLevel = json["mLl"].Int(1),
        .buyIn = json.Need<int64_t>("bICns"),
        .targetPoints = wonBy == "R" ? 0 : json["tPts"].Int(),
        .rounds = wonBy == "P" ? 0 : json["nRds"].Int(),
        .coinsPerPoint = json["c4Ps"].Long(),
        .cap = json["cap"].Long(),
        .quitPoints = json["pPs"].Int(),
        .json = json,
    };
    for (const Json& star : json["sSTs"])
        offer.stars.push_back({star.Need<int>("td"), star.Need<double>("mr")});
    if (offer.targetPoints <= 0 && offer.rounds <= 0)
        throw engine::Error("Nothing ends a match at table " + std::to_string(offer.id));
    return offer;
}

int TableOffer::StarsFor(int gap) const
{
    // With thresholds of 10, 20 and 30, a gap of 25 passes two and gives three stars. A gap of 40
    // passes all three and is held to three.
    const auto passed = std::ranges::count_if(stars, [=](const Star& each) { return gap >= each.threshold; });
    return int(std::min(size_t(passed) + 1, stars.size()));
}

bool TableOffer::Accepts(const Json& voucher) const
{
    return voucher["vae"].Long() == buyIn && Allows(voucher["gVt"], variant) &&
           Allows(voucher["gSVt"], subVariant);
}

// The edition is computed from the lobby, so m_lobby must stay declared before it.
Rooms::Rooms()
    : m_lobby(ReadData("rooms.json")), m_edition(engine::data::ToHex(engine::data::Sha1(m_lobby.Write())))
{
    for (const Json& room : m_lobby["rms"])
        for (const Json& page : room["tbs"])
            for (const Json& table : page["tes"])
                Add(table);
}

const TableOffer* Rooms::Find(int id) const
{
    const auto found = m_tables.find(id);
    return found == m_tables.end() ? nullptr : &found->second;
}

void Rooms::Add(const Json& table)
{
    const TableOffer offer = TableOffer::FromJson(table);
    // An existing entry is left as it was. Pointers from Find stay valid, since a map doesn't move
    // its elements.
    if (!m_tables.emplace(offer.id, offer).second)
        throw engine::Error("Two tables have the id " + std::to_string(offer.id));
}

}
