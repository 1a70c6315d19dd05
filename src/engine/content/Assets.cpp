#include "engine/content/Assets.h"

#include "engine/data/Files.h"

#include <algorithm>
#include <fstream>

namespace engine::content {

namespace {

std::filesystem::path assets = "assets";
std::filesystem::path made;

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

std::optional<std::string> ReadAsset(std::string_view path)
{
    // Downloaded views and clips also name assets, so the path is untrusted.
    if (!data::IsInnerPath(path))
        return std::nullopt;
    for (const auto* folder : {&assets, &made}) {
        std::error_code error;
        const auto file = *folder / path;
        const auto size = std::filesystem::file_size(file, error);
        if (folder->empty() || error)
            continue;
        std::string content(size, '\0');
        if (std::ifstream(file, std::ios::binary).read(content.data(), std::streamsize(size)))
            return content;
    }
    return std::nullopt;
}

std::vector<std::string> ListAssets(std::string_view folder, std::string_view ending)
{
    std::vector<std::string> names;
    for (const auto& base : {assets, made}) {
        const auto root = base / folder;
        if (base.empty() || !std::filesystem::exists(root))
            continue;
        const size_t start = root.native().size() + 1;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
            const std::string& path = entry.path().native();
            if (path.ends_with(ending) && entry.is_regular_file())
                names.push_back(path.substr(start, path.size() - start - ending.size()));
        }
    }
    std::ranges::sort(names);
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

}
