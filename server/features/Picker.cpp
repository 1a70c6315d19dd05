#include "server/features/TieredGame.h"

#include <algorithm>

namespace server {

namespace {

constexpr int eventStockDraw = 16; // the client's number for a draw that brings items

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

bool IsCup(const Json& content)
{
    return content["gTe"].Text() == "BF" && content["id"].Int() == Cup;
}

// In other boxes only one hammer strikes, and the rest come back.
bool IsMultiplied(const Json& content)
{
    return content["gTe"].Text() != "BF" || IsGem(content);
}

std::vector<int> ToNumbers(const Json& list)
{
    std::vector<int> numbers;
    for (const Json& number : list)
        numbers.push_back(number.Int());
    return numbers;
}

// An old mine with boards of boxes. A hammer breaks a box, and several at once multiply what it holds. The
// cup among the boxes wins the tier's prize and leads to the next board. Gems fill tubs, and a full tub pays
// and is empty again. After the last tier comes the grand prize, and then boards like the last one. Draws at
// the card tables bring hammers.
//
// The record holds the "tier" from 1 with its "state", the state of the "grand" prize, the "boxes" with the
// numbers of their faces, or 0 for a broken one, the "contents" that are left in the order in which the
// player finds them, the "gems" in each tub, and the "items" towards the next hammers.
class PickerMine : public TieredGame {
public:
    explicit PickerMine(World& world)
        : TieredGame(world, {.name = "picker",
                             .feature = "picker",
                             .path = "/services/picker/",
                             .cheatPath = "/services/picker/cheat/",
                             .move = "PR",
                             .award = "P5",
                             .event = eventStockDraw})
    {
        AddCommand("getActivePlans", &PickerMine::DescribePlan);
        AddCommand("getUserPlanProgress", &PickerMine::DescribeProgress);
        AddCommand("openBox", &PickerMine::Break);
        AddCommand("collectPrize", &PickerMine::Collect);

        AddCheat("setPickersBalance", [this](Game& mine, const Json& body) {
            SetMoves(mine.player, std::clamp(body["quy"].Int(), 0, 100'000));
        });
        AddCheat("fillupInGameItemsBar",
                 [this](Game& mine, const Json&) { mine.record.Set("items", m_items.ForAward()); });
        AddCheat("setMiniJackpotItems", [this](Game& mine, const Json& body) {
            const size_t tub = FindTub(body["mjTe"].Int());
            if (tub < m_data["tubs"].Count())
                SetGems(mine, tub, std::clamp(body["quy"].Int(), 0, m_data["tubs"][tub]["size"].Int() - 1));
        });
        AddCheat("setTier", [this](Game& mine, const Json& body) {
            StartTier(mine, std::clamp(body["tOId"].Int(), 1, LastTier()));
        });
    }

    // --- matches

    void OnTableShown(const SeatedPlayer& who) override
    {
        std::optional<Game> mine = Enter(who.player);
        if (!mine || !m_items.FindTable(who.Table()))
            return;
        m_items.Enter(mine->record, who);
        SendItems(*mine, who, 0);
    }

    void OnMove(const SeatedPlayer& who, Seat mover, const Move& move) override
    {
        if (mover != who.seat || (move.kind != MoveKind::Draw && move.kind != MoveKind::DrawAndDiscard))
            return;
        std::optional<Game> mine = Enter(who.player);
        const Json* table = m_items.FindTable(who.Table());
        if (!mine || !table || !MatchItems::IsIn(mine->record, who) ||
            m_world.random.Next(m_data["match"]["oneDrawOf"].Int()) != 0)
            return;
        const int won = (*table)["items"].Int();
        mine->record.Set("items", mine->record["items"].Int() + won);
        SendItems(*mine, who, won);
    }

private:
    // The client's letters for a prize that has been collected.
    static constexpr const char* paid = "A";
    static constexpr const char* paidAndOn = "L"; // the grand prize, while further boards follow

    void Begin(Game& mine) override
    {
        mine.record.Set("grand", openState).Set("items", mine.record["items"].Int());
        mine.record.Set("gems", std::vector<int>(m_data["tubs"].Count()));
        StartTier(mine, 1);
        m_world.wallet.Grant(mine.player, Moves(m_data["welcomeHammers"].Long()));
    }

    // --- a board

    void StartTier(Game& mine, int tier)
    {
        mine.record.Set("tier", tier).Set("state", openState);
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
        m_world.random.Shuffle(contents);
        // The guide to the first board explains the tubs after its first box.
        const auto gem = std::ranges::find_if(contents, IsGem);
        if (tier == 1 && gem != contents.end())
            std::ranges::iter_swap(contents.begin(), gem);

        std::vector<int> faces;
        for (size_t i = 0; i < boxes; ++i)
            faces.push_back(1 + int(i) % m_data["faces"].Int());
        m_world.random.Shuffle(faces);
        mine.record.Set("boxes", faces).Set("contents", contents);
    }

    const Json& Any(const Json& list) const { return list[size_t(m_world.random.Next(int(list.Count())))]; }

    // Each further hammer puts one find behind the cup, so that the way there takes as many hammers as with
    // single blows.
    static void BringCupNearer(std::vector<Json>& contents, int hammers)
    {
        for (; hammers > 0; --hammers) {
            const auto cup = std::ranges::find_if(contents, IsCup);
            const auto find = std::find_if(contents.begin(), cup, IsMultiplied);
            if (find == cup)
                break;
            std::rotate(find, find + 1, contents.end());
        }
    }

    Json Break(Game& mine, const Json& body)
    {
        Json& record = mine.record;
        std::vector<int> boxes = ToNumbers(record["boxes"]);
        const auto box = size_t(body["sBIx"].Int(-1));
        if (mine.Is("state", wonState) || mine.Is("grand", wonState) || box >= boxes.size() ||
            boxes[box] == 0)
            return Refusal(Refused::OutOfTurn);
        const Json& contents = record["contents"];
        Json content = contents[0];
        // The tub of a gem may have been removed during the season.
        if (IsGem(content) && FindTub(content["id"].Int()) == m_data["tubs"].Count())
            content = Mark(Any(m_data["tubs"])["gem"].Int());
        const int factor =
            IsMultiplied(content) ? std::clamp(body["sMr"].Int(), 1, m_data["highestFactor"].Int()) : 1;
        if (!m_world.wallet.Charge(mine.player, Moves(factor)))
            return Refusal(Refused::CannotPay);

        boxes[box] = 0;
        std::vector<Json> left(contents.begin() + 1, contents.end());
        BringCupNearer(left, factor - 1);
        record.Set("contents", left).Set("boxes", boxes);

        Json reply = Success();
        if (content["gTe"].Text() != "BF") {
            content.Set("quy", content["quy"].Long(1) * factor);
            reply.Set("bGLt", m_world.wallet.Grant(mine.player, Json::Array().Add(content)));
        } else {
            if (IsGem(content))
                reply.Set("mJGLt", AddGems(mine, FindTub(content["id"].Int()), factor));
            else if (IsCup(content))
                record.Set("state", wonState);
            reply.Set("bGLt", Json::Array().Add(IsGem(content) ? content.Set("quy", factor) : content));
        }
        return reply.Set("pBe", MovesOf(mine.player)).Set("bSe", boxes).Set("mJDa", DescribeTubs(mine));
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

    void SetGems(Game& mine, size_t tub, int gems) const
    {
        std::vector<int> all = ToNumbers(mine.record["gems"]);
        all.resize(m_data["tubs"].Count()); // It may have changed during the season.
        all[tub] = gems;
        mine.record.Set("gems", all);
    }

    // Returns the goods of a tub that is full now. What is left over lies in the next one of its kind.
    Json AddGems(Game& mine, size_t tub, int gems) const
    {
        const Json& data = m_data["tubs"][tub];
        const int sum = mine.record["gems"][tub].Int() + gems;
        const int size = data["size"].Int();
        SetGems(mine, tub, sum % size);
        Json goods = Json::Array();
        for (int full = 0; full < sum / size; ++full)
            goods = Wallet::Sum(goods, data["goods"]);
        return goods.IsEmpty() ? goods : m_world.wallet.Grant(mine.player, goods);
    }

    Json DescribeTubs(const Game& mine) const
    {
        Json tubs = Json::Array();
        for (size_t i = 0; i < m_data["tubs"].Count(); ++i) {
            const Json& tub = m_data["tubs"][i];
            tubs.Add(Json::Object({{"typ", tub["gem"]},
                                   {"thd", tub["size"]},
                                   {"cld", mine.record["gems"][i].Int()},
                                   {"gLt", tub["goods"]}}));
        }
        return tubs;
    }

    // --- prizes

    Json Collect(Game& mine, const Json& body)
    {
        const bool isGrand = body["pzId"].Int() == 1;
        if (!mine.Is(isGrand ? "grand" : "state", wonState))
            return Refusal(Refused::OutOfTurn);
        const Json won =
            m_world.wallet.Grant(mine.player, isGrand ? m_data["grandPrize"] : TierOf(mine.record)["goods"]);
        GoOn(mine, isGrand);
        return Success({{"pzId", int(isGrand)}, {"gLt", won}});
    }

    void GoOn(Game& mine, bool isGrand) override
    {
        if (!isGrand && mine.Tier() == LastTier()) {
            mine.record.Set("state", paid).Set("grand", wonState);
        } else {
            if (isGrand)
                mine.record.Set("grand", paidAndOn);
            StartTier(mine, mine.Tier() + 1);
        }
    }

    // --- answers

    Json DescribePlan(Game& mine, const Json&)
    {
        return Success({{"pId", mine.season.id},
                        {"sDe", mine.season.start},
                        {"eDe", mine.season.end},
                        {"pDe", mine.season.start},
                        {"pVDe", mine.season.end},
                        {"bAs", Json::Array({mine.season.plan["skin"]})},
                        {"iAs", Json::Array()}});
    }

    Json DescribeProgress(Game& mine, const Json&)
    {
        const Json& record = mine.record;
        return Success({{"cTOId", record["tier"]},
                        {"nTs", LastTier()},
                        {"pBe", MovesOf(mine.player)},
                        {"pMr", m_data["highestFactor"]},
                        {"iCd", record["items"]},
                        {"iThd", m_items.ForAward()},
                        {"nPAd", m_data["match"]["movesPerAward"]},
                        {"pSe", record["grand"]},
                        {"tSe", record["state"]},
                        {"bSe", record["boxes"]},
                        {"mJs", DescribeTubs(mine)},
                        {"pPs", DescribeGrandPrize(mine)},
                        {"tPs", TierOf(record)["goods"]}});
    }

    void SendItems(const Game& mine, const SeatedPlayer& who, int won) const
    {
        who.send({"P2", Message::Of(mine.season.id, 0, eventStockDraw, won, m_items.ForAward(),
                                    mine.record["items"].Int(), 0, who.match.id, 0)});
    }
};

const RegisteredFeature<PickerMine> registeredPicker("picker", {.goods = {"PR"}, .spendsGems = true});

}

}
