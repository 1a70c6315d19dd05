#pragma once

#include "engine/data/DateTime.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The program's own files. All of them are below one data folder and are named by their relative path, with
// "/" as the separator. The functions throw an Error for a path that leaves the folder and for a disk error.
namespace engine::data {

// Creates the folder if necessary. Call this once, before anything is read or written.
void SetDataFolder(const std::string& folder);

// Returns whether a path stays inside the data folder. Check every path from outside with it.
bool IsInnerPath(std::string_view path);

// Returns nullopt if there is no such file.
std::optional<std::string> ReadFile(std::string_view path);
// Replaces the file atomically, also if the power fails, and creates folders as needed.
void WriteFile(std::string_view path, std::string_view content);
// A file that has reached the limit is renamed first: "reports.jsonl" becomes "reports.old.jsonl".
void AppendToFile(std::string_view path, std::string_view text, uintmax_t sizeLimit = UINTMAX_MAX);
// Deletes a file, or a folder with its contents. A missing one is ignored.
void DeleteFile(std::string_view path);

// For files that can be made again, such as downloads. They leave a reserve of the disk to all others, such
// as the player's progress. Returns false if there is no room for the file.
bool WriteCacheFile(std::string_view path, std::string_view content);
// Deletes the oldest files of a folder of such files until there is room for another one of `size` bytes, and
// all take at most `largest` bytes. Returns false if there is none, and the file must not be written.
bool MakeRoom(const std::string& folder, uintmax_t size, uintmax_t largest = UINTMAX_MAX);
// Deletes as many of the oldest as the reserve is large. Call it when a file could not be written although
// there seemed to be room for it: the system doesn't tell what a quota leaves.
void MakeReserve(const std::string& folder);

// Returns the modification time in UTC, or nullopt if there is no such file.
std::optional<DateTime> WrittenAt(std::string_view path);
// Makes a file of the cache one of the newest, so that it stays longer.
void MarkUsed(std::string_view path);

struct StoredFile {
    std::string path;
    DateTime written; // UTC
};
// Lists the files in a folder and its subfolders, sorted by path.
std::vector<StoredFile> ListFiles(std::string_view folder);

}
