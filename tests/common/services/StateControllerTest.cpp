/*
 * Checks what the controller keeps about a device and its players, and that it is still there
 * after a restart. A restart is played by destroying the scene object of m_state and making a new
 * controller, so whatever comes back must have come from Preferences or from the files beside it.
 * IdOn does this for the tests of the device id; the others work on m_state directly.
 */
#include "common/services/StateController.h"

#include "engine/WorldTest.h"
#include "engine/data/Files.h"
#include "engine/device/Machine.h"

using common::StateController;
using engine::data::Preferences;
using engine::device::Machine;
using engine::device::MachineInfo;

namespace {

class StateTest : public WorldTest {
protected:
    static void ForgetDevice()
    {
        // Both places have to go: after the loss of the preferences alone the id comes back, as
        // TheIdSurvivesTheLossOfThePreferences shows.
        Preferences::Instance().DeleteAll();
        engine::data::DeleteFile("device_id.copy");
    }

    // The id that a new start of the program finds on such a machine.
    std::string IdOn(const std::string& advertisingId)
    {
        // The machine is described before the old controller goes and lives until the end of the
        // call, so the new controller is made and calculates its id while it exists.
        MachineInfo info;
        info.advertisingId = advertisingId;
        info.vendorId = "n/a";
        const Machine machine(info);
        m_state->Object()->Destroy();
        m_state = Make();
        // No frame is stepped between the call and the check, so the callback has to run before
        // CalcDeviceIdAsync returns.
        bool ready = false;
        m_state->CalcDeviceIdAsync([&] { ready = true; });
        EXPECT_TRUE(ready);
        EXPECT_EQ(m_state->GetVendorId(), "");
        EXPECT_FALSE(Logged(m_state->GetDeviceId())) << "it is a guest's password";
        return m_state->GetDeviceId();
    }
    static engine::Ref<StateController> Make()
    {
        return engine::SceneObject::Make("state")->Add<StateController>();
    }

    engine::Ref<StateController> m_state = Make();
};

}

TEST_F(StateTest, ADeviceKeepsItsFirstId)
{
    EXPECT_EQ(IdOn("adv-1"), "adv-1");
    EXPECT_EQ(IdOn("adv-2"), "adv-1");

    ForgetDevice();
    const std::string generated = IdOn("00000000-0000-0000-0000-000000000000");
    // The prefix takes 10 of the 36 characters, which leaves 26 to tell devices apart.
    EXPECT_EQ(generated.size(), 36u);
    EXPECT_TRUE(generated.starts_with("generated-"));
    EXPECT_EQ(IdOn("adv-2"), generated);
    // A second Preferences object on the same file shows what was written, not what Instance()
    // holds in memory.
    EXPECT_EQ(Preferences("preferences.json").Text("device_id"), generated) << "on disk at once";
}

TEST_F(StateTest, TheIdSurvivesTheLossOfThePreferences)
{
    const std::string id = IdOn("");
    Preferences::Instance().DeleteAll(); // as when the file is damaged
    EXPECT_EQ(IdOn(""), id);
    EXPECT_EQ(Preferences("preferences.json").Text("device_id"), id);
}

TEST_F(StateTest, ADeletedPlayerIsInNoLogOrReport)
{
    const std::string files[] = {"log.txt", "log.old.txt", "reports.jsonl", "reports.old.jsonl"};
    for (const std::string& file : files)
        engine::data::WriteFile(file, "Robin");
    m_state->DeleteAll(true);
    for (const std::string& file : files)
        EXPECT_FALSE(engine::data::ReadFile(file)) << file;
}

TEST_F(StateTest, TellsThatANewIdCannotBeStored)
{
    const auto blockDisk = [](bool isFull) {
        // A file below the name turns the name itself into a folder, so that nothing can be stored
        // under it. Deleting first clears away the stored file, or the folder of an earlier call.
        for (const std::string file : {"preferences.json", "device_id.copy"}) {
            engine::data::DeleteFile(file);
            if (isFull)
                engine::data::WriteFile(file + "/in the way", "");
        }
    };
    blockDisk(true);
    IdOn("");
    EXPECT_FALSE(m_state->IsDeviceIdStored());
    blockDisk(false);
    // The id is not calculated again after the obstacle has gone, so the answer must not be a
    // remembered failure of the first attempt.
    EXPECT_TRUE(m_state->IsDeviceIdStored());
}

TEST_F(StateTest, ATestersLoginLeavesTheOwnIdAlone)
{
    m_state->CalcDeviceIdAsync({});
    const std::string own = m_state->GetDeviceId();
    m_state->UseDeviceId("somebody else's");
    // A new calculation must neither replace the borrowed id nor write it over the stored one.
    m_state->CalcDeviceIdAsync({});
    EXPECT_EQ(m_state->GetDeviceId(), "somebody else's");
    EXPECT_EQ(Preferences::Instance().Text("device_id"), own);
    m_state->UseDeviceId("");
    EXPECT_EQ(m_state->GetDeviceId(), own);
}

TEST_F(StateTest, VolumesBelongToPlayers)
{
    EXPECT_FLOAT_EQ(m_state->GetMusicSetting(), 0);
    EXPECT_FLOAT_EQ(m_state->GetSFXSetting(), 0.6F);

    m_state->SetUserId(12345);
    m_state->SaveSFX(0.555F);
    // The volume is stored as a whole percentage and cut, not rounded: 0.555 becomes 55 and is
    // read back as 0.55. The user id is part of the key, so user 6 still gets the default.
    EXPECT_EQ(Preferences::Instance().Int("12345_SFX"), 55);
    m_state->SetUserId(6);
    EXPECT_FLOAT_EQ(m_state->GetSFXSetting(), 0.6F);

    m_state->Object()->Destroy();
    m_state = Make();
    // No user is set after the restart. The volume saved last counts then, although user 6, who
    // was set last, had the default of 0.6.
    EXPECT_FLOAT_EQ(m_state->GetSFXSetting(), 0.55F) << "the next start sounds like the last one";
}

TEST_F(StateTest, KeepsMarksAndCounts)
{
    EXPECT_EQ(m_state->GetQAEnvironment(), 3);
    // The answer is the state before the call, so the first call says false and sets the mark.
    EXPECT_FALSE(m_state->CheckAndSet("first purchase"));
    EXPECT_TRUE(m_state->CheckAndSet("first purchase"));
    m_state->StoreUserIntValue("starts", 2, true);
    m_state->StoreUserIntValue("starts", 3, true);
    EXPECT_EQ(m_state->ExtractUserIntValue("starts"), 5);
}

TEST_F(StateTest, TheCodeOfAPlayerTellsPlayersApart)
{
    // A set drops duplicates, so it reaches 1000 entries if no two ids share a code.
    std::set<std::string> codes;
    for (int id = 0; id < 1000; ++id)
        codes.insert(StateController::GenerateUserHash(id));
    EXPECT_EQ(codes.size(), 1000u);
    EXPECT_EQ(StateController::GenerateUserHash(12345).size(), 5u);
}
