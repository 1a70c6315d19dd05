/*
 * Moves settings from a file to the game in two steps: Read parses into m_fetched, and Replace
 * copies that to m_active, which Text looks at. A missing file leaves the values fetched before in
 * place.
 */
#include "engine/device/RemoteSettings.h"

#include <fstream>
#include <iterator>

namespace engine::device {

Task<> LocalRemoteSettings::Read(Answer answer)
{
    m_status = Status::Pending;
    co_await NextFrame();
    std::string error;
    try {
        std::ifstream file(m_file);
        if (!file)
            throw Error("No file " + m_file);
        m_fetched = data::Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
        m_status = Status::Success;
    } catch (const Error& failure) {
        error = failure.what();
        m_status = Status::Failure;
    }
    if (answer)
        answer(error);
}

Task<> LocalRemoteSettings::Replace(Answer answer)
{
    co_await NextFrame();
    m_active = m_fetched;
    if (answer)
        answer({});
}

std::optional<std::string> LocalRemoteSettings::Text(const std::string& key) const
{
    // An active value wins over the default of the same key.
    const data::Json& value = m_active.Has(key) ? m_active[key] : m_defaults[key];
    if (!value)
        return std::nullopt;
    // Other kinds become JSON text, so true gives "true".
    return value.IsText() ? value.Text() : value.Write();
}

}
