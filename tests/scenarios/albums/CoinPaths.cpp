/*
 * Registers three ways in which an album brings goods, each with the service path concerned, the
 * clicks that lead there and the feature that has to run. FillTheAlbum prepares the account for
 * the first two, so that a prize and a gift can be had. The packs are registered without a
 * preparation.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

// The first set is complete, and there are stars for a gift.
void FillTheAlbum(server::LocalServer& server)
{
    server.Access([](server::World& world) {
        server::Player& player = *world.players.Find(app::Driver::playerId);
        world.api.Run("/services/collectibles/getAlbumsList", player, server::Json::Object());
        server::Json& record = player.records["albums"];
        server::Json album = record["albums"][size_t(0)];
        // 160 cards in 16 sets make ten to a set, so the ten leading ones fill just the first set,
        // the one marked C.
        album.Set("cards", std::string(10, '1') + std::string(150, '0'))
            .Set("sets", "C" + std::string(15, 'I'));
        // The new array replaces the whole list, so this album is the only one left.
        record.Set("albums", server::Json::Array({album})).Set("stars", 100);
    });
}

const RegisteredCoinPath albumPrize({.name = "AlbumPrize",
                                     .step = "/services/collectibles/claimSetGoods",
                                     .act = Clicks({"AlbumButton", "Award/Collect"}),
                                     .prepare = FillTheAlbum,
                                     .features = {"albums"}});
const RegisteredCoinPath albumGift({.name = "AlbumGift",
                                    .step = "/services/collectibles/openGift",
                                    .act = Clicks({"AlbumButton", "Award/Collect", "GiftBox", "Panel/Gift1"}),
                                    .prepare = FillTheAlbum,
                                    .features = {"albums"}});
const RegisteredCoinPath albumPack({.name = "AlbumPack",
                                    .step = "/services/collectibles/openPack",
                                    .act = Clicks({"AlbumButton", "PacksButton", "Piles/Pack1"}),
                                    .features = {"albums"}});

}
