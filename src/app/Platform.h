#pragma once

#include "app/Options.h"
#include "engine/content/BundleLoader.h"
#include "engine/device/AccountSignIn.h"
#include "engine/device/CrashReports.h"
#include "engine/device/Machine.h"
#include "engine/device/RemoteSettings.h"
#include "engine/device/SocialNetwork.h"
#include "engine/net/HttpClient.h"

namespace app {

// What the game runs on: this machine, the network, and the services of others or their stand-ins.
struct Platform {
    Platform(const Options& options, engine::device::Machine::Opener opener);

    engine::device::LocalRemoteSettings settings; // first: this reads the configuration
    engine::device::Machine machine;
    engine::device::LocalCrashReports crashes;
    engine::device::LocalSocialNetwork socialNetwork;
    engine::device::LocalAccountSignIn accounts;
    engine::net::HttpClient http;
    engine::content::BundleLoader bundles;
};

}
