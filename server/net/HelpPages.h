#pragma once

#include "server/net/HttpServer.h"

namespace server {

// Stands in for the help and support site, the store and the social networks, so that the game's links open
// something. The pages lie in data/pages.json, except for the one on card packs, which follows from the data
// of the albums. An unknown path gets the status 404.
HttpReply HelpPageAt(const std::string& path);

}
