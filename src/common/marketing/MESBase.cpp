/*
 * Reads rule sets from JSON and runs the one that fits an event. ParseMESJson files the sets in
 * mEventMap under the event's id as text, and notes the packages that their materials name.
 * Execute looks up the event, takes the first set whose conditions all hold for the operand values
 * that the derived class supplies, and hands its decisions back to that class to show.
 * GetRandomDecisions is a separate draw, which Execute doesn't make.
 */
#include "common/marketing/MESBase.h"

#include "common/base/Log.h"
#include "foundation/Lists.h"

#include "engine/data/Random.h"

namespace common {

IMSInteractionZoneMESWrapper::IMSInteractionZoneMESWrapper(MESMaterial material, std::string imsLocation)
    : Material(std::move(material))
{
    // These lines read the member, since the parameter has been moved from. The action and the
    // dynamic content of the zone stay empty and are found only in Material.
    id = std::to_string(Material.mId);
    location = std::move(imsLocation);
    source = Material.mSource;
    templateId = Material.mtemplateId;
    closeBtnType = Material.mCloseButtonMode;
    popupIndex = std::numeric_limits<int32_t>::max();
}

bool MESCondition::Validate(int64_t operandValue) const
{
    // The values are a number, a relation and a second number. With 5, "-", 10 an operand of 7
    // holds; with ">" only the second number counts, so 11 holds and 10 doesn't. For "C" with 3,
    // the operands 0, 3 and 6 hold, and 7 doesn't.
    const int64_t first = mValues[0].Long(), last = mValues[2].Long();
    if (mType == "N")
        return operandValue == first;
    if (mType == "C") // avoid dividing by 0, and the overflow of the most negative number % -1
        return first == -1 || (first != 0 && operandValue % first == 0);
    if (mType != "R")
        return false;
    const std::string relation = mValues[1].Text();
    return relation == "-"    ? first <= operandValue && operandValue <= last
           : relation == ">"  ? operandValue > last
           : relation == "<"  ? operandValue < last
           : relation == ">=" ? operandValue >= last
           : relation == "<=" ? operandValue <= last
                              : false;
}

std::vector<MESDecision> MESSet::GetRandomDecisions() const
{
    // Draws without putting back, so no decision comes twice, and the weights play no part. A
    // count of 2 out of 5 gives two, 0 gives none, and a count above the size gives all in random
    // order. Only -1 keeps the order of the set.
    auto left = mDecisions;
    if (mInvokeDecision == -1)
        return left;
    std::vector<MESDecision> drawn;
    while (!left.empty() && int32_t(drawn.size()) < mInvokeDecision) {
        const auto next = left.begin() + engine::data::Random::Shared().Next(int(left.size()));
        drawn.push_back(std::move(*next));
        left.erase(next);
    }
    return drawn;
}

void MESBase::ParseMESJson(const Json& json, bool clearAllEvents)
{
    // Empty JSON changes nothing, even when clearAllEvents is set.
    if (json.Members().empty())
        return;
    if (clearAllEvents)
        mEventMap.clear();
    for (const auto& [eventId, sets] : json.Members()) {
        // This must come before the sets are read, because reading them may set PO_material again.
        // The map of package ids is not cleared.
        if (eventId == std::to_string(TRIGGER_LOGIN))
            PO_material.reset();
        mEventMap[eventId] = ReadEach(sets, [this](const Json& set) { return ParseSet(set); });
    }
}

MESSet MESBase::ParseSet(const Json& json)
{
    MESSet set;
    set.mDecisions = ReadEach(json.NeedArray("des"), [this](const Json& decision) {
        return MESDecision{decision["id"].Int(), decision["orr"].Text(),
                           ParseMaterials(decision.NeedArray("vae")), decision["oTS"].Bool(),
                           decision["wet"].Int()};
    });
    // The names of the conditions are not kept. Their values stay as JSON until Validate reads
    // them.
    for (const auto& [name, condition] : json["cos"].Members())
        set.mConditions.push_back({condition["tye"].Text(), condition["id"].Int(), condition["vae"]});
    set.mInvokeDecision = json["iDs"].Int();
    return set;
}

std::vector<MESMaterial> MESBase::ParseMaterials(const Json& materials)
{
    return ReadEach(materials, [this](const Json& json) {
        MESMaterial material;
        material.mId = json["id"].Int();
        material.mMime_type = json["mTe"].Text();
        material.mActionId = marketing::Action(json["aId"].Int());
        material.mLocation = json["loc"].Text();
        material.mWidth = json["ste"]["wih"].Int();
        material.mHeight = json["ste"]["het"].Int();
        material.mActionParam = json["aPm"];
        material.mSource = json["src"].Text();
        material.mExpired = json["eDe"].Double();
        material.mInterval = json["eIl"].Double();
        material.mTimerPos = json["tPn"].Text();
        material.mTimerVisibilty = json["tVy"].Int();
        material.mDynamicContent = json["dCt"];
        material.mCloseButtonMode = json["cBBr"].Text();
        material.mtemplateId = json["tId"].Text();
        // The parameter of such an action is itself a list of materials, so this calls the method
        // again for the popups inside.
        if (material.mActionId == ACTION_OPEN_POPUP)
            material.childMaterials = ParseMaterials(json["aPm"]);

        // The parameter may name a package itself or hold entries that do, so both are tried.
        // PO_material gets a copy, which is why this runs after the fields are filled.
        const auto registerPackage = [&](const Json& package) {
            if (!package["pId"])
                return;
            mMESPackageIds[package["pId"].Text()] = package["ePId"].Text();
            PO_material = material;
        };
        registerPackage(json["aPm"]);
        for (const Json& package : json["aPm"])
            registerPackage(package);
        return material;
    });
}

bool MESBase::Execute(int32_t eventId, bool banners)
{
    Log("Executing event: " + std::to_string(eventId));
    const auto sets = mEventMap.find(std::to_string(eventId));
    if (sets == mEventMap.end())
        return false;
    // A set without conditions fits at once, so sets after it are not reached. If the first
    // fitting set has no decisions, the result is false and no later one is tried.
    const auto set = std::ranges::find_if(sets->second, [this](const MESSet& candidate) {
        return std::ranges::all_of(candidate.mConditions, [this](const MESCondition& condition) {
            return condition.Validate(GetOperandValue(condition.mOperandId));
        });
    });
    if (set == sets->second.end() || set->mDecisions.empty())
        return false;

    const Decisions decisions = set->mDecisions; // showing them may bring new rules
    if (banners)
        ExecuteBannerDecision(decisions);
    else
        ExecuteDecision(decisions, eventId);
    return true;
}

}
