/*
 * Turns JSON rules into sets of conditions and decisions, stored by event id, and runs them when
 * an event occurs. Execute takes the first set whose conditions all hold, asking the derived class
 * for each operand's value, and gives its decisions to one of two handlers of that class. Parsing
 * also fills the package ids and the last material that named a package, which stay available
 * outside the rules.
 */
#include "dormant/common/marketing/MESBase.h"

#include "common/base/Log.h"
#include "foundation/Lists.h"

#include "engine/data/Random.h"

namespace common {

IMSInteractionZoneMESWrapper::IMSInteractionZoneMESWrapper(MESMaterial material, std::string imsLocation)
    : material(std::move(material))
{
    // The parameter hides the member of the same name and has been moved from, so the values must
    // be read through this->material.
    id = std::to_string(this->material.id);
    location = std::move(imsLocation);
    source = this->material.source;
    templateId = this->material.templateId;
    closeBtnType = this->material.closeButtonMode;
    popupIndex = std::numeric_limits<int32_t>::max();
}

// The first value is the number, the step or the lower bound, the second the relation, and the
// third the upper bound. A range of 5, "-", 10 holds from 5 to 10 inclusive, while the other
// relations compare with the third value alone. For "C" with 3, the operands 0, 3 and 6 hold. An
// unknown type or relation never holds.
bool MESCondition::Validate(int64_t operandValue) const
{
    const int64_t first = values[0].Long(), last = values[2].Long();
    if (type == "N")
        return operandValue == first;
    if (type == "C") // avoid dividing by 0, and the overflow of the most negative number % -1
        return first == -1 || (first != 0 && operandValue % first == 0);
    if (type != "R")
        return false;
    const std::string relation = values[1].Text();
    return relation == "-"    ? first <= operandValue && operandValue <= last
           : relation == ">"  ? operandValue > last
           : relation == "<"  ? operandValue < last
           : relation == ">=" ? operandValue >= last
           : relation == "<=" ? operandValue <= last
                              : false;
}

// Draws without putting back, so no entry is drawn twice. With three decisions and a count of 2,
// two are returned in random order; a count above three returns all three, and 0 returns none. For
// -1 the stored order is kept.
std::vector<MESDecision> MESSet::GetRandomDecisions() const
{
    auto left = decisions;
    if (invokeDecision == -1)
        return left;
    std::vector<MESDecision> drawn;
    while (!left.empty() && int32_t(drawn.size()) < invokeDecision) {
        const auto next = left.begin() + engine::data::Random::Shared().Next(int(left.size()));
        drawn.push_back(std::move(*next));
        left.erase(next);
    }
    return drawn;
}

void MESBase::ParseMESJson(const Json& json, bool clearAllEvents)
{
    // Returns before the clearing, so an empty JSON keeps the present rules even with
    // clearAllEvents.
    if (json.Members().empty())
        return;
    if (clearAllEvents)
        eventMap.clear();
    for (const auto& [eventId, sets] : json.Members()) {
        // New login rules discard the remembered material, including one from an event parsed
        // earlier in this loop. This must precede ParseSet, which may set it again.
        if (eventId == std::to_string(TriggerLogin))
            poMaterial.reset();
        eventMap[eventId] = ReadEach(sets, [this](const Json& set) { return ParseSet(set); });
    }
}

MESSet MESBase::ParseSet(const Json& json)
{
    MESSet set;
    set.decisions = ReadEach(json.NeedArray("des"), [this](const Json& decision) {
        // The values are matched to the fields of MESDecision by position, so both orders must
        // change together.
        return MESDecision{decision["id"].Int(), decision["orr"].Text(),
                           ParseMaterials(decision.NeedArray("vae")), decision["oTS"].Bool(),
                           decision["wet"].Int()};
    });
    // The member names are not kept. A set without conditions always holds, and so hides the sets
    // after it.
    for (const auto& [name, condition] : json["cos"].Members())
        set.conditions.push_back({condition["tye"].Text(), condition["id"].Int(), condition["vae"]});
    set.invokeDecision = json["iDs"].Int();
    return set;
}

std::vector<MESMaterial> MESBase::ParseMaterials(const Json& materials)
{
    return ReadEach(materials, [this](const Json& json) {
        MESMaterial material;
        material.id = json["id"].Int();
        material.mimeType = json["mTe"].Text();
        material.actionId = marketing::Action(json["aId"].Int());
        material.location = json["loc"].Text();
        material.width = json["ste"]["wih"].Int();
        material.height = json["ste"]["het"].Int();
        material.actionParam = json["aPm"];
        material.source = json["src"].Text();
        material.expired = json["eDe"].Double();
        material.interval = json["eIl"].Double();
        material.timerPos = json["tPn"].Text();
        material.timerVisibility = json["tVy"].Int();
        material.dynamicContent = json["dCt"];
        material.closeButtonMode = json["cBBr"].Text();
        material.templateId = json["tId"].Text();
        // A popup's parameter is itself a list of materials. These are parsed before the popup
        // registers its own packages, so a package named by the popup replaces one of its children
        // as the remembered material.
        if (material.actionId == marketing::Action::OpenPopup)
            material.childMaterials = ParseMaterials(json["aPm"]);

        const auto registerPackage = [&](const Json& package) {
            if (!package["pId"])
                return;
            // A package id that occurs again overwrites its earlier product id.
            mesPackageIds[package["pId"].Text()] = package["ePId"].Text();
            poMaterial = material;
        };
        // The parameter may name a package itself or contain entries that do, so both are tried;
        // whatever has no package id is passed over.
        registerPackage(json["aPm"]);
        for (const Json& package : json["aPm"])
            registerPackage(package);
        return material;
    });
}

bool MESBase::Execute(int32_t eventId, bool banners)
{
    Log("Executing event: " + std::to_string(eventId));
    const auto sets = eventMap.find(std::to_string(eventId));
    if (sets == eventMap.end())
        return false;
    const auto set = std::ranges::find_if(sets->second, [this](const MESSet& candidate) {
        return std::ranges::all_of(candidate.conditions, [this](const MESCondition& condition) {
            return condition.Validate(GetOperandValue(condition.operandId));
        });
    });
    // Only the first set that holds counts: if it has no decisions, the later sets are not tried.
    if (set == sets->second.end() || set->decisions.empty())
        return false;

    const Decisions decisions = set->decisions; // showing them may bring new rules
    if (banners)
        ExecuteBannerDecision(decisions);
    else
        ExecuteDecision(decisions, eventId);
    return true;
}

}
