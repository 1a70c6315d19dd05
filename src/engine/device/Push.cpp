#include "engine/device/Push.h"

#include "engine/core/Error.h"
#include "engine/device/Reports.h"

namespace engine::device {

using data::Json;

void LocalPush::Initialise(const Settings&)
{
    Later(this, [this] {
        if (!IsFailing())
            TokenChanged.Raise(token);
    });
}

void LocalPush::SetExternalUserId(const std::string& id)
{
    Write(Json::Object({{"user", id}}));
}

void LocalPush::SendTags(const Json& tags)
{
    Write(Json::Object({{"tags", tags}}));
}

void LocalPush::SetSubscribed(bool isSubscribed)
{
    Write(Json::Object({{"subscribed", isSubscribed}}));
}

void LocalPush::Prompt(std::function<void(bool)> answer)
{
    Later(this, [this, answer = std::move(answer)] { answer(IsAuthorised()); });
}

void LocalPush::Write(const Json& values) const
{
    if (IsFailing())
        throw Error("the push service has failed");
    Report("push", values);
}

}
