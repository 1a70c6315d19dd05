// How fast messages and replies of the servers are read. A table sends a few messages a second, but a
// player who comes back gets hundreds at once; the reply to a login comes while the start-up bar runs.
#include "common/comm/Codec.h"
#include "engine/core/Console.h"
#include "engine/data/Json.h"
#include "foundation/HideSecrets.h"
#include "rummy/startup/LoginResponseParsed.h"

#include <benchmark/benchmark.h>

using namespace common;
using engine::data::Json;
using rummy::LoginResponseParsed;

namespace {

void Messages(benchmark::State& state)
{
    const std::string payload =
        "C4{4711,{{6,5C7D},{4,KHKDKC},{4,2S3S4S},{3,9H}},{{KHKDKC},{2S3S4S}},1,0,,52}";
    for (auto _ : state)
        benchmark::DoNotOptimize(Encoder::Encode(Decoder::Decode(payload)));
    state.counters["messages"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(Messages);

// A lobby of that size: read, written for the log without its secrets, and made into models.
void LoginReplyOfOneMegabyte(benchmark::State& state)
{
    const Json table = Json::Parse(R"({"tId":7,"gId":"G","mLl":1,"bICns":100,"gVt":"R","sGVt":"R","wTe":"P",)"
                                   R"("tPts":100,"nRds":0,"opt-in":0,"sSTs":[{"td":10,"mr":1.5}]})");
    Json tables = Json::Array();
    for (size_t size = 0; size < 1'000'000; size += table.Write().size() + 1)
        tables.Add(table);
    const Json page = Json::Object({{"id", 1}, {"nme", "regular"}, {"tes", tables}});
    const Json room = Json::Object({{"wId", "1"}, {"nme", "Classic"}, {"tbs", Json::Array({page})}});
    const Json player = Json::Object({{"uky", 1001}, {"cBe", 25000}, {"lel", 1}, {"lTn", "t"}});
    const std::string reply =
        Json::Object({{"login", Json::Object({{"sts", "S"},
                                              {"lby", Json::Object({{"rms", Json::Array({room})}})},
                                              {"plr", player}})}})
            .Write();
    for (auto _ : state) {
        const Json login = Json::Parse(reply)["login"];
        benchmark::DoNotOptimize(HideSecrets(login.Write()));
        benchmark::DoNotOptimize(LoginResponseParsed::ParseResponse(login));
    }
}
BENCHMARK(LoginReplyOfOneMegabyte)->Unit(benchmark::kMillisecond);

}

int main(int argc, char** argv)
{
    engine::console::SetSink([](auto, const auto&) {});
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
