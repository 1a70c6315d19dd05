#pragma once

#include "dormant/common/base/StringExtensions.h"
#include "engine/core/Jobs.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace common {

// Reads the text files that ship with the game, by their asset path.
class TextFileHandler {
public:
    // If there is no such file, it logs an error and returns an empty text.
    static std::string ReadStringFromTextFile(std::string_view path);
    // Writes to the data folder.
    static void WriteToPathTextFile(std::string_view path, std::string_view text);
};

// Reads shipped CSV tables, and skips their header line. Every comma separates two fields: quoting is not
// supported. T is a text, a number or a bool; a field that is not a T throws an Error.
template <class T>
class CSVReader {
public:
    using Table = std::vector<std::vector<T>>;

    static Table ReadFile(std::string_view path);
    // The completion runs in a later frame, and not at all if the file can't be read.
    static void ReadFileAsync(std::string path, std::function<void(Table)> onReadCompleted)
    {
        engine::Post([path = std::move(path), onReadCompleted = std::move(onReadCompleted)] {
            onReadCompleted(ReadFile(path));
        });
    }

private:
    static T ChangeType(const std::string& field)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return field;
        else if constexpr (std::is_same_v<T, bool>)
            return StringExtensions::ToBool(field);
        else if constexpr (std::is_floating_point_v<T>)
            return StringExtensions::ToFloat(field);
        else
            return T(StringExtensions::ToLong(field));
    }
};

using CsvLines = std::vector<std::vector<std::string>>;
CsvLines ReadCsvLines(std::string_view path);

template <class T>
typename CSVReader<T>::Table CSVReader<T>::ReadFile(std::string_view path)
{
    Table table;
    for (const auto& fields : ReadCsvLines(path)) {
        auto& row = table.emplace_back();
        for (const std::string& field : fields)
            row.push_back(ChangeType(field));
    }
    return table;
}

}
