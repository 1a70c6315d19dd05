/*
 * Keeps the device's id and the player's values in the preferences. CalcDeviceIdAsync looks for
 * the id there, then in a copy file, and otherwise creates one; StoreDeviceId writes it to both
 * places. SetUserId sets the prefix for the keys of the player's values, so it has to run before
 * they are used, or the bare names apply. SetDeletionSent saves a mark, on which FinishDeletion
 * acts if no answer has removed it.
 */
#include "common/services/StateController.h"

#include "common/base/Log.h"

#include "engine/data/Files.h"
#include "engine/data/Random.h"
#include "engine/device/Machine.h"
#include "engine/device/Reports.h"
#include "engine/scene/Members.h"

namespace common {

using engine::device::Machine;

namespace {

constexpr const char* deviceIdKey = "device_id";
constexpr const char* deviceIdCopy = "device_id.copy"; // a file
constexpr const char* deletionSentKey = "DeletionSent";

std::string AdvertisingId()
{
    constexpr std::string_view withheld = "00000000-0000-0000-0000-000000000000";
    const auto machine = Machine::Instance();
    return machine && machine->Info().advertisingId != withheld ? machine->Info().advertisingId : "";
}

// Returns an empty text on a new device.
std::string FindDeviceId()
{
    std::string id = engine::data::Preferences::Instance().Text(deviceIdKey);
    if (!id.empty()) {
        Log("The device has an id");
        return id;
    }
    id = engine::data::ReadFile(deviceIdCopy).value_or("");
    if (!id.empty())
        LogWarning("The preferences have lost the device id. It is restored from its copy");
    return id;
}

std::string CreateDeviceId()
{
    const std::string id = AdvertisingId();
    Log(id.empty() ? "The device gets a new id" : "The advertising id is the device's id");
    // The prefix has 10 characters, which with 26 of the UUID makes 36, the length of a UUID in
    // its usual form.
    return id.empty() ? "generated-" + engine::data::NewUuid().substr(0, 26) : id;
}

}

REGISTER_COMPONENT(StateController)

// The device id is a guest's only credential, so it is never logged.
void StateController::CalcDeviceIdAsync(const std::function<void()>& onDeviceIdReady)
{
    if (m_deviceId.empty()) {
        m_deviceId = FindDeviceId();
        const bool isNew = m_deviceId.empty();
        if (isNew)
            m_deviceId = CreateDeviceId();
        // StoreDeviceId stands first so that it also runs for an id that was found, which repairs
        // whichever place has lost it. Such an id counts as stored even if this write fails, since
        // it was just read from the disk.
        m_isDeviceIdStored = StoreDeviceId() || !isNew;
    }
    // The callback runs before this method returns, and on later calls too.
    if (onDeviceIdReady)
        onDeviceIdReady();
}

// Losing the id would lose a guest's account, so it is written twice, and at once.
bool StateController::StoreDeviceId()
{
    Store().Set(deviceIdKey, m_deviceId);
    const bool isStored = Store().Save();
    try {
        // One place is enough for success: if the copy fails, the result of saving the preferences
        // counts. A missing copy differs from the id and is therefore written.
        if (engine::data::ReadFile(deviceIdCopy) != m_deviceId)
            engine::data::WriteFile(deviceIdCopy, m_deviceId);
        return true;
    } catch (const Error& error) {
        LogWarning(std::string("No copy of the device id is kept: ") + error.what());
        return isStored;
    }
}

bool StateController::IsDeviceIdStored()
{
    // While the id isn't stored, each call tries again to write it. After a success the disk is
    // left alone.
    return m_isDeviceIdStored = m_isDeviceIdStored || StoreDeviceId();
}

void StateController::SetDeletionSent(bool isSent)
{
    Store().Set(deletionSentKey, isSent);
    Store().Save();
}

void StateController::FinishDeletion()
{
    if (Store().Int(deletionSentKey) != 0)
        DeleteAll(true); // The server may have kept the account.
}

void StateController::DeleteAll(bool keepsDeviceId)
{
    Store().DeleteAll();
    engine::device::DeleteReports();
    // The id is written back from m_deviceId, so CalcDeviceIdAsync has to have filled that before.
    if (keepsDeviceId)
        StoreDeviceId();
    else
        engine::data::DeleteFile(deviceIdCopy);
}

std::string StateController::GetVendorId()
{
    const auto machine = Machine::Instance();
    if (!machine)
        return "";
    const auto& info = machine->Info();
    return !info.appSetId.empty() ? info.appSetId : info.vendorId != "n/a" ? info.vendorId : "";
}

void StateController::SetUserId(int userId)
{
    // For player 42, the name "Music" becomes the key "42_Music".
    m_userId = std::to_string(userId) + "_";
    Store().Set("LastPlayer", userId);
}

std::string StateController::GenerateUserHash(int userId)
{
    std::string code = std::to_string(userId);
    // Each digit selects the character at its position, so 120 becomes "7QK". The ten characters
    // differ, so two ids never share a code.
    for (char& digit : code)
        if (digit != '-')
            digit = "K7QX2MZ9RT"[digit - '0'];
    return code;
}

bool StateController::IsGuest() const
{
    const std::string provider = GetSignedInProvider();
    return !IsOtherPlayer() && (provider.empty() || provider == guestProvider);
}

void StateController::SaveMusic(float music)
{
    // The fraction is cut off: 0.555 is stored as 55 and read back as 0.55.
    const int percent = int(music * 100);
    Log("Volume of the music: " + std::to_string(percent));
    SetOfPlayer("Music", percent);
}

void StateController::SaveSFX(float sfx)
{
    const int percent = int(sfx * 100);
    Log("Volume of the sounds: " + std::to_string(percent));
    SetOfPlayer("SFX", percent);
    // This key has no player's prefix, so GetSFXSetting can read it before the login. It holds a
    // fraction, not a percentage.
    Store().Set("AudioForIntro", float(percent) / 100);
}

float StateController::GetSFXSetting() const
{
    const float own = float(IntOfPlayer("SFX", 60)) / 100;
    return m_userId.empty() ? Store().Float("AudioForIntro", own) : own;
}

void StateController::StorePurchaseDataByExtId(const std::string& externalId, const std::string& purchase)
{
    SetOfPlayer("PurchaseDataExtId" + externalId, purchase);
    Store().Save();
}

std::string StateController::GetPurchaseDataByExtId(const std::string& externalId) const
{
    return TextOfPlayer("PurchaseDataExtId" + externalId);
}

void StateController::StoreUserIntValue(std::string_view key, int value, bool incremental)
{
    SetOfPlayer(key, incremental ? IntOfPlayer(key) + value : value);
}

bool StateController::CheckAndSet(std::string_view key)
{
    // Any stored value other than 1 counts as not set and is overwritten.
    if (IntOfPlayer(key) == 1)
        return true;
    SetOfPlayer(key, 1);
    return false;
}

void StateController::SetQAEnvironment(int index)
{
    // The index is stored before the event, so handlers that call GetQAEnvironment get the new
    // one.
    Store().Set("QA_Env_index", index);
    OnQAEnvChanged.Raise(index);
}

}
