/*
 * Fuzzes the album parsers with two samples, one of album data and one of the contents of opened
 * packs and gifts. HostileInputTest corrupts a sample, Reply turns the text into Json, and
 * ReadAlbums or ReadOpenedPacks runs its parsers over it. A parser may refuse a copy only with an
 * engine::Error.
 */
#include "HostileInputTest.h"

#include "cardGames/albums/CollectiblesModelParser.h"

using namespace cardGames;
using engine::data::Json;

namespace {

const std::string albums = R"({"aALt":[{"aId":1,"cAGs":{"gILt":[{"gTe":"K","quy":1}]},"nOPs":2}],"cDIl":5,
        "cPDa":[{"pId":1,"iJr":1,"eSs":60}],"cSDa":[{"sId":1,"cDa":[{"cId":1}],"cSGs":{"gILt":[]}}],
        "bUDa":[{"bExp":5}],"tPLt":[{"gRs":[1],"dFr":{"gVt":["R"],"gSVt":["R"]}}]})";
const std::string opened =
    R"({"gGs":{"gILt":[{"gTe":"CD"}]},"rGSL":[{"gILt":[]}],"ssLt":[{}],"ddLt":[{}],"pARs":[{}]})";

// The four parsers get the same corrupted reply one after another, and an Error from one ends the
// round for those after it.
void ReadAlbums(const Json& reply)
{
    CollectiblesModelParser::ParseCollectiblesActiveAlbums(reply);
    CollectiblesModelParser::Album album;
    CollectiblesModelParser::ParseCollectiblesAlbumData(reply, album);
    CollectiblesModelParser::ParseAlbumBoosterData(reply);
    CollectiblesModelParser::ParseCollectiblesLobbyFilterConfig(reply);
}

void ReadOpenedPacks(const Json& reply)
{
    CollectiblesModelParser::ParseOpenPack(1, 1, reply);
    CollectiblesModelParser::ParseOpenGift(1, reply);
}

}

INSTANTIATE_TEST_SUITE_P(Album, HostileInputTest,
                         testing::Values(Target{"Albums", albums, Reply(ReadAlbums)},
                                         Target{"OpenedPacks", opened, Reply(ReadOpenedPacks)}),
                         testing::PrintToStringParamName());
