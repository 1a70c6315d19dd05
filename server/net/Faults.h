#pragma once

#include <chrono>
#include <list>
#include <optional>
#include <string>
#include <string_view>

namespace server {

// A fault that a test injects: the server does this instead of answering properly.
struct Fault {
    std::string where; // "/api/login", "/content/GoodsData.json", or the code of a message: "C1"
    int times = 1;
    std::chrono::milliseconds delay{};  // on the server's clock
    int status{};                       // answers with this HTTP status
    bool cut = false;                   // closes the connection
    std::optional<std::string> reply{}; // answers with this text; at the game socket, "" sends nothing
};

// The injected faults that have not happened yet, in the order of their injection.
class Faults {
public:
    void Add(Fault fault) { m_list.push_back(std::move(fault)); }
    void Clear() { m_list.clear(); }

    std::optional<Fault> Take(std::string_view where)
    {
        for (auto fault = m_list.begin(); fault != m_list.end(); ++fault) {
            if (fault->where != where)
                continue;
            Fault found = *fault;
            if (--fault->times == 0)
                m_list.erase(fault);
            return found;
        }
        return std::nullopt;
    }

private:
    std::list<Fault> m_list;
};

}
