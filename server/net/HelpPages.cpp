/*
 * Builds small HTML pages from a title and paragraphs in JSON. HelpPageAt loads the pages at its
 * first call and keeps them, so later changes of the data files don't show. DescribePacks composes
 * one of them from the album data, with ChancesUpTo for the list of percentages.
 */
#include "server/net/HelpPages.h"

#include "server/Files.h"

namespace server {

namespace {

constexpr int starsWithAces = 5; // Only the best card of such a pack can be an ace.

// Lists the chances of a card with up to so many stars: "1★ 57%, 2★ 43%". The offers of packs have the same.
std::string ChancesUpTo(int highest, const Json& weights)
{
    // The weights are shared out among the allowed stars only: 4 and 3 give 400 / 7 and 300 / 7,
    // rounded to 57 and 43. Each is rounded by itself, so three equal weights show 33% each, 99%
    // together.
    double sum = 0;
    for (int stars = 1; stars <= highest; ++stars)
        sum += weights[std::to_string(stars)].Double();
    std::string text;
    for (int stars = 1; stars <= highest; ++stars)
        text += (stars > 1 ? ", " : "") + std::to_string(stars) + "★ " +
                std::to_string(std::lround(weights[std::to_string(stars)].Double() * 100 / sum)) + '%';
    return text;
}

// Packs are sold, so their buyers can read the chances here.
Json DescribePacks()
{
    const Json albums = ReadData("albums.json");
    const auto percent = [&](const char* chance) { return albums[chance].Text() + '%'; };
    Json paragraphs = Json::Array();
    paragraphs.Add("A card pack names the stars of its best card. These are the chances of its other cards, "
                   "rounded to whole percent.");
    // The key is the number of stars of the best card, and the value is the number of cards.
    for (const auto& [key, cards] : albums["cardsInPack"].Members()) {
        const int stars = std::stoi(key);
        const std::string ace =
            stars == starsWithAces ? ", or in " + percent("percentOfAces") + " of the packs an ace" : "";
        paragraphs.Add("<b>" + cards.Text() + " cards, one with " + key + "★" + ace +
                       ".</b> The others: " + ChancesUpTo(stars, albums["chancesOfRarity"]) + '.');
    }
    paragraphs.Add(
        "A card can be one that you have already, and then turns into stars for the gift box. For " +
        percent("percentOfMissingCards") +
        " of the cards, the game chooses among those that you still miss with that number of stars, "
        "if there are any. For all others, each card with that number has the same chance.");
    return Json::Object({{"title", "What is in a card pack"}, {"paragraphs", paragraphs}});
}

}

HttpReply HelpPageAt(const std::string& path)
{
    static const Json pages = ReadData("pages.json").Set("/help/packs", DescribePacks());
    const Json& page = pages[path];
    if (!page)
        return {"", 404};
    const std::string title = page["title"].Text();
    // Texts go in unescaped, because paragraphs may hold markup, as those of DescribePacks do.
    std::string html = "<!DOCTYPE html><title>" + title + "</title><h1>" + title + "</h1>";
    for (const Json& paragraph : page["paragraphs"])
        html += "<p>" + paragraph.Text() + "</p>";
    return {html, 200, "text/html; charset=utf-8"};
}

}
