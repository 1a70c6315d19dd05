#pragma once

#include <chrono>
#include <condition_variable>
#include <list>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

namespace server {

// What a test has the server do in the place of its duty.
struct Trouble {
    std::string where; // "/api/login", "/content/GoodsData.json", or the code of a message: "C1"
    int times = 1;
    std::chrono::milliseconds delay{};
    int status{};                       // refuses with this HTTP status
    bool cut = false;                   // breaks the line off
    std::optional<std::string> reply{}; // says this; at the game socket, an empty text is silence
};

class Troubles {
public:
    void Add(Trouble trouble)
    {
        const std::lock_guard lock(m_mutex);
        m_list.push_back(std::move(trouble));
    }
    void Clear()
    {
        const std::lock_guard lock(m_mutex);
        m_list.clear();
    }
    std::optional<Trouble> Next(std::string_view where)
    {
        const std::lock_guard lock(m_mutex);
        for (auto trouble = m_list.begin(); trouble != m_list.end(); ++trouble) {
            if (trouble->where != where)
                continue;
            const Trouble found = *trouble;
            if (--trouble->times == 0)
                m_list.erase(trouble);
            return found;
        }
        return std::nullopt;
    }

    // Waits, but no longer than the server lives.
    void Wait(std::chrono::milliseconds delay)
    {
        std::unique_lock lock(m_mutex);
        m_ending.wait_for(lock, delay, [this] { return m_isEnding; });
    }
    void End()
    {
        const std::lock_guard lock(m_mutex);
        m_isEnding = true;
        m_ending.notify_all();
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_ending;
    std::list<Trouble> m_list;
    bool m_isEnding = false;
};

}
