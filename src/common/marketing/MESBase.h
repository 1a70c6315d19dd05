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
    int32_t mActionId = 0;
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
    // What events do.
    enum DecisionId : int32_t {
        DECISION_SHOW_POPUPS = 1,
        DECISION_SHOW_BANNERS = 2,
        DECISION_OPEN_INVITE = 3,
        DECISION_OPEN_SEND_GIFT = 6,
        DECISION_OPEN_CASHIER = 7,
        DECISION_OPEN_INBOX = 8,
        DECISION_OPEN_DAILY_BONUS = 9,
        DECISION_OPEN_LIKE = 11,
        DECISION_SHOW_PROFILE = 12,
        DECISION_SHOW_AVATAR = 13,
        DECISION_SHOW_ACHHIVMENT = 14,
        DECISION_SHOW_SETTING = 15,
        DECISION_SHOW_TROPHY = 16,
        DECISION_SHOW_CHAT_BOT = 17,
        DECISION_SHOW_RATE_US = 19,
        DECISION_SHOW_REDEEM_BONUS = 21,
        DECISION_PIGGY = 23,
        DECISION_PIGGY_CONDITIONAL = 30,
        DECISION_SHOW_COLLECTIBLES_POPUP = 31,
        DECISION_SHOW_COLLECTIBLES_INFO = 32,
        DECISION_SHOW_COLLECTIBLES_GIFT = 33,
        DECISION_VARIANT_ROOM = 34,
        DECISION_SHOW_COLLECTIBLES_INVENTORY = 35,
        DECISION_SHOW_PARTY_TABLES = 40,
        DECISION_SHOW_IDFA_AUTHORIZATION = 41,
        DECISION_SHOW_DAILY_MISSION_POPUP = 42,
        DECISION_SHOW_DECK_SELECTION_POPUP = 45,
        DECISION_MINIGAME_SHOW_POPUP = 46,
        DECISION_SHOW_TOPICAL_POPUP = 47,
        DECISION_SHOW_TOPICAL_INFO = 48,
        DECISION_MINIGAME_SHOW_INFO = 49,
        DECISISON_FORCE_QUEST_COLLECT = 60,
        DECISION_OPEN_PICKER = 65,
        DECISION_OPEN_PICKER_INFO = 66,
        DECISION_OPEN_MONOPOLY_POPUP = 72,
        DECISION_OPEN_MONOPOLY_INFO = 73,
        DECISION_PASS_SHOW_POPUP = 81,
        DECISION_PASS_SHOW_SPECIAL_POPUP = 82,
        DECISION_PASS_SHOW_COMPLETED = 83,
        DECISION_PASS_SHOW_COLLECTED = 84,
        DECISION_PASS_SHOW_ACTIVATE = 85,
        DECISION_SHOW_GIFTCALENDAR = 86,
        DECISION_OPEN_RACE = 87,
        SHOW_GEMS_STORE = 93,
    };
    // What clicks do.
    enum ActionId : int32_t {
        ACTION_OPEN_NATIVE_INVITE_FRIENDS = 0,
        ACTION_OPEN_CASHIER = 1,
        ACTION_DIRECT_BUY = 2,
        ACTION_OPEN_FB_INVITE_FRIENDS = 3,
        ACTION_OPEN_POPUP = 4,
        ACTION_GOTO_ROOM = 5,
        ACTION_OPEN_EXTERNAL_URL = 6,
        ACTION_OPEN_SEND_GIFT = 7,
        ACTION_OPEN_GIFTSHOP = 8,
        ACTION_OPEN_FB_SHARE = 10,
        ACTION_CLOSE_CONTINUE = 12,
        ACTION_OPEN_INBOX = 13,
        ACTION_OPEN_DAILYBONUS = 14,
        ACTION_FB_CONNECT = 15,
        ACTION_OPEN_INVITE = 16,
        ACTION_OPEN_TABLE = 17,
        ACTION_CLAIM_BONUS = 18,
        ACTION_SHOW_PROFILE = 19,
        ACTION_SHOW_AVATAR = 20,
        ACTION_SHOW_ACHIEVEMENT = 21,
        ACTION_SHOW_SETTING = 22,
        ACTION_SHOW_TROPHY = 23,
        ACTION_OPEN_CONTEST = 24,
        ACTION_OPEN_RATEUS = 25,
        ACTION_SHOW_REWARDED_VIDEO = 26,
        ACTION_SHOW_MISSION_POPUP = 27,
        ACTION_OPEN_ARENA = 29,
        ACTION_OPEN_REDEEM_BONUS = 33,
        ACTION_CLAIM_AND_OPEN_TABLE = 34,
        ACTION_CLAIM_DYNAMIC_BONUS = 36,
        ACTION_PIGGY = 37,
        ACTION_PIGGY_INFO = 38,
        ACTION_OPEN_SUPPORT_FORM = 41,
        ACTION_OPEN_APP_STORE = 42,
        ACTION_OPEN_SIDE_GAMES = 43,
        ACTION_OPEN_CONTEST_INFO = 44,
        ACTION_GOTO_PROMO_ROOM = 47,
        ACTION_SHOW_DAILY_REWARDED_VIDEO = 48,
        ACTION_SHOW_HOURLY_REWARDED_VIDEO = 49,
        ACTION_SHOW_LEVELUP_REWARDED_VIDEO = 50,
        ACTION_SHOW_LOSEINROW_REWARDED_VIDEO = 51,
        ACTION_SHOW_QUEST = 52,
        ACTION_SHOW_QUEST_INFO = 53,
        ACTION_SHOW_COLLECTIBLES_POPUP = 54,
        ACTION_SHOW_COLLECTIBLES_INFO = 55,
        ACTION_SHOW_COLLECTIBLES_GIFT = 56,
        ACTION_OPEN_VARIANT_ROOM = 57,
        ACTION_VARIANT_TAB = 58,
        ACTION_SHOW_COLLECTIBLES_INVENTORY = 59,
        ACTION_PLAY_EXTERNAL_VIDEO = 60,
        ACTION_OPEN_JOKER_INVENTORY = 61,
        ACTION_CLAIM_REWARDED_VIDEO = 62,
        ACTION_OPEN_PARTY_TABLE = 65,
        ACTION_SHOW_IDFA_AUTHORIZATION = 66,
        ACTION_SHOW_DAILY_MISSION_POPUP = 67,
        ACTION_SHOW_DECKS_INVENTORY_POPUP = 68,
        ACTION_MINIGAME_SHOW_POPUP = 69,
        ACTION_OPEN_TOPICAL_POPUP = 70,
        ACTION_OPEN_TOPICAL_INFO_POPUP = 71,
        ACTION_MINIGAME_SHOW_INFO = 72,
        ACTION_PASS_SHOW_DAILY_MISSION = 77,
        ACTION_SHOW_FORCE_QUEST_COLLECT = 80,
        ACTION_OPEN_MONOPOLY_POPUP = 87,
        ACTION_OPEN_MONOPOLY_INFO = 88,
        ACTION_PASS_SHOW_COMPLETED = 98,
        ACTION_PASS_SHOW_COLLECTED = 99,
        ACTION_PASS_SHOW_ACTIVATED = 100,
        ACTION_PASS_SHOW_POPUP = 101,
        ACTION_OPEN_GIFTCALENDAR = 103,
    };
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
