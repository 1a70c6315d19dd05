#pragma once

#include "cardGames/services/ClientCache.h"
#include "engine/data/Json.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace cardGames {

// Values that follow the player from device to device, such as which introductions were seen. The
// server keeps them; they are fetched once after the login, read from memory and written through.
class ServerPlayerStateController final
    : public Component,
      public SingleInstance<ServerPlayerStateController, engine::InstancePolicy::FirstStays> {
    COMPONENT(ServerPlayerStateController)

public:
    using Action = std::function<void()>;

    // Until there is a backend, every request fails.
    void SetBackend(ClientCache* backend) { m_backend = backend; }

    // The callback runs after every failure too. The old values stay then, and the server is asked again.
    void GetAll(Action onGetAll);
    bool ServerCacheFetched() const; // for the current player
    bool GetAllRequestFailed() const { return m_getAllRequestFailed; }

    // If the server has no value yet, an old one on this device is used and migrated to the server.
    int GetInt(const std::string& key, int defaultValue);
    float GetFloat(const std::string& key, float defaultValue);
    std::string GetString(const std::string& key, std::string_view defaultValue);

    // The callback runs once the server has done it.
    // Setting an equal value sends nothing and makes no call.
    void Set(const std::string& key, const Json& value, Action onSet = {});
    void DeleteKey(const std::string& key, Action onDelete = {});
    void DeleteAll(); // one after the other

protected:
    void OnCreated() override;

private:
    using ReadLocal = std::function<Json(const std::string& entry)>;

    std::map<std::string, Json>& Memory();
    Json Known(const std::string& key); // a missing value if there is none
    Json Get(const std::string& key, const ReadLocal& readLocal);
    void SendRequest(const std::string& command, const Json& parameters, ClientCache::Answer answer);
    void Take(const Outcome<Json>& reply);
    // Saves the value on the server, or deletes it there if it is gone from memory.
    void Save(const std::string& key, Action onSaved);
    void Send(const std::string& key);
    void OnSaved(const std::string& key, const Json& value, const Outcome<Json>& reply);
    bool IsInputValid(const std::string& key) const;

    Ref<ClientCache> m_backend;
    int m_player = 0; // whose values these are
    std::map<std::string, Json> m_playerState;
    bool m_fetched = false;
    bool m_getAllRequestFailed = false;
    // A value, or a deletion, that the server has not taken yet. One change of a key is on its way at a time,
    // so that the last one arrives last.
    struct Unsaved {
        std::vector<Action> waiting;
        bool isOnItsWay = false; // A value that the server has refused waits for the next change or login.
    };
    std::map<std::string, Unsaved> m_unsaved; // by key
};

}
