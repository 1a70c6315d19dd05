/*
 * Runs the fuzz test for each registered target and lists the targets that belong to no single
 * feature. A round takes a corrupted copy from the Spoiler, keeps it in the global input, gives it
 * to the target's reader and then steps the world. The reader may return, or throw an
 * engine::Error if the target allows that; another exception, a failed expectation or too much
 * processor time ends the test. The sanitizer callbacks print the same global, so a crash also
 * shows the text that caused it.
 */
#include "HostileInputTest.h"

#include "Downloads.h"
#include "rummy/startup/LoginReply.h"
#include "support/Spoiler.h"

#include "rummy/match/MatchEndParser.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/startup/LoginResponseParsed.h"

#include "cardGames/rewards/CardGamesBonusModelParser.h"
#include "common/base/GZipCompressor.h"
#include "common/comm/Codec.h"
#include "common/marketing/IMSModelParser.h"
#include "dormant/common/marketing/MESBase.h"
#include "foundation/HideSecrets.h"

#include "engine/data/Format.h"
#include "support/MakePng.h"

#include <chrono>
#include <ctime>

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

using cardGames::CardGamesBonusModelParser;
using common::IMSModelParser;
using engine::data::Json;
using rummy::LoginResponseParsed;
using rummy::RummyModelParser;

namespace {

// The same object is handed to the parser in all rounds of the Marketing target.
common::MarketingData marketing;
// It is global because the sanitizer callbacks take no arguments.
std::string input; // what is being read

void ReadMessage(const std::string& payload)
{
    using namespace common;
    const MMessage message = Decoder::Decode(payload);
    const std::string text = Encoder::Encode(message);
    // Encoding may tidy up a damaged message, so the text is not compared with the payload. Once
    // encoded, though, it must survive another decoding and encoding unchanged.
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
    // Indentation may add only white space, so reading the indented form gives the same compact
    // text again.
    EXPECT_EQ(Json::Parse(Json::Parse(written).WriteIndented()).Write(), written);
}

void ReadLogin(const Json& reply)
{
    // The Login target may not refuse input, so replies without an object in plr, or with mae, are
    // passed over here.
    if (reply["plr"].IsObject() && !reply.Has("mae"))
        LoginResponseParsed::ParseResponse(reply).FillModels();
}

void ReadOlderRules(const Json& rules)
{
    // The smallest engine that can run rules: the value of an operand is its own id, so conditions
    // get a known number without any models, and decisions have no effect.
    struct Engine final : common::MESBase {
        int64_t GetOperandValue(int32_t operandId) const override { return operandId; }
        void ExecuteDecision(const Decisions&, int32_t) override {}
        void ExecuteBannerDecision(const Decisions&) override {}
    } engine;
    engine.ParseMESJson(rules, true);
    engine.Execute(Engine::TriggerLogin, false);
}

void ReadJpeg(const std::string& file)
{
#if __has_feature(address_sanitizer)
    // It lasts until the function returns, so leak detection stays on for the other targets.
    const __lsan::ScopedDisabler disabler; // Some versions of the library never free a damaged image.
#endif
    engine::render::ReadImage(file);
}

std::vector<Target> Targets()
{
    const Json login = Json::Parse(loginReply)["login"];
    const std::string endOfMatch = R"({"cBe":1,"lUp":{"lel":9,"bAd":{"rGs":[{"gTe":"K","id":1}]}},
        "rGs":[{"gTe":"AC"},{"gTe":"C","eDa":{"oc":1,"ac":2}}],"ims":{"bPe":{"pks":[{"gLt":[]}]}}})";
    const std::string bonuses = R"([{"bTe":5,"cGs":5},{"bTe":10,"gLt":[],"eUD":[{"uky":5,"avr":{"n":"Ann"}}]},
        {"bTe":12,"nSIl":9,"cGs":[1,2],"eCf":{"cDBs":[1],"fBs":[0]}},{"bTe":20,"rGs":[{"gTe":"V","quy":1}]}])";
    const std::string rules = R"({"1":[{"des":[{"id":1,"vae":[{"aId":4,"aPm":[{"aPm":{"pId":"p"}}]}]}],
        "cos":{"a":{"tye":"C","id":7,"vae":[7]},"b":{"tye":"R","id":7,"vae":[0,"-",9]}}}]})";

    // Where a plain false follows the reader, the target must accept whatever it gets. The targets
    // that build and draw a scene in each round do 200 rounds in place of 2000.
    return {
        {"Message", "C4{{{1,2},{},{3}},4711,{{6,5C7D},{4,KHKDKC}},,{},é b,-1}", ReadMessage},
        {"Json", loginReply, ReadJson},
        {"Secrets", loginReply, common::HideSecrets, false},
        {"Login", login.Write(), Reply(ReadLogin), false},
        {"EndOfMatch", endOfMatch, Reply(rummy::MatchEndParser::ParseEndGameExtraData), false},
        {"PackedData", common::GZipCompressor::CompressString(R"({"vId":"v"})"),
         [](const std::string& text) { RummyModelParser::GetVoucherID(text); }, false},
        {"Marketing", login["ims"].Write(),
         Reply([](const Json& ims) { IMSModelParser::ParseIMSData(ims, marketing); }), false},
        {"OlderRules", rules, Reply(ReadOlderRules)},
        {"Bonuses", bonuses, Reply([](const Json& reply) {
             for (const Json& bonus : reply)
                 CardGamesBonusModelParser::ParseBonus(bonus);
         })},
        {.name = "Bundle",
         .sample = downloads::Archive(),
         .read = downloads::OpenArchive,
         .hasChecksum = true},
        {.name = "Png", .sample = MakePng(40, 30), .read = engine::render::ReadImage, .hasChecksum = true},
        {"Jpeg", downloads::Jpeg(), ReadJpeg},
        {"View", downloads::view, downloads::ShowView, true, 200},
        {"Clip", downloads::clip, downloads::PlayClip, true, 200},
        {"RichText", downloads::richText, downloads::ShowRichText, false, 200},
    };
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

TEST_P(HostileInputTest, DoesNoHarm)
{
    using Clock = std::chrono::steady_clock;
    const Target& target = GetParam();
    // Without FUZZ_SECONDS the seed is 7 and the target's own number of rounds counts, so each run
    // repeats the same inputs. With it, the seed is random and only the time limit ends the loop.
    const char* seconds = std::getenv("FUZZ_SECONDS");
    const auto end = Clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 0);
    Spoiler spoiler(target.sample, seconds ? engine::data::SystemRandom() : 7);

    // The intact sample has to be read without an exception first, or refusals of its copies would
    // say nothing.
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
        // std::clock counts processor time, so a pause in which other programs run does not make
        // an input too slow.
        ASSERT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC) << "too long for\n" << input;
        // Expectations inside a reader record a failure without throwing, so the loop has to ask
        // for it to stop at the guilty input.
        ASSERT_FALSE(HasFailure()) << input;
        m_world.Step();
    }
    // Of 2000 rounds more than 200 must be read without an Error. Otherwise the copies fail at the
    // entrance and the code behind it is hardly reached.
    EXPECT_TRUE(target.hasChecksum || good > rounds / 10) << "too much is spoilt to find anything";
}

INSTANTIATE_TEST_SUITE_P(, HostileInputTest, testing::ValuesIn(Targets()), testing::PrintToStringParamName());
