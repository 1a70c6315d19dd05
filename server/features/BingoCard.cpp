/*
 * Deals a bingo card, turns it into JSON and back, and plays hits on it. What lies on the card is
 * kept in sets and maps keyed by tile, which both constructors fill. Hit moves a tile into the
 * marked ones, takes its crate, magnet or bomb away, and calls itself for the tiles that these
 * reach, while the caller's BingoChanges gathers the results. Bingos and the state are worked out
 * from the marked tiles and stars on each request, so no stored count can fall out of step.
 */
#include "server/features/BingoCard.h"

#include <algorithm>
#include <numeric>

namespace server {

namespace {

constexpr int noTile = -1;

// Rows take places 0 to 4, columns 5 to 9, and the two diagonals 10 and 11. The second diagonal is
// 4, 8, 12, 16, 20.
std::vector<std::vector<int>> LinesOfACard()
{
    constexpr int side = BingoCard::side;
    std::vector<std::vector<int>> lines(2 * side + 2);
    for (int i = 0; i < side; ++i) {
        for (int j = 0; j < side; ++j) {
            lines[size_t(i)].push_back(i * side + j);
            lines[size_t(side + i)].push_back(j * side + i);
        }
        lines[2 * side].push_back(i * side + i);
        lines[2 * side + 1].push_back(i * side + side - 1 - i);
    }
    return lines;
}

std::vector<int> ReadTiles(const Json& list)
{
    std::vector<int> tiles;
    for (const Json& tile : list)
        tiles.push_back(tile.Int());
    return tiles;
}

std::set<int> ReadSet(const Json& list)
{
    const std::vector<int> tiles = ReadTiles(list);
    return {tiles.begin(), tiles.end()};
}

Json Write(const std::set<int>& tiles)
{
    // The parentheses matter: with braces this would be a vector of two iterators instead of the
    // tiles between them.
    return std::vector(tiles.begin(), tiles.end());
}

// The first kind reaches the four neighbours, and the second all eight.
std::vector<int> PatternOf(int kind, int tile)
{
    std::vector<int> pattern;
    for (int other = 0; other < BingoCard::tiles; ++other) {
        // Rows and columns are compared apart, so a pattern can't wrap around an edge: tiles 4 and
        // 5 are no neighbours. From tile 0, kind 1 reaches 1 and 5, and other kinds reach 6 as
        // well.
        const int rows = std::abs(other / BingoCard::side - tile / BingoCard::side);
        const int columns = std::abs(other % BingoCard::side - tile % BingoCard::side);
        if (other != tile && (kind == 1 ? rows + columns <= 1 : std::max(rows, columns) <= 1))
            pattern.push_back(other);
    }
    return pattern;
}

}

std::vector<int> NumbersFrom(int first, int count)
{
    std::vector<int> numbers(static_cast<size_t>(count));
    std::iota(numbers.begin(), numbers.end(), first);
    return numbers;
}

// The list must not be empty. The item is copied before the erasure, which invalidates the
// iterator.
int TakeOne(std::vector<int>& items, Random& random)
{
    const auto chosen = items.begin() + random.Next(int(items.size()));
    const int item = *chosen;
    items.erase(chosen);
    return item;
}

BingoCard::BingoCard(const Plan& plan, Random& random) : lines(plan.lines), prize(plan.prize), numbers(tiles)
{
    for (int column = 0; column < side; ++column) {
        // A new list for each column keeps the numbers on a card distinct, which TileWith relies
        // on. Column 2, for example, draws from 31 to 45.
        std::vector<int> left = NumbersFrom(column * numbersInColumn + 1, numbersInColumn);
        for (int row = 0; row < side; ++row)
            numbers[size_t(row * side + column)] = TakeOne(left, random);
    }
    // Everything below draws from this one list, so no tile gets two things. Ice, stars, crates
    // and twice the magnet pairs must therefore add up to at most 25.
    std::vector<int> free = NumbersFrom(0, tiles);
    for (int i = 0; i < plan.blocked; ++i)
        blocked.insert(TakeOne(free, random));
    for (int i = 0; i < plan.magnetPairs; ++i) {
        const int first = TakeOne(free, random);
        const int second = TakeOne(free, random);
        magnets[first] = second;
        magnets[second] = first;
    }
    for (int i = 0; i < plan.stars; ++i)
        stars.insert(TakeOne(free, random));
    for (int i = 0; i < plan.crates; ++i)
        crates[TakeOne(free, random)] = plan.crateGoods[size_t(random.Next(int(plan.crateGoods.Count())))];
}

BingoCard::BingoCard(const Json& saved)
    : lines(saved["nRBs"].Int()),
      prize(saved["gLt"]),
      isCollected(saved["collected"].Bool()),
      numbers(ReadTiles(saved["tTs"])),
      marked(ReadSet(saved["dTs"])),
      blocked(ReadSet(saved["bTs"])),
      stars(ReadSet(saved["sTs"]))
{
    // Guarantees a number for each tile even if the saved list is shorter; the added ones are 0,
    // which no dealt tile has.
    numbers.resize(tiles);
    // Save writes a pair once, from its lower tile, so both directions are restored here.
    for (const Json& pair : saved["mTs"]) {
        const int first = pair["teIdxs"][0].Int();
        const int second = pair["teIdxs"][1].Int();
        magnets[first] = second;
        magnets[second] = first;
    }
    for (const Json& bomb : saved["bmTs"])
        bombs[bomb["tIdx"].Int()] = {bomb["bCId"].Int(), bomb["expTISs"].Long(), ReadTiles(bomb["bPTIdxs"])};
    for (const Json& crate : saved["cTs"])
        crates[crate["tIdx"].Int()] = crate["gLt"];
}

// The client's format serves for the account too. There a bomb's time is the date of its end.
Json BingoCard::Save() const
{
    Json pairs = Json::Array();
    for (const auto& [first, second] : magnets)
        if (first < second)
            pairs.Add(Json::Object({{"teIdxs", std::vector{first, second}}}));
    return Json::Object({{"nRBs", lines},
                         {"gLt", prize},
                         {"collected", isCollected},
                         {"tTs", numbers},
                         {"dTs", Write(marked)},
                         {"bTs", Write(blocked)},
                         {"sTs", Write(stars)},
                         {"mTs", pairs},
                         {"bmTs", Describe(bombs, 0)},
                         {"cTs", Describe(crates)}});
}

Json BingoCard::Describe(int64_t now) const
{
    // Works on a copy, so expired bombs vanish from the answer but stay on the card. The limit
    // matches that of Hit: a bomb whose end equals now is over. The live ones replace those of
    // Save with the seconds left, so an end of 1000 at 940 becomes 60.
    std::map<int, BingoBomb> live = bombs;
    std::erase_if(live, [&](const auto& bomb) { return bomb.second.end <= now; });
    return Save()
        .Remove("collected")
        .Set("tSe", State())
        .Set("nCBs", CountBingos())
        .Set("bmTs", Describe(live, now));
}

Json BingoCard::Describe(const std::map<int, BingoBomb>& bombs, int64_t now)
{
    Json list = Json::Array();
    for (const auto& [tile, bomb] : bombs)
        list.Add(Json::Object(
            {{"tIdx", tile}, {"bPTIdxs", bomb.pattern}, {"expTISs", bomb.end - now}, {"bCId", bomb.kind}}));
    return list;
}

Json BingoCard::Describe(const std::map<int, Json>& crates)
{
    Json list = Json::Array();
    for (const auto& [tile, goods] : crates)
        list.Add(Json::Object({{"tIdx", tile}, {"gLt", goods}}));
    return list;
}

bool BingoCard::HasTile(const Json& index)
{
    // The fallback lies outside the card, so it fails the range check like any other wrong index.
    const int tile = index.Int(noTile);
    return tile >= 0 && tile < tiles;
}

int BingoCard::TileWith(int number) const
{
    const auto found = std::ranges::find(numbers, number);
    return found == numbers.end() ? noTile : int(found - numbers.begin());
}

// A bomb keeps its tile occupied here for as long as it is in the map, even after its end.
std::vector<int> BingoCard::FreeTiles() const
{
    std::vector<int> free;
    for (int tile = 0; tile < tiles; ++tile)
        if (!marked.contains(tile) && !blocked.contains(tile) && !stars.contains(tile) &&
            !magnets.contains(tile) && !bombs.contains(tile) && !crates.contains(tile))
            free.push_back(tile);
    return free;
}

void BingoCard::Hit(int tile, int64_t now, BingoChanges& changes)
{
    if (marked.contains(tile))
        return;
    if (blocked.erase(tile)) {
        changes.melted.push_back(tile);
        return;
    }
    // Marking comes before the recursive calls. Bombs that reach each other would otherwise go on
    // hitting each other without end.
    marked.insert(tile);
    changes.daubed.push_back(tile);
    if (const auto crate = crates.extract(tile))
        for (const Json& entry : crate.mapped())
            changes.prizes.Add(entry);
    // Taken off the card even when its time is over; then it just doesn't explode.
    const auto bomb = bombs.extract(tile);
    if (const auto magnet = magnets.extract(tile)) {
        // The partner's entry goes first, so that the partner, once hit, has no magnet leading
        // back. If the partner is under ice, it only melts and is an ordinary tile from then on.
        magnets.erase(magnet.mapped());
        Hit(magnet.mapped(), now, changes);
    }
    if (bomb && bomb.mapped().end > now) {
        changes.exploded[tile] = bomb.mapped();
        for (const int reached : bomb.mapped().pattern)
            Hit(reached, now, changes);
    }
}

int BingoCard::CountBingos() const
{
    static const auto all = LinesOfACard();
    int bingos = 0;
    // A set, so that a star where two complete lines cross counts once. With row 0 and column 0
    // complete and a star on tile 0, the result is 3.
    std::set<int> inLines;
    for (const auto& line : all) {
        if (!std::ranges::all_of(line, [&](int tile) { return marked.contains(tile); }))
            continue;
        ++bingos;
        inLines.insert(line.begin(), line.end());
    }
    return bingos + int(std::ranges::count_if(stars, [&](int star) { return inLines.contains(star); }));
}

void BingoCard::AddBomb(int tile, int kind, int64_t end)
{
    // Replaces a bomb that is already on the tile. The pattern is fixed now and saved along with
    // the bomb, so loading doesn't work it out again.
    bombs[tile] = {kind, end, PatternOf(kind, tile)};
}

}
