#pragma once

#include <concepts>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace engine::data {

// Small values that outlive the program, by key. A value is a whole number, a number or a text; asked for as
// another kind it reads as absent. Changes reach the disk within a second.
class Preferences {
public:
    // Those of the program, in its data folder.
    static Preferences& Instance();

    explicit Preferences(std::string path);

    int Int(const std::string& key, int otherwise = 0) const;
    int64_t Long(const std::string& key, int64_t otherwise = 0) const;
    float Float(const std::string& key, float otherwise = 0) const;
    std::string Text(const std::string& key, std::string_view otherwise = {}) const;
    bool Has(const std::string& key) const { return m_values.contains(key); }

    // A flag is kept as 1 or 0.
    void Set(const std::string& key, std::integral auto value) { Put(key, static_cast<int64_t>(value)); }
    void Set(const std::string& key, float value) { Put(key, value); }
    // No text deletes the key.
    void Set(const std::string& key, const std::optional<std::string>& text);
    void Delete(const std::string& key);
    void DeleteAll();

    // What the disk refuses is tried again with the next change that is due.
    void Save();
    // For the frame loop, with the real time in seconds.
    void SaveIfDue(double now);

private:
    using Value = std::variant<int64_t, float, std::string>;

    template <typename T>
    const T* Find(const std::string& key) const;
    void Put(const std::string& key, Value value);

    std::string m_path;
    std::map<std::string, Value> m_values;
    bool m_changed = false;
    double m_savedAt = 0;
};

}
