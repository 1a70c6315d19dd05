
#include "engine/content/Assets.h"
#include "engine/data/Files.h"
#include "support/TemporaryFolder.h"

namespace {

// Each test program keeps its files to itself.
class DataFolder : public testing::Environment {
    void SetUp() override
    {
        engine::data::SetDataFolder(m_folder.path);
        engine::content::SetAssetsFolder(AssetsFolder); // wherever the program is started
        engine::content::SetMadeAssetsFolder(MadeAssetsFolder);
    }

    TemporaryFolder m_folder;
};

[[maybe_unused]] const auto* dataFolder = testing::AddGlobalTestEnvironment(new DataFolder);

}
