#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What is shipped with the game, by its path below the folder of assets.
namespace engine::content {

// Set once at the start.
void SetAssetsFolder(std::filesystem::path folder);
// What the build makes, such as the sounds. The folder of assets goes first.
void SetMadeAssetsFolder(std::filesystem::path folder);
const std::filesystem::path& AssetsFolder();

std::optional<std::string> ReadAsset(std::string_view path);
// The files below a folder that end so, as paths without the ending, in order.
std::vector<std::string> ListAssets(std::string_view folder, std::string_view ending);

}
