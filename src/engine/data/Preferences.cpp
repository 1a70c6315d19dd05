/*
 * Keeps typed values in a map and stores them as one JSON file, which the constructor reads.
 * Changes only set m_changed; Save and SaveIfDue then turn the map into text and write it through
 * a task, whose future brings back success or failure. FinishWriting collects that result before
 * the next write begins, so an object has at most one write under way.
 */
#include "engine/data/Preferences.h"

#include "engine/core/Background.h"
#include "engine/core/Console.h"
#include "engine/core/Error.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/LateWrites.h"

namespace engine::data {

Preferences& Preferences::Instance()
{
    static Preferences preferences("preferences.json");
    return preferences;
}

Preferences::Preferences(std::string path) : m_path(std::move(path))
{
    auto text = ReadFile(m_path);
    if (!text)
        return;
    try {
        // Each type has its own list, or 2.0 would be read back as an integer.
        Json stored = Json::Parse(*text);
        for (const auto& [key, value] : stored["whole"].Members())
            m_values[key] = value.Long();
        for (const auto& [key, value] : stored["numbers"].Members())
            m_values[key] = value.Float();
        for (const auto& [key, value] : stored["texts"].Members())
            m_values[key] = value.Text();
    } catch (const Error& error) {
        console::Error("Preferences are damaged, and begin anew: " + std::string(error.what()));
        try {
            // The next save replaces the file, so the damaged text is kept beside it.
            WriteFile(m_path + ".damaged", *text);
        } catch (const Error& refusal) {
            console::Warn(std::string("No copy of them is kept: ") + refusal.what());
        }
    }
}

int Preferences::Int(const std::string& key, int otherwise) const
{
    int64_t value = Long(key, otherwise);
    // A stored 3,000,000,000 does not fit into an int, and gives `otherwise` instead of a
    // truncated number.
    return std::in_range<int>(value) ? static_cast<int>(value) : otherwise;
}

template <typename T>
const T* Preferences::Find(const std::string& key) const
{
    auto found = m_values.find(key);
    // An absent key and a value of another type both give null. The pointer leads into the map, so
    // it must not outlive a change of that key.
    return found == m_values.end() ? nullptr : std::get_if<T>(&found->second);
}

int64_t Preferences::Long(const std::string& key, int64_t otherwise) const
{
    auto* value = Find<int64_t>(key);
    return value ? *value : otherwise;
}

float Preferences::Float(const std::string& key, float otherwise) const
{
    auto* value = Find<float>(key);
    return value ? *value : otherwise;
}

std::string Preferences::Text(const std::string& key, std::string_view otherwise) const
{
    auto* value = Find<std::string>(key);
    return value ? *value : std::string(otherwise);
}

void Preferences::Set(const std::string& key, const std::optional<std::string>& text)
{
    if (text)
        Put(key, *text);
    else
        Delete(key);
}

void Preferences::Put(const std::string& key, Value value)
{
    m_values[key] = std::move(value);
    m_changed = true;
}

void Preferences::Delete(const std::string& key)
{
    // Deleting an absent key causes no write.
    if (m_values.erase(key))
        m_changed = true;
}

void Preferences::DeleteAll()
{
    m_values.clear();
    m_changed = true;
}

std::string Preferences::ToText() const
{
    Json whole = Json::Object(), numbers = Json::Object(), texts = Json::Object();
    for (const auto& [key, value] : m_values) {
        if (auto* number = std::get_if<int64_t>(&value))
            whole.Set(key, *number);
        else if (auto* fraction = std::get_if<float>(&value))
            numbers.Set(key, *fraction);
        else
            texts.Set(key, std::get<std::string>(value));
    }
    return Json::Object({{"whole", whole}, {"numbers", numbers}, {"texts", texts}}).WriteIndented();
}

// Returns the task that writes the present values.
std::shared_ptr<std::packaged_task<void()>> Preferences::BeginWriting()
{
    // The text is made now, on the caller's thread, so the task never touches the map, which may
    // change while it runs.
    const auto write = [path = m_path, text = ToText()] { WriteFile(path, text); };
    // A packaged task cannot be copied, but std::function needs a callable that can, hence the
    // shared pointer.
    const auto task = std::make_shared<std::packaged_task<void()>>(write);
    m_writing = task->get_future();
    // Cleared now and not after the write, so that a change made in the meantime is still saved
    // next time.
    m_changed = false;
    return task;
}

void Preferences::FinishWriting()
{
    try {
        // This waits if the task is still running, and throws its error again. It also empties the
        // future, so a result is handled once.
        if (m_writing.valid())
            m_writing.get();
    } catch (const Error& error) {
        console::Warn(error.what()); // a full disk must not end the game
        m_changed = true;
    }
}

bool Preferences::Save()
{
    // An older write must end first, or it could replace the newer file. If it failed, m_changed
    // is set again, and the values are written below.
    FinishWriting();
    if (m_changed) {
        (*BeginWriting())();
        FinishWriting();
    }
    return !m_changed;
}

void Preferences::SaveIfDue(double now)
{
    // Waiting for zero seconds only asks for the state, without holding up the frame.
    const bool isWriting =
        m_writing.valid() && m_writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    if (isWriting || now - m_savedAt < 1)
        return;
    FinishWriting();
    if (!m_changed)
        return;
    // Set before the outcome is known, so a refusing disk is tried about once a second and not in
    // every frame.
    m_savedAt = now;
    // The task keeps an Error in its future, so WriteLater's `failed` is not called for it;
    // FinishWriting warns instead.
    if (IsBackgroundStarted())
        WriteLater([task = BeginWriting()] { (*task)(); });
    else
        Save();
}

}
