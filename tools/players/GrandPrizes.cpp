/*
 * Names the features whose grand prize doesn't stand out, each after a space, or returns an empty
 * string if there are none. To stand out, the prize needs a coin amount at least six times the
 * largest of the feature's other prizes, and an item or deck that occurs just once in all data
 * files. Both checks search the JSON for goods at any depth.
 */
#include "tools/players/GrandPrizes.h"

#include "server/Files.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>

namespace server {

namespace {

void ForEachGood(const Json& data, const std::function<void(const Json& good)>& visit)
{
    if (data["gTe"])
        visit(data);
    for (const Json& entry : data)
        ForEachGood(entry, visit);
    // Goes on inside a good as well, so goods nested in it are visited too.
    for (const auto& [key, value] : data.Members())
        ForEachGood(value, visit);
}

// Takes the largest single amount, not the sum: two goods of 500 coins give 500. Without coins the
// result is 0.
int64_t MostCoinsIn(const Json& data)
{
    int64_t most = 0;
    ForEachGood(data, [&](const Json& good) {
        most = std::max(most, good["gTe"].Text() == "C" ? good["quy"].Long() : 0);
    });
    return most;
}

// Returns whether the goods hold an avatar item or a card deck that nothing else brings.
bool HasSomethingOfItsOwn(const Json& goods)
{
    // Counted once, at the first call, over all data files. The key joins type and id, so an item
    // and a deck with equal ids stay apart.
    static const std::map<std::string, int> places = [] {
        std::map<std::string, int> found;
        for (const auto& file : std::filesystem::recursive_directory_iterator(ServerFolder() + "/data"))
            if (file.path().extension() == ".json")
                ForEachGood(Json::Parse(ReadFile(file.path().string())),
                            [&](const Json& good) { ++found[good["gTe"].Text() + good["id"].Write()]; });
        return found;
    }();
    bool hasOwn = false;
    ForEachGood(goods, [&](const Json& good) {
        const std::string type = good["gTe"].Text();
        // A count of 1 is the grand prize's own entry. The goods must come from the data files, as
        // at() throws for an unknown key.
        hasOwn |= (type == "I" || type == "CD") && places.at(type + good["id"].Write()) == 1;
    });
    return hasOwn;
}

}

std::string OrdinaryGrandPrizes()
{
    std::string ordinary;
    const auto check = [&](const std::string& feature, const Json& grand, int64_t otherCoins) {
        // If the other prizes reach 1000 coins, the grand prize needs 6000. It fails if either
        // condition is missed.
        if (MostCoinsIn(grand) < 6 * otherCoins || !HasSomethingOfItsOwn(grand))
            ordinary += " " + feature;
    };
    const std::pair<const char*, const char*> games[] = {
        {"picker", "grandPrize"}, {"monopoly", "grandPrize"}, {"bingo", "jackpot"}};
    for (const auto& [feature, key] : games) {
        Json data = ReadData(std::string(feature) + ".json");
        // Read before Remove takes the prize out of the data, so that the remainder can be
        // searched alone.
        const Json grand = data[key];
        check(feature, grand, MostCoinsIn(data.Remove(key)));
    }

    const Json albums = ReadData("albums.json");
    int64_t ofSets = MostCoinsIn(albums["gift"]);
    // The sets hold bare numbers instead of goods, which MostCoinsIn would not find.
    for (const Json& coins : albums["prizes"]["sets"])
        ofSets = std::max(ofSets, coins.Long());
    check("albums", albums["prizes"]["album"], ofSets);

    // The last two steps of the road pay the coins and the item.
    Json end = Json::Array(), way = Json::Array();
    const Json steps = ReadData("battlePass.json")["steps"];
    // Of 30 steps, those at index 28 and 29 go to the end. Adding 2 to the index avoids a
    // subtraction that could fall below zero on a short road.
    for (size_t i = 0; i < steps.Count(); ++i)
        (i + 2 < steps.Count() ? way : end).Add(steps[i]["free"]);
    check("battlePass", end, MostCoinsIn(way));
    return ordinary;
}

}
