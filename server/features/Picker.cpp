#include "server/features/MatchItems.h"
#include "server/features/Seasons.h"
#include "server/rules/Gin.h"
#include "server/services/Service.h"

#include <algorithm>
#include <optional>

namespace server {

namespace {

constexpr int eventStockDraw = 16; // the client's number for a draw that brings items

// The client's letters for the state of a tier or of the whole season.
namespace award {
constexpr const char* Open = "I";
constexpr const char* Won = "C"; // waits for its collection
constexpr const char* Paid = "A";
constexpr const char* PaidAndOn = "L"; // the season's, while further boards follow
}

// The marks in a box that holds no goods. Each gem has the number of its tub, from 30.
enum Found { Cup = 35, Adder = 36, Nothing = 37 };

Json Mark(int id)
{
    return Json::Object({{"gTe", "BF"}, {"id", id}, {"quy", 1}});
}

bool IsGem(const Json& content)
{
    return content["gTe"].Text() == "BF" && content["id"].Int() < Cup;
}

std::vector<int> ToNumbers(const Json& list)
{
    std::vector<int> numbers;
    for (const Json& number : list)
        numbers.push_back(number.Int());
    return numbers;
}

Json Hammers(int64_t quantity)
{
    return Json::Array().Add(Json::Object({{"gTe", "PR"}, {"id", 0}, {"quy", quantity}}));
}

// An old mine with boards of boxes. A hammer breaks a box, and several at once multiply what it holds. The
// cup among the boxes wins the tier's prize and leads to the next board. Gems fill tubs, and a full tub pays
// and is empty again. After the last tier comes the grand prize, and then boards like the last one. Draws at
// the card tables bring hammers.
//
// The record holds the "tier" from 1 with its "state", the state of the "grand" prize, the "boxes" with the
// numbers of their faces, or 0 for a broken one, the "contents" that are left in the order in which the
// player finds them, the "gems" in each tub, and the "items" towards the next hammers.
class PickerMine : public Service {
public:
    explicit PickerMine(World& world) : Service(world, "picker")
    {
        AddCommand("getActivePlans", &PickerMine::DescribePlan);
        AddCommand("getUserPlanProgress", &PickerMine::DescribeProgress);
        AddCommand("getInGameConfigurations",
                   [this](Mine& mine, const Json&) { return m_items.Describe(mine.season.id); });
        AddCommand("openBox", &PickerMine::Break);
        AddCommand("collectPrize", &PickerMine::Collect);

        AddCheat("purgeUserPlan", [](Mine& mine, const Json&) { mine.record = Json(); });
        AddCheat("setPickersBalance", [this](Mine& mine, const Json& body) {
            SetHammers(mine.player, std::clamp(body["quy"].Int(), 0, 100'000));
        });
        AddCheat("fillupInGameItemsBar",
                 [this](Mine& mine, const Json&) { mine.record.Set("items", m_items.ForAward()); });
        AddCheat("setMiniJackpotItems", [this](Mine& mine, const Json& body) {
            const size_t tub = FindTub(body["mjTe"].Int());
            if (tub < m_data["tubs"].Count())
                SetGems(mine, tub, std::clamp(body["quy"].Int(), 0, m_data["tubs"][tub]["size"].Int() - 1));
        });
        AddCheat("setTier", [this](Mine& mine, const Json& body) {
            StartTier(mine, std::clamp(body["tOId"].Int(), 1, LastTier()));
        });
    }

    void ReadLogin(Player& player, const Json&) override { Enter(player); }

    // Offers may leave out the id of the hammers.
    bool TakeGoods(Player& player, const Json& entry, Json& granted) override
    {
        if (entry["gTe"].Text() != "PR")
            return false;
        granted.Add(world.wallet.Keep(player, Json(entry).Set("id", 0)));
        return true;
    }

    // --- matches

    void OnTableShown(const SeatedPlayer& who) override
    {
        std::optional<Mine> mine = Enter(who.player);
        if (!mine || !m_items.FindTable(who.Table()))
            return;
        m_items.Enter(mine->record, who);
        SendItems(*mine, who, 0);
    }

    void OnMove(const SeatedPlayer& who, Seat mover, const Move& move) override
    {
        if (mover != who.seat || (move.kind != MoveKind::Draw && move.kind != MoveKind::DrawAndDiscard))
            return;
        std::optional<Mine> mine = Enter(who.player);
        const Json* table = m_items.FindTable(who.Table());
        if (!mine || !table || !MatchItems::IsIn(mine->record, who) ||
            world.random.Next(m_data["match"]["oneDrawOf"].Int()) != 0)
            return;
        const int won = (*table)["items"].Int();
        mine->record.Set("items", mine->record["items"].Int() + won);
        SendItems(*mine, who, won);
    }

    void AddToMatchEnd(const SeatedPlayer& who, bool isForfeit, Json&) override
    {
        std::optional<Mine> mine = Enter(who.player);
        if (!mine || !MatchItems::IsIn(mine->record, who))
            return;
        const int hammers = m_items.EndMatch(mine->record, who, isForfeit) * HammersPerAward();
        if (hammers == 0)
            return;
        world.wallet.Grant(who.player, Hammers(hammers));
        who.send({"P5", Message::Of(hammers)});
    }

private:
    // The player's mine during one command.
    struct Mine {
        Player& player;
        Json& record;
        Season season;

        bool Is(const char* member, const char* state) const { return record[member].Text() == state; }
        int Tier() const { return record["tier"].Int(); }
    };

    // --- the season

    template <class Command>
    void AddCommand(const std::string& name, Command command)
    {
        Add("/services/picker/" + name, Needs::Signature, [=, this](Player& player, const Json& body) {
            std::optional<Mine> mine = Enter(player);
            if (!mine)
                return Refusal(Refused::NoPlan);
            if constexpr (std::is_member_function_pointer_v<Command>)
                return (this->*command)(*mine, body);
            else
                return command(*mine, body);
        });
    }

    void AddCheat(const std::string& name, std::function<void(Mine&, const Json&)> change)
    {
        Add("/services/picker/cheat/" + name, Needs::Tester, [=, this](Player& player, const Json& body) {
            std::optional<Mine> mine = Enter(player);
            if (!mine)
                return Refusal(Refused::NoPlan);
            change(*mine, body);
            return Success();
        });
    }

    // Returns nullopt below the level, and between two seasons.
    std::optional<Mine> Enter(Player& player)
    {
        if (player.level < m_data["level"].Int())
            return std::nullopt;
        Json& record = Record(player);
        const Season season = m_seasons.Enter(record, Now(), [&](const Season&, const Json& old) {
            const bool hasCup = old["state"].Text() == award::Won;
            if (hasCup)
                world.wallet.Grant(player, TierOf(old)["goods"]);
            const bool isLast = hasCup && old["tier"].Int() == LastTier();
            if (old["grand"].Text() == award::Won || (isLast && old["grand"].Text() == award::Open))
                world.wallet.Grant(player, m_data["grandPrize"]);
            return Json();
        });
        if (!season.IsRunning(Now()))
            return std::nullopt;
        Mine mine{player, record, season};
        if (!record.Has("tier"))
            Begin(mine);
        return mine;
    }

    void Begin(Mine& mine)
    {
        mine.record.Set("grand", award::Open).Set("items", 0);
        mine.record.Set("gems", std::vector<int>(m_data["tubs"].Count()));
        StartTier(mine, 1);
        world.wallet.Grant(mine.player, Hammers(m_data["welcomeHammers"].Long()));
    }

    int LastTier() const { return int(m_data["tiers"].Count()); }
    // The boards after the grand prize are like that of the last tier.
    const Json& TierOf(const Json& record) const
    {
        return m_data["tiers"][size_t(std::min(record["tier"].Int(), LastTier()) - 1)];
    }
    int HammersPerAward() const { return m_data["match"]["hammersPerAward"].Int(); }

    int64_t HammersOf(const Player& player) const
    {
        return world.wallet.Owned(player, "PR")[0]["quy"].Long();
    }
    void SetHammers(Player& player, int64_t quantity) const
    {
        if (world.wallet.Charge(player, Hammers(HammersOf(player))) && quantity > 0)
            world.wallet.Grant(player, Hammers(quantity));
    }

    // --- a board

    void StartTier(Mine& mine, int tier)
    {
        mine.record.Set("tier", tier).Set("state", award::Open);
        const Json& data = TierOf(mine.record);
        std::vector<Json> contents{Mark(Cup)};
        const auto add = [&](const char* kind, const std::function<Json()>& make) {
            for (int i = 0; i < data[kind].Int(); ++i)
                contents.push_back(make());
        };
        add("adders", [] { return Mark(Adder); });
        add("nothing", [] { return Mark(Nothing); });
        add("gems", [this] { return Mark(Any(m_data["tubs"])["gem"].Int()); });
        const auto boxes = size_t(data["boxes"].Int());
        while (contents.size() < boxes)
            contents.push_back(Any(data["finds"]));
        world.random.Shuffle(contents);
        // The guide to the first board explains the tubs after its first box.
        if (tier == 1)
            std::ranges::iter_swap(contents.begin(), std::ranges::find_if(contents, IsGem));

        std::vector<int> faces;
        for (size_t i = 0; i < boxes; ++i)
            faces.push_back(1 + int(i) % m_data["faces"].Int());
        world.random.Shuffle(faces);
        mine.record.Set("boxes", faces).Set("contents", contents);
    }

    const Json& Any(const Json& list) const { return list[size_t(world.random.Next(int(list.Count())))]; }

    Json Break(Mine& mine, const Json& body)
    {
        Json& record = mine.record;
        std::vector<int> boxes = ToNumbers(record["boxes"]);
        const auto box = size_t(body["sBIx"].Int(-1));
        if (mine.Is("state", award::Won) || mine.Is("grand", award::Won) || box >= boxes.size() ||
            boxes[box] == 0)
            return Refusal(Refused::OutOfTurn);
        const int factor = std::clamp(body["sMr"].Int(), 1, m_data["highestFactor"].Int());
        if (!world.wallet.Charge(mine.player, Hammers(factor)))
            return Refusal(Refused::CannotPay);

        boxes[box] = 0;
        const Json& contents = record["contents"];
        Json content = contents[0];
        record.Set("contents", std::vector<Json>(contents.begin() + 1, contents.end())).Set("boxes", boxes);

        Json reply = Success();
        if (content["gTe"].Text() != "BF") {
            content.Set("quy", content["quy"].Long(1) * factor);
            reply.Set("bGLt", world.wallet.Grant(mine.player, Json::Array().Add(content)));
        } else {
            if (IsGem(content))
                reply.Set("mJGLt", AddGems(mine, FindTub(content["id"].Int()), factor));
            else if (content["id"].Int() == Cup)
                record.Set("state", award::Won);
            reply.Set("bGLt", Json::Array().Add(IsGem(content) ? content.Set("quy", factor) : content));
        }
        return reply.Set("pBe", HammersOf(mine.player)).Set("bSe", boxes).Set("mJDa", DescribeTubs(mine));
    }

    // --- tubs

    size_t FindTub(int gem) const
    {
        const Json& tubs = m_data["tubs"];
        size_t tub = 0;
        while (tub < tubs.Count() && tubs[tub]["gem"].Int() != gem)
            ++tub;
        return tub;
    }

    void SetGems(Mine& mine, size_t tub, int gems) const
    {
        std::vector<int> all = ToNumbers(mine.record["gems"]);
        all[tub] = gems;
        mine.record.Set("gems", all);
    }

    // Returns the goods of a tub that is full now.
    Json AddGems(Mine& mine, size_t tub, int gems) const
    {
        const Json& data = m_data["tubs"][tub];
        const int sum = mine.record["gems"][tub].Int() + gems;
        const bool isFull = sum >= data["size"].Int();
        SetGems(mine, tub, isFull ? 0 : sum);
        return isFull ? world.wallet.Grant(mine.player, data["goods"]) : Json::Array();
    }

    Json DescribeTubs(const Mine& mine) const
    {
        Json tubs = Json::Array();
        for (size_t i = 0; i < m_data["tubs"].Count(); ++i) {
            const Json& tub = m_data["tubs"][i];
            tubs.Add(Json::Object({{"typ", tub["gem"]},
                                   {"thd", tub["size"]},
                                   {"cld", mine.record["gems"][i]},
                                   {"gLt", tub["goods"]}}));
        }
        return tubs;
    }

    // --- prizes

    Json Collect(Mine& mine, const Json& body)
    {
        Json& record = mine.record;
        const bool isGrand = body["pzId"].Int() == 1;
        if (!mine.Is(isGrand ? "grand" : "state", award::Won))
            return Refusal(Refused::OutOfTurn);
        const Json won =
            world.wallet.Grant(mine.player, isGrand ? m_data["grandPrize"] : TierOf(record)["goods"]);
        if (!isGrand && mine.Tier() == LastTier()) {
            record.Set("state", award::Paid).Set("grand", award::Won);
        } else {
            if (isGrand)
                record.Set("grand", award::PaidAndOn);
            StartTier(mine, mine.Tier() + 1);
        }
        return Success({{"pzId", int(isGrand)}, {"gLt", won}});
    }

    // --- answers

    Json DescribePlan(Mine& mine, const Json&)
    {
        return Success({{"pId", mine.season.id},
                        {"sDe", mine.season.start},
                        {"eDe", mine.season.end},
                        {"pDe", mine.season.start},
                        {"pVDe", mine.season.end},
                        {"bAs", Json::Array({mine.season.plan["skin"]})},
                        {"iAs", Json::Array()}});
    }

    Json DescribeProgress(Mine& mine, const Json&)
    {
        const Json& record = mine.record;
        return Success({{"cTOId", record["tier"]},
                        {"nTs", LastTier()},
                        {"pBe", HammersOf(mine.player)},
                        {"pMr", m_data["highestFactor"]},
                        {"iCd", record["items"]},
                        {"iThd", m_items.ForAward()},
                        {"nPAd", HammersPerAward()},
                        {"pSe", record["grand"]},
                        {"tSe", record["state"]},
                        {"bSe", record["boxes"]},
                        {"mJs", DescribeTubs(mine)},
                        {"pPs", m_data["grandPrize"]},
                        {"tPs", TierOf(record)["goods"]}});
    }

    void SendItems(const Mine& mine, const SeatedPlayer& who, int won) const
    {
        who.send({"P2", Message::Of(mine.season.id, 0, eventStockDraw, won, m_items.ForAward(),
                                    mine.record["items"].Int(), 0, who.match.id, 0)});
    }

    const Json m_data = ReadData("picker.json");
    const Seasons m_seasons{m_data};
    const MatchItems m_items{m_data["match"], eventStockDraw};
};

const RegisteredFeature<PickerMine> registeredPicker("picker");

}

}
