/*
 * Keeps one player's values in memory, answers reads from there and writes changes through to the
 * server. Set and DeleteKey alter memory first and then call Save, which records the key in
 * m_unsaved; Send reads the value back from memory, and OnSaved either settles the key or sends
 * what has changed meanwhile. GetAll refreshes memory after the login but spares unsaved keys. The
 * values are reached through Memory, which empties them when the player has changed. A read before
 * the answer to GetAll sees only what memory and the device hold.
 */
#include "cardGames/services/ServerPlayerStateController.h"

#include "cardGames/models/ModelManager.h"

#include "common/base/Log.h"
#include "common/services/LoggerController.h"

#include "engine/core/Jobs.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Members.h"

namespace cardGames {

using engine::data::Preferences;

namespace {

// These keys are abbreviated on the wire. A new one needs no entry.
constexpr std::pair<std::string_view, std::string_view> serverKeys[] = {
    {"Table_Unlock", "tU"},
    {"World_Unlock_Key", "wU"},
    {"Match_Item_Unlock_Key", "mIu"},
    {"ShouldShowMissionUnlockOverlay", "mU"},
    {"Should_Show_Leaderboards_Unlocked", "lU"},
    {"Should_Show_Contests_Unlocked", "ctU"},
    {"piggyUnlocked", "pU"},
    {"collectiblesUnlocked", "clU"},
    {"Was_Stars_FTUE_Shown", "sFt"},
    {"questsUnlocked", "qU"},
    {"DailyMission_FTUE_Shown", "dmF"},
    {"Topical_FTUE_Shown", "tF"},
    {"Monopoly_FTUE_Shown", "mF"},
    {"Picker_FTUE_Shown", "pF"},
    {"Bingo_FTUE_Shown", "bF"},
    {"GemsBalance", "gB"},
};

// A key without an abbreviation travels under its own name: "GemsBalance" becomes "gB", while an
// unlisted key is returned as it is.
std::string GetServerKey(const std::string& localKey)
{
    for (const auto& [local, server] : serverKeys)
        if (local == localKey)
            return std::string(server);
    return localKey;
}

std::string GetLocalKey(const std::string& serverKey)
{
    for (const auto& [local, server] : serverKeys)
        if (server == serverKey)
            return std::string(local);
    return serverKey;
}

// Returns 0 before the login.
int PlayerId()
{
    const auto models = ModelManager::Instance();
    return models && models->user ? models->user->userId : 0;
}

// Returns the key under which earlier versions stored the value on the device.
std::string LocalEntry(const std::string& key)
{
    // For player 42 the key "GemsBalance" gives "42_GemsBalance", so players who share a device
    // keep separate entries.
    return std::to_string(PlayerId()) + "_" + key;
}

void Log(const std::string& message)
{
    common::Log("ServerPlayerStateController - " + message);
}

void LogError(const std::string& message)
{
    common::LogError("ServerPlayerStateController - " + message);
}

void ReportFailure(const std::string& message)
{
    LogError(message);
    if (const auto logger = LoggerController::Instance())
        logger->SendLogDataToServer("GetAllFailed", "Get all parse failed");
}

}

REGISTER_COMPONENT(ServerPlayerStateController)

void ServerPlayerStateController::OnCreated()
{
    if (Instance() != this)
        LogError("there are two of them");
}

std::map<std::string, Json>& ServerPlayerStateController::Memory()
{
    // Another player may have signed in.
    if (m_player != PlayerId()) {
        // The unsaved changes go too, because Send would otherwise store them under the new
        // player's id.
        m_player = PlayerId();
        m_playerState.clear();
        m_unsaved.clear();
        m_fetched = false;
    }
    return m_playerState;
}

void ServerPlayerStateController::SendRequest(const std::string& command, const Json& parameters,
                                              ClientCache::Answer answer)
{
    // The empty answer is posted, not given at once, because OnSaved may erase from m_unsaved
    // while GetAll is still looping over it.
    if (!m_backend)
        return engine::Post(WhileAlive(this, [answer] { answer({}); }));
    m_backend->SendCacheRequest(command, parameters, this, std::move(answer));
}

bool ServerPlayerStateController::ServerCacheFetched() const
{
    // Memory may not have run since another player signed in, so the flag counts only if m_player
    // is still the current one.
    return m_fetched && m_player == PlayerId();
}

void ServerPlayerStateController::GetAll(Action onGetAll)
{
    const int player = PlayerId();
    if (player == 0) {
        LogError("the values were asked for before the login");
        return onGetAll();
    }
    const auto take = [this, player, onGetAll](const Outcome<Json>& reply) {
        // An answer that arrives after a change of player is dropped, but the caller still gets
        // its callback.
        if (player == PlayerId())
            Take(reply);
        onGetAll();
    };
    Memory(); // forgets what another player has not saved
    for (const auto& [key, unsaved] : m_unsaved)
        Send(key); // The login has ended its repetition.
    try {
        SendRequest("getAll", Json::Object({{"uId", player}}), take);
    } catch (const std::exception& error) {
        ReportFailure(std::string("GetAll Request Failed: ") + error.what());
        m_getAllRequestFailed = true;
        onGetAll();
    }
}

// A server may have no values for the player, and says so or refuses the request.
void ServerPlayerStateController::Take(const Outcome<Json>& reply)
{
    auto& memory = Memory();
    // A refusal counts as fetched too; only a request without an answer leaves the flag as it was.
    m_fetched |= !reply.IsUnanswered();
    if (!reply) {
        LogError("getting all client cache failed");
        m_getAllRequestFailed = true;
        return;
    }
    const Json& values = (*reply)["cachedData"];
    if (values.IsObject())
        Log("getting all client cache success");
    else
        ReportFailure("GetAll Response Failed: it has no values");
    // Unsaved keys are newer here than on the server. A changed one keeps its value, and the loop
    // below skips a deleted one, so that it does not come back.
    std::erase_if(memory, [this](const auto& entry) { return !m_unsaved.contains(entry.first); });
    for (const auto& [serverKey, value] : values.Members()) {
        const std::string key = GetLocalKey(serverKey);
        // Two server keys can lead to one local key, as "gB" and "GemsBalance" do. The first one
        // is kept.
        if (!m_unsaved.contains(key) && !memory.emplace(key, value).second)
            LogError("the server has two values for " + key);
    }
}

bool ServerPlayerStateController::IsInputValid(const std::string& key) const
{
    if (PlayerId() == 0)
        LogError("a value is set before the login: " + key);
    else if (key.empty())
        LogError("a value has no key");
    else
        return true;
    return false;
}

void ServerPlayerStateController::Set(const std::string& key, const Json& value, Action onSet)
{
    Log(Format("Set ({0},{1})", key, value.Write()));
    if (!IsInputValid(key))
        return;
    // The lookup creates a missing entry for a new key. Memory must hold the new value before Save
    // runs, since Send takes it from there.
    Json& known = Memory()[key];
    if (known.Write() == value.Write())
        return Log("Server has the same value");
    known = value;
    Save(key, std::move(onSet));
}

void ServerPlayerStateController::Save(const std::string& key, Action onSaved)
{
    Unsaved& unsaved = m_unsaved[key];
    if (onSaved)
        unsaved.waiting.push_back(std::move(onSaved));
    // While an earlier change is on its way only the callback is queued. If 5 is travelling and 7
    // is set, the answer for 5 makes OnSaved send 7, and both callbacks run once 7 is taken.
    if (!unsaved.isOnItsWay)
        Send(key);
}

void ServerPlayerStateController::Send(const std::string& key)
{
    m_unsaved[key].isOnItsWay = true;
    // A key that is gone from memory gives a missing value, which turns the request into a
    // deletion.
    const Json value = Known(key);
    auto parameters = Json::Object({{"uId", PlayerId()}, {"key", GetServerKey(key)}});
    if (value)
        parameters.Set("value", value);
    // The value is captured as it was sent, so that OnSaved can tell whether memory has changed
    // since then.
    const auto answered = [=, this, player = PlayerId()](const Outcome<Json>& reply) {
        if (player == PlayerId())
            OnSaved(key, value, reply);
    };
    SendRequest(value ? "set" : "delete", parameters, answered);
}

void ServerPlayerStateController::OnSaved(const std::string& key, const Json& value,
                                          const Outcome<Json>& reply)
{
    const auto unsaved = m_unsaved.find(key);
    // GetAll may have sent the key a second time, and the other answer has already settled it.
    if (unsaved == m_unsaved.end())
        return;
    if (!reply)
        LogWarning("The server has not taken the value of " + key);
    if (!reply && !reply.HasNothing()) // It is sent again.
        return;
    if (Known(key).Write() != value.Write())
        return Send(key);
    // The server has refused this value or taken it. After a refusal the entry and its callbacks
    // stay, and the next Save or GetAll sends the key again.
    unsaved->second.isOnItsWay = false;
    if (!reply)
        return;
    // The entry is removed before the callbacks run, because a callback may change the same key
    // and needs a fresh entry for that.
    const std::vector<Action> actions = std::move(unsaved->second.waiting);
    m_unsaved.erase(unsaved);
    for (const Action& action : actions)
        action();
}

Json ServerPlayerStateController::Known(const std::string& key)
{
    const auto value = Memory().find(key);
    return value == m_playerState.end() ? Json() : value->second;
}

Json ServerPlayerStateController::Get(const std::string& key, const ReadLocal& readLocal)
{
    if (const Json known = Known(key))
        return known;
    if (PlayerId() == 0)
        return {};
    const std::string entry = LocalEntry(key);
    if (!Preferences::Instance().Has(entry)) {
        Log("nothing is stored as " + key);
        return {};
    }
    Log("the server gets the device's value of " + key);
    const Json value = readLocal(entry);
    // The device's entry is deleted only once the server has taken the value, so a failed
    // migration can start again from it.
    Set(key, value, [entry] { Preferences::Instance().Delete(entry); });
    return value;
}

int ServerPlayerStateController::GetInt(const std::string& key, int defaultValue)
{
    const auto readLocal = [](const std::string& entry) { return Json(Preferences::Instance().Int(entry)); };
    return Get(key, readLocal).Int(defaultValue);
}

float ServerPlayerStateController::GetFloat(const std::string& key, float defaultValue)
{
    const auto readLocal = [](const std::string& entry) {
        return Json(Preferences::Instance().Float(entry));
    };
    return Get(key, readLocal).Float(defaultValue);
}

std::string ServerPlayerStateController::GetString(const std::string& key, std::string_view defaultValue)
{
    const auto readLocal = [](const std::string& entry) { return Json(Preferences::Instance().Text(entry)); };
    return Get(key, readLocal).Text(defaultValue);
}

void ServerPlayerStateController::DeleteKey(const std::string& key, Action onDelete)
{
    if (!IsInputValid(key))
        return;
    // A key that is not in memory is deleted on the device only; nothing is sent and onDelete does
    // not run.
    if (Memory().erase(key) == 0) {
        Log("Deleting local key " + key);
        return Preferences::Instance().Delete(LocalEntry(key));
    }
    Save(key, std::move(onDelete));
}

void ServerPlayerStateController::DeleteAll()
{
    if (Memory().empty())
        return;
    // The key is copied because DeleteKey erases the entry that owns it. Each deletion starts the
    // next from its callback, so a refused one holds back the rest.
    const std::string key = m_playerState.begin()->first;
    DeleteKey(key, WhileAlive(this, [this] { DeleteAll(); }));
}

}
