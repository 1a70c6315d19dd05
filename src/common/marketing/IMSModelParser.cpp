/*
 * Turns the short-keyed marketing JSON of a reply into events, zones and action values, and files
 * them in a MarketingData. ParseIMSData drives this: first the events, each followed by the zones
 * nested in it, then the zones at the top level, and last the banners to remove. The parsers of
 * action values and view limits touch no shared state and also serve the store's parser.
 */
#include "common/marketing/IMSModelParser.h"

#include "common/base/OrLeaveOut.h"
#include "engine/data/Numbers.h"
#include "foundation/Lists.h"

namespace common {

namespace {

std::vector<Json> ReadObjects(const Json& array)
{
    return ReadEach(array, [](const Json& item) { return NeedObject(item, "dynamic content"); });
}

std::map<std::string, std::string> ReadTexts(const Json& object)
{
    std::map<std::string, std::string> texts;
    for (const auto& [key, value] : object.Members())
        texts[key] = value.Text();
    return texts;
}

}

bool IMSModelParser::ParseIMSData(const Json& ims, MarketingData& data)
{
    for (const auto& [key, event] : ims["evs"].Members()) {
        // Each event has an OrLeaveOut of its own, so one that throws doesn't stop those after it.
        OrLeaveOut("marketing event", [&, &key = key, &event = event] {
            const auto number = engine::data::ParseNumber<int>(key);
            if (!number)
                throw Error("its id is no number: " + key);
            const auto id = marketing::Event(*number);
            // The right side is evaluated first, so if ParseEvent throws, the map keeps the event
            // that it had.
            data.events[id] = ParseEvent(id, event);
            for (const IMSDecision& decision : data.events[id]->decisions)
                for (const std::string& zone : decision.interactionZoneIds)
                    data.eventsOfZones[zone] = id;
            ParseZones(event["iZMp"], data);
        });
    }
    // AddIZone replaces by id, so a zone here wins over one with the same id inside an event.
    ParseZones(ims["iZMp"], data);

    // Removal comes last, so a banner that the same reply both adds and removes is gone from its
    // location. The |= calls RemoveBanner for each id, where || would skip the rest after the
    // first success. The zone itself can still be found by its id.
    bool isBannerRemoved = false;
    for (const auto& id : ReadValues<std::string>(ims["rIZs"]))
        isBannerRemoved |= data.RemoveBanner(id);
    return isBannerRemoved;
}

std::shared_ptr<IMSEvent> IMSModelParser::ParseEvent(marketing::Event id, const Json& event)
{
    // ParseDecision sees only the decision's own JSON, so the event's id is filled in afterwards.
    auto decisions = ReadEach(event["des"], ParseDecision);
    for (auto& decision : decisions)
        decision.imsEvent = id;
    return std::make_shared<IMSEvent>(IMSEvent{id, std::move(decisions)});
}

IMSDecision IMSModelParser::ParseDecision(const Json& decision)
{
    IMSDecision result{
        .id = marketing::Decision(decision["id"].Int()),
        .weight = decision["wet"].Int(),
        .interactionZoneIds = ReadValues<std::string>(decision["iZs"]),
        .values = ReadValues<std::string>(decision["vas"]),
        .actionValue = ParseActionValue(decision["vae"]),
        .imsEvent = {},
    };
    return result;
}

void IMSModelParser::ParseZones(const Json& zones, MarketingData& data)
{
    for (const auto& [id, json] : zones.Members()) {
        OrLeaveOut("marketing zone", [&, &id = id, &json = json] {
            const auto zone = ParseInteractionZone(id, json);
            data.AddIZone(zone);
            if (zone->isBanner)
                data.AddBannerByLocation(zone);
            // The values of a direct purchase pair a package with its store product. A later zone
            // that names the same package overwrites the pair.
            if (zone->action.id == marketing::Action::DirectBuy) {
                for (const auto& value : zone->action.values)
                    data.packageIds[value->value] = value->externalPackageId;
            }
        });
    }
}

std::shared_ptr<IMSInteractionZone> IMSModelParser::ParseInteractionZone(std::string id, const Json& json)
{
    auto zone = std::make_shared<IMSInteractionZone>();
    zone->id = std::move(id);
    // Flags come as numbers, and just 1 counts as true.
    zone->trackImpressions = json["trg"]["iEe"].Int() == 1;
    zone->trackClicks = json["trg"]["cEe"].Int() == 1;
    zone->templateId = json["tId"].Text();
    zone->location = json["lon"].Text();
    zone->metadata = json["mDa"].Text();
    zone->source = json["src"].Text();
    zone->closeBtnType = json["cBn"].Text();
    zone->order = json["orr"].Int();
    zone->action = ParseAction(json["acn"]);
    zone->childIds = ReadValues<std::string>(json["chn"]);

    const Json& content = json["dCt"];
    zone->dynamicContent.content = ReadObjects(content["cot"]);
    zone->dynamicContent.style = ReadObjects(content["ste"]);
    // Anything but an object leaves the default, an empty object, in place.
    if (content["pls"].IsObject())
        zone->dynamicContent.placeholders = content["pls"];

    zone->languages = ReadValues<std::string>(json["lSs"]);
    zone->viewLimit = ParseViewLimit(json["vLt"]);
    if (json["tDa"].IsObject())
        zone->trackingData = json["tDa"];
    zone->popupIndex = json["pIx"].Int();
    zone->isAssetBundle = json["iBe"].Int() == 1;
    zone->isBanner = json["mTe"].Text() == "B";
    zone->optionalParams = ReadTexts(json["oPs"]);
    // A limit needs both numbers. With one missing, useLimit stays empty, which differs from a
    // limit of 0.
    if (const Json& limit = json["uLt"]; limit["cot"] && limit["max"])
        zone->useLimit = {limit["cot"].Int(), limit["max"].Int()};
    return zone;
}

IMSAction IMSModelParser::ParseAction(const Json& action)
{
    return {marketing::Action(action["id"].Int()), ReadEach(action["vas"], [](const Json& value) {
                return ParseActionValue(NeedObject(value, "an action's value"));
            })};
}

std::shared_ptr<IMSActionValue> IMSModelParser::ParseActionValue(const Json& value)
{
    if (!value)
        return nullptr;
    return std::make_shared<IMSActionValue>(IMSActionValue{
        value["vae"].Text(), value["ePId"].Text(), value["eDa"].As<std::string>(), value["pId"].Int()});
}

std::shared_ptr<IMSViewLimit> IMSModelParser::ParseViewLimit(const Json& limit)
{
    // Without an end time the position and the visibility are dropped too: null means no limit at
    // all.
    const int64_t expires = limit["exs"].Long();
    if (expires <= 0) // Servers write this for no limit, too.
        return nullptr;
    return std::make_shared<IMSViewLimit>(
        IMSViewLimit{expires, limit["pon"].Text(), limit["iVe"].Int() == 1});
}

Json IMSModelParser::SerializeActionValue(const IMSActionValue* actionValue)
{
    if (!actionValue)
        return nullptr;
    // The store product id and the plan id are not part of what is sent.
    return Json::Object({{"vae", actionValue->value}, {"eDa", actionValue->extraData}});
}

}
