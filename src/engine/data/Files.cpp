#include "engine/data/Files.h"

#include "engine/core/Clock.h"
#include "engine/core/Error.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>

namespace engine::data {

namespace fs = std::filesystem;

namespace {

// Files are written here and then renamed into place. Leftovers of a killed run are deleted at the next
// start.
constexpr const char* unfinishedFolder = ".unfinished";

fs::path dataFolder;

fs::path Locate(std::string_view path)
{
    if (dataFolder.empty())
        throw Error("The data folder is not set.");
    if (!IsInnerPath(path))
        throw Error("Not a path in the data folder: " + std::string(path));
    return (dataFolder / path).lexically_normal();
}

void Put(const fs::path& file, std::string_view content, std::ios::openmode mode)
{
    fs::create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary | mode);
    std::error_code ignored; // Some file systems have no permissions.
    if (stream)
        fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, ignored);
    stream.write(content.data(), content.size());
    stream.close();
    if (!stream)
        throw Error("Cannot write " + file.string());
}

// After a power failure, a file that was renamed before its content has reached the disk can be empty.
void Flush(const fs::path& file)
{
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isFlushed = descriptor >= 0 && fsync(descriptor) == 0;
    if (descriptor >= 0)
        close(descriptor);
    if (!isFlushed)
        throw Error("Cannot write " + file.string());
}

// The system has dated the file, but its age is counted by the game's clock.
DateTime TimeOf(fs::file_time_type written)
{
    using namespace std::chrono;
    const auto bySystem = duration_cast<seconds>(file_clock::to_sys(written).time_since_epoch()).count();
    return DateTime::FromUnixSeconds(bySystem + Clock::AheadOfSystem());
}

// Converts the library's exceptions into Errors that name the path.
template <typename Work>
auto Checked(const Work& work)
{
    try {
        return work();
    } catch (const fs::filesystem_error& error) {
        throw Error(error.what());
    }
}

void Replace(std::string_view path, std::string_view content, bool isFlushed)
{
    // Two threads may write the same file, so each uses its own temporary file.
    static std::atomic<int> number;
    Checked([&] {
        fs::path file = Locate(path);
        const fs::path temporary = dataFolder / unfinishedFolder / std::to_string(number++);
        try {
            Put(temporary, content, std::ios::trunc);
            if (isFlushed)
                Flush(temporary);
            fs::create_directories(file.parent_path());
            fs::rename(temporary, file);
        } catch (...) {
            std::error_code ignored;
            fs::remove(temporary, ignored);
            throw;
        }
    });
}

}

void SetDataFolder(const std::string& folder)
{
    Checked([&] {
        fs::create_directories(folder);
        dataFolder = (fs::absolute(folder) / "").lexically_normal().parent_path();
        // The folder holds sign-in tokens. A folder that is meant for all users, such as /tmp, is left
        // unchanged.
        std::error_code ignored;
        if ((fs::status(dataFolder).permissions() & fs::perms::sticky_bit) == fs::perms::none)
            fs::permissions(dataFolder, fs::perms::owner_all, ignored);
        fs::remove_all(dataFolder / unfinishedFolder, ignored);
    });
}

bool IsInnerPath(std::string_view path)
{
    if (path.empty() || path.find_first_of(std::string_view("\\\0", 2)) != path.npos)
        return false;
    fs::path parts(path);
    return parts.is_relative() && std::find(parts.begin(), parts.end(), "..") == parts.end();
}

std::optional<std::string> ReadFile(std::string_view path)
{
    fs::path file = Locate(path);
    std::error_code error;
    if (!fs::is_regular_file(file, error))
        return std::nullopt;
    std::string content(fs::file_size(file, error), '\0');
    std::ifstream stream(file, std::ios::binary);
    if (!stream.read(content.data(), content.size()))
        throw Error("Cannot read " + file.string());
    return content;
}

void WriteFile(std::string_view path, std::string_view content)
{
    Replace(path, content, true);
}

void AppendToFile(std::string_view path, std::string_view text, uintmax_t sizeLimit)
{
    Checked([&] {
        const fs::path file = Locate(path);
        std::error_code absent;
        if (const auto size = fs::file_size(file, absent); !absent && size >= sizeLimit)
            fs::rename(file, fs::path(file).replace_extension(".old" + file.extension().string()));
        Put(file, text, std::ios::app);
    });
}

void DeleteFile(std::string_view path)
{
    Checked([&] { fs::remove_all(Locate(path)); });
}

void MakeReserve(const std::string& folder)
{
    std::error_code ignored;
    MakeRoom(folder, fs::space(folder, ignored).available);
}

bool WriteCacheFile(std::string_view path, std::string_view content)
{
    return Checked([&] {
        const fs::path file = Locate(path);
        fs::create_directories(file.parent_path());
        const fs::path cache = dataFolder / *file.lexically_relative(dataFolder).begin();
        if (!MakeRoom(cache, content.size()))
            return false;
        try {
            Replace(path, content, false); // Nobody waits for the disk for what can be made again.
        } catch (const Error&) {
            MakeReserve(cache);
            throw;
        }
        return true;
    });
}

bool MakeRoom(const std::string& folder, uintmax_t size, uintmax_t largest)
{
    constexpr uintmax_t reserve = 100 << 20;
    const auto excess = [](uintmax_t wanted, uintmax_t limit) { return wanted - std::min(wanted, limit); };
    std::error_code ignored; // Other threads may write and delete here meanwhile.
    uintmax_t missing = excess(reserve + size, fs::space(folder, ignored).available);
    if (missing == 0 && largest == UINTMAX_MAX)
        return true;

    struct File {
        fs::file_time_type written;
        uintmax_t size;
        fs::path path;
    };
    std::vector<File> files;
    uintmax_t total = size;
    for (fs::recursive_directory_iterator entry(folder, ignored), end; entry != end;
         entry.increment(ignored)) {
        const uintmax_t length = entry->file_size(ignored);
        if (ignored) // It is a folder.
            continue;
        files.push_back({entry->last_write_time(ignored), length, entry->path()});
        total += length;
    }
    missing = std::max(missing, excess(total, largest));
    std::ranges::sort(files, {}, &File::written);
    for (const File& file : files) {
        if (missing == 0)
            break;
        fs::remove(file.path, ignored);
        missing = excess(missing, file.size);
    }
    return missing == 0;
}

std::optional<DateTime> WrittenAt(std::string_view path)
{
    const fs::path file = Locate(path);
    std::error_code error;
    if (!fs::is_regular_file(file, error))
        return std::nullopt;
    const auto written = fs::last_write_time(file, error);
    return error ? std::nullopt : std::optional(TimeOf(written));
}

void MarkUsed(std::string_view path)
{
    std::error_code ignored;
    fs::last_write_time(Locate(path), fs::file_time_type::clock::now(), ignored);
}

std::vector<StoredFile> ListFiles(std::string_view folder)
{
    return Checked([&] {
        std::vector<StoredFile> files;
        fs::path start = Locate(folder);
        if (!fs::is_directory(start))
            return files;
        // Another thread may delete files and folders meanwhile.
        std::error_code gone;
        for (fs::recursive_directory_iterator entry(start, gone), end; entry != end; entry.increment(gone)) {
            const auto written = entry->last_write_time(gone);
            if (!gone && entry->is_regular_file(gone))
                files.push_back(
                    {entry->path().lexically_relative(dataFolder).generic_string(), TimeOf(written)});
        }
        std::sort(files.begin(), files.end(), [](auto& a, auto& b) { return a.path < b.path; });
        return files;
    });
}

}
