#pragma once

#include "engine/data/DateTime.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The program's own files. All of them lie below one data folder and are named by their path in it, with "/"
// between the parts. An Error tells of a path that leads elsewhere and of a disk that refuses.
namespace engine::data {

// Made if there is none. Set once, before anything is read or written.
void SetDataFolder(const std::string& folder);

// Whether a path stays inside the data folder: addresses from outside have to be asked about.
bool IsInnerPath(std::string_view path);

// Nothing if there is no such file.
std::optional<std::string> ReadFile(std::string_view path);
// Replaces the file as a whole: at any moment the old or the new one is there. Makes folders as needed.
void WriteFile(std::string_view path, std::string_view content);
void AppendToFile(std::string_view path, std::string_view text);
// Deletes a file or a folder with all that is in it, if it is there.
void DeleteFile(std::string_view path);

// In UTC; nothing if there is no such file.
std::optional<DateTime> WrittenAt(std::string_view path);

struct StoredFile {
    std::string path;
    DateTime written; // UTC
};
// The files in a folder and below it, in the order of their paths.
std::vector<StoredFile> ListFiles(std::string_view folder);

}
