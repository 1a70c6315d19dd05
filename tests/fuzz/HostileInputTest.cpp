#include "Downloads.h"
#include "Spoiler.h"
#include "engine/WorldTest.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/startup/LoginReply.h"

#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/startup/LoginResponseParsed.h"

#include "cardGames/albums/CollectiblesModelParser.h"
#include "cardGames/contests/ContestModelParser.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/piggy/PiggyModelParser.h"
#include "cardGames/quests/QuestModelParser.h"
#include "cardGames/rewards/CardGamesBonusModelParser.h"
#include "common/base/GZipCompressor.h"
#include "common/comm/Codec.h"
#include "common/marketing/IMSModelParser.h"
#include "common/marketing/MESBase.h"
#include "foundation/HideSecrets.h"

#include "engine/data/Format.h"
#include "engine/render/Window.h"
#include "engine/ui/ScenePainter.h"
#include "support/MakePng.h"

#include <chrono>
#include <ctime>

// Fuzzes the code that reads outside input. Each target gets a few thousand corrupted copies of a valid
// sample, the same in each run. For a longer run with other inputs:
//
//     FUZZ_SECONDS=300 build/test/tests/fuzzTests --gtest_filter=*Login*
//
// An input that causes a failure is printed, and should get a test of its own.

using cardGames::CardGamesBonusModelParser;
using cardGames::CollectiblesModelParser;
using cardGames::ContestModelParser;
using cardGames::PiggyModelParser;
using cardGames::QuestModelParser;
using common::IMSModelParser;
using engine::data::Json;
using rummy::LoginResponseParsed;
using rummy::RummyModelParser;

namespace {

struct Target {
    const char* name;
    std::string sample;
    std::function<void(const std::string&)> read;
    bool mayRefuse = true; // with an Error; otherwise it must accept anything
    int rounds = 2000;
    bool hasChecksum = false; // so nearly every corrupted copy is refused
};

common::MarketingData marketing;
std::string input; // what is being read

// Input that is not JSON counts as a missing reply.
template <class Parse>
std::function<void(const std::string&)> Reply(Parse parse)
{
    return [=](const std::string& text) { parse(Json::TryParse(text)); };
}

void ReadMessage(const std::string& payload)
{
    using namespace common;
    const MMessage message = Decoder::Decode(payload);
    const std::string text = Encoder::Encode(message);
    EXPECT_EQ(Encoder::Encode(Decoder::Decode(text)), text);
    engine::data::Format("{0}", message);
    message.IsEmptyComp();
    message.ToStringList();
    if (message.ContainsComp(0))
        message.GetComp(0).ToIntMatrix();
}

void ReadJson(const std::string& text)
{
    const std::string written = Json::Parse(text).Write();
    EXPECT_EQ(Json::Parse(written).Write(), written);
    EXPECT_EQ(Json::Parse(Json::Parse(written).WriteIndented()).Write(), written);
}

void ReadLogin(const Json& reply)
{
    if (reply["plr"].IsObject() && !reply.Has("mae"))
        LoginResponseParsed::ParseResponse(reply).FillModels();
}

void ReadOlderRules(const Json& rules)
{
    struct Engine final : common::MESBase {
        int64_t GetOperandValue(int32_t operandId) const override { return operandId; }
        void ExecuteDecision(const Decisions&, int32_t) override {}
        void ExecuteBannerDecision(const Decisions&) override {}
    } engine;
    engine.ParseMESJson(rules, true);
    engine.Execute(Engine::TRIGGER_LOGIN, false);
}

std::vector<Target> Targets()
{
    const Json login = Json::Parse(loginReply)["login"];
    const std::string endOfMatch = R"({"cBe":1,"lUp":{"lel":9,"bAd":{"rGs":[{"gTe":"K","id":1}]}},
        "rGs":[{"gTe":"AC"},{"gTe":"C","eDa":{"oc":1,"ac":2}}],"chs":[{"mId":"1","sts":"C","rGs":[]}],
        "ims":{"bPe":{"pks":[{"gLt":[]}]}},"mLBs":[{"ctId":3,"pLs":[{"pts":1}],"tOp3":[]}]})";
    const std::string contests = R"({"place":["1","2-3"],"num_pl":{"1-5":[0.7,0.3]},
        "pLs":[{"uky":-1,"pts":"5","avr":{"d":"0|1|0|||||||"}}]})";
    const std::string bonuses = R"([{"bTe":5,"cGs":5},{"bTe":10,"gLt":[],"eUD":[{"uky":5,"avr":{"n":"Ann"}}]},
        {"bTe":12,"nSIl":9,"cGs":[1,2],"eCf":{"cDBs":[1],"fBs":[0]}},{"bTe":20,"rGs":[{"gTe":"V","quy":1}]}])";
    const std::string rules = R"({"1":[{"des":[{"id":1,"vae":[{"aId":4,"aPm":[{"aPm":{"pId":"p"}}]}]}],
        "cos":{"a":{"tye":"C","id":7,"vae":[7]},"b":{"tye":"R","id":7,"vae":[0,"-",9]}}}]})";
    const std::string quests = R"([{"qId":1,"nSs":2,"cSDa":{"cSNm":1,"uVSl":[1]},"cMDa":{"fAr":2.5},
        "gLt":[{"gILt":[{"gTe":"C"}]},{"gILt":[]}],"mGLt":[{},{}],"sGLt":[{},{}],"cQSDa":[{"sTe":"C"}],
        "tIDs":[1],"sDTs":[1],"uIGQDa":[{"dFr":{"gVt":["R"]},"bgDt":{}}]}])";
    const std::string questSteps = R"({"qId":1,"cQSDa":[{"sTe":"C"}],"gLt":[{"gILt":[{"gTe":"PH"}]}],"sDa":{},
        "mDa":{},"qDADa":[{"bId":1}],"sAId":1,"cGTs":[{"gTe":"T"}],"tPCs":[{"cOId":2,"gLt":[]},{"cOId":1}]})";
    const std::string albums = R"({"aALt":[{"aId":1,"cAGs":{"gILt":[{"gTe":"K","quy":1}]},"nOPs":2}],"cDIl":5,
        "cPDa":[{"pId":1,"iJr":1,"eSs":60}],"cSDa":[{"sId":1,"cDa":[{"cId":1}],"cSGs":{"gILt":[]}}],
        "bUDa":[{"bExp":5}],"tPLt":[{"gRs":[1],"dFr":{"gVt":["R"],"gSVt":["R"]}}]})";
    const std::string opened =
        R"({"gGs":{"gILt":[{"gTe":"CD"}]},"rGSL":[{"gILt":[]}],"ssLt":[{}],"ddLt":[{}],"pARs":[{}]})";
    const std::string piggy =
        R"({"pGDt":[{"mXPe":99,"pGs":{"gILt":[{"gTe":"T"}]}}],"cRLt":[[1]],"cMr":2,"cMEDe":5,"cap":10})";

    return {
        {"Message", "C4{{{1,2},{},{3}},4711,{{6,5C7D},{4,KHKDKC}},,{},é b,-1}", ReadMessage},
        {"Json", loginReply, ReadJson},
        {"Secrets", loginReply, common::HideSecrets, false},
        {"Login", login.Write(), Reply(ReadLogin), false},
        {"EndOfMatch", endOfMatch, Reply(RummyModelParser::ParseEndGameExtraData), false},
        {"PackedData", common::GZipCompressor::CompressString(R"({"mLBs":[{"ctId":3}],"vId":"v"})"),
         [](const std::string& text) {
             ContestModelParser::HandleContests(text);
             RummyModelParser::GetVoucherID(text);
         },
         false},
        {"Players", contests,
         Reply([](const Json& reply) { ContestModelParser::ParseContestPlayers(reply["pLs"]); })},
        {"Paytable", contests, Reply(ContestModelParser::ParsePaytable)},
        {"Marketing", login["ims"].Write(),
         Reply([](const Json& ims) { IMSModelParser::ParseIMSData(ims, marketing); }), false},
        {"OlderRules", rules, Reply(ReadOlderRules)},
        {"Bonuses", bonuses, Reply([](const Json& reply) {
             for (const Json& bonus : reply)
                 CardGamesBonusModelParser::ParseBonus(bonus);
         })},
        {"Quests", quests, Reply([](const Json& reply) {
             rummy::RummyModelManager::Instance()->m_questsList = QuestModelParser::ParseQuestsData(reply);
             QuestModelParser::ParseQuestForGame(Json::Parse(R"({"qDADa":[{}]})"));
         }),
         false},
        {"QuestSteps", questSteps, Reply([](const Json& reply) {
             QuestModelParser::ParseEndGameQuestData(reply);
             cardGames::Topical topical;
             topical.m_possibleLootBoxes.resize(2);
             QuestModelParser::ParseTopicalProgressData(reply, topical);
         })},
        {"Albums", albums, Reply([](const Json& reply) {
             CollectiblesModelParser::ParseColleciblesActiveAlbums(reply);
             CollectiblesModelParser::Album album;
             CollectiblesModelParser::ParseColleciblesAlbumData(reply, album);
             CollectiblesModelParser::ParseAlbumBoosterData(reply);
             CollectiblesModelParser::ParseCollectiblesLobbyFilterConfig(reply);
         })},
        {"OpenedPacks", opened, Reply([](const Json& reply) {
             CollectiblesModelParser::ParseOpenPack(1, 1, reply);
             CollectiblesModelParser::Album album;
             CollectiblesModelParser::ParseOpenGift(1, reply, album);
         })},
        {"Piggy", piggy,
         Reply([](const Json& reply) { PiggyModelParser::ParseUserPiggyData(reply)->GetGoods(); })},
        {.name = "Bundle",
         .sample = downloads::Archive(),
         .read = downloads::OpenArchive,
         .hasChecksum = true},
        {.name = "Png", .sample = MakePng(40, 30), .read = engine::render::ReadImage, .hasChecksum = true},
        {"Jpeg", downloads::Jpeg(), engine::render::ReadImage},
        {"View", downloads::view, downloads::ShowView, true, 200},
        {"Clip", downloads::clip, downloads::PlayClip, true, 200},
        {"RichText", downloads::richText, downloads::ShowRichText, false, 200},
    };
}

void PrintTo(const Target& target, std::ostream* stream)
{
    *stream << target.name;
}

}

// The sanitizers call these before they end the program.
extern "C" void __asan_on_error()
{
    std::cerr << "At\n" << input << std::endl;
}
extern "C" void __ubsan_on_report()
{
    __asan_on_error();
}

class HostileInputTest : public WorldTest, public testing::WithParamInterface<Target> {
protected:
    HostileInputTest()
    {
        engine::console::SetSink([](auto, const std::string&) {});
        engine::SceneObject::Make("Marketing")->Add<rummy::RummyIMSController>();
    }

    engine::render::Window window{{"fuzz", 480, 270, false}};
    engine::ui::ScenePainter painter{window, {}};
    engine::Ref<rummy::RummyModelManager> models =
        engine::SceneObject::Make("Models")->Add<rummy::RummyModelManager>();
};

TEST_P(HostileInputTest, DoesNoHarm)
{
    using Clock = std::chrono::steady_clock;
    const Target& target = GetParam();
    const char* seconds = std::getenv("FUZZ_SECONDS");
    const auto end = Clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 0);
    Spoiler spoiler(target.sample, seconds ? engine::data::SystemRandom() : 7);

    ASSERT_NO_THROW(target.read(target.sample));
    int rounds = 0, good = 0;
    for (; seconds ? Clock::now() < end : rounds < target.rounds; ++rounds) {
        input = spoiler.Next();
        const std::clock_t start = std::clock();
        try {
            target.read(input);
            ++good;
        } catch (const engine::Error& error) {
            ASSERT_TRUE(target.mayRefuse) << error.what() << " at\n" << input;
        } catch (const std::exception& error) {
            FAIL() << error.what() << " at\n" << input;
        }
        ASSERT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC) << "too long for\n" << input;
        ASSERT_FALSE(HasFailure()) << input;
        world.Step();
    }
    EXPECT_TRUE(target.hasChecksum || good > rounds / 10) << "too much is spoilt to find anything";
}

INSTANTIATE_TEST_SUITE_P(, HostileInputTest, testing::ValuesIn(Targets()),
                         [](const auto& info) { return std::string(info.param.name); });
