#pragma once

#include "common/marketing/IMSInteractionZone.h"
#include "engine/data/Json.h"

#include <map>

// The older marketing system: for each moment in the game a list of rules, each with conditions on what the
// player has done. Only its codes are still in use, by the rules that the server evaluates itself.
namespace common {

struct MESMaterial {
    int32_t id = 0;
    std::string mimeType;
    marketing::Action actionId{};
    std::string location;
    int32_t width = 0;
    int32_t height = 0;
    Json actionParam;
    std::string source;
    double expired = 0;
    double interval = 0;
    std::string timerPos;
    int32_t timerVisibility = 0;
    Json dynamicContent;
    std::vector<MESMaterial> childMaterials; // of an action that opens a popup
    std::string closeButtonMode;
    std::string templateId;
};

// Presents a material as a zone, for the views of the newer rules.
class IMSInteractionZoneMESWrapper : public IMSInteractionZone {
public:
    IMSInteractionZoneMESWrapper(MESMaterial material, std::string imsLocation);

    const MESMaterial material;
};

struct MESDecision {
    int32_t id = 0;
    std::string order;
    std::vector<MESMaterial> marketingMaterials;
    bool oneTimeSession = false;
    int32_t weight = 0;
};

struct MESCondition {
    bool Validate(int64_t operandValue) const;

    std::string type; // "R" a range, "N" a number, "C" every Nth
    int32_t operandId = 0;
    Json values;
};

struct MESSet {
    std::vector<MESDecision> GetRandomDecisions() const; // as many as invokeDecision says

    std::vector<MESDecision> decisions;
    std::vector<MESCondition> conditions;
    int32_t invokeDecision = 0; // -1 for all
};

class MESBase {
public:
    using Decisions = std::vector<MESDecision>;

    enum Trigger : int32_t {
        TriggerLogin = 1,
        TriggerEndGame = 2,
        TriggerInsufficientBalance = 4,
        TriggerSuccessDeposit = 5,
        TriggerCloseCashier = 6,
    };
    enum Operand : int32_t {
        ConditionOperandBalance = 1,
        ConditionOperandNumGames = 2,
        ConditionOperandNumWin = 3,
        ConditionOperandNumLose = 4,
        ConditionOperandWinInRow = 5,
        ConditionOperandLoseInRow = 6,
        ConditionOperandNumSession = 7,
        ConditionOperandEveryNumSession = 8,
        ConditionOperandEveryNumWin = 9,
        ConditionOperandEveryNumGame = 10,
        ConditionOperandLevel = 11,
        ConditionOperandMinTable = 12,
        ConditionOperandTableWinInRow = 13,
        ConditionOperandTableLoseInRow = 14,
    };

    static constexpr std::string_view materialLocationLobby = "lobby";
    static constexpr std::string_view materialLocationLobbyOld = "invitebanner";
    static constexpr std::string_view materialLocationDealButton = "salebanner";
    static constexpr std::string_view materialLocationSmallBuyButton = "smBuyBtnbanner";
    static constexpr std::string_view materialLocationBuyButton = "buyBtnbanner";
    static constexpr std::string_view materialLocationPromoRoom = "promoroombanner";
    static constexpr std::string_view materialLocationSpecialOffer = "specialOffer";
    static constexpr std::string_view materialLocationRewardedVideoButton = "videoBtnbanner";

    virtual ~MESBase() = default;

    // Replaces the rules of the events that the JSON names.
    void ParseMESJson(const Json& json, bool clearAllEvents);
    // Runs the first rule whose conditions hold. Returns whether it had anything to do.
    bool Execute(int32_t eventId, bool banners);

    std::map<std::string, std::vector<MESSet>> eventMap;
    std::map<std::string, std::string> mesPackageIds; // store product ids, by package id
    std::optional<MESMaterial> poMaterial;            // the last one that named a package

private:
    virtual int64_t GetOperandValue(int32_t operandId) const = 0;
    virtual void ExecuteDecision(const Decisions& decisions, int32_t eventId) = 0;
    virtual void ExecuteBannerDecision(const Decisions& decisions) = 0;

    MESSet ParseSet(const Json& json);
    std::vector<MESMaterial> ParseMaterials(const Json& materials);
};

}
