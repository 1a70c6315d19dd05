/*
 * Builds the slot machine's two JSON requests, waits for the answers and reports the outcomes to
 * the SlotGameManager on the same object. Both coroutines take the same path: RequestFor makes the
 * request, Download sends it, and Read turns the response into a typed reply or an error number.
 * An Error thrown while reading stops in Read, so the callers look only at the outcome. The domain
 * and the access token are read when a request is built, so both must be set by then.
 */
#include "kits/slots/SlotsAPIManager.h"

#include "common/base/Log.h"
#include "engine/scene/PerRun.h"
#include "foundation/Download.h"
#include "kits/slots/SlotGameManager.h"

namespace kits {

using engine::net::HttpRequest;
using engine::net::HttpResponse;

REGISTER_COMPONENT(SlotsAPIManager)

namespace {

constexpr int threeReelMachine = 1;
constexpr int fiveReelMachine = 7;
constexpr int spinTimeout = 10; // seconds

}

std::string& APIDomains::MainWebDomain()
{
    static engine::PerRun<std::string> address;
    return *address;
}

Task<> SlotsAPIManager::PostSlotInit()
{
    // Slots3 sends 1, and any other game sends 7.
    const int machine = Game()->gameEnum == GameEnum::Slots3 ? threeReelMachine : fiveReelMachine;
    const auto request = Download(*this, RequestFor(APIDomains::initSlot, Json::Object({{"sMId", machine}})));
    const HttpResponse response = co_await request;
    const auto outcome = Read<SlotStructureClass::InitThreeReelsSlotClass>(response, "init");
    // The service's own number counts only if the HTTP exchange succeeded. A status of 500 arrives
    // as OnInitFailed(500), an eNr of 5 as OnInitFailed(5).
    if (outcome.reply)
        Game()->OnSlotGameInit(*outcome.reply);
    else
        Game()->OnInitFailed(HasSucceeded(response) ? outcome.error : response.status);
}

Task<> SlotsAPIManager::PostSlotSpin(int betAmount)
{
    HttpRequest spin = RequestFor(APIDomains::spinSlot, Json::Object({{"tBt", betAmount}}));
    spin.timeout = spinTimeout;
    const auto request = Download(*this, std::move(spin));
    const HttpResponse response = co_await request;
    const auto outcome = Read<SlotStructureClass::SpinThreeReelsSlotClass>(response, "spin");
    // CanShow is asked only when there is a reply. One that it refuses ends like a failure, with
    // error 0.
    if (outcome.reply && Game()->CanShow(*outcome.reply)) {
        Game()->OnSlotSpin(*outcome.reply);
    } else {
        Game()->StopSlotForcefully();
        Game()->ShowError(outcome.error);
    }
}

HttpRequest SlotsAPIManager::RequestFor(const std::string& action, const Json& body) const
{
    Log("Slot request " + action + ": " + body.Write(), Module::Comm);
    return {.method = HttpRequest::Method::Post,
            .url = APIDomains::MainWebDomain() + action,
            .headers = {{"Content-Type", "application/json"}, {"Auth-Token", accessToken}},
            .body = body.Write()};
}

template <class Reply>
SlotsAPIManager::Outcome<Reply> SlotsAPIManager::Read(const HttpResponse& response,
                                                      const std::string& action) const
{
    // The answer's member follows the game, not the posted action: "init" on Slots5 looks for
    // "initFiveReelsSlot", although the request went to initThreeReelsSlot.
    const std::string member =
        action + (Game()->gameEnum == GameEnum::Slots5 ? "FiveReelsSlot" : "ThreeReelsSlot");
    Outcome<Reply> outcome;
    try {
        if (!HasSucceeded(response))
            throw Error(ErrorOf(response));
        Log("Slot answer: " + response.body, Module::Comm);
        const Json answer = Json::Parse(response.body).NeedObject(member);
        // Stored before the reply is read. If Reply::Read throws an Error, the outcome has error 0
        // and no reply.
        outcome.error = answer["eNr"].Int();
        if (outcome.error == 0)
            outcome.reply = Reply::Read(answer);
    } catch (const Error& error) {
        LogWarning(std::string("The slot service's answer is of no use: ") + error.what(), Module::Comm);
    }
    return outcome;
}

Ref<SlotGameManager> SlotsAPIManager::Game() const
{
    return Get<SlotGameManager>();
}

}
