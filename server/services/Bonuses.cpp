#include "server/accounts/ReferralCode.h"
#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

// The client's numbers for the types of bonuses. Those of ratings and videos are in data/bonuses.json.
enum Type { Hourly = 1, Connect = 4, Code = 5, Gift = 8, Invite = 10, Daily = 12, Referral = 25 };

std::string LowerCase(std::string text)
{
    for (char& letter : text)
        letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return text;
}

Json CoinAward(int64_t coins)
{
    return Json::Object({{"cGs", coins}});
}

Json Offer(int type, bool isEntitled, int64_t coins)
{
    return Json::Object({{"bTe", type}, {"iEd", int(isEntitled)}, {"rGs", Wallet::Coins(coins)}});
}

// Everything that a player can claim for free. Each Award function books the claim and returns what it pays,
// coins in "cGs" or goods in "rGs", or a missing value if the player is not entitled.
class Bonuses : public Service {
public:
    explicit Bonuses(World& world) : Service(world, "bonuses")
    {
        Add("/api/claimBonus", Needs::Signature, &Bonuses::Claim);
        Add("/api/addInvitedFriend", Needs::Token, &Bonuses::AcceptInvitation);
    }

    // The reply tells whether the code of a link exists, so that code is a guess like any other.
    void ReadLogin(Player& player, const Json& request) override
    {
        ReplaceVouchers(player);
        m_linkCode = MayGuess(player) ? LowerCase(request["bTn"].Text()) : "";
        if (!m_linkCode.empty() && !m_data["codes"].Has(m_linkCode))
            CountWrongGuess(player);
    }

    void AddToLogin(Player& player, Json& reply) override { reply.Set("bDa", OffersFor(player)); }

private:
    // Those that no table takes any more become coins.
    void ReplaceVouchers(Player& player) const
    {
        const Json vouchers = m_world.wallet.Owned(player, "V");
        for (const Json& voucher : vouchers)
            if (std::ranges::none_of(m_world.rooms.Tables(),
                                     [&](const auto& table) { return table.second.Accepts(voucher); }) &&
                m_world.wallet.Charge(player, Json::Array({voucher})))
                Wallet::Owe(player, Wallet::Coins(voucher["vae"].Long() * voucher["quy"].Long(1)));
    }

    Json OffersFor(Player& player)
    {
        Json bonuses;
        const int64_t untilHourly = SecondsUntil(player, "nextHourly", hour);
        bonuses.Add(Offer(Hourly, untilHourly == 0, m_data["hourlyCoins"].Long()).Set("nSIl", untilHourly));
        bonuses.Add(DailyOffer(player));
        if (HasInvitesLeft(player) || Record(player)["joined"].Count() > 0)
            bonuses.Add(InviteOffer(player));
        bonuses.Add(Offer(Gift, true, m_data["giftCoins"].Long()));
        bonuses.Add(Offer(Referral, !Record(player)["referrer"], m_data["referralCoins"].Long()));
        if (const Json goods = m_data["codes"][m_linkCode]; goods && IsLeft(player, "code:" + m_linkCode, {}))
            bonuses.Add(Offer(Code, true, 0).Set("rGs", goods).Set("bTn", m_linkCode));
        for (const Json& owed : player.owed)
            bonuses.Add(Offer(Code, true, 0).Set("rGs", owed["gLt"]).Set("bTn", TokenOf(owed)));
        // The client promises this gift for as long as it is listed without entitlement.
        if (TimesUsed(player, "connect", {}) == 0)
            bonuses.Add(Offer(Connect, IsConnected(player), m_data["connectCoins"].Long()));
        for (const Json& bonus : m_data["limited"])
            bonuses.Add(Offer(bonus["type"].Int(), IsLeft(player, KeyOf(bonus), bonus["perDay"]),
                              bonus["coins"].Long()));
        return bonuses;
    }

    Json Claim(Player& player, const Json& body)
    {
        Json awarded = AwardOwed(player, body);
        if (!awarded && IsPaidCode(player, body))
            return Refusal(Refused::AlreadyDone);
        if (!awarded && IsGuess(body) && !MayGuess(player))
            return Refusal(Refused::OutOfTurn);
        if (!awarded)
            awarded = Award(player, body);
        if (!awarded) {
            if (IsGuess(body))
                CountWrongGuess(player);
            return Refusal();
        }
        if (awarded["rGs"])
            awarded.Set("rGs", m_world.wallet.Grant(player, awarded["rGs"]));
        else
            m_world.wallet.Grant(player, Wallet::Coins(awarded["cGs"].Long()));
        Json reply = Success({{"cBe", player.coins}, {"bAd", awarded.Set("bTe", body["bTe"])}});
        for (const auto& service : m_world.services)
            service->OnBonusClaimed(player, body, reply);
        return reply;
    }

    Json Award(Player& player, const Json& body)
    {
        switch (const int type = body["bTe"].Int()) {
        case Hourly:
            return AwardHourly(player);
        case Daily:
            return AwardDaily(player);
        case Code:
            return AwardCode(player, LowerCase(body["bTn"].Text()));
        case Referral:
            return AwardReferral(player, LowerCase(body["iCe"].Text()));
        case Invite:
            return AwardInvite(player);
        case Gift:
            return AwardGifts(player, body["sId"]);
        case Connect:
            return IsConnected(player) && Use(player, "connect", {})
                       ? CoinAward(m_data["connectCoins"].Long())
                       : Json();
        default:
            for (const Json& bonus : m_data["limited"])
                if (bonus["type"].Int() == type && Use(player, KeyOf(bonus), bonus["perDay"]))
                    return CoinAward(bonus["coins"].Long());
            return {};
        }
    }

    // --- what has become due without a request of the player, such as the prizes of an ended season

    static std::string TokenOf(const Json& owed) { return "owed-" + owed["id"].Text(); }

    static Json AwardOwed(Player& player, const Json& body)
    {
        Json awarded, left = Json::Array();
        for (const Json& owed : player.owed)
            if (body["bTe"].Int() == Code && body["bTn"].Text() == TokenOf(owed))
                awarded = Json::Object({{"rGs", owed["gLt"]}});
            else
                left.Add(owed);
        player.owed = left;
        return awarded;
    }

    // --- limits. Without a number per day, a thing can be used once in the account's life.

    static std::string KeyOf(const Json& bonus)
    {
        return "type:" + std::to_string(bonus["countsAs"].Int(bonus["type"].Int()));
    }

    int TimesUsed(Player& player, const std::string& key, const Json& perDay) const
    {
        const Json use = Record(player)["used"][key];
        return perDay && use["day"].Long() != player.DayAt(Now()) ? 0 : use["times"].Int();
    }

    bool IsLeft(Player& player, const std::string& key, const Json& perDay) const
    {
        return TimesUsed(player, key, perDay) < perDay.Int(1);
    }

    bool Use(Player& player, const std::string& key, const Json& perDay)
    {
        if (!IsLeft(player, key, perDay))
            return false;
        const Json use =
            Json::Object({{"day", player.DayAt(Now())}, {"times", TimesUsed(player, key, perDay) + 1}});
        Record(player).Set("used", Json(Record(player)["used"]).Set(key, use));
        return true;
    }

    // --- codes and friends

    static bool IsGuess(const Json& body)
    {
        return body["bTe"].Int() == Code || body["bTe"].Int() == Referral;
    }

    int WrongGuesses(Player& player) const
    {
        return Record(player)["guessHour"].Long() == Now() / hour ? Record(player)["wrongCodes"].Int() : 0;
    }

    // After too many wrong codes, right ones are refused as well until the hour is over.
    bool MayGuess(Player& player) const { return WrongGuesses(player) < m_data["wrongCodesPerHour"].Int(); }

    void CountWrongGuess(Player& player)
    {
        const int wrong = WrongGuesses(player) + 1;
        Record(player).Set("guessHour", Now() / hour).Set("wrongCodes", wrong);
    }

    Json AwardCode(Player& player, const std::string& code)
    {
        const Json goods = m_data["codes"][code];
        return goods && Use(player, "code:" + code, {}) ? Json::Object({{"rGs", goods}}) : Json();
    }

    // Its answer may have been lost.
    bool IsPaidCode(Player& player, const Json& body) const
    {
        const std::string code = LowerCase(body["bTn"].Text());
        return body["bTe"].Int() == Code && m_data["codes"].Has(code) && !IsLeft(player, "code:" + code, {});
    }

    Json AwardReferral(Player& player, const std::string& code)
    {
        auto& players = m_world.players.All();
        const auto owner =
            std::ranges::find(players, code, [](const auto& each) { return ReferralCode(each.first); });
        if (owner == players.end() || owner->first == player.id || Record(player)["referrer"])
            return {};

        Record(player).Set("referrer", owner->first);
        CreditInviter(player, owner->second);
        return CoinAward(m_data["referralCoins"].Long());
    }

    // An invitation that earns nobody anything succeeds too, so that the client deletes it.
    Json AcceptInvitation(Player& player, const Json& body)
    {
        auto& players = m_world.players.All();
        if (const auto inviter = players.find(body["frd"].Int());
            inviter != players.end() && inviter->first != player.id)
            CreditInviter(player, inviter->second);
        return Success();
    }

    // A player counts for one inviter only, whether they came by a code or by an invitation.
    void CreditInviter(Player& player, Player& inviter)
    {
        if (Record(player)["inviter"])
            return;
        Record(player).Set("inviter", inviter.id);
        Json& record = Record(inviter);
        if (HasInvitesLeft(inviter)) {
            Json joined = record["joined"] ? record["joined"] : Json::Array();
            joined.Add(Json::Object({{"uky", player.id}, {"avr", player.avatar}}));
            record.Set("invites", record["invites"].Int() + 1).Set("joined", joined);
        }
    }

    bool HasInvitesLeft(Player& player) const
    {
        return Record(player)["invites"].Int() < m_data["mostInvites"].Int();
    }

    Json InviteOffer(Player& player) const
    {
        const Json joined = Record(player)["joined"];
        const int64_t coins = m_data["inviteCoins"].Long();
        return Offer(Invite, joined.Count() > 0, coins)
            .Set("gLt", Wallet::Coins(coins * int64_t(joined.Count())))
            .Set("eUD", joined ? joined : Json::Array());
    }

    Json AwardInvite(Player& player)
    {
        const auto friends = int64_t(Record(player)["joined"].Count());
        Record(player).Set("joined", Json::Array());
        return friends > 0 ? CoinAward(friends * m_data["inviteCoins"].Long()) : Json();
    }

    // Gifts travel through the social network, so their senders are taken on trust. The answer to an earlier
    // claim may have been lost, so a sender's gift counts as settled if one was paid some minutes ago. A
    // later one is the next: a friend who sends one each evening can bring two on the same day.
    Json AwardGifts(Player& player, const Json& senders)
    {
        constexpr int64_t timeToClaimAgain = 600;
        const Json perDay = m_data["giftsPerDay"];
        const int used = TimesUsed(player, "gifts", perDay);
        const Json paidBefore = used > 0 ? Record(player)["giftSenders"] : Json();
        Json paid = paidBefore;
        int gifts = 0;
        for (const Json& sender : senders) { // A sender's gifts of several days may come together.
            if (paidBefore[sender.Text()].Long() > Now() - timeToClaimAgain)
                continue;
            paid.Set(sender.Text(), Now());
            ++gifts;
        }
        if (gifts == 0 || used + gifts > perDay.Int())
            return {};
        Record(player).Set("giftSenders", paid);
        for (int i = 0; i < gifts; ++i)
            Use(player, "gifts", perDay);
        return CoinAward(gifts * m_data["giftCoins"].Long());
    }

    static bool IsConnected(const Player& player)
    {
        return std::ranges::any_of(player.identities,
                                   [](const auto& each) { return each.starts_with("eUy:"); });
    }

    // --- the hourly bonus, and the daily one, which grows with a streak of days and adds a random prize

    // The next daily bonus comes at midnight, and at most one on each of the player's own days.
    int64_t UntilMidnight(const Player& player) const { return player.MidnightAfter(Now()) - Now(); }
    int64_t SecondsUntilDaily(Player& player) const
    {
        return IsLeft(player, "daily", 1) ? SecondsUntil(player, "nextDaily", day) : UntilMidnight(player);
    }

    Json DailyOffer(Player& player) const
    {
        const int64_t wait = SecondsUntilDaily(player);
        return Json::Object({{"bTe", int(Daily)},
                             {"nSIl", wait},
                             {"iEd", int(wait == 0)},
                             {"nSe", StreakLength()},
                             {"nSp", NextDay(player)},
                             {"cGs", m_data["dailyPrizes"]},
                             {"eCf", Json::Object({{"cDBs", m_data["streak"]}, {"fBs", Json::Array()}})}});
    }

    Json AwardHourly(Player& player)
    {
        if (SecondsUntil(player, "nextHourly", hour) > 0)
            return {};
        Record(player).Set("nextHourly", Now() + hour);
        return Json::Object({{"nSIl", hour}, {"cGs", m_data["hourlyCoins"]}});
    }

    Json AwardDaily(Player& player)
    {
        const int today = NextDay(player);
        if (SecondsUntilDaily(player) > 0 || !Use(player, "daily", 1))
            return {};
        const int tomorrow = today % StreakLength() + 1;
        const size_t prize = size_t(m_world.random.Next(int(m_data["dailyPrizes"].Count())));
        const int64_t coins =
            m_data["streak"][size_t(today - 1)].Long() + m_data["dailyPrizes"][prize].Long();
        const int64_t wait = UntilMidnight(player);
        Record(player).Set("lastDaily", Now()).Set("nextDaily", Now() + wait).Set("nextDay", tomorrow);
        return Json::Object({{"nSIl", wait}, {"nSp", tomorrow}, {"gIx", prize}, {"cGs", coins}});
    }

    // A player who stays away for a whole day starts again. The saved day may come from a longer streak.
    int NextDay(Player& player) const
    {
        const Json& record = Record(player);
        const int64_t today = player.DayAt(Now());
        // After a flight, it is enough to be in time where the player was or where they are now. Over the
        // date line, the day of the last claim can come a second time, and brings no bonus.
        const bool isInTime = Now() < record["nextDaily"].Long() + day ||
                              today <= player.DayAt(record["lastDaily"].Long()) + 1 ||
                              today <= record["used"]["daily"]["day"].Long() + 1;
        return isInTime ? std::clamp(record["nextDay"].Int(), 1, StreakLength()) : 1;
    }

    int StreakLength() const { return int(m_data["streak"].Count()); }
    // A saved moment that lies further ahead than its period shows that the date was or is wrong. The wait
    // then begins now, and the moment stays: with the right date it tells whether a streak goes on.
    int64_t SecondsUntil(Player& player, const std::string& time, int64_t period) const
    {
        Json& record = Record(player);
        const std::string substitute = time + "Instead";
        const bool isPossible = record[time].Long() <= Now() + period;
        if (isPossible)
            record.Remove(substitute);
        else if (!record[substitute] || record[substitute].Long() > Now() + period)
            record.Set(substitute, Now() + period);
        return std::max<int64_t>(0, record[isPossible ? time : substitute].Long() - Now());
    }

    std::string m_linkCode; // of the login that is being answered
    const Json m_data = ReadData("bonuses.json");
};

const Registered<Bonuses> registeredBonuses;

}

}
