// A few evenings of the players whose weeks tools/economy shows.
#include "server/Files.h"
#include "server/net/HelpPages.h"
#include "support/Prizes.h"
#include "tools/players/GemSale.h"
#include "tools/players/GrandPrizes.h"
#include "tools/players/MoneySales.h"
#include "tools/players/TypicalPlayer.h"

#include <regex>

namespace server {

namespace {

// The first number is midnight UTC, 20,836 whole days after the start of 1970, so the sum is noon.
constexpr int64_t noon = 1'800'230'400 + 12 * 3600; // a Monday

std::string WithCommas(int64_t number)
{
    std::string text = std::to_string(number);
    // Commas go in from the right, so the places still to come keep their index: 1234567 gets one
    // at 4, then one at 1. Three digits or fewer get none. A minus sign would count as a digit, so
    // the number must not be negative.
    for (size_t i = text.size(); i > 3; i -= 3)
        text.insert(i - 3, ",");
    return text;
}

}

// Spending the gems throws an error if they come back without end.
TEST(EconomyTest, GemsBringFewerCoinsThanTheStoreSellsForTheSamePrice)
{
    constexpr int evenings = 6;
    // The same index picks a gem package and a coin package, so the comparison needs both pages to
    // have the same price there.
    constexpr size_t package = 2; // $4.99
    const Json store = ReadData("store.json");
    const int64_t gems = store["iZMp"]["gems"]["dCt"]["cot"][package]["gLt"][0]["quy"].Long();
    const int64_t coins = CoinsIn(store["bPe"]["pks"][package]["gLt"]);
    for (const GemSale& sale : GemSale::All()) {
        int64_t won = 0;
        for (int seed = 1; seed <= evenings; ++seed)
            won += sale.CoinsFor(gems, uint64_t(seed));
        // The mean over the seeds is compared, so a single lucky evening may bring more than the
        // store does.
        EXPECT_LT(won / evenings, coins) << sale.Name();
    }
}

TEST(EconomyTest, NothingPaysTwiceWithoutAMatch)
{
    for (const int daysLater : {0, 2, 4, 9}) {
        TypicalPlayer player({.level = 20}, noon + daysLater * day, 7);
        // The first visit takes whatever is due by then. The second comes at the same moment and
        // must add nothing.
        player.Visit();
        const int64_t wealth = player.Wealth();
        const int64_t gems = player.Account().gems;
        player.Visit();
        EXPECT_EQ(player.Wealth(), wealth);
        // A visit may spend gems, but not gain them.
        EXPECT_LE(player.Account().gems, gems);
    }
}

TEST(EconomyTest, EachGrandPrizeIsGrand)
{
    // The helper returns a text, so a failure prints what it found, and an empty one means that it
    // found nothing.
    EXPECT_EQ(OrdinaryGrandPrizes(), "");
}

TEST(EconomyTest, NothingIsSoldForMoreThanItIsWorthInTheStore)
{
    EXPECT_EQ(PoorSales(), "");
}

// "20% more" compares what a dollar buys with the store's smallest package, where that is in sight. Any other
// offer compares with what the store gives for the same price.
TEST(EconomyTest, NoPackagePromisesMoreThanItHolds)
{
    const auto amountOf = [](const Json& package, const std::string& type) {
        // Coins may stand in a field of the package and among its goods, and both count. Gems are
        // counted among the goods alone.
        int64_t amount = type == "C" ? package["gds"].Long() : 0;
        for (const Json& good : package["gLt"])
            amount += good["gTe"].Text() == type ? good["quy"].Long() : 0;
        return amount;
    };
    // Prices such as 4.99 have no exact double, so the product is rounded rather than cut off,
    // which could lose a cent.
    const auto centsOf = [](const Json& package) { return std::llround(package["cot"].Double() * 100); };
    const Json store = ReadData("store.json");
    const auto expectTrue = [&](const Json& package, const Json& offer, bool isInStore) {
        const std::string type = amountOf(package, "C") > 0 ? "C" : "G";
        const Json& page = type == "C" ? store["bPe"]["pks"] : store["iZMp"]["gems"]["dCt"]["cot"];
        const auto isSmallest = [&](const Json& each) {
            return centsOf(each) == centsOf(page[0]) && amountOf(each, type) == amountOf(page[0], type);
        };
        int64_t cents = centsOf(package);
        double usual = 0;
        // The else branch spends the same money from the last package of the page to the first,
        // each as often as it fits. With prices of 100 and 500 cents, 700 cents buy one large and
        // two small ones. This needs a page sorted by rising price, and prices above zero, or the
        // inner loop would not end. A rest below the smallest price counts for nothing.
        if (isInStore || std::ranges::any_of(offer, isSmallest))
            usual = double(amountOf(page[0], type) * cents) / double(centsOf(page[0]));
        else
            for (size_t i = page.Count(); i-- > 0;)
                for (; centsOf(page[i]) <= cents; cents -= centsOf(page[i]))
                    usual += double(amountOf(page[i], type));
        // 1,200 against a usual 1,000 gives 20. The cast below cuts the fraction off, so a gain of
        // 20.9 has to be announced as 20, not as 21.
        const double more = double(amountOf(package, type)) * 100 / usual - 100;
        EXPECT_EQ(package["pMe"].Long(), int64_t(more)) << package.Write();
        // The smallest package is the measure itself and gains 0, so it is let off.
        EXPECT_TRUE(more >= 1 || isSmallest(package)) << "Without a gain, there is nothing to tell.";
    };
    // The type is written out because a lambda can't call itself by a name declared with auto. An
    // entry's siblings go along as the offer, so that expectTrue can look for the smallest package
    // among them.
    const std::function<void(const Json&, bool)> check = [&](const Json& data, bool isInStore) {
        for (const Json& entry : data) {
            if (entry["pMe"])
                expectTrue(entry, data, isInStore);
            check(entry, isInStore);
        }
        // Once the walk is inside a part of the store, whatever lies deeper counts as store too.
        for (const auto& [key, value] : data.Members())
            check(value, isInStore || data["lon"].Text() == "SB");
    };
    check(store, true);
    const Campaigns campaigns;
    for (const auto& [name, campaign] : campaigns.All())
        check(campaign, false);
}

// Who pays for packs can read the chances beside the price, and in the help.
TEST(EconomyTest, PacksForSaleTellTheirChances)
{
    const Json albums = ReadData("albums.json");
    const std::string help = HelpPageAt("/help/packs").body;
    const std::pair<const char*, const char*> offers[] = {
        {"album-packs", "Offers/album-packs.bundle/AlbumPacks.xml"},
        {"album-shelf", "Banners/album-packs.bundle/AlbumPack.xml"},
    };
    for (const auto& [campaign, file] : offers) {
        std::string view = ReadFile(ServerFolder() + "/content/" + file);
        // The view's markup is turned into the plain characters that the expected text uses.
        view = std::regex_replace(view, std::regex("&lt;sprite=star>"), "★");
        view = std::regex_replace(view, std::regex("&#10;"), " ");
        const Json zones = ReadData("campaigns/" + std::string(campaign) + ".json")["zones"];
        for (const Json& entry : zones[campaign]["dCt"]["cot"]) {
            // The best rarity limits the pack, so the chances up to it are scaled to make 100%.
            // With weights of 60, 30 and 10 and a best of 2, the sum is 90 and the text reads "1★
            // 67%, 2★ 33%".
            const int best = entry["gLt"][0]["cMRy"].Int();
            double sum = 0;
            for (int stars = 1; stars <= best; ++stars)
                sum += albums["chancesOfRarity"][std::to_string(stars)].Double();
            std::string chances;
            for (int stars = 1; stars <= best; ++stars) {
                const double chance = albums["chancesOfRarity"][std::to_string(stars)].Double() / sum;
                chances += (stars > 1 ? ", " : "") + std::to_string(stars) + "★ " +
                           std::to_string(std::lround(chance * 100)) + '%';
            }
            // The colon before and the quote or full stop behind make the whole list match, so a
            // text that lists further rarities doesn't pass.
            EXPECT_NE(view.find(": " + chances + '"'), view.npos) << chances;
            EXPECT_NE(help.find(": " + chances + '.'), help.npos) << chances;
            const std::string aces = albums["percentOfAces"].Text() + '%';
            if (best == 5)
                EXPECT_NE(view.find("ace in " + aces), view.npos);
        }
    }
}

// Who buys an item early is told so. The level then pays its price in coins.
TEST(EconomyTest, TheTailorSaysWhichLevelBringsAnItemFree)
{
    const std::string view = ReadFile(ServerFolder() + "/content/Offers/tailor.bundle/Tailor.xml");
    const Json levels = ReadData("levels.json")["extraGoods"];
    // This is the place of the last caption found. Searching on from there demands the captions in
    // the order of the entries, with one for each match.
    size_t at = 0;
    for (const Json& entry : ReadData("campaigns/tailor.json")["zones"]["tailor"]["dCt"]["cot"])
        for (const auto& [level, goods] : levels.Members())
            if (goods[0]["gTe"].Text() == "I" && goods[0]["id"].Int() == entry["gLt"][0]["id"].Int()) {
                at = view.find("Free at level ", at + 1);
                ASSERT_NE(at, std::string::npos);
                // The closing quote keeps level 1 from matching a caption for level 12.
                EXPECT_TRUE(view.substr(at).starts_with("Free at level " + level + '"')) << entry.Write();
            }
}

// Nobody has to play a variant, or to risk more coins, for the sake of a voucher.
TEST(EconomyTest, EachVoucherPaysAnOrdinaryTable)
{
    const Rooms rooms;
    const std::function<void(const Json&)> check = [&](const Json& data) {
        // A table qualifies if its buy-in is exactly the voucher's value and none of the special
        // rules apply; a cheaper or dearer one doesn't help.
        const auto takesIt = [&](const auto& entry) {
            const TableOffer& table = entry.second;
            return table.buyIn == data["vae"].Long() && !table.isRummy51 && table.variant == 'R' &&
                   table.coinsPerPoint == 0 && !table.HasStars();
        };
        if (data["gTe"].Text() == "V")
            EXPECT_TRUE(std::ranges::any_of(rooms.Tables(), takesIt)) << data["vae"].Long();
        // Vouchers may lie at any depth, so both the elements and the members of a node are
        // walked.
        for (const Json& entry : data)
            check(entry);
        for (const auto& [key, value] : data.Members())
            check(value);
    };
    // The iterator does not enter subfolders, so the campaigns are checked on their own below.
    for (const auto& file : std::filesystem::directory_iterator(ServerFolder() + "/data"))
        if (file.path().extension() == ".json")
            check(ReadData(file.path().filename()));
    const Campaigns campaigns;
    for (const auto& [name, campaign] : campaigns.All())
        check(campaign);
}

// The album promises the most coins and the goods of the last gift together.
TEST(EconomyTest, TheLastGiftOfEachLevelHasTheMostCoins)
{
    for (const Json& level : ReadData("albums.json")["gift"]["levels"]) {
        // Equal amounts pass: the last gift just must not be beaten by an earlier one.
        const Json& gifts = level["prizes"];
        for (const Json& gift : gifts)
            EXPECT_LE(CoinsIn(gift), CoinsIn(gifts[gifts.Count() - 1])) << level.Write();
    }
}

// The bundle has fixed captions.
TEST(EconomyTest, TheVouchersForGemsAreThoseOfTheirCaptions)
{
    const std::string view = ReadFile(ServerFolder() + "/content/Offers/gem-swap.bundle/GemSwap.xml");
    for (const Json& entry : ReadData("campaigns/gem-swap.json")["zones"]["gem-swap"]["dCt"]["cot"]) {
        const Json& vouchers = entry["gLt"][0];
        // The caption spells this number out, so it can't follow a change in the data.
        EXPECT_EQ(vouchers["quy"].Int(), 5);
        EXPECT_EQ(vouchers["tLt"].Long(), 7 * day); // "Vouchers last for seven days."
        // A value of 5000 is looked for as "Five seats at 5,000".
        EXPECT_NE(view.find("Five seats at " + WithCommas(vouchers["vae"].Long())), std::string::npos);
    }
}

// These texts name a number that is fixed in their view.
TEST(EconomyTest, FixedNumbersInTextsAreThoseOfTheData)
{
    const Json missions = ReadData("missions.json")["missions"];
    const auto contentOf = [](const std::string& campaign, const std::string& zone) {
        return ReadData("campaigns/" + campaign + ".json")["zones"][zone]["dCt"]["cot"][0];
    };
    // The last entry is compared with the upper number of "1 to 5 times", so the list has to end
    // with its highest.
    const Json spins = contentOf("lucky-wheel", "lucky-wheel")["gSLt"];
    const struct {
        std::string file;
        std::string text;
        double expected;
        double inData;
    } texts[] = {
        {"server/content/MiniGame/narrator.json", "Twelve stages", 12,
         ReadData("miniGame.json")["stages"].Double()},
        {"server/content/Offers/climb-ticket.bundle/ClimbTicket.xml", "Two tickets", 2,
         contentOf("climb-ticket", "climb-ticket")["gLt"][0]["quy"].Double()},
        {"server/content/Offers/raffle.bundle/Raffle.xml", "the three prizes", 3,
         double(contentOf("raffle", "raffle")["gSLt"].Count())},
        {"server/content/Offers/wheel.bundle/Wheel.xml", "1 to 5 times", 5,
         spins[spins.Count() - 1][0]["far"].Double()},
        {"server/content/Offers/ramble.bundle/Ramble.xml", "Three stages", 3,
         double(missions["ramble"]["plans"][0]["challenges"].Count())},
    };
    // Both checks are needed: the first fails if the wording changes, the second if the data does.
    // Whoever changes one side has to change the text, the data and this table together.
    for (const auto& [file, text, expected, inData] : texts) {
        EXPECT_NE(ReadFile(ServerFolder() + "/../" + file).find(text), std::string::npos) << file;
        EXPECT_EQ(inData, expected) << file;
    }
}

TEST(EconomyTest, TheSlotsPayWhatTheirTablesSay)
{
    for (const Json& machine : ReadData("slots.json")["machines"]) {
        const bool hasThreeReels = machine["member"].Text() == "ThreeReelsSlot";
        const std::string view = ReadFile(ServerFolder() + "/../assets/views/slots/" +
                                          (hasThreeReels ? "ThreeReels" : "FiveReels") + "/GamePrefab.xml");
        for (const Json& symbol : machine["symbols"]) {
            // The text is built as it stands in the raw XML, with line breaks still escaped. On
            // five reels the count starts at 3, so pays of 5 and 20 give "3x  5", an escaped break
            // and "4x  20". On three reels a pay is written as "x " and the number.
            std::string pays;
            for (size_t i = 0; i < symbol["pays"].Count(); ++i)
                pays += (hasThreeReels ? "x " : (i > 0 ? "&#10;" : "") + std::to_string(i + 3) + "x  ") +
                        symbol["pays"][i].Write();
            // No closing quote is included, so the caption may go on after the pays.
            EXPECT_NE(
                view.find("name=\"" + symbol["code"].Text() + "\"><change node=\"Pays\" text=\"" + pays),
                std::string::npos)
                << pays;
        }
    }
}

}
