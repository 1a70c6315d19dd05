#pragma once

#include "server/net/Faults.h"

#include <optional>
#include <string_view>

// Fault policies that leave out what the protocol lets a server leave out.
//
//     m_server.SetFaultPolicy(LeaveOutDefaults);

// Members that are 0, false or empty, in the answers to requests.
std::optional<server::Fault> LeaveOutDefaults(std::string_view where, std::string_view text);
// The top card of the stock, which the client otherwise shows before the server has answered a draw.
std::optional<server::Fault> LeaveOutTopOfStock(std::string_view where, std::string_view text);
