/*
 * Keeps the accounts in memory by id, finds or creates the one that a sign-in belongs to, and
 * saves them as one JSON list. Loading turns each entry into a Player and at once back into JSON;
 * what does not survive that round trip marks the file as damaged, and the copy is read instead.
 * Recognise looks for an owner of the given identities and otherwise has Create or Add make an
 * account. Sessions are held apart from the accounts, so ResumeSessions has to be called after
 * loading if they are to outlast a restart.
 */
#include "server/accounts/Players.h"

#include "engine/core/Error.h"
#include "engine/data/Random.h"
#include "server/Files.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace server {

namespace {

constexpr int firstId = 1001;
// As one of the player's records, the token is saved with the account, where ResumeSessions finds
// it.
constexpr const char* sessionRecord = "session"; // its token

// The same list reads and writes the file.
void VisitSavedMembers(auto& player, auto visit)
{
    // A key that is dropped or renamed here makes FindLoss refuse files that still hold a value
    // for it. The records are handled by FromJson and ToJson themselves.
    visit("id", player.id);
    visit("identities", player.identities);
    visit("device", player.device);
    visit("isTester", player.isTester);
    visit("isBanned", player.isBanned);
    visit("firstLogin", player.firstLogin);
    visit("lastLogin", player.lastLogin);
    visit("utcOffset", player.utcOffset);
    visit("avatar", player.avatar);
    visit("coins", player.coins);
    visit("gems", player.gems);
    visit("goods", player.goods);
    visit("owed", player.owed);
    visit("stake", player.stake);
    visit("lastMatch", player.lastMatch);
    visit("level", player.level);
    visit("xp", player.xp);
    visit("ginGames", player.ginGames);
    visit("contractGames", player.contractGames);
    visit("gamesWon", player.statistics.gamesWon);
    visit("winStreak", player.statistics.winStreak);
    visit("bestWinStreak", player.statistics.bestWinStreak);
    visit("roundsPlayed", player.statistics.roundsPlayed);
    visit("roundsWon", player.statistics.roundsWon);
    visit("gins", player.statistics.gins);
    visit("knocks", player.statistics.knocks);
}

template <class T>
void Read(const Json& json, T& value)
{
    // A missing or unsuitable value leaves the default of Player. FindLoss notices the unsuitable
    // one, because the default would be saved in its place.
    value = json.As<T>().value_or(value);
}

void Read(const Json& json, Json& value)
{
    if (json)
        value = json;
}

void Read(const Json& json, std::vector<std::string>& values)
{
    for (const Json& item : json)
        values.push_back(item.Text());
}

Player FromJson(const Json& json)
{
    Player player;
    VisitSavedMembers(player, [&](const char* key, auto& value) { Read(json[key], value); });
    for (const auto& [service, record] : json["records"].Members())
        player.records[service] = record;
    return player;
}

Json ToJson(const Player& player)
{
    Json json = Json::Object();
    VisitSavedMembers(player, [&](const char* key, const auto& value) { json.Set(key, value); });
    Json records = Json::Object();
    for (const auto& [service, record] : player.records)
        records.Set(service, record);
    return json.Set("records", records);
}

// Whoever edits the file may write the members in any order.
bool IsSame(const Json& one, const Json& other)
{
    // Whatever is not an object is compared as text, so the order within an array counts. With
    // equal counts, looking up the members of one in the other is enough.
    if (!one.IsObject() || !other.IsObject())
        return one.Write() == other.Write();
    return one.Count() == other.Count() && std::ranges::all_of(one.Members(), [&](const auto& member) {
               return IsSame(member.value, other[member.key]);
           });
}

// Compares what the entry holds with what would be saved of it.
std::string FindLoss(const Json& entry, const Json& saved)
{
    for (const auto& [key, value] : entry.Members()) {
        // This throws instead of returning a problem, because UnreadableAccounts keeps the
        // constructor from using the older copy and moving the newer file away.
        if (value && !saved.Has(key))
            throw UnreadableAccounts("it has \"" + key + "\", which only a newer version can know");
        // Values of different types pass if their texts are equal, as "7" and 7 are. The fallback
        // of one space keeps a value without text from matching an empty text.
        if (value && !IsSame(saved[key], value) && saved[key].Text() != value.Text(" "))
            return '"' + key + "\" cannot be " + value.Write();
    }
    return saved["id"].Int() > 0 ? "" : "it has no id";
}

std::map<int, Player> ReadAccounts(const Json& list)
{
    if (!list.IsArray())
        throw engine::Error("it holds no list");
    std::map<int, Player> players;
    for (const Json& entry : list) {
        const Player player = FromJson(entry);
        std::string problem = FindLoss(entry, ToJson(player));
        // A single bad entry rejects the whole list, so that no account gets lost unnoticed.
        if (problem.empty() && !players.emplace(player.id, player).second)
            problem = "another entry has the same id";
        if (!problem.empty())
            throw engine::Error("in entry " + std::to_string(&entry - list.begin() + 1) + ", with the id " +
                                entry["id"].Text("?") + ", " + problem);
    }
    return players;
}

Json KeepsakesUntil(int level)
{
    const Json levels = ReadData("levels.json");
    // These entries have no "since", which reads as 0, so Wallet::WithoutDoubles takes them as
    // owned before any season.
    Json keepsakes = Json::Array();
    for (int reached = 1; reached <= level; ++reached)
        for (Json entry : levels["extraGoods"][std::to_string(reached)])
            if (const std::string type = entry["gTe"].Text(); type == "CD" || type == "I")
                keepsakes.Add(entry.Set("quy", 1));
    return keepsakes;
}

bool IsDevice(const std::string& identity)
{
    return identity.starts_with("dId:");
}

// Whether the player signs in to the same service with another account.
bool HasOtherAccount(const Player& player, const std::string& identity)
{
    // The colon belongs to the service: "eUy:7" gives "eUy:", which an identity that begins with
    // "eUy3:" does not match.
    const std::string service = identity.substr(0, identity.find(':') + 1);
    return !IsDevice(identity) && std::ranges::any_of(player.identities, [&](const std::string& own) {
        return own.starts_with(service) && own != identity && std::ranges::count(sharedIdentities, own) == 0;
    });
}

std::string CopyOf(const std::string& file)
{
    return file + ".copy";
}

// A file that can't be opened, such as another user's, may be sound.
std::string Open(const std::string& file)
{
    try {
        return ReadFile(file);
    } catch (const engine::Error& error) {
        // A missing file remains a plain Error, which sends the constructor to the copy. One that
        // exists but can't be read must not be replaced by it.
        if (!std::filesystem::exists(file))
            throw;
        throw UnreadableAccounts(error.what());
    }
}

void SetAside(const std::string& file)
{
    // Damaged files get the endings ".damaged", ".damaged2", ".damaged3" and so on, so that an
    // earlier one is not overwritten.
    std::string name = file + ".damaged";
    for (int number = 2; std::filesystem::exists(name); ++number)
        name = file + ".damaged" + std::to_string(number);
    std::filesystem::rename(file, name);
}

}

Players::Players(std::string file) : m_file(std::move(file))
{
    const auto exists = [](const std::string& path) { return std::filesystem::exists(path); };
    if (m_file.empty() || (!exists(m_file) && !exists(CopyOf(m_file))))
        return;
    try {
        m_saved = Open(m_file);
        m_players = ReadAccounts(Json::Parse(m_saved));
    } catch (const UnreadableAccounts& error) {
        // This handler has to come first: UnreadableAccounts is an Error too, and the next one
        // would read the copy for it.
        throw UnreadableAccounts(m_file + ": " + error.what());
    } catch (const engine::Error& error) {
        ReadCopy(error.what());
    }
}

void Players::ReadCopy(const std::string& problem)
{
    const bool isMissing = !std::filesystem::exists(m_file);
    const std::string reason = isMissing ? problem : m_file + " is damaged: " + problem;
    try {
        m_players = ReadAccounts(Json::Parse(Open(CopyOf(m_file))));
    } catch (const engine::Error& error) {
        throw UnreadableAccounts(reason + "\n" + CopyOf(m_file) + ": " + error.what());
    }
    // No list is written as an empty text, so the next Save is certain to write the main file
    // again.
    m_saved.clear();
    std::fprintf(stderr, "server: %s\nIts copy is used.\n", reason.c_str());
    // The damaged file is moved only after the copy has proved readable. Otherwise both stay where
    // they are.
    if (!isMissing)
        SetAside(m_file);
}

Player& Players::Recognise(const std::vector<std::string>& identities)
{
    Player* player = nullptr;
    for (const std::string& identity : identities) {
        Player* const owner = FindOwner(identity);
        const auto isForeign = [owner](const std::string& each) { return HasOtherAccount(*owner, each); };
        // Say "dId:1" belongs to a player with "eUy:7", and "dId:1" and "eUy:8" come in. The
        // device is passed over, and if nobody owns "eUy:8", a new player gets it. The test for an
        // owner must precede isForeign, which dereferences it.
        if (!player && owner && !(IsDevice(identity) && std::ranges::any_of(identities, isForeign)))
            player = owner;
    }
    const bool isNew = !player;
    // Prepared setups are used up in their order before the general one applies.
    if (!player && !m_prepared.empty()) {
        player = &Create(m_prepared.front());
        m_prepared.pop_front();
    } else if (!player) {
        player = m_newAccounts ? &Create(*m_newAccounts) : &Add();
        player->records["profile"].Set("skippedGames", player->ginGames + player->contractGames);
    }
    // An identity that is listed twice is added once, since the player already owns it at its
    // second turn.
    for (const std::string& identity : identities)
        if (!FindOwner(identity) && (isNew || !IsDevice(identity)))
            player->identities.push_back(identity);
    if (isNew && std::ranges::none_of(player->identities, IsDevice)) // Testers sign in with it.
        player->identities.push_back("dId:" + engine::data::NewUuid());
    return *player;
}

Player& Players::Create(const AccountSetup& setup)
{
    Player& player = Add();
    player.level = setup.level;
    player.coins = setup.coins;
    player.gems = setup.gems;
    if (setup.hasKeepsakes)
        player.goods = KeepsakesUntil(setup.level);
    player.ginGames = setup.ginGames;
    player.contractGames = setup.contractGames;
    player.isTester = setup.isTester;
    const Json hints = ReadData("seenHints.json");
    // This refers to the record inside the player, so the flags set below end up in the account.
    Json& flags = player.records["clientCache"] = hints["cardGame"];
    if (setup.hasSeenIntroductions)
        for (const auto& [flag, value] : hints["features"].Members())
            flags.Set(flag, value);
    return player;
}

Player* Players::Find(int id)
{
    const auto found = m_players.find(id);
    return found == m_players.end() ? nullptr : &found->second;
}

std::string Players::OpenSession(Player& player)
{
    // The session copies the player's device, which must therefore be set before this call.
    // Earlier sessions stay in the map, but their token is replaced in the record and does not
    // outlast a restart.
    const std::string token = engine::data::NewUuid();
    player.records[sessionRecord] = token;
    m_sessions[token] = {player.id, player.device};
    return token;
}

void Players::ResumeSessions()
{
    for (auto& [id, player] : m_players)
        if (const Json& token = player.records[sessionRecord])
            m_sessions[token.Text()] = {id, player.device};
}

void Players::ForgetDevice(Player& player)
{
    // The sessions come first, as they are compared with the device that is cleared last. Both
    // sides are then empty and still match, while sessions from other devices keep theirs.
    for (auto& [token, session] : m_sessions)
        if (session.player == player.id && session.device == player.device)
            session.device.clear();
    player.device.clear();
}

const Players::Session* Players::FindSession(const std::string& token) const
{
    const auto found = m_sessions.find(token);
    return found == m_sessions.end() ? nullptr : &found->second;
}

bool Players::IsOnlyOneSignedIn(int player) const
{
    // This is also true if there are no sessions at all.
    return std::ranges::all_of(m_sessions, [=](const auto& entry) { return entry.second.player == player; });
}

bool Players::Save()
{
    if (m_file.empty())
        return true;
    Json list = Json::Array();
    for (const auto& [id, player] : m_players)
        list.Add(ToJson(player));
    std::string text = list.WriteIndented();
    if (text != m_saved) {
        // The copy is written only after the main file, so a failure here leaves the previous copy
        // untouched. As m_saved keeps its old text, the next call tries again.
        if (!Write(m_file, text))
            return false;
        m_saved = std::move(text);
        m_isCopied = false;
    }
    m_isCopied = m_isCopied || Write(CopyOf(m_file), m_saved);
    // Once both are written, the same problem counts as new and is reported again if it returns.
    if (m_isCopied)
        m_problem.clear();
    return true;
}

bool Players::Write(const std::string& path, const std::string& text)
{
    try {
        WritePrivateFile(path, text);
    } catch (const engine::Error& error) {
        // Repeated attempts that fail for the same reason report it once.
        if (std::exchange(m_problem, error.what()) != error.what())
            std::fprintf(stderr, "server: %s\n", error.what());
        return false;
    }
    return true;
}

Player* Players::FindOwner(const std::string& identity)
{
    for (auto& [id, player] : m_players)
        if (std::ranges::find(player.identities, identity) != player.identities.end())
            return &player;
    return nullptr;
}

Player& Players::Add()
{
    // The map is sorted by id, so its last entry has the highest: after 1001 and 1005 comes 1006.
    const int id = m_players.empty() ? firstId : m_players.rbegin()->first + 1;
    return m_players.emplace(id, Player{.id = id}).first->second;
}

}
