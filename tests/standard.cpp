#include "standard.h"

#include "TemporaryFolder.h"
#include "engine/content/Assets.h"
#include "engine/data/Files.h"

namespace {

// Each test program keeps its files to itself.
class DataFolder : public testing::Environment {
    void SetUp() override
    {
        engine::data::SetDataFolder(m_folder.path);
        engine::content::SetAssetsFolder(ASSETS); // wherever the program is started
        engine::content::SetMadeAssetsFolder(MADE_ASSETS);
    }

    TemporaryFolder m_folder;
};

[[maybe_unused]] const auto* dataFolder = testing::AddGlobalTestEnvironment(new DataFolder);

}
