#pragma once

#include "cardGames/comm/JavaCommands.h"

namespace cardGames {

// The commands with which testers change their own account; the server checks that they are testers. All go
// through CommManagerJava::SendAdminRequest. Those that change a feature are in its folder.
class AdminCommands {
    using Request = RequestSignature;

    // The server knows the service by this name, including the trailing slash.
    static Request OfAccount(std::string command, std::vector<Json::Member> body = {})
    {
        body.push_back(ThePlayer());
        return JavaCommand("admin/", std::move(command), std::move(body));
    }

public:
    // --- the account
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
    static Request ResetGinGames() { return OfAccount("resetGinGames"); }
    static Request ResetContractGames() { return OfAccount("resetContractGames"); }
};

}
