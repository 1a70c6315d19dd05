/*
 * Reads shipped assets as whole texts or as split CSV lines, and writes texts through the engine's
 * file functions. A missing text is logged and read as empty, whereas a missing table throws.
 */
#include "dormant/common/base/TextFileHandler.h"

#include "common/base/Log.h"
#include "engine/content/Assets.h"
#include "engine/core/Error.h"
#include "engine/data/Files.h"

namespace common {

std::string TextFileHandler::ReadStringFromTextFile(std::string_view path)
{
    auto text = engine::content::ReadAsset(path);
    if (!text)
        LogError("Path Does Not Exist : " + std::string(path));
    return std::move(text).value_or("");
}

void TextFileHandler::WriteToPathTextFile(std::string_view path, std::string_view text)
{
    engine::data::WriteFile(path, text);
}

CsvLines ReadCsvLines(std::string_view path)
{
    const auto text = engine::content::ReadAsset(path);
    if (!text)
        throw Error("no table at " + std::string(path));

    CsvLines lines;
    bool isHeader = true;
    for (size_t begin = 0; begin < text->size();) {
        const size_t end = std::min(text->find_first_of("\r\n", begin), text->size());
        // The exchange comes first in the condition, so the first line is dropped even if it is
        // empty. Later empty lines are skipped.
        if (!std::exchange(isHeader, false) && end > begin)
            lines.push_back(engine::data::Split(std::string_view(*text).substr(begin, end - begin), ","));
        // Steps over "\r\n" as one line end, and over a lone "\r" or "\n" as well. In "a,b\r\n1,2"
        // the header ends at 3 and the row begins at 5. After a last line without a line end,
        // begin passes the size and the loop stops.
        begin = end + (text->compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

}
