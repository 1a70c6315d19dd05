/*
 * Starts the push service on the first frame and carries calls to it and events from it. Tags and
 * the subscription go out through TellService, which drops them when there is no service or a
 * tester plays as someone else. Of the events coming in, an opened notification hands its link to
 * ExternalParamsManager, one that arrives during play is marked as not shown, and a new token is
 * kept in m_pushToken.
 */
#include "common/platform/notifications/OneSignalNotificator.h"

#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/services/StateController.h"
#include "common/startup/ExternalParamsManager.h"

namespace common {

REGISTER_COMPONENT(OneSignalNotificator)

void OneSignalNotificator::OnFirstFrame()
{
    m_service = engine::device::Push::Instance();
    // m_service then stays null, and TellService turns later calls into no-ops.
    if (!m_service)
        return;
    Log("Initialising the push service");
    // The handlers are added before Initialise, so that events raised during the start reach them.
    m_service->Opened.Add(this, &OneSignalNotificator::HandleNotificationOpened);
    m_service->WillShow.Add(this, &OneSignalNotificator::HandleNotificationReceived);
    m_service->TokenChanged.Add(this, &OneSignalNotificator::OnIdsAvailable);
    m_service->Initialise({.appId = Deployment::Current().services["push"]["appId"].Text(),
                           .logsOnlyErrors = true,
                           .requiresPrivacyConsent = false,
                           .sharesLocation = true,
                           .pausesInAppMessages = true,
                           .opensLaunchUrls = false});
}

void OneSignalNotificator::SendTags(const EventParameters& tags)
{
    TellService([&] { m_service->SendTags(ToJson(tags)); });
}

void OneSignalNotificator::SetSubscribed(bool isSubscribed)
{
    TellService([&] { m_service->SetSubscribed(isSubscribed); });
}

// The service knows the owner of the device, and nobody as whom a tester signs in.
void OneSignalNotificator::TellService(const std::function<void()>& call) const
{
    if (!m_service || StateController::Instance()->IsOtherPlayer())
        return;
    // Catching here is what lets SendTags and SetSubscribed promise never to throw.
    try {
        call();
    } catch (const std::exception& error) {
        LogError(std::string("The push service refused a call: ") + error.what());
    }
}

void OneSignalNotificator::SetupIos()
{
    if (IsPermitted())
        return;
    Log("Push notifications are not permitted yet");
    PromptForPermission();
}

bool OneSignalNotificator::IsPermitted() const
{
    return m_service->IsAuthorised();
}

void OneSignalNotificator::PromptForPermission()
{
    // The callback captures nothing, so it does not depend on this object still existing when the
    // player answers.
    m_service->Prompt([](bool isGranted) { Log(Format("Push permission granted: {0}", isGranted)); });
}

void OneSignalNotificator::HandleNotificationOpened(const Notification& notification)
{
    if (!notification.launchUrl)
        return Log("The opened notification has no link: " + notification.body);
    // The query may hold a bonus code.
    Log("Got Launch URL from notification: " +
        notification.launchUrl->substr(0, notification.launchUrl->find('?')));
    // Only the log was cut at the question mark; the parameters need the whole link with its
    // query. A link without one is logged whole, as find then returns npos.
    ExternalParamsManager::Instance()->InitParamsWithPushUrl(*notification.launchUrl);
}

void OneSignalNotificator::HandleNotificationReceived(const Notification& notification, bool& isShown)
{
    m_service->ClearShown();
    Log("Push notification while the game is open: " + notification.body);
    isShown = false;
}

}
