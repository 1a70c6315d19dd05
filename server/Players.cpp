/*
 * Keeps the accounts in a map by id, together with the sessions that lead to them. The constructor
 * loads the accounts from a JSON array and Save writes them back, both through Player::Describe,
 * so a field listed there is read and written alike. Recognise finds or creates the account behind
 * a login, and OpenSession then hands out a token that FindSession looks up. Sessions are never
 * written, so they end with the process. Nothing here takes a lock.
 */
#include "server/Players.h"

#include "engine/core/Error.h"
#include "engine/data/Random.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace server {

namespace {

constexpr int firstId = 1001;

template <class T>
void Read(const Json& json, T& value)
{
    // Where As yields nothing, the member keeps its default, so a file that lacks a field can
    // still be loaded.
    if (const auto found = json.As<T>())
        value = *found;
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

bool Holds(const std::vector<std::string>& names, const std::string& name)
{
    return std::ranges::find(names, name) != names.end();
}

}

int64_t Now()
{
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

Players::Players(std::string file) : m_file(std::move(file))
{
    if (m_file.empty() || !std::filesystem::exists(m_file))
        return;
    std::ifstream input(m_file);
    m_saved.assign(std::istreambuf_iterator<char>(input), {});
    const Json list = Json::TryParse(m_saved);
    // Throwing matters here: starting without accounts would let the next Save write over the
    // file.
    if (!list.IsArray())
        throw engine::Error("No accounts can be read from " + m_file);
    for (const Json& json : list) {
        Player player;
        Player::Describe(player, [&](const char* key, auto& value) { Read(json[key], value); });
        m_players.emplace(player.id, std::move(player));
    }
}

Player& Players::Recognise(const std::vector<std::string>& names)
{
    const auto owner = [this](const std::string& name) {
        return std::ranges::find_if(m_players,
                                    [&](const auto& entry) { return Holds(entry.second.names, name); });
    };
    auto found = m_players.end();
    // The first name with an owner decides. With {A, B}, where only B is known and belongs to
    // 1003, the result is 1003, and A is added to it below.
    for (const std::string& name : names)
        if (found == m_players.end())
            found = owner(name);
    if (found == m_players.end()) {
        // The map is sorted, so its last key is the highest id: after 1001 and 1004 comes 1005,
        // and gaps stay open.
        const int id = m_players.empty() ? firstId : m_players.rbegin()->first + 1;
        found = m_players.emplace(id, Player{.id = id, .firstLogin = Now(), .lastLogin = Now()}).first;
    }
    // A name that another player owns stays there. A name given twice is added once, as the second
    // search already finds it.
    for (const std::string& name : names)
        if (owner(name) == m_players.end())
            found->second.names.push_back(name);
    return found->second;
}

Player* Players::Find(int id)
{
    const auto found = m_players.find(id);
    return found == m_players.end() ? nullptr : &found->second;
}

std::string Players::OpenSession(const Player& player)
{
    const std::string token = engine::data::NewUuid();
    m_sessions[token] = {player.id, player.device};
    return token;
}

const Players::Session* Players::FindSession(const std::string& token) const
{
    const auto found = m_sessions.find(token);
    return found == m_sessions.end() ? nullptr : &found->second;
}

void Players::Save()
{
    if (m_file.empty())
        return;
    Json list = Json::Array();
    for (const auto& [id, player] : m_players) {
        Json json = Json::Object();
        Player::Describe(player, [&](const char* key, const auto& value) { json.Set(key, value); });
        list.Add(json);
    }
    std::string text = list.WriteIndented();
    if (text == m_saved)
        return;
    // Writing beside the file and renaming afterwards keeps the old accounts whole if the write
    // fails. m_saved changes last, so the next Save tries again.
    const std::string fresh = m_file + ".new";
    if (!(std::ofstream(fresh) << text << std::flush))
        throw engine::Error("Cannot write " + fresh);
    std::filesystem::rename(fresh, m_file);
    m_saved = std::move(text);
}

}
