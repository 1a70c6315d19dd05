/*
 * Builds the requests about albums, packs, gifts and jokers, and pairs many of them with the
 * parser for their reply. A Query carries its parser along, while a plain Request leaves the reply
 * to the caller. The methods keep no state: each puts its arguments under the short keys of the
 * command and adds the player. The testers' commands go through OfTester to a path of their own.
 */
#pragma once

#include "cardGames/albums/CollectiblesModelParser.h"
#include "cardGames/comm/JavaCommands.h"

namespace cardGames {

// The albums' commands for the second backend.
class AlbumCommands {
    using Request = RequestSignature;
    using Text = std::string;
    using Collectibles = CollectiblesModelParser;

    // The body is taken by value, so the player can be appended to it without touching the
    // caller's list. Callers therefore leave the player out.
    static Request OfTester(Text command, std::vector<Json::Member> body)
    {
        body.push_back(ThePlayer());
        return JavaCommand("admin/collectibles/", std::move(command), std::move(body));
    }

public:
    // The three parts are read from one and the same reply.
    struct Albums {
        Collectibles::Albums active;
        Collectibles::Albums reactivation; // old ones that can be opened again
        Collectibles::Configurations tables;
    };
    static Query<Albums> GetActiveAlbums()
    {
        return {JavaCommand("collectibles", "getAlbumsList", {ThePlayer()}).ThatFailsQuietly(),
                [](const Json& reply) {
                    return Albums{Collectibles::ParseCollectiblesActiveAlbums(reply),
                                  Collectibles::ParseReactivationAlbums(reply),
                                  Collectibles::ParseCollectiblesLobbyFilterConfig(reply)};
                }};
    }
    // Collectibles::ParseCollectiblesAlbumData fills the album.
    static Request GetAlbumData(int albumId)
    {
        // The parser needs an existing album to fill, so this can't be a Query that returns a new
        // one.
        return JavaCommand("collectibles", "getAlbumData", {{"aId", albumId}, ThePlayer()});
    }
    static Query<Collectibles::Albums> GetAlbumsArchive()
    {
        // The archive is read by the same parser as the active albums, so a change to that parser
        // affects both lists.
        return {JavaCommand("collectibles", "getAlbumsArchive", {ThePlayer()}).ThatFailsQuietly(),
                Collectibles::ParseCollectiblesActiveAlbums};
    }
    static Request GetAssignReactivatedAlbum(int albumId)
    {
        return JavaCommand("collectibles", "assignReactivatedAlbum", {{"aId", albumId}, ThePlayer()});
    }
    static Query<ClaimedPrize> GetClaimAlbumGoods(int albumId)
    {
        // The prize for an album stands under "aGs" in the reply, and the one for a set under
        // "sGs". The same parser serves both, so the key must fit the command.
        return {JavaCommand("collectibles", "claimAlbumGoods", {{"aId", albumId}, ThePlayer()}),
                [](const Json& reply) { return Collectibles::ParseClaimedPrize(reply, "aGs"); }};
    }
    static Query<ClaimedPrize> GetClaimSetGoods(int albumId, int setId)
    {
        return {JavaCommand("collectibles", "claimSetGoods", {{"sId", setId}, {"aId", albumId}, ThePlayer()}),
                [](const Json& reply) { return Collectibles::ParseClaimedPrize(reply, "sGs"); }};
    }
    static Request RequestRefreshUserBooster()
    {
        return JavaCommand("collectibles", "refreshUserBoosters", {ThePlayer()}).ThatMovesNothing();
    }
    struct InGameConfigurations {
        Collectibles::Configurations tables;
        std::vector<BoosterUserData> boosters; // that run
    };
    static Query<InGameConfigurations> RequestInGameConfigurations()
    {
        // Uses the same table parser as GetActiveAlbums, and reads the running boosters from the
        // same reply.
        return {JavaCommand("collectibles", "getInGameConfigurations", {ThePlayer()}).ThatFailsQuietly(),
                [](const Json& reply) {
                    return InGameConfigurations{Collectibles::ParseCollectiblesLobbyFilterConfig(reply),
                                                Collectibles::ParseAlbumBoosterData(reply)};
                }};
    }
    static Query<GiftModel> OpenGift(int albumId)
    {
        // The album id is captured by value because the reply is parsed after this method has
        // returned. A reference would point to a parameter that no longer exists.
        return {JavaCommand("collectibles", "openGift", {{"aId", albumId}, ThePlayer()}),
                [=](const Json& reply) { return Collectibles::ParseOpenGift(albumId, reply); }};
    }
    using OpenedPack = CollectiblesOpenPackModel;
    // The pack comes first here, but the album comes first in ParseOpenPack. Both are plain ints,
    // so the compiler would not notice a swap.
    static Query<OpenedPack> OpenPack(int packId, int albumId)
    {
        return {JavaCommand("collectibles", "openPack", {{"pId", packId}, {"aId", albumId}, ThePlayer()}),
                [=](const Json& reply) { return Collectibles::ParseOpenPack(albumId, packId, reply); }};
    }
    // The pack id is sent as the joker, under "jId". The reply is parsed like that of an opened
    // pack, so callers can treat both results alike.
    static Query<OpenedPack> GetUseJoker(int cardId, int setId, int packId, int albumId)
    {
        return {
            JavaCommand("collectibles", "useJoker",
                        {{"aId", albumId}, {"cId", cardId}, {"jId", packId}, {"sId", setId}, ThePlayer()}),
            [=](const Json& reply) { return Collectibles::ParseOpenPack(albumId, packId, reply); }};
    }
    static Query<OpenedPack> GetUseJokerAsDuplicates(int packId, int albumId)
    {
        // The two -1 stand for the card and the set, since no particular card is chosen here.
        return GetUseJoker(-1, -1, packId, albumId);
    }

    // --- for testers, through CommManagerJava::SendAdminRequest
    static Request FullAlbumAwarded(int albumId) { return OfTester("fullAlbumAwarded", {{"aId", albumId}}); }
    // The "almost", "full" and "clear" commands differ in their name alone and take the same body.
    static Request FullAlbum(int albumId) { return OfTester("fullAlbum", {{"aId", albumId}}); }
    static Request AlmostFullAlbum(int albumId) { return OfTester("almostFullAlbum", {{"aId", albumId}}); }
    static Request ClearAlbum(int albumId) { return OfTester("clearAlbum", {{"aId", albumId}}); }
    static Request ClearSet(int albumId, int setId)
    {
        return OfTester("clearSet", {{"aId", albumId}, {"sId", setId}});
    }
    // The command is called "fullSet", in line with "fullAlbum", although the method speaks of
    // finishing.
    static Request FinishSet(int albumId, int setId)
    {
        return OfTester("fullSet", {{"aId", albumId}, {"sId", setId}});
    }
    static Request AlmostFinishSet(int albumId, int setId)
    {
        return OfTester("almostFullSet", {{"aId", albumId}, {"sId", setId}});
    }
    static Request GetPacks(int albumId, int packs, int maxRarity, int cardsPerPack)
    {
        // A call with album 7, 3 packs, rarity 5 and 4 cards sends aId 7, nPs 3, mRy 5 and nCs 4.
        return OfTester("givePack",
                        {{"aId", albumId}, {"nPs", packs}, {"mRy", maxRarity}, {"nCs", cardsPerPack}});
    }
    static Request ClearPacks(int albumId, int maxRarity)
    {
        return OfTester("clearPacks", {{"aId", albumId}, {"mRy", maxRarity}});
    }
    static Request GetStars(int albumId, int stars)
    {
        return OfTester("giveStars", {{"aId", albumId}, {"nSt", stars}});
    }
    // Sends the giveStars command, with the level in place of the number of stars.
    static Request SetGiftsLevel(int albumId, int level) { return GetStars(albumId, level); }
    // This one may run concurrently, and needs no admin request.
    static Request GiveJokers(int maxRarity, int packs, int cardsPerPack, int albumId)
    {
        // Sends the same four keys as GetPacks, but the parameters stand in another order: the
        // album is last here and first there. Mixed-up ints would compile.
        return OfTester("giveJoker",
                        {{"aId", albumId}, {"mRy", maxRarity}, {"nCs", cardsPerPack}, {"nPs", packs}});
    }
};

}
