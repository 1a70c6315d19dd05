#include "server/services/SlotMachine.h"

#include <algorithm>

namespace server {

namespace {

constexpr size_t rows = 3;
constexpr size_t shortestWin = 3;

template <class Table, class Weight>
const std::string& Choose(const Table& table, Random& random, Weight weightOf)
{
    int sum = 0;
    for (const auto& [key, value] : table)
        sum += weightOf(value);
    int left = random.Next(sum);
    auto chosen = table.begin();
    while ((left -= weightOf(chosen->second)) >= 0)
        ++chosen;
    return chosen->first;
}

}

SlotMachine::SlotMachine(const Json& data)
    : m_id(data["id"].Int()),
      m_member(data["member"].Text()),
      m_shares(data["shares"].Int(1)),
      m_wild(data["wild"].Text()),
      m_freeGames(data["freeGames"])
{
    for (const Json& line : data["lines"])
        m_lines.push_back(line.Text());
    for (const auto& [stop, weight] : data["stops"].Members())
        m_stops[stop] = weight.Int();
    for (const Json& symbol : data["symbols"]) {
        Symbol& added = m_symbols[symbol["code"].Text()];
        added.weight = symbol["weight"].Int();
        for (const Json& pay : symbol["pays"])
            added.pays.push_back(pay.Int());
    }
}

SlotMachine::Symbols SlotMachine::Draw(Random& random) const
{
    std::string stops;
    if (!m_stops.empty())
        stops = Choose(m_stops, random, [](int weight) { return weight; });
    Symbols symbols;
    for (size_t reel = 0; reel < m_lines.front().size(); ++reel)
        for (size_t row = 0; row < rows; ++row) {
            const bool isBetween = !stops.empty() && (stops[reel] == '1') != (row == 1);
            symbols.push_back(isBetween ? noSymbol : DrawSymbol(random));
        }
    return symbols;
}

std::string SlotMachine::DrawSymbol(Random& random) const
{
    return Choose(m_symbols, random, [](const Symbol& symbol) { return symbol.weight; });
}

SlotMachine::Result SlotMachine::Judge(const Symbols& symbols, int bet) const
{
    Result result;
    for (const std::string& line : m_lines) {
        const int points = bet * PayOf(line, symbols) / m_shares;
        result.points.push_back(points);
        result.total += points;
    }
    if (m_freeGames &&
        std::ranges::count(symbols, m_freeGames["symbol"].Text()) >= m_freeGames["needed"].Int())
        result.freeGames = m_freeGames["games"].Int();
    return result;
}

int SlotMachine::PayOf(const std::string& line, const Symbols& symbols) const
{
    Symbols reached;
    for (size_t reel = 0; reel < line.size(); ++reel)
        reached.push_back(symbols.at(reel * rows + size_t(line[reel] - '0')));
    // A line that begins with wild symbols may pay more for those alone.
    const auto other = std::ranges::find_if(reached, [this](const auto& each) { return each != m_wild; });
    return std::max(PayOfRun(m_wild, reached), other == reached.end() ? 0 : PayOfRun(*other, reached));
}

int SlotMachine::PayOfRun(const std::string& symbol, const Symbols& reached) const
{
    const auto end = std::ranges::find_if(
        reached, [&](const std::string& each) { return each != symbol && each != m_wild; });
    const auto length = size_t(end - reached.begin());
    const auto found = m_symbols.find(symbol);
    if (found == m_symbols.end() || length < shortestWin || length - shortestWin >= found->second.pays.size())
        return 0;
    return found->second.pays[length - shortestWin];
}

}
