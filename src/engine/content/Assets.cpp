/*
 * Finds shipped files by their path below two folders, the assets folder and the one for generated
 * assets. HasAsset and ReadAsset both go through Locate, which takes the first folder that has the
 * file, while ListAssets walks both and merges the names. The folders are plain globals without a
 * lock, so set them before other threads read assets.
 */
#include "engine/content/Assets.h"

#include "engine/data/Files.h"

#include <algorithm>
#include <fstream>

namespace engine::content {

namespace {

std::filesystem::path assets = "assets";
std::filesystem::path made;

// Returns an empty path if there is no such file.
std::filesystem::path Locate(std::string_view path)
{
    // Downloaded views and clips also name assets, so the path is untrusted.
    if (!data::IsInnerPath(path))
        return {};
    for (const auto* folder : {&assets, &made}) {
        std::error_code ignored;
        // An unset folder is skipped, because an empty path joined with this one would be looked
        // up in the working directory.
        if (!folder->empty() && std::filesystem::is_regular_file(*folder / path, ignored))
            return *folder / path;
    }
    return {};
}

}

void SetAssetsFolder(std::filesystem::path folder)
{
    assets = std::move(folder);
}
void SetMadeAssetsFolder(std::filesystem::path folder)
{
    made = std::move(folder);
}
const std::filesystem::path& AssetsFolder()
{
    return assets;
}

bool HasAsset(std::string_view path)
{
    return !Locate(path).empty();
}

std::optional<std::string> ReadAsset(std::string_view path)
{
    const auto file = Locate(path);
    std::error_code error;
    const auto size = file.empty() ? 0 : std::filesystem::file_size(file, error);
    if (file.empty() || error)
        return std::nullopt;
    std::string content(size, '\0');
    // A short read fails the stream and gives nullopt, while an empty file gives an empty string.
    if (!std::ifstream(file, std::ios::binary).read(content.data(), std::streamsize(size)))
        return std::nullopt;
    return content;
}

std::vector<std::string> ListAssets(std::string_view folder, std::string_view ending)
{
    std::vector<std::string> names;
    for (const auto& base : {assets, made}) {
        const auto root = base / folder;
        if (base.empty() || !std::filesystem::exists(root))
            continue;
        // Skips the root and one separator: with root "assets/views" start is 13, so
        // "assets/views/shop/Main.xml" becomes "shop/Main". The folder must therefore be non-empty
        // and have no trailing slash.
        const size_t start = root.native().size() + 1;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
            const std::string& path = entry.path().native();
            if (path.ends_with(ending) && entry.is_regular_file())
                names.push_back(path.substr(start, path.size() - start - ending.size()));
        }
    }
    // A name found in both folders must end up side by side, since unique only drops neighbours.
    std::ranges::sort(names);
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

}
