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
    StateTest()
    {
        state->ForgetDeviceId();
        Preferences::Instance().DeleteAll();
    }

    // The id that a new start of the program finds on such a machine.
    std::string IdOn(const std::string& advertisingId)
    {
        MachineInfo info;
        info.advertisingId = advertisingId;
        info.vendorId = "n/a";
        const Machine machine(info);
        state->Object()->Destroy();
        state = Make();
        bool ready = false;
        state->CalcDeviceIdAsync([&] { ready = true; });
        EXPECT_TRUE(ready);
        EXPECT_EQ(state->GetVendorId(), "");
        EXPECT_FALSE(Logged(state->GetDeviceId())) << "it is a guest's password";
        return state->GetDeviceId();
    }
    static engine::Ref<StateController> Make()
    {
        return engine::SceneObject::Make("state")->Add<StateController>();
    }

    engine::Ref<StateController> state = Make();
};

}

TEST_F(StateTest, ADeviceKeepsItsFirstId)
{
    EXPECT_EQ(IdOn("adv-1"), "adv-1");
    EXPECT_EQ(IdOn("adv-2"), "adv-1");

    state->ForgetDeviceId();
    const std::string generated = IdOn("00000000-0000-0000-0000-000000000000");
    EXPECT_EQ(generated.size(), 36u);
    EXPECT_TRUE(generated.starts_with("generated-"));
    EXPECT_EQ(IdOn("adv-2"), generated);
    EXPECT_EQ(Preferences("preferences.json").Text("device_id"), generated) << "on disk at once";
}

TEST_F(StateTest, TheIdSurvivesTheLossOfThePreferences)
{
    const std::string id = IdOn("");
    Preferences::Instance().DeleteAll(); // as when the file is damaged
    EXPECT_EQ(IdOn(""), id);
    EXPECT_EQ(Preferences("preferences.json").Text("device_id"), id);
}

TEST_F(StateTest, TellsThatANewIdCannotBeStored)
{
    const auto blockDisk = [](bool isFull) {
        for (const std::string file : {"preferences.json", "device_id.copy"}) {
            engine::data::DeleteFile(file);
            if (isFull)
                engine::data::WriteFile(file + "/in the way", "");
        }
    };
    blockDisk(true);
    IdOn("");
    EXPECT_FALSE(state->IsDeviceIdStored());
    blockDisk(false);
    EXPECT_TRUE(state->IsDeviceIdStored());
}

TEST_F(StateTest, ATestersLoginLeavesTheOwnIdAlone)
{
    state->CalcDeviceIdAsync({});
    const std::string own = state->GetDeviceId();
    state->UseDeviceId("somebody else's");
    state->CalcDeviceIdAsync({});
    EXPECT_EQ(state->GetDeviceId(), "somebody else's");
    EXPECT_EQ(Preferences::Instance().Text("device_id"), own);
    state->UseDeviceId("");
    EXPECT_EQ(state->GetDeviceId(), own);
}

TEST_F(StateTest, VolumesBelongToPlayers)
{
    EXPECT_FLOAT_EQ(state->GetMusicSetting(), 0);
    EXPECT_FLOAT_EQ(state->GetSFXSetting(), 0.6F);

    state->SetUser_id(12345);
    state->SaveSFX(0.555F);
    EXPECT_EQ(Preferences::Instance().Int("12345_SFX"), 55);
    state->SetUser_id(6);
    EXPECT_FLOAT_EQ(state->GetSFXSetting(), 0.6F);

    state->Object()->Destroy();
    state = Make();
    EXPECT_FLOAT_EQ(state->GetSFXSetting(), 0.55F) << "the next start sounds like the last one";
}

TEST_F(StateTest, KeepsMarksAndLists)
{
    EXPECT_EQ(state->GetQAEnvironment(), 3);
    EXPECT_FALSE(state->CheckAndSet("first purchase"));
    EXPECT_TRUE(state->CheckAndSet("first purchase"));
    state->StoreUserIntValue("starts", 2, true);
    state->StoreUserIntValue("starts", 3, true);
    EXPECT_EQ(state->ExtractUserIntValue("starts"), 5);

    EXPECT_TRUE(state->GetSystemNotificationsIds(7).empty());
    state->SetUser_id(8);
    state->AddSystemNotificationsId(7, 4);
    state->AddSystemNotificationsId(7, 9);
    EXPECT_EQ(Preferences::Instance().Text("8__SystemNotifications_7"), "4,9");
    EXPECT_EQ(state->GetSystemNotificationsIds(7), (std::vector{4, 9}));

    state->SetNewUserNotificationSettings();
    world.Run(60);
    EXPECT_NEAR(state->GetNewUserNotifiicationSettings().TotalSeconds(), -60, 1);
}

TEST_F(StateTest, TheCodeOfAPlayerTellsPlayersApart)
{
    std::set<std::string> codes;
    for (int id = 0; id < 1000; ++id)
        codes.insert(StateController::GenerateUserHash(id));
    EXPECT_EQ(codes.size(), 1000u);
    EXPECT_EQ(StateController::GenerateUserHash(12345).size(), 5u);
}
