#pragma once

#include "common/marketing/IMSInteractionZone.h"
#include "engine/data/Json.h"

#include <map>

// The older marketing system: for each moment in the game a list of rules, each with conditions on what the
// player has done. Only its codes are still in use, by the rules that the server evaluates itself.
namespace common {

struct MESMaterial {
    int32_t mId = 0;
    std::string mMime_type;
    marketing::Action mActionId{};
    std::string mLocation;
    int32_t mWidth = 0;
    int32_t mHeight = 0;
    Json mActionParam;
    std::string mSource;
    double mExpired = 0;
    double mInterval = 0;
    std::string mTimerPos;
    int32_t mTimerVisibilty = 0;
    Json mDynamicContent;
    std::vector<MESMaterial> childMaterials; // of an action that opens a popup
    std::string mCloseButtonMode;
    std::string mtemplateId;
};

// Presents a material as a zone, for the views of the newer rules.
class IMSInteractionZoneMESWrapper : public IMSInteractionZone {
public:
    IMSInteractionZoneMESWrapper(MESMaterial material, std::string imsLocation);

    const MESMaterial Material;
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

    std::string mType; // "R" a range, "N" a number, "C" every Nth
    int32_t mOperandId = 0;
    Json mValues;
};

struct MESSet {
    std::vector<MESDecision> GetRandomDecisions() const; // as many as mInvokeDecision says

    std::vector<MESDecision> mDecisions;
    std::vector<MESCondition> mConditions;
    int32_t mInvokeDecision = 0; // -1 for all
};

class MESBase {
public:
    using Decisions = std::vector<MESDecision>;

    enum Trigger : int32_t {
        TRIGGER_LOGIN = 1,
        TRIGGER_END_GAME = 2,
        TRIGGER_INSUFFICIAN_BALANCE = 4,
        TRIGGER_SUCCESS_DEPOSIT = 5,
        TRIGGER_CLOSE_CASHIER = 6,
    };
    enum Operand : int32_t {
        CONDITION_OPERAND_BALANCE = 1,
        CONDITION_OPERAND_NUM_GAMES = 2,
        CONDITION_OPERAND_NUM_WIN = 3,
        CONDITION_OPERAND_NUM_LOSE = 4,
        CONDITION_OPERAND_WIN_IN_ROW = 5,
        CONDITION_OPERAND_LOSE_IN_ROW = 6,
        CONDITION_OPERAND_NUM_SESSION = 7,
        CONDITION_OPERAND_EVERY_NUM_SESSION = 8,
        CONDITION_OPERAND_EVERY_NUM_WIN = 9,
        CONDITION_OPERAND_EVERY_NUM_GAME = 10,
        CONDITION_OPERAND_LEVEL = 11,
        CONDITION_OPERAND_MIN_TABLE = 12,
        CONDITION_OPERAND_TABLE_WIN_IN_ROW = 13,
        CONDITION_OPERAND_TABLE_LOSE_IN_ROW = 14,
    };
    using enum marketing::Decision;
    using enum marketing::Action;

    static constexpr std::string_view MATERIAL_LOCATION_LOBBY = "lobby";
    static constexpr std::string_view MATERIAL_LOCATION_LOBBY_OLD = "invitebanner";
    static constexpr std::string_view MATERIAL_LOCATION_DEAL_BUTTON = "salebanner";
    static constexpr std::string_view MATERIAL_LOCATION_SMALL_BUY_BUTTON = "smBuyBtnbanner";
    static constexpr std::string_view MATERIAL_LOCATION_BUY_BUTTON = "buyBtnbanner";
    static constexpr std::string_view MATERIAL_LOCATION_PROMO_ROOM = "promoroombanner";
    static constexpr std::string_view MATERIAL_LOCATION_SPECIAL_OFFER = "specialOffer";
    static constexpr std::string_view MATERIAL_LOCATION_REWARDED_VIDEO_BUTTON = "videoBtnbanner";

    virtual ~MESBase() = default;

    // Replaces the rules of the events that the JSON names.
    void ParseMESJson(const Json& json, bool clearAllEvents);
    // Runs the first rule whose conditions hold. Returns whether it had anything to do.
    bool Execute(int32_t eventId, bool banners);

    std::map<std::string, std::vector<MESSet>> mEventMap;
    std::map<std::string, std::string> mMESPackageIds; // store product ids, by package id
    std::optional<MESMaterial> PO_material;            // the last one that named a package

private:
    virtual int64_t GetOperandValue(int32_t operandId) const = 0;
    virtual void ExecuteDecision(const Decisions& decisions, int32_t eventId) = 0;
    virtual void ExecuteBannerDecision(const Decisions& decisions) = 0;

    MESSet ParseSet(const Json& json);
    std::vector<MESMaterial> ParseMaterials(const Json& materials);
};

}
