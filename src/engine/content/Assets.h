#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Access to the files that ship with the game, by their path below the assets folder.
namespace engine::content {

// Call this once at start-up.
void SetAssetsFolder(std::filesystem::path folder);
// Sets the folder of assets that the build generates, such as the sounds. The assets folder is searched
// first.
void SetMadeAssetsFolder(std::filesystem::path folder);
const std::filesystem::path& AssetsFolder();

bool HasAsset(std::string_view path);
std::optional<std::string> ReadAsset(std::string_view path);
// Returns the sorted paths of the files with this ending below a folder, without the ending.
std::vector<std::string> ListAssets(std::string_view folder, std::string_view ending);

}
