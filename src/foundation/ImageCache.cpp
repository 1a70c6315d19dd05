#include "foundation/ImageCache.h"

#include "engine/core/ErrorBoundary.h"
#include "engine/data/Files.h"

namespace foundation {

using namespace engine::data;

std::string ImageCache::PathOf(std::string_view image) const
{
    const std::string path = m_folder + std::string(image);
    const bool isRelative = image.find("://") == image.npos && IsInnerPath(image);
    return isRelative && IsInnerPath(path) ? path : "";
}

bool ImageCache::Has(std::string_view image) const
{
    const std::string path = PathOf(image);
    return !path.empty() && WrittenAt(path);
}

SpritePointer ImageCache::Read(const std::string& image) const
{
    const std::string path = PathOf(image);
    try {
        return std::make_shared<engine::render::Sprite>(
            image, engine::render::ReadImage(ReadFile(path).value_or("")));
    } catch (const Error&) {
        engine::Guarded(nullptr, "clean-up", [&] { DeleteFile(path); });
        throw;
    }
}

void ImageCache::Write(std::string_view image, std::string_view bytes) const
{
    if (const std::string path = PathOf(image); !path.empty())
        WriteFile(path, bytes);
}

void ImageCache::DeleteOldFiles(std::string_view folder, double daysToKeep,
                                const std::function<void(const std::string& path)>& report) const
{
    const auto now = DateTime::UtcNow();
    for (const auto& file : ListFiles(m_folder + std::string(folder))) {
        if ((now - file.written).TotalDays() <= daysToKeep)
            continue;
        report(file.path);
        DeleteFile(file.path);
    }
}

}
