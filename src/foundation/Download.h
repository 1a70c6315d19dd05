#pragma once

#include "engine/net/HttpClient.h"
#include "engine/scene/Task.h"

#include <functional>
#include <string>

namespace foundation {

// The limit for texts in JSON, which take up to forty times as much memory. The game's own have up to 100 KB.
constexpr size_t longestJson = 4 << 20;

// Sends a request and waits for the answer. Every failure is an answer too, so the task always ends, unless
// its owner is gone. The progress is reported now and then, from 0 to 1.
Task<engine::net::HttpResponse> Download(const Owner& owner, engine::net::HttpRequest request,
                                         std::function<void(float)> progress = {},
                                         engine::CancelSource cancel = {});

bool HasSucceeded(const engine::net::HttpResponse& response);
std::string ErrorOf(const engine::net::HttpResponse& response);

}
