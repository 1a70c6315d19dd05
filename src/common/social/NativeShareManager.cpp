/*
 * Hands texts to other programs, either through the machine's share sheet or as addresses that the
 * caller opens. The address builders only return strings and open nothing. Titles and bodies are
 * escaped, so that characters such as "&" can't start a new parameter.
 */
#include "common/social/NativeShareManager.h"

#include "common/base/Deployment.h"
#include "common/platform/notifications/NotificationController.h"
#include "common/popups/ToastManager.h"
#include "engine/device/Machine.h"
#include "engine/net/Address.h"

namespace common {

using engine::net::EscapeValue;

namespace {

std::string Host(const char* name)
{
    // The deployment is asked on each call, so nothing is cached here.
    return Deployment::Current().services["invites"][name].Text();
}

}

bool NativeShareManager::ShowNativeAndroidShare(const std::string& body)
{
    // An empty notice means that the share sheet has opened; otherwise the notice is the text for
    // the toast.
    const std::string notice = engine::device::Machine::Instance()->ShareText(body);
    if (notice.empty())
        NotificationController::ExpectTripOutside();
    else
        ToastManager::Instance()->ShowInstantToast(notice);
    return notice.empty();
}

std::string NativeShareManager::MailAddress(const std::string& title, const std::string& body)
{
    return Format("mailto:?subject={0}&body={1}", EscapeValue(title), EscapeValue(body));
}

std::string NativeShareManager::WebMailAddress(const std::string& title, const std::string& body)
{
    return Host("webMailUrl") +
           Format("/mail/u/0/?view=cm&fs=1&su={0}&body={1}&tf=1", EscapeValue(title), EscapeValue(body));
}

std::string NativeShareManager::TweetAddress(const std::string& text)
{
    return Host("tweetUrl") + "/intent/tweet?text=" + EscapeValue(text);
}

}
