#include "support/Environment.h"

#include "engine/content/Assets.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "support/TemporaryFolder.h"

namespace {

// Each test program keeps its files to itself.
class DataFolder : public testing::Environment {
public:
    void Clear() const
    {
        engine::data::Preferences::Instance().DeleteAll();
        for (const auto& entry : std::filesystem::directory_iterator(m_folder.path))
            std::filesystem::remove_all(entry);
    }

    void SetUp() override
    {
        engine::data::SetDataFolder(m_folder.path);
        setenv("TEST_TMPDIR", m_scratch.path.c_str(),
               1); // testing::TempDir, which all programs share otherwise
        engine::content::SetAssetsFolder(assetsFolder); // wherever the program is started
        engine::content::SetMadeAssetsFolder(madeAssetsFolder);
    }

private:
    TemporaryFolder m_folder;
    TemporaryFolder m_scratch;
};

DataFolder* const dataFolder = new DataFolder;
[[maybe_unused]] const testing::Environment* const added = testing::AddGlobalTestEnvironment(dataFolder);

// Each test starts with an empty data folder and with the shipped assets, whatever the test before it left,
// so that the tests pass in any order and repeatedly.
class CleanStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { dataFolder->Clear(); }

    void OnTestEnd(const testing::TestInfo&) override
    {
        engine::content::SetAssetsFolder(assetsFolder);
        engine::content::SetMadeAssetsFolder(madeAssetsFolder);
    }
};

// SDL connects to the desktop's message bus. With a display but no bus, that attempt leaks inside libdbus.
[[maybe_unused]] const int withoutMessageBus = setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", 1);

// Tests are silent, and need no sound card.
[[maybe_unused]] const int withoutSoundCard = setenv("SDL_AUDIODRIVER", "dummy", 0);
// SDL would take Ctrl+C for a closed window.
[[maybe_unused]] const int withSignals = setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);

[[maybe_unused]] const bool isListening =
    (testing::UnitTest::GetInstance()->listeners().Append(new CleanStart), true);

}

void UseProgramDataFolder()
{
    dataFolder->SetUp();
}
