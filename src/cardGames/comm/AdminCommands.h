#pragma once

#include "cardGames/comm/JavaCommands.h"

namespace cardGames {

// The commands with which testers change their own account; the server checks that they are testers. All go
// through CommManagerJava::SendAdminRequest, except the last three, which may run concurrently.
class AdminCommands {
    using Request = RequestSignature;

    // The server knows the services by these names, including the trailing slashes.
    static Request OfAccount(std::string command, std::vector<Json::Member> body = {})
    {
        return WithPlayer("admin/", std::move(command), std::move(body));
    }
    static Request OfAlbum(std::string command, std::vector<Json::Member> body)
    {
        return WithPlayer("admin/collectibles/", std::move(command), std::move(body));
    }
    static Request WithPlayer(std::string service, std::string command, std::vector<Json::Member> body)
    {
        body.push_back(ThePlayer());
        return JavaCommand(std::move(service), std::move(command), std::move(body));
    }

public:
    // --- the account
    static Request NewUser() { return OfAccount("newUser"); }
    static Request UpdateCoins(int64_t amount) { return OfAccount("updateCoins", {{"cos", amount}}); }
    static Request UpdateLevel(int level) { return OfAccount("updateLevel", {{"lel", level}}); }
    static Request UpdateGamesPlayed(int games)
    {
        return OfAccount("setTotalGames", {{"aSId", 1}, {"nGs", games}});
    }
    static Request UpdateGamesAndLevel(int games)
    {
        return OfAccount("setTotalGamesAndLevel", {{"aSId", 1}, {"nGs", games}});
    }
    static Request UpdateGPS(int gps) { return OfAccount("/admin/updateGps", {{"gps", gps}}); }
    static Request UpdateUvs(int uvs) { return OfAccount("/admin/newUvs", {{"uvs", uvs}}); }
    static Request AddAvatarItem(int itemId) { return OfAccount("addAvatarItem", {{"iId", itemId}}); }
    static Request RemoveAvatarItem(int itemId) { return OfAccount("removeAvatarItem", {{"iId", itemId}}); }
    static Request GetAdsRemovalData() { return OfAccount("getAdsRemovalData"); }
    static Request RemoveAds() { return OfAccount("resetAds"); }

    // --- topical events and quests
    static Request ResetBalanceTopical(int planId)
    {
        return JavaCommand("admin/topicalactivity/", "resetTopicalItemsBalance",
                           {ThePlayer(), {"pId", planId}});
    }
    static Request PurgePlanTopical(int planId)
    {
        return JavaCommand("admin/topicalactivity/", "purgeUserPlan", {ThePlayer(), {"pId", planId}});
    }
    static Request GetTopicalItem(int planId, int quantity)
    {
        return JavaCommand("admin/topicalactivity", "awardTopicalItems",
                           {ThePlayer(), {"qty", quantity}, {"pId", planId}});
    }
    static Request ResetTopicalFTUE(int planId)
    {
        return JavaCommand("admin/topicalactivity/", "restartFirstTimeUserExperience",
                           {ThePlayer(), {"pId", planId}});
    }
    static Request UpdateTopicalProgressbar(int balance)
    {
        return JavaCommand("admin/topicalactivity", "setBalance", {{"iBe", balance}});
    }
    static Request ProgressStageForQuest(int questId, int stageNumber)
    {
        return WithPlayer("admin/quests/", "progressStage", {{"qId", questId}, {"sNr", stageNumber}});
    }
    static Request ResetAllQuests() { return WithPlayer("admin/quests/", "resetAll", {}); }

    // --- albums
    static Request FullAlbumAwarded(int albumId) { return OfAlbum("fullAlbumAwarded", {{"aId", albumId}}); }
    static Request FullAlbum(int albumId) { return OfAlbum("fullAlbum", {{"aId", albumId}}); }
    static Request AlmostFullAlbum(int albumId) { return OfAlbum("almostFullAlbum", {{"aId", albumId}}); }
    static Request ClearAlbum(int albumId) { return OfAlbum("clearAlbum", {{"aId", albumId}}); }
    static Request ClearSet(int albumId, int setId)
    {
        return OfAlbum("clearSet", {{"aId", albumId}, {"sId", setId}});
    }
    static Request FinishSet(int albumId, int setId)
    {
        return OfAlbum("fullSet", {{"aId", albumId}, {"sId", setId}});
    }
    static Request AlmostFinishSet(int albumId, int setId)
    {
        return OfAlbum("almostFullSet", {{"aId", albumId}, {"sId", setId}});
    }
    static Request GetPacks(int albumId, int packs, int maxRarity, int cardsPerPack)
    {
        return OfAlbum("givePack",
                       {{"aId", albumId}, {"nPs", packs}, {"mRy", maxRarity}, {"nCs", cardsPerPack}});
    }
    static Request ClearPacks(int albumId, int maxRarity)
    {
        return OfAlbum("clearPacks", {{"aId", albumId}, {"mRy", maxRarity}});
    }
    static Request GetStars(int albumId, int stars)
    {
        return OfAlbum("giveStars", {{"aId", albumId}, {"nSt", stars}});
    }
    static Request SetGiftsLevel(int albumId, int level) { return GetStars(albumId, level); }

    // --- without waiting
    static Request GiveJokers(int maxRarity, int packs, int cardsPerPack, int albumId)
    {
        return OfAlbum("giveJoker",
                       {{"aId", albumId}, {"mRy", maxRarity}, {"nCs", cardsPerPack}, {"nPs", packs}});
    }
    static Request ResetGinGames() { return OfAccount("resetGinGames"); }
    static Request ResetContractGames() { return OfAccount("resetContractGames"); }
};

}
