#include "server/net/HttpServer.h"
#include "server/services/Service.h"
#include "server/services/SlotMachine.h"

#include <algorithm>

namespace server {

namespace {

// The error numbers of this service, which the client shows as texts.
enum class SlotError {
    SessionOver = 401,
    NotAllowed = 800,
    InvalidRequest = 900,
    TooFewCoins = 1001,
    NoMachine = 5001,
    Maintenance = 5002,
    CannotSave = 5003 // the spin has not happened
};

// The slot machines. They stand apart from both backends: requests are not signed, and both machines use the
// same two commands. An answer's member tells them apart.
//
// The record holds the free games ("free"): how many are left, how many were won, and the bet that won them.
// The list "next" decides the symbols of the coming spins, one entry for each.
class Slots : public Service {
public:
    explicit Slots(World& world) : Service(world, "slots")
    {
        for (const Json& machine : m_data["machines"])
            m_machines.emplace_back(machine);
        world.api.AddHandler("/slots/initThreeReelsSlot", [this](const HttpRequest& request) {
            return Answer(request, "init", &Slots::Open);
        });
        world.api.AddHandler("/slots/spinThreeReelsSlot", [this](const HttpRequest& request) {
            return Answer(request, "spin", &Slots::Spin);
        });
    }

private:
    using Command = Json (Slots::*)(Player& player, const SlotMachine& machine, const Json& body);

    HttpReply Answer(const HttpRequest& request, const std::string& name, Command command)
    {
        const Json body = Json::TryParse(request.body);
        const std::string token = request.Header("auth-token");
        const SlotMachine* machine = name == "init" ? FindMachine(body["sMId"].Int()) : MachineOf(token);
        const Json answer = Run(token, machine, command, body);
        const SlotMachine& named = machine ? *machine : m_machines.front();
        return {Json::Object({{name + named.Member(), answer}}).Write()};
    }

    Json Run(const std::string& token, const SlotMachine* machine, Command command, const Json& body)
    {
        if (m_world.isMaintained)
            return Fail(SlotError::Maintenance);
        const auto* session = m_world.players.FindSession(token);
        Player* player = session ? m_world.players.Find(session->player) : nullptr;
        if (!player)
            return Fail(SlotError::SessionOver);
        if (player->device != session->device || player->isBanned || player->IsDeleted())
            return Fail(SlotError::NotAllowed);
        if (!machine)
            return Fail(command == &Slots::Open ? SlotError::InvalidRequest : SlotError::NoMachine);
        m_opened[token] = machine->Id();
        const Player before = *player;
        const Json answer = (this->*command)(*player, *machine, body);
        if (m_world.SaveAccounts() || player->transfers == before.transfers)
            return answer;
        *player = before;
        return Fail(SlotError::CannotSave);
    }

    // The free games of an earlier visit go on.
    Json Open(Player& player, const SlotMachine& machine, const Json&)
    {
        Json answer = Success(
            {{"cBe", player.coins}, {"iTIx", m_data["firstBet"]}, {"bLt", m_data["bets"]}, {"eNr", 0}});
        const Json free = machine.HasFreeGames() ? Record(player)["free"] : Json();
        if (free["left"].Int() > 0)
            answer.Set("fSLt", free["left"]).Set("iTIx", BetIndex(free["bet"].Int()));
        return answer;
    }

    int64_t BetIndex(int bet) const
    {
        const auto amount = [](const Json& each) { return each.Int(); };
        const auto bets = m_data["bets"];
        return std::ranges::distance(bets.begin(), std::ranges::find(bets, bet, amount));
    }

    Json Spin(Player& player, const SlotMachine& machine, const Json& body)
    {
        Json& record = Record(player);
        const bool isFree = machine.HasFreeGames() && record["free"]["left"].Int() > 0;
        const int bet = isFree ? record["free"]["bet"].Int() : body["tBt"].Int();
        if (!isFree && BetIndex(bet) == int64_t(m_data["bets"].Count()))
            return Fail(SlotError::InvalidRequest);
        if (!isFree && !m_world.wallet.Charge(player, Wallet::Coins(bet)))
            return Fail(SlotError::TooFewCoins);

        const SlotMachine::Symbols symbols = NextSymbols(record, machine);
        const SlotMachine::Result result = machine.Judge(symbols, bet);
        if (result.total > 0)
            m_world.wallet.Grant(player, Wallet::Coins(result.total));
        if (machine.HasFreeGames())
            CountFreeGames(record, isFree, result.freeGames, bet);
        const Json free = machine.HasFreeGames() ? record["free"] : Json();
        return Success({{"cBe", player.coins},
                        {"tPt", result.total},
                        {"sRt", symbols},
                        {"lPts", result.points},
                        {"fSLt", free["left"].Int()},
                        {"fSWn", free["won"].Int()},
                        {"eNr", 0}});
    }

    // Free games win no further ones.
    static void CountFreeGames(Json& record, bool isFree, int won, int bet)
    {
        Json free = record["free"];
        if (isFree)
            record.Set("free", free.Set("left", free["left"].Int() - 1));
        else if (won > 0)
            record.Set("free", Json::Object({{"left", won}, {"won", won}, {"bet", bet}}));
        else
            record.Remove("free");
    }

    SlotMachine::Symbols NextSymbols(Json& record, const SlotMachine& machine) const
    {
        if (record["next"].IsEmpty())
            return machine.Draw(m_world.random);
        SlotMachine::Symbols symbols;
        for (const Json& symbol : record["next"][0])
            symbols.push_back(symbol.Text());
        Json rest = Json::Array();
        for (size_t i = 1; i < record["next"].Count(); ++i)
            rest.Add(record["next"][i]);
        record.Set("next", rest);
        return symbols;
    }

    const SlotMachine* FindMachine(int id) const
    {
        const auto found = std::ranges::find(m_machines, id, &SlotMachine::Id);
        return found == m_machines.end() ? nullptr : &*found;
    }
    // A spin does not name its machine: it is the one that this session has opened last.
    const SlotMachine* MachineOf(const std::string& token) const
    {
        const auto opened = m_opened.find(token);
        return opened == m_opened.end() ? nullptr : FindMachine(opened->second);
    }

    static Json Fail(SlotError error) { return Json::Object({{"sts", "F"}, {"eNr", int(error)}}); }

    const Json m_data = ReadData("slots.json");
    std::vector<SlotMachine> m_machines;
    std::map<std::string, int> m_opened; // by session
};

const Registered<Slots> registeredSlots;

}

}
