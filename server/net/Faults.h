#pragma once

#include "engine/data/Random.h"
#include "server/net/Distances.h"

#include <chrono>
#include <functional>
#include <list>
#include <optional>
#include <string>
#include <string_view>

namespace server {

// A fault that a test injects: the server does this instead of answering properly.
struct Fault {
    // "/api/login", "/content/GoodsData.json", or the code of a message: a client's "C1", the server's ">C5".
    std::string where{};
    int times = 1;
    // On the server's clock. A message of the server holds up those behind it.
    std::chrono::milliseconds delay{};
    std::chrono::milliseconds travel{}; // of an answer to a request, which is made at once
    std::function<bool()> isHeld{};     // asked after the travel, which is repeated while it returns true
    int status{};                       // answers with this HTTP status
    bool cut = false;                   // closes the connection
    bool cutAfter = false;              // lets the request or message arrive, and closes before any answer
    // Answers with this text, or sends it in place of a message of the server. To a client's message, ""
    // answers nothing.
    std::optional<std::string> reply{};
    // Changes the answer to a request, or a message of the server, before it is sent.
    std::function<std::string(std::string)> change{};
    // These two concern messages of the server.
    int copies = 1;           // 0 loses it, 2 repeats it
    bool isOvertaken = false; // by the next one
};

// Decides on a fault for each request and message. It gets the name that Fault::where would have, and the
// message's text. It runs inside the server, so it must not call the server.
using FaultPolicy = std::function<std::optional<Fault>(std::string_view where, std::string_view text)>;

// The injected faults that have not happened yet, in the order of their injection.
class Faults {
public:
    Distances distances;            // of all traffic, also without a fault
    engine::data::Random random{1}; // for their spread

    void Add(Fault fault) { m_list.push_back(std::move(fault)); }
    void Clear() { m_list.clear(); }
    void SetPolicy(FaultPolicy policy) { m_policy = std::move(policy); }

    std::optional<Fault> Take(std::string_view where, std::string_view text = {})
    {
        for (auto fault = m_list.begin(); fault != m_list.end(); ++fault) {
            if (fault->where != where)
                continue;
            Fault found = *fault;
            if (--fault->times == 0)
                m_list.erase(fault);
            return found;
        }
        return m_policy ? m_policy(where, text) : std::nullopt;
    }

private:
    std::list<Fault> m_list;
    FaultPolicy m_policy;
};

}
