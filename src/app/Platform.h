/*
 * Holds the machine, the services and the network client together as plain members, so that they
 * share one lifetime. They are built from top to bottom and destroyed from bottom to top, which
 * makes the order of the declarations part of the design. A member that needs another while it is
 * built has to stand below it.
 */
#pragma once

#include "app/Options.h"
#include "app/standIns/LocalAds.h"
#include "app/standIns/LocalConsent.h"
#include "app/standIns/TesterSettings.h"
#include "engine/bundles/BundleLoader.h"
#include "engine/device/AccountSignIn.h"
#include "engine/device/Analytics.h"
#include "engine/device/Attribution.h"
#include "engine/device/CrashReports.h"
#include "engine/device/GameService.h"
#include "engine/device/Machine.h"
#include "engine/device/Notifications.h"
#include "engine/device/Push.h"
#include "engine/device/RemoteSettings.h"
#include "engine/device/SecureStore.h"
#include "engine/device/SocialNetwork.h"
#include "engine/device/StoreReview.h"
#include "engine/device/StreamedVideo.h"
#include "engine/net/HttpClient.h"

namespace app {

// What the game runs on: this machine, the network, and the external services or their stand-ins.
struct Platform {
    Platform(const Options& options, engine::device::Machine::Opener opener);

    // The player has followed a link while the game runs.
    void FollowLink(const std::string& link);
    static std::string UserAgent();

    engine::device::LocalRemoteSettings settings; // first: this reads the configuration
    // Filled in the constructor's body, when the other members exist already. It is made from
    // settings and stands below it, so it is destroyed first.
    std::optional<TesterSettings> testerSettings; // with --testers
    engine::device::Machine machine;
    engine::device::LocalCrashReports crashes;
    engine::device::LocalSecureStore secureStore;
    engine::device::LocalSocialNetwork socialNetwork;
    engine::device::LocalAccountSignIn accounts;
    engine::device::LocalAnalytics analytics;
    engine::device::LocalAttribution attribution;
    engine::device::LocalPush push;
    engine::device::LocalNotifications notifications;
    engine::device::LocalStoreReview review;
    engine::device::LocalGameService gameService;
    engine::device::LocalStreamedVideo video;
    LocalAds ads;
    LocalConsent consent;
    // UserAgent is static, so it can be called here while the Platform is still being built.
    engine::net::HttpClient http{UserAgent()};
    engine::content::BundleLoader bundles;
};

}
