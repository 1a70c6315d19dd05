#pragma once

#include <concepts>
#include <cstdint>
#include <future>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace engine::data {

// A persistent key-value store for small values. A value is an integer, a floating-point number or a text,
// and reads as absent if it is requested as another type. Changes reach the disk within a second.
class Preferences {
public:
    // Returns the program's preferences, which are stored in its data folder.
    static Preferences& Instance();

    explicit Preferences(std::string path);

    int Int(const std::string& key, int otherwise = 0) const;
    int64_t Long(const std::string& key, int64_t otherwise = 0) const;
    float Float(const std::string& key, float otherwise = 0) const;
    std::string Text(const std::string& key, std::string_view otherwise = {}) const;
    bool Has(const std::string& key) const { return m_values.contains(key); }

    // A bool is stored as 1 or 0.
    void Set(const std::string& key, std::integral auto value) { Put(key, static_cast<int64_t>(value)); }
    void Set(const std::string& key, float value) { Put(key, value); }
    // Passing nullopt deletes the key.
    void Set(const std::string& key, const std::optional<std::string>& text);
    void Delete(const std::string& key);
    void DeleteAll();

    // Returns false if the disk refuses, and the next call tries again.
    bool Save();
    // The frame loop calls this with the real time in seconds. Another thread writes the file, because a busy
    // disk can take several frames for that.
    void SaveIfDue(double now);

private:
    using Value = std::variant<int64_t, float, std::string>;

    template <typename T>
    const T* Find(const std::string& key) const;
    void Put(const std::string& key, Value value);
    std::string ToText() const;
    std::shared_ptr<std::packaged_task<void()>> BeginWriting();
    void FinishWriting();

    std::string m_path;
    std::map<std::string, Value> m_values;
    bool m_changed = false;
    double m_savedAt = 0;
    std::future<void> m_writing; // on the other thread
};

}
