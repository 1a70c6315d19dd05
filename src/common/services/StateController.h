#pragma once

#include "engine/core/Event.h"
#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <string>

namespace common {

// Identifies the device and the player, and stores values for both between runs. Each game adds its own
// values.
class StateController : public Component,
                        public SingleInstance<StateController, engine::InstancePolicy::FirstStays> {
    COMPONENT(StateController)

public:
    static constexpr const char* guestProvider = "Guest";

    // --- the device
    // Loads the id with which guests sign in, or creates one. It never changes afterwards.
    void CalcDeviceIdAsync(const std::function<void()>& onDeviceIdReady);
    const std::string& GetDeviceId() const { return IsOtherPlayer() ? m_otherPlayersDeviceId : m_deviceId; }
    // Returns false if the disk has refused a new id so far. A guest's account is then lost at the end of the
    // run.
    bool IsDeviceIdStored();
    // Deletes everything that this device has stored. Its id is kept for a guest over whom the player of the
    // deleted account had signed in.
    void DeleteAll(bool keepsDeviceId);
    // Says that the server has been asked to delete the account, and has not refused so far.
    void SetDeletionSent(bool isSent);
    // If the program has ended without the answer to that, everything is deleted now.
    void FinishDeletion();
    static std::string GetVendorId();
    static int GetPlatformCode() { return 2; } // as the servers number platforms

    // --- A tester who signs in as another player does so with that player's device id. It is never stored,
    // and an empty one ends this.
    void UseDeviceId(std::string id) { m_otherPlayersDeviceId = std::move(id); }
    bool IsOtherPlayer() const { return !m_otherPlayersDeviceId.empty(); }

    // --- the player, from the login on
    void SetUserId(int userId);
    int LastPlayer() const { return Store().Int("LastPlayer"); } // the id; 0 before the first login
    // Returns the preference key of the player's own value with that name. Before the login it is the bare
    // name.
    std::string OfPlayer(std::string_view name) const { return m_userId + std::string(name); }
    // Returns the form of the id that players are shown, for support requests.
    static std::string GenerateUserHash(int userId);

    // The service with which the present player has logged in, or else "Guest". It is empty before the first
    // choice.
    void SetSignedInProvider(const std::string& name) { Store().Set("sign_in_provider", name); }
    std::string GetSignedInProvider() const { return Store().Text("sign_in_provider"); }
    // Whether the present player is the one who logs in with this device's id alone.
    bool IsGuest() const;
    void SetAppleUserValue(const std::string& key, const std::string& value) { Store().Set(key, value); }
    std::string GetAppleUserValue(const std::string& key) const { return Store().Text(key); }
    void DeleteAppleUserKey(const std::string& key) { Store().Delete(key); }

    // --- sounds and notifications; volumes are 0 to 1
    void SaveMusic(float music);
    void SaveSFX(float sfx);
    void SaveNotifications(bool notifications) { SetOfPlayer("Notifications", notifications); }
    float GetMusicSetting() const { return float(IntOfPlayer("Music")) / 100; }
    float GetSFXSetting() const; // before the login, that of the last player
    bool GetNotificationSetting() const { return IntOfPlayer("Notifications", 1) == 1; }

    // --- The package for which the player last bought a store product, with the store's version. It is saved
    // at once, because the purchase may complete after a crash.
    void StorePurchaseDataByExtId(const std::string& externalId, const std::string& purchase);
    std::string GetPurchaseDataByExtId(const std::string& externalId) const;

    // --- flags
    void StoreUserIntValue(std::string_view key, int value, bool incremental);
    int ExtractUserIntValue(std::string_view key) const { return IntOfPlayer(key); }
    bool CheckAndSet(std::string_view key); // whether it was set before

    // --- the player's values, by name; each feature reads and writes its own
    int IntOfPlayer(std::string_view name, int otherwise = 0) const
    {
        return Store().Int(OfPlayer(name), otherwise);
    }
    std::string TextOfPlayer(std::string_view name, std::string_view otherwise = {}) const
    {
        return Store().Text(OfPlayer(name), otherwise);
    }
    template <class Value>
    void SetOfPlayer(std::string_view name, const Value& value)
    {
        Store().Set(OfPlayer(name), value);
    }

    // --- the servers that testers choose
    void SetQAEnvironment(int index);
    int GetQAEnvironment() const { return Store().Int("QA_Env_index", 3); }
    Event<int> OnQAEnvChanged;

protected:
    static engine::data::Preferences& Store() { return engine::data::Preferences::Instance(); }

private:
    bool StoreDeviceId();

    std::string m_deviceId;
    std::string m_otherPlayersDeviceId;
    bool m_isDeviceIdStored = true;
    std::string m_userId; // with a trailing "_"
};

}
